/*
 * Keeps the living allowances in a list by address and offers each claimed warning to all of them,
 * so overlapping ones each count it.
 */
#include "harness/Warnings.h"

#include <gtest/gtest.h>

#include <string_view>
#include <utility>
#include <vector>

#include "support/Text.h"

namespace quellan::test {
namespace {

std::vector<AllowWarnings*> sAllowances;

} // namespace

AllowWarnings::AllowWarnings(std::string text) : mText(std::move(text)) {
    sAllowances.push_back(this);
}

AllowWarnings::~AllowWarnings() {
    std::erase(sAllowances, this);
}

bool AllowWarnings::claim(std::string_view warning) {
    bool claimed = false;
    for (AllowWarnings* allowance : sAllowances) {
        if (contains(warning, allowance->mText)) {
            ++allowance->mCount;
            claimed = true;
        }
    }
    return claimed;
}

ExpectWarning::~ExpectWarning() {
    // The base destructor runs after this body, so the text and the count can still be read.
    EXPECT_GT(count(), 0) << "No warning contained \"" << text() << '"';
}

} // namespace quellan::test
