#pragma once

#include <cstddef>
#include <string>

// Unpredictable values from the operating system, for passwords, keys and identifiers.
namespace quellan::platform {

std::string randomBytes(std::size_t count);

/// Uniform in [0, 1).
double randomFraction();

/// A random UUID, such as "3f2b8c1e-9a47-4d05-b6e2-7c10d4a9f358".
std::string makeGuid();

} // namespace quellan::platform
