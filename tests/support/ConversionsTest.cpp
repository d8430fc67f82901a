#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstdint>

#include "support/Compression.h"
#include "support/Numbers.h"
#include "support/Text.h"

namespace quellan::test {
namespace {

TEST(Numbers, CutsWrapAndHalvesGoUp) {
    EXPECT_EQ(toInt(INFINITE), 0);
    EXPECT_EQ(toInt(2147483648.0), -2147483648);
    EXPECT_EQ(toInt(-4294967297.5), -1);
    EXPECT_EQ(toInt(1e300), 0);
    EXPECT_EQ(roundToInt(-2.5), -2);
    EXPECT_EQ(roundToInt(0.49999999999999994), 0);
    EXPECT_EQ(toFixed(2.5, 0), "3");
    EXPECT_EQ(toFixed(-0.004, 2), "0.00");
}

TEST(Numbers, Parse) {
    EXPECT_EQ(parseNumber("0xFFFFFFFF"), 4294967295.0);
    EXPECT_EQ(parseNumber("+.5e1"), 5);
    EXPECT_EQ(parseLeadingNumber("-50%"), -50);
    for (const char* bad : {"-", "1,5", "nan", "0x", "--1"}) {
        EXPECT_TRUE(std::isnan(parseNumber(bad))) << bad;
    }
}

TEST(Text, CountsCharactersAndSurvivesMalformedBytes) {
    EXPECT_EQ(substring("aä€😀z", 1, 3), "ä€😀");
    EXPECT_EQ(encodeUtf8(decodeUtf8("aä€😀")), "aä€😀");
    EXPECT_EQ(decodeUtf8("\xC0\x80x\xE2\x82"), U"\uFFFD\uFFFDx\uFFFD\uFFFD");
    EXPECT_EQ(toUpperCase("größe ÷ я"), "GRÖßE ÷ Я");
    EXPECT_EQ(replaceAll("a.b.", ".", ".."), "a..b..");
}

TEST(Bytes, ReadBackInEitherOrderAndNeverPastTheEnd) {
    ByteWriter out(std::endian::little);
    out.write<std::uint16_t>(0x0102);
    out.write<float>(1.5f);
    out.writeText("hi");

    EXPECT_EQ(ByteReader(out.bytes(), std::endian::big).read<std::uint16_t>(), 0x0201);
    ByteReader in(out.bytes(), std::endian::little);
    EXPECT_EQ(in.read<std::uint16_t>(), 0x0102);
    EXPECT_THROW(in.checkCount(3, 4), FormatError);
    EXPECT_EQ(in.read<float>(), 1.5f);
    EXPECT_EQ(in.readText(), "hi");
    EXPECT_THROW(in.read<std::uint8_t>(), FormatError);
}

TEST(Compression, RoundTripsAndRefusesCutOrHugeStreams) {
    const Bytes plain(1 << 20, 7);
    const Bytes stream = compress(plain);
    EXPECT_EQ(uncompress(stream), plain);
    EXPECT_THROW(uncompress(ByteView(stream).first(stream.size() / 2)), FormatError);
    EXPECT_THROW(uncompress(stream, 0, 1000), FormatError);
}

} // namespace
} // namespace quellan::test
