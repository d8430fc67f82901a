/*
 * Tests what the XML parser keeps of a document and what it refuses.
 */
#include "platform/Xml.h"

#include <gtest/gtest.h>

#include <string>

namespace quellan::test {
namespace {

using platform::parseXml;

TEST(Xml, KeepsAttributeOrderTextAndLines) {
    const auto root =
        parseXml("\xEF\xBB\xBF<?xml version=\"1.0\"?>\n<ui>\n<!-- c -->\n<text y=\"1\"x=\"a&amp;b\">Hi</text></ui>");
    ASSERT_TRUE(root);
    ASSERT_EQ(root->children.size(), 1u);
    const platform::XmlElement& text = *root->child("text");
    EXPECT_EQ(text.line, 4);
    EXPECT_EQ(text.text, "Hi");
    EXPECT_EQ(text.attributes.front().name, "y");
    EXPECT_EQ(text.attributeOr("x"), "a&b");
    EXPECT_EQ(text.attribute("z"), nullptr);
}

TEST(Xml, RefusesMalformedAndBottomlessDocuments) {
    std::string error;
    EXPECT_FALSE(parseXml("<a>\n<b></a>", &error));
    EXPECT_TRUE(error.starts_with("line 2")) << error;
    EXPECT_FALSE(parseXml({}));
    EXPECT_FALSE(parseXml("<!-- nothing else -->"));

    std::string deep;
    for (int i = 0; i < 100'000; ++i) {
        deep += "<a>";
    }
    // The missing end tags would be reason enough to refuse; what matters is that 100,000 levels
    // do not exhaust the stack.
    EXPECT_FALSE(parseXml(deep));
}

} // namespace
} // namespace quellan::test
