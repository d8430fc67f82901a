/*
 * Turns the 32 bytes of a SHA-256 hash into 64 lowercase digits.
 */
#include "bake/frame/Digest.h"

#include <fmt/core.h>
#include <openssl/sha.h>

#include <array>

namespace quellan::bake {

std::string digestOf(std::string_view content) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest{};
    SHA256(reinterpret_cast<const unsigned char*>(content.data()), content.size(), digest.data());
    std::string text;
    for (const unsigned char byte : digest) {
        // Padding keeps two digits for each byte: 10 becomes "0a", not "a".
        text += fmt::format("{:02x}", byte);
    }
    return text;
}

} // namespace quellan::bake
