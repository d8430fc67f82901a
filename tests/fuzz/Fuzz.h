#pragma once

// What a fuzz target defines. Warnings are expected and muted; a crash, a hang or an escaped exception is a find.

#include <cstddef>
#include <cstdint>
#include <vector>

#include "support/Bytes.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

namespace quellan::test {

/// Sound inputs, from which the mutations start.
std::vector<Bytes> fuzzSeeds();

} // namespace quellan::test
