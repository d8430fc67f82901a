# Writes OUTPUT, the source file behind Registry.h. Run as a script whenever the baker's code changes.
set(bake ${CMAKE_CURRENT_LIST_DIR})

file(GLOB job_files RELATIVE ${bake} ${bake}/*/Jobs.cpp)
foreach(file IN LISTS job_files)
    get_filename_component(folder ${file} DIRECTORY)
    string(APPEND declarations "namespace ${folder} { void addJobs(JobList& jobs); }\n")
    string(APPEND calls "    jobs.beginFolder(\"${folder}\");\n    ${folder}::addJobs(jobs);\n")
endforeach()

file(GLOB_RECURSE code_files RELATIVE ${bake} ${bake}/*.h ${bake}/*.cpp)
foreach(file IN LISTS code_files)
    file(SHA256 ${bake}/${file} digest)
    string(APPEND digests "    {\"tools/bake/${file}\", \"${digest}\"},\n")
endforeach()

file(WRITE ${OUTPUT} "#include \"bake/Registry.h\"

namespace quellan::bake {

${declarations}
void addAllJobs(JobList& jobs) {
${calls}}

constexpr const char* DIGESTS[][2] = {
${digests}};

Baker::CodeDigests compiledCode() {
    Baker::CodeDigests digests;
    for (const auto& entry : DIGESTS) {
        digests[entry[0]] = entry[1];
    }
    return digests;
}

} // namespace quellan::bake
")
