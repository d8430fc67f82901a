# quellan_embedding_source(<variable> <symbol prefix> <base folder> <files>...): the C++ text that carries the files.
function(quellan_embedding_source variable prefix base)
    set(source "#include \"support/Embedded.h\"\n")
    set(index 0)
    foreach(file IN LISTS ARGN)
        file(RELATIVE_PATH name ${base} ${file})
        set(symbol ${prefix}_${index})
        string(APPEND source
            "asm(\".pushsection .rodata\\n${symbol}: .incbin \\\"${file}\\\"\\n${symbol}_end: .byte 0\\n.popsection\");\n"
            "extern \"C\" __attribute__((visibility(\"hidden\"))) const char ${symbol}[], ${symbol}_end[];\n"
            "static const quellan::EmbeddedFile FILE_${index}(\"${name}\", ${symbol}, ${symbol}_end);\n")
        math(EXPR index "${index} + 1")
    endforeach()
    set(${variable} "${source}" PARENT_SCOPE)
endfunction()

# quellan_embed(<target> <base folder> <files>...)
#
# Makes an object library that carries the files. A program that links it finds each with `embeddedFile`
# (support/Embedded.h) under its path from the base folder. The files may be outputs of the build.
function(quellan_embed target base)
    quellan_embedding_source(source ${target} ${base} ${ARGN})
    set(output ${CMAKE_CURRENT_BINARY_DIR}/${target}.cpp)
    file(CONFIGURE OUTPUT ${output} CONTENT "@source@" @ONLY)
    set_source_files_properties(${output} PROPERTIES OBJECT_DEPENDS "${ARGN}")
    add_library(${target} OBJECT ${output})
    target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src)
    # The cache cannot see into the files that the assembler includes.
    set_target_properties(${target} PROPERTIES CXX_COMPILER_LAUNCHER "")
    set_property(GLOBAL APPEND PROPERTY QUELLAN_EMBEDDED ${target})
endfunction()

# quellan_link_embedded(<program>): links every embedded file that has been declared, here or later, into a program.
function(quellan_link_embedded program)
    cmake_language(EVAL CODE
        "cmake_language(DEFER DIRECTORY [[${PROJECT_SOURCE_DIR}]] CALL _quellan_link_embedded [[${program}]])")
endfunction()

function(_quellan_link_embedded program)
    get_property(libraries GLOBAL PROPERTY QUELLAN_EMBEDDED)
    target_link_libraries(${program} PRIVATE ${libraries})
endfunction()

# quellan_link_baked(<program>): has the assets baked before a program is built, and links the embedded ones into it.
function(quellan_link_baked program)
    target_link_libraries(${program} PRIVATE quellan_baked)
endfunction()
