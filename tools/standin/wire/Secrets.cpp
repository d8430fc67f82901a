/*
 * Makes random tokens and the digests under which tokens and passwords are kept. A password passes
 * through wireDigest and then protect; matches takes the same wire digest, not the password, and
 * repeats the hash with the stored salt.
 */
#include "standin/wire/Secrets.h"

#include <fmt/core.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <cstdint>
#include <stdexcept>

#include "support/Bytes.h"

namespace quellan::standin::secrets {
namespace {

// The count is not part of the stored text, so changing it makes every existing hash stop
// matching.
constexpr int HASH_ROUNDS = 50000;
constexpr char SALT_END = '$';

void check(int result) {
    if (result != 1) {
        throw std::runtime_error("the cryptographic library failed");
    }
}

std::string hex(ByteView bytes) {
    std::string digits;
    for (const std::uint8_t byte : bytes) {
        // Two digits per byte keep the length fixed: 10 gives "0a".
        digits += fmt::format("{:02x}", byte);
    }
    return digits;
}

std::string digestOf(std::string_view text, const EVP_MD* kind) {
    Bytes digest(EVP_MD_get_size(kind));
    check(EVP_Digest(text.data(), text.size(), digest.data(), nullptr, kind, nullptr));
    return hex(digest);
}

std::string saltedHash(std::string_view digest, std::string_view salt) {
    std::array<std::uint8_t, 32> hash{};
    check(PKCS5_PBKDF2_HMAC(digest.data(), static_cast<int>(digest.size()), asBytes(salt).data(),
                            static_cast<int>(salt.size()), HASH_ROUNDS, EVP_sha256(), hash.size(), hash.data()));
    return std::string(salt) + SALT_END + hex(hash);
}

} // namespace

std::string randomText() {
    std::array<std::uint8_t, 16> bytes{};
    check(RAND_bytes(bytes.data(), bytes.size()));
    return hex(bytes);
}

std::string fingerprint(std::string_view text) {
    return digestOf(text, EVP_sha256());
}

std::string wireDigest(std::string_view password) {
    return digestOf(password, EVP_md5());
}

std::string protect(std::string_view digest) {
    return saltedHash(digest, randomText());
}

bool matches(std::string_view digest, std::string_view stored) {
    // The salt is hexadecimal, so the first '$' ends it. Without one the whole text serves as
    // salt, and the longer result fails the size comparison.
    const std::string hash = saltedHash(digest, stored.substr(0, stored.find(SALT_END)));
    // CRYPTO_memcmp takes the same time wherever the texts differ, but needs equal lengths.
    return hash.size() == stored.size() && CRYPTO_memcmp(hash.data(), stored.data(), hash.size()) == 0;
}

} // namespace quellan::standin::secrets
