#include "screens/chat/WebAddress.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <vector>

#include "support/Text.h"

namespace quellan {

namespace {

using Characters = std::u32string_view;

/// As a position: nothing that is searched for can end at 0.
constexpr std::size_t NONE = 0;
constexpr int DEEPEST_GROUP = 2;
constexpr std::size_t MOST_WWW_DIGITS = 3;
constexpr std::size_t SHORTEST_DOMAIN = 2;
constexpr std::size_t LONGEST_DOMAIN = 4;
constexpr std::size_t LONGEST_HOST = 253;
constexpr std::size_t LONGEST_SHOWN_PATH = 60;
/// At its end, these belong to the sentence and not to the address.
constexpr Characters PUNCTUATION = U"`![]{};:'\".,?«»“”‘’";

bool isLetter(char32_t character) {
    return character >= 'a' && character <= 'z';
}

bool isFigure(char32_t character) {
    return character >= '0' && character <= '9';
}

bool isWordCharacter(char32_t character) {
    return isLetter(character) || isFigure(character) || character == '_';
}

bool isHostCharacter(char32_t character) {
    return isLetter(character) || isFigure(character) || character == '.' || character == '-';
}

bool endsAddress(char32_t character) {
    return character <= ' ' || Characters(U"<>\u00A0\u3000").find(character) != Characters::npos;
}

/// Behind the character, or the group in parentheses, that begins here.
std::size_t pieceEnd(Characters text, std::size_t at) {
    for (int depth = 0; at < text.size() && !endsAddress(text[at]); ++at) {
        depth += (text[at] == '(') - (text[at] == ')');
        if (depth <= 0 || depth > DEEPEST_GROUP) {
            return depth == 0 ? at + 1 : NONE;
        }
    }
    return NONE;
}

/// For each position, behind the last piece from there on that may end an address.
std::vector<std::size_t> furthestEnds(Characters text) {
    std::vector<std::size_t> ends(text.size() + 1, NONE);
    for (std::size_t at = text.size(); at-- > 0;) {
        if (const std::size_t next = pieceEnd(text, at); next != NONE) {
            ends[at] = std::max(ends[next], PUNCTUATION.find(text[at]) == Characters::npos ? next : NONE);
        }
    }
    return ends;
}

std::size_t schemeLength(Characters text) {
    for (const Characters scheme : {U"http://", U"https://"}) {
        if (text.starts_with(scheme)) {
            return scheme.size();
        }
    }
    return NONE;
}

/// Of "www." or "www12.".
std::size_t wwwLength(Characters text) {
    constexpr Characters WWW = U"www";
    if (!text.starts_with(WWW)) {
        return NONE;
    }
    const std::size_t dot =
        text.substr(0, WWW.size() + MOST_WWW_DIGITS + 1).find_first_not_of(U"0123456789", WWW.size());
    return dot != Characters::npos && text[dot] == '.' ? dot + 1 : NONE;
}

/// Of "example.org/", where the text begins with `run` characters of a host name.
std::size_t hostLength(Characters text, std::size_t run) {
    if (run >= text.size() || text[run] != '/') {
        return NONE;
    }
    std::size_t letters = 0;
    while (letters < run && letters < LONGEST_DOMAIN && isLetter(text[run - letters - 1])) {
        ++letters;
    }
    return letters >= SHORTEST_DOMAIN && run > letters + 1 && text[run - letters - 1] == '.' ? run + 1 : NONE;
}

/// Also the tilde, which the fonts draw as the sign for credits.
std::string percentEncoded(std::string_view text) {
    std::string encoded;
    for (const unsigned char byte : text) {
        encoded += byte > ' ' && byte < '~' ? std::string(1, static_cast<char>(byte)) : fmt::format("%{:02X}", byte);
    }
    return encoded;
}

} // namespace

std::optional<PlainAddress> PlainAddress::of(std::string_view address) {
    const std::size_t slashes = address.find("//");
    if (slashes == std::string_view::npos) {
        return std::nullopt;
    }
    const std::string_view scheme = address.substr(0, slashes + 2);
    // Browsers read a backslash as a slash, and take the host from behind the last "@".
    const std::string rest = replaceAll(address.substr(scheme.size()), "\\", "/");
    const std::string authority = rest.substr(0, rest.find_first_of("/?#"));
    const std::string host = percentEncoded(toLowerCase(split(authority, "@").back()));
    if (host.empty() || host.size() > LONGEST_HOST) {
        return std::nullopt;
    }
    return PlainAddress{std::string(scheme) + host, percentEncoded(rest.substr(authority.size()))};
}

std::string PlainAddress::shortened() const {
    return path.size() > LONGEST_SHOWN_PATH ? origin + path.substr(0, LONGEST_SHOWN_PATH) + "…" : whole();
}

std::string findWebAddress(std::string_view text) {
    if (!contains(text, "http")) {
        return {};
    }
    const std::u32string written = decodeUtf8(text);
    std::u32string lower = written;
    std::ranges::transform(lower, lower.begin(), [](char32_t character) -> char32_t {
        return character >= 'A' && character <= 'Z' ? character - 'A' + 'a' : character;
    });
    const std::vector<std::size_t> ends = furthestEnds(lower);

    std::size_t hostEnd = 0;
    for (std::size_t at = 0; at < lower.size(); ++at) {
        if (isWordCharacter(lower[at]) == (at > 0 && isWordCharacter(lower[at - 1]))) {
            continue;
        }
        hostEnd = std::max(hostEnd, at);
        while (hostEnd < lower.size() && isHostCharacter(lower[hostEnd])) {
            ++hostEnd;
        }
        const Characters rest = Characters(lower).substr(at);
        const std::size_t scheme = schemeLength(rest);
        for (const std::size_t start : {scheme, wwwLength(rest), hostLength(rest, hostEnd - at)}) {
            // At least one piece stands between the start and the end.
            const std::size_t second = start != NONE ? pieceEnd(lower, at + start) : NONE;
            if (second != NONE && ends[second] != NONE) {
                return (scheme != NONE ? encodeUtf8(rest.substr(0, scheme)) : "https://") +
                       encodeUtf8(written.substr(at + scheme, ends[second] - at - scheme));
            }
        }
    }
    return {};
}

} // namespace quellan
