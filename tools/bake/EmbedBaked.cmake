# Writes OUTPUT, a source file that carries every file of FOLDER. Run as a script after each bake.
cmake_minimum_required(VERSION 3.25)
include(${CMAKE_CURRENT_LIST_DIR}/../../cmake/Embed.cmake)

file(GLOB_RECURSE files ${FOLDER}/*)
quellan_embedding_source(source quellan_baked ${FOLDER} ${files})

# The digests make the source change, and so be compiled again, exactly when a file does.
foreach(file IN LISTS files)
    file(MD5 ${file} digest)
    string(APPEND source "// ${digest}\n")
endforeach()
file(CONFIGURE OUTPUT ${OUTPUT} CONTENT "@source@" @ONLY)
