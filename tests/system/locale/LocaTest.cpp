#include "system/locale/Loca.h"

#include <gtest/gtest.h>

#include <ctime>
#include <string>

#include "enums/Errors.h"
#include "harness/Warnings.h"
#include "support/Numbers.h"
#include "system/config/Deployment.h"
#include "system/locale/LocalisationManager.h"

namespace quellan::test {
namespace {

TEST(Loca, WritesNumbersInBothLanguages) {
    const struct {
        double value;
        int precision;
        const char *english, *german;
    } cases[] = {
        {1234567.5, 0, "1,234,568", "1.234.568"},
        {1234567.5, 2, "1,234,567.50", "1.234.567,50"},
        {3e9, 0, "3,000,000,000", "3.000.000.000"},
        {999, 0, "999", "999"},
        {0.999, 2, "1.00", "1,00"},
        {0.05, 2, "0.05", "0,05"},
        {0.004, 2, "0.00", "0,00"},
        {0.7, 0, "0", "0"},
        {0, 2, "0", "0"},
        {-1234.5, 2, "-1,235", "-1.235"},
        {-0.4, 0, "-0", "-0"},
        {NOT_A_NUMBER, 0, "", ""},
        {-INFINITE, 0, "", ""},
    };
    for (const auto& [value, precision, english, german] : cases) {
        LocalisationManager::setLanguage(Languages::ENGLISH);
        EXPECT_EQ(Loca::number(value, precision), english);
        LocalisationManager::setLanguage(Languages::GERMAN);
        EXPECT_EQ(Loca::number(value, precision), german);
    }
}

TEST(Loca, FillsPlaceholdersByTheirTags) {
    EXPECT_EQ(Loca::replace("_VALUE00 _STRING00 _MONEY00 _NUMBER00 _ENUM00 _PERCENTAGE00 _VALUE00", {1234.56}),
              "1,235 1234.56 ~1,235 1,234.56 1,234. 1,234.6% 1,235");
    EXPECT_EQ(Loca::translate("SID_X_OF_Y", {3}), "3 / _VALUE01");
    EXPECT_EQ(Loca::replace("_STRING00 _STRING01 [_VALUE02]", {"_STRING00", nullptr, "many"}),
              "_STRING00 _STRING01 []");
}

TEST(Loca, WritesDurationsAndDates) {
    EXPECT_EQ(Loca::time(3725.9), "01:02:05");
    EXPECT_EQ(Loca::time(3725, Loca::COUNTDOWN_MMSS), "02:05");
    EXPECT_EQ(Loca::time(360000), "100:00:00");
    EXPECT_EQ(Loca::time(93784, "SID_COUNTDOWN_DAYS"), "1d 2h 3m");
    EXPECT_EQ(Loca::time(93784, "H:MM"), "26:03");
    EXPECT_EQ(Loca::time(-5), "00:00:00");
    EXPECT_EQ(Loca::time(NOT_A_NUMBER), "00:00:00");

    std::tm calendar{.tm_sec = 9, .tm_min = 4, .tm_hour = 7, .tm_mday = 5, .tm_mon = 2, .tm_year = 115, .tm_isdst = -1};
    const std::time_t moment = std::mktime(&calendar);
    EXPECT_EQ(Loca::timeByDate(moment), "07:04:09");
    EXPECT_EQ(Loca::dateByDate(moment), "03-05-2015");
    LocalisationManager::setLanguage(Languages::GERMAN);
    EXPECT_EQ(Loca::dateByDate(moment), "05.03.2015");
}

TEST(Loca, FallsBackToEnglishAndThenToTheKey) {
    LocalisationManager::setLanguage(Languages::RUSSIAN);
    EXPECT_EQ(Loca::translate("SID_ERROR_GENERIC", {4}), "Error: 4.");
    EXPECT_EQ(Loca::translate("A player's name"), "A player's name");

    const ExpectWarning warning("SID_NEVER_WRITTEN");
    EXPECT_EQ(Loca::translate("SID_NEVER_WRITTEN"), "SID_NEVER_WRITTEN");
}

TEST(Loca, ChoosesTheLanguageByTheDevicesFirstWish) {
    EXPECT_EQ(LocalisationManager::getDefaultLanguage({"de-AT", "en-US"}), "de-DE");
    EXPECT_EQ(LocalisationManager::getDefaultLanguage({"fr-FR", "de-DE"}), "en-US");
    EXPECT_EQ(LocalisationManager::getDefaultLanguage({"ru-RU"}), "ru-RU");
    EXPECT_EQ(LocalisationManager::getDefaultLanguage({}), "en-US");
}

TEST(Loca, LinksComeFromTheDeployment) {
    deployment().apply(
        {{"links", {{"SID_FORUM_URL", {{"en-US", "https://a.example"}, {"de-DE", "https://b.example"}}}}}});
    LocalisationManager::setLanguage(Languages::GERMAN);
    EXPECT_EQ(Loca::translate("SID_FORUM_URL"), "https://b.example");
    EXPECT_TRUE(Loca::translate("SID_AGB_URL").starts_with("http://127.0.0.1"));
}

TEST(Loca, EveryErrorCodeHasAText) {
    for (const EnumRow& error : enumRows<Errors>()) {
        EXPECT_TRUE(LocalisationManager::instance().hasTranslation("SID_ERROR_" + std::string(error.name)))
            << error.name;
    }
}

} // namespace
} // namespace quellan::test
