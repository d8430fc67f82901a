#pragma once

#include <string>
#include <string_view>

// The digests and encodings that the servers' protocols ask for.
namespace quellan::platform {

/// 32 hexadecimal digits in lower case.
std::string md5Hex(std::string_view bytes);

/// The 20 raw bytes.
std::string sha1(std::string_view bytes);

/// The signature of a message, as 64 hexadecimal digits.
std::string hmacSha256Hex(std::string_view key, std::string_view message);

std::string base64(std::string_view bytes);

/// Two lower-case digits for each byte.
std::string hexDigits(std::string_view bytes);

} // namespace quellan::platform
