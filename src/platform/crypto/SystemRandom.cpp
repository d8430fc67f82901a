/*
 * Takes random bytes from the kernel with getrandom. randomBytes is the one source, and the
 * fraction and the identifier are shaped from its output.
 */
#include "platform/crypto/SystemRandom.h"

#include "platform/crypto/Digest.h"

#include <sys/random.h>

#include <cerrno>
#include <cmath>
#include <cstdint>
#include <limits>
#include <system_error>

namespace quellan::platform {

std::string randomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    // getrandom may deliver less than was asked for, or be interrupted by a signal, so the loop
    // goes on from what is filled. Any other error throws, and no partly filled string gets out.
    for (std::size_t filled = 0; filled < count;) {
        const ssize_t got = getrandom(bytes.data() + filled, count - filled, 0);
        if (got >= 0) {
            filled += static_cast<std::size_t>(got);
        } else if (errno != EINTR) {
            throw std::system_error(errno, std::generic_category(), "No random source");
        }
    }
    return bytes;
}

double randomFraction() {
    constexpr int MANTISSA_BITS = std::numeric_limits<double>::digits;
    std::uint64_t bits = 0;
    randomBytes(sizeof bits).copy(reinterpret_cast<char*>(&bits), sizeof bits);
    // Keeps the top 53 bits, which a double holds exactly. The largest result is (2^53 - 1) /
    // 2^53; converting all 64 bits could round up to 1.
    return std::ldexp(static_cast<double>(bits >> (64 - MANTISSA_BITS)), -MANTISSA_BITS);
}

std::string makeGuid() {
    std::string bytes = randomBytes(16);
    bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40); // version 4
    bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80); // variant 1
    std::string text = hexDigits(bytes);
    // Each position counts the dashes already inserted, so the order must stay ascending. The 32
    // digits become 36 characters.
    for (std::size_t dash : {8, 13, 18, 23}) {
        text.insert(dash, 1, '-');
    }
    return text;
}

} // namespace quellan::platform
