/*
 * Opens a layout full of controls, clicks through them and checks which of their images are shown
 * afterwards. The fixture loads the layout from the project folder and fills its list with rows
 * made from one pattern. At the end the screen is saved at two sizes, for a person to look at.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "bake/Folders.h"
#include "bake/frame/Source.h"
#include "harness/UITest.h"
#include "support/Text.h"
#include "system/UI/XContainer.h"
#include "system/UI/XList.h"
#include "system/UI/XSlider.h"

namespace quellan::test {
namespace {

// Filled in with the row's number and the good in lower and upper case: uiRow0, good_salts,
// SID_GOOD_SALTS. Any other brace in here would be taken for a placeholder.
constexpr std::string_view ROW = R"(<container name="uiRow{}" template="tRowSelectable">
    <image template="tIcon" x="16" image="good_{}"/>
    <text template="tText" valign="center" marginLeft="96" text="SID_GOOD_{}"/>
    <text template="tMoney" valign="center" marginRight="24" text="~12,480"/>
</container>)";

class GalleryTest : public UITest {
protected:
    GalleryTest() {
        addLayoutFile("Gallery.xml", bake::readWholeFile(projectFolder() / "tests/bake/Gallery.xml"));
        open<LayoutScreen>("Gallery.xml");
        int index = 0;
        for (const char* good : {"SALTS", "BIOMASS", "OXYGEN", "TOOLS", "COOLANT", "METHANE"}) {
            const std::string row = fmt::format(ROW, index++, toLowerCase(good), good);
            element<XList>("uiList").addContainer(make<XContainer>(nullptr, inlineLayout(row)).get());
        }
        frame();
    }
};

TEST_F(GalleryTest, ControlsKeepTheirLooksThroughClicks) {
    element("uiBtTab1").setState("selected");
    element("uiBtTab2").setState("selected");
    // Goes to selected and back, to show that nothing of the selected look stays behind.
    element("uiBtTab2").setState("unselected");
    // The order matters: uiChkOff is tapped twice and ends as it began, and uiRow1 comes after
    // uiRow0 to take the selection from it.
    for (const char* control :
         {"uiBtTab1", "uiBtTab2", "uiChkOn", "uiChkOff", "uiChkOff", "uiRow0", "uiRow1", "uiSlider"}) {
        tap(control);
    }
    hover("uiBtPlain");
    run(1000);

    EXPECT_TRUE(shown("uiBtTab1/uiImgTabLine"));
    EXPECT_FALSE(shown("uiBtTab2/uiImgTabLine"));
    EXPECT_TRUE(shown("uiChkOn/uiImgCheck"));
    EXPECT_FALSE(shown("uiChkOff/uiImgCheck"));
    EXPECT_FALSE(shown("uiRow0/uiImgRowSelected"));
    EXPECT_TRUE(shown("uiRow1/uiImgRowSelected"));
    EXPECT_NEAR(element<XSlider>("uiSlider").getValue(), 50, 1);
    EXPECT_TRUE(layoutIsSound(*this));

    savePng("gallery-720");
    resize(1920, 1080);
    savePng("gallery-1080");
}

} // namespace
} // namespace quellan::test
