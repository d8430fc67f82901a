/*
 * Checks which texts the browser opener passes on and in what form. A recording browser hooks
 * itself in for the platform's own, so the test launches nothing.
 */
#include "platform/Browser.h"

#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "support/Hook.h"

namespace quellan::test {
namespace {

struct RecordingBrowser : platform::Browser {
    bool launch(const std::string& address) override {
        opened = address;
        return true;
    }

    std::string opened;
    Hook<platform::Browser> hook{*this};
};

TEST(Browser, OpensOnlyWebAddresses) {
    // Pairs of input and expected address, where an empty address means refusal. The second input
    // loses its outer spaces, gets a lower-case scheme and has its inner space written as %20.
    const std::pair<const char*, const char*> cases[] = {
        {"http://example.org/a?b=c:d", "http://example.org/a?b=c:d"},
        {" HTTPS://example.org/a b ", "https://example.org/a%20b"},
        {"www.example.org", "https://www.example.org"},
        {"example.org:8080/x", "https://example.org:8080/x"},
        {"file:///etc/passwd", ""},
        {"javascript:alert(1)", ""},
        {"mailto:a@example.org", ""},
        {"/usr/bin/xterm", ""},
        {"http:///etc", ""},
        {"http://a\nb", ""},
        {"", ""},
    };
    for (const auto& [text, address] : cases) {
        // A new recorder for each case starts with `opened` empty, so a refused text cannot pass
        // on an earlier address.
        RecordingBrowser browser;
        EXPECT_EQ(platform::Browser::open(text), *address != 0) << text;
        EXPECT_EQ(browser.opened, address);
    }
}

} // namespace
} // namespace quellan::test
