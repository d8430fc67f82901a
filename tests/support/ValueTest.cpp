#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "harness/Printers.h"
#include "support/Numbers.h"
#include "support/Value.h"

namespace quellan::test {
namespace {

TEST(Value, MissingDataReadsAsAbsentAndNullIsNotAbsent) {
    const Value record = {{"none", nullptr}, {"list", Value::array({1, 2})}, {"byId", {{"7", "x"}}}};
    EXPECT_TRUE(record["a"]["b"][3].isAbsent());
    EXPECT_TRUE(record["list"][-1].isAbsent());
    EXPECT_TRUE(record.has("none"));
    EXPECT_FALSE(record["none"].isSet());
    EXPECT_EQ(record["byId"][7], "x");
    EXPECT_EQ(record.size(), 3u);
}

TEST(Value, ConvertsLoosely) {
    const struct {
        Value value;
        int whole;
        const char* text;
        bool truthy;
    } cases[] = {
        {Value(), 0, "", false},  {nullptr, 0, "", false},         {true, 1, "true", true},
        {-2.9, -2, "-2.9", true}, {NOT_A_NUMBER, 0, "NaN", false}, {" 12 ", 12, " 12 ", true},
        {"0", 0, "0", true},      {"12x", 0, "12x", true},         {Value::array(), 0, "", true},
    };
    for (const auto& [value, whole, text, truthy] : cases) {
        SCOPED_TRACE(text);
        EXPECT_EQ(value.toInt(), whole);
        EXPECT_EQ(value.toText(), text);
        EXPECT_EQ(value.truthy(), truthy);
    }
}

TEST(Value, CopiesAreIndependent) {
    Value original = {{"inner", {{"n", 1}}}};
    const Value copy = original;
    original.edit("inner").set("n", 2);
    original.set("self", original);
    EXPECT_EQ(copy.toJson(), R"({"inner":{"n":1}})");
    EXPECT_EQ(original.toJson(), R"({"inner":{"n":2},"self":{"inner":{"n":2}}})");
}

TEST(Value, LargeObjectsKeepOrderAndKeysThroughErasing) {
    Value table;
    for (int i = 99; i >= 0; --i) {
        table.set(std::to_string(i), i);
    }
    for (int erased = 99; erased > 0; --erased) {
        table.erase(std::to_string(erased));
        ASSERT_TRUE(table[erased].isAbsent());
        ASSERT_EQ(table[erased / 2], erased / 2);
        ASSERT_EQ(table.members().front().value, erased - 1);
    }
}

TEST(Value, WritesAndReadsJson) {
    const std::string json = R"({"z":10000000000,"a":[0.1,null,false,{}],"t":"ä\"\n\u0001"})";
    EXPECT_EQ(Value::parse(json)->toJson(), json);
    const Value odd = {{"gone", Value()}, {"nan", NOT_A_NUMBER}, {"bad", "\xFF"}};
    EXPECT_EQ(odd.toJson(), "{\"nan\":null,\"bad\":\"\uFFFD\"}");
    for (const std::string& bad : {std::string(), json + "x", json.substr(0, 20), std::string(100000, '[')}) {
        EXPECT_FALSE(Value::parse(bad));
    }
}

TEST(Value, ReadsALoneSurrogateAsTheReplacementCharacter) {
    const std::pair<const char*, const char*> cases[] = {
        {R"("cut \ud83d")", "cut \uFFFD"},
        {R"("\uDE00\uD83D\u00e4")", "\uFFFD\uFFFDä"},
        {R"("\ud83d\ud83d\ude00")", "\uFFFD\U0001F600"},
        {R"("\\ud83d\ude00")", "\\ud83d\uFFFD"},
    };
    for (const auto& [json, text] : cases) {
        EXPECT_EQ(Value::parse(json).value_or(Value()).toText(), text) << json;
    }
    EXPECT_FALSE(Value::parse(R"("\ud83d\ud8)"));
}

} // namespace
} // namespace quellan::test
