#pragma once

// Tokens and passwords. Neither is ever kept as it travels.

#include <string>
#include <string_view>

namespace quellan::standin::secrets {

/// Unguessable hexadecimal digits, for tokens and salts.
std::string randomText();

/// SHA-256 in hexadecimal digits.
std::string fingerprint(std::string_view text);

/// The form in which the client sends a password: MD5 in hexadecimal digits.
std::string wireDigest(std::string_view password);

/// What is stored of a password's wire digest: a fresh salt and a slow hash.
std::string protect(std::string_view digest);
bool matches(std::string_view digest, std::string_view stored);

} // namespace quellan::standin::secrets
