/*
 * Reads the words of one line from left to right and checks each as it is taken. number() and
 * color() draw on word(), which moves the position on, and whole() narrows what number() returns.
 * A caller ends with finish() to refuse leftovers.
 */
#include "bake/toolbox/Recipe.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <string>

namespace quellan::bake {

const std::string& RecipeLine::word() {
    if (atEnd()) {
        fail("the line ends too soon");
    }
    return mLine.words[mNext++];
}

double RecipeLine::number(double min, double max) {
    const std::string& text = word();
    double value = NAN;
    const char* end = text.data() + text.size();
    // `12px` stops short of the end. `1e999` reaches it but leaves NAN in place, which the negated
    // comparison rejects, as it does a written `nan`.
    if (std::from_chars(text.data(), end, value).ptr != end || !(value >= min && value <= max)) {
        fail(fmt::format("{} is no number from {} to {}", text, min, max));
    }
    return value;
}

int RecipeLine::whole(int min, int max) {
    const double value = number(min, max);
    if (value != std::floor(value)) {
        fail(fmt::format("{} is no whole number", value));
    }
    return static_cast<int>(value);
}

Color RecipeLine::color() {
    constexpr size_t LENGTH = 7;
    const std::string& text = word();
    uint32_t rgb = 0;
    const char* end = text.data() + text.size();
    if (text.size() != LENGTH || text[0] != '#' || std::from_chars(text.data() + 1, end, rgb, 16).ptr != end) {
        fail(text + " is no colour of the form #RRGGBB");
    }
    return Color::hex(rgb);
}

void RecipeLine::finish() const {
    if (!atEnd()) {
        fail(mLine.words[mNext] + " is one word too many");
    }
}

} // namespace quellan::bake
