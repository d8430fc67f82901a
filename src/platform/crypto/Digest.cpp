/*
 * Computes digests, a keyed signature and text encodings, with OpenSSL doing the cryptography. The
 * hexadecimal variants pass their raw result through hexDigits, while sha1 returns its bytes as
 * they are. The functions share no state, and a failure in OpenSSL's digest or HMAC call becomes
 * an exception.
 */
#include "platform/crypto/Digest.h"

#include <fmt/core.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

namespace quellan::platform {

namespace {

std::string digest(const EVP_MD* algorithm, std::string_view bytes) {
    // The buffer fits the longest digest OpenSSL has; size then tells how much of it was filled,
    // such as 16 bytes for MD5.
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), result, &size, algorithm, nullptr) != 1) {
        throw std::runtime_error("The digest algorithm is not available");
    }
    return {result, result + size};
}

} // namespace

std::string md5Hex(std::string_view bytes) {
    return hexDigits(digest(EVP_md5(), bytes));
}

std::string sha1(std::string_view bytes) {
    return digest(EVP_sha1(), bytes);
}

std::string hmacSha256Hex(std::string_view key, std::string_view message) {
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(message.data()), message.size(), result, &size)) {
        throw std::runtime_error("The signature algorithm is not available");
    }
    return hexDigits(std::string(result, result + size));
}

std::string base64(std::string_view bytes) {
    // Each started group of three bytes gives four characters, and EVP_EncodeBlock also writes a
    // closing zero, hence the extra one. Four bytes reserve 9 characters, and the resize cuts the
    // text to the 8 that count.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size())));
    return text;
}

std::string hexDigits(std::string_view bytes) {
    std::string text;
    for (char byte : bytes) {
        // Without the cast, a byte from 0x80 up would be negative where char is signed, and would
        // not print as its two digits.
        text += fmt::format("{:02x}", static_cast<unsigned char>(byte));
    }
    return text;
}

} // namespace quellan::platform
