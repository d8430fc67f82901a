#pragma once

#include "bake/frame/Baker.h"

// What the build finds in the baker's folders; Registry.cmake writes the definitions.
namespace quellan::bake {

/// Calls `addJobs` of every folder that has a Jobs.cpp.
void addAllJobs(JobList& jobs);

Baker::CodeDigests compiledCode();

} // namespace quellan::bake
