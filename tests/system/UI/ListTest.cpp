/*
 * Drives a scrolling list of pooled rows through simulated taps, drags, wheel turns and direct
 * calls, then checks offsets, selection and the events it sent. The fixture registers the row
 * template before it creates the list, and its listeners append event names to one string that
 * each check reads and empties. Most numbers follow from rows 100 high with a gap of 10 in a view
 * of 400. Offsets are zero or negative while the list is scrolled, and positive when a short list
 * is sent to the end.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "harness/UITest.h"
#include "system/UI/PooledRow.h"
#include "system/UI/XFixSortContainer.h"
#include "system/UI/XList.h"
#include "system/app/Stage.h"

namespace quellan::test {
namespace {

// A row that records what the list does to it. Rows are reused, so setContainerData has to replace
// whatever depends on the number, while the counters keep running over later uses.
class NumberRow : public PooledRow<NumberRow> {
public:
    explicit NumberRow(XLibrary* context) : PooledRow(context, "tNumberRow") {}

    void setContainerData(int value) {
        number = value;
        setText("uiTxtName", "Row " + std::to_string(value));
    }
    // Sorting compares text, so the number is turned into a key. The tag "highest" gets a reversed
    // key, which puts the largest number first even in ascending order.
    std::string getSortValue(std::string_view tag) const override {
        return tag == "highest" ? descendingSortKey(number) : sortKey(number);
    }
    void setRank(int index) override {
        rank = index;
        ++timesRanked;
    }

    int number = 0;
    int rank = -1;
    int timesRanked = 0;
    int clicks = 0;

protected:
    // The base class sets up first, then the handler is attached to the button that comes from the
    // template.
    void setUp() override {
        PooledRow::setUp();
        onClick("uiBtGo", [this] { ++clicks; });
    }
};

class ListTest : public UITest {
protected:
    ListTest() {
        addLayoutFile("Rows.xml", R"(<data><library><templates>
            <template name="tNumberRow" template="tRowSelectable" height="100">
                <text name="uiTxtName" template="tText" valign="center" marginLeft="32"/>
                <button name="uiBtGo" template="tButtonBlue" text="Go" width="160" halign="right" valign="center"/>
            </template></templates></library></data>)");
        loadLibrary("Rows.xml");
        list = &show<XList>(R"(<list x="100" y="500" width="800" height="400" gap="10" preloader="tPreloader"/>)");
        // The type is captured by value because the loop variable is gone by the time an event
        // arrives.
        for (const char* type : {"containerSelected", "containerUnselected", "XList::containerRemoved"}) {
            list->addXEventListener(type, Listener::unowned([this, type] { mHeard += std::string(type) + " "; }));
        }
    }

    void fill(int count) {
        for (int number = 0; number < count; ++number) {
            list->addContainer(NumberRow::create(nullptr, number));
        }
        frame();
    }
    // Counts number rows only, so with a heading in the list this index can differ from the one of
    // getContainerAt. A missing row throws.
    NumberRow& row(int index) { return *list->rows<NumberRow>().at(index); }
    // Empties the record as it is read, so each check sees just the events since the one before.
    std::string heard() { return std::exchange(mHeard, {}); }

    // Holding a reference lets tests still use the list after they have disposed it.
    Ref<XList> list;

private:
    std::string mHeard;
};

TEST_F(ListTest, StacksClampsAndCullsItsRows) {
    EXPECT_EQ(list->find("uiClipList")->numChildren(), 2);
    fill(10);
    EXPECT_EQ(list->find("uiClipList")->numChildren(), 1) << "the preloader is gone";
    // Ten rows and nine gaps: 10 * 100 + 9 * 10 = 1090. Row 2 follows two rows and two gaps, at
    // 220, and the scroll bar takes 12 of the 800 in width.
    EXPECT_EQ(list->totalSize(), 1090);
    EXPECT_EQ(row(2).y(), 220);
    EXPECT_EQ(row(2).bounds().width, 788);
    EXPECT_DOUBLE_EQ(element("uiImgBarSlider").relativeHeight(), 400.0 / 1090);

    // Row 0 ends exactly at the upper edge and still counts as visible; one unit further it is
    // hidden. Row 5 starts at 550, below the visible part from 100 to 500.
    list->setSlide(0, -100);
    EXPECT_TRUE(row(0).visible());
    EXPECT_FALSE(row(5).visible());
    list->setSlide(0, -101);
    EXPECT_FALSE(row(0).visible());
    list->selectIndex(2);
    frame();
    EXPECT_TRUE(layoutIsSound(*this));
    savePng("list");

    // Centring row 9 would need 990 + 50 - 200 = 840, but the list ends at 1090 - 400 = 690.
    row(9).center();
    EXPECT_EQ(list->offset(), -690);
    EXPECT_TRUE(list->down());
    // Now the rows fit, so the list returns to its start, the bar goes and the rows get its 12
    // units back.
    list->setHeight(1200);
    frame();
    EXPECT_EQ(list->offset(), 0);
    EXPECT_EQ(shown("uiImgBarBg"), nullptr);
    EXPECT_EQ(row(2).bounds().width, 800);
}

TEST_F(ListTest, AShortListStaysPutUnlessItIsSentToTheEnd) {
    fill(2);
    drag(row(0), {0, 150});
    EXPECT_EQ(list->offset(), 0);
    list->scrollDown();
    // Two rows need 210, and 400 - 210 = 190 moves them down to the lower edge.
    EXPECT_EQ(list->offset(), 190);
    // At height 100 the rows overflow and at 500 they fit again. The list stays at its end through
    // both: 500 - 210 = 290.
    for (const int height : {100, 500}) {
        list->setHeight(height);
        frame();
    }
    EXPECT_EQ(list->offset(), 290) << "where it stays when its view changes";
    list->scrollUp();
    EXPECT_EQ(list->offset(), 0);
}

TEST_F(ListTest, FollowsTheFingerGlidesOnAndSelectsNothing) {
    fill(50);
    moveTo({300, 850});
    press();
    moveTo({300, 700});
    moveTo({300, 680});
    // The finger went from 850 to 680, and the rows follow it by the same 170.
    EXPECT_NEAR(list->offset(), -170, 1);
    release();
    run(200);
    EXPECT_LT(list->offset(), -300);
    EXPECT_EQ(heard(), "");

    moveTo(touchPoint(list));
    press();
    // A press stops the glide. The long hold makes sure that no speed from the earlier drag is
    // left when the finger lifts.
    const double caught = list->offset();
    run(2500);
    release();
    run(200);
    EXPECT_EQ(list->offset(), caught);
}

TEST_F(ListTest, ScrollsByTheWheelAndByTheBar) {
    fill(10);
    wheel(row(1), -1);
    EXPECT_EQ(list->offset(), -90);
    // 215 falls into the gap between row 1, which ends at 210, and row 2, which starts at 220. The
    // 90 already scrolled is taken off.
    wheelAt({300, 500 + 215 - 90}, -1); // between two rows
    EXPECT_EQ(list->offset(), -180);
    drag("uiImgBarSlider", {0, 80});
    run(200);
    // The bar stands for 1090 units on a track of 400, so 80 units of finger travel scroll by 218.
    EXPECT_NEAR(list->offset(), -180 - 80 * 1090.0 / 400, 3);
}

TEST_F(ListTest, AHorizontalListMovesAlongX) {
    XList& strip = show<XList>(R"(<list width="300" height="112" listAlign="horizontal"/>)");
    for (int i = 0; i < 5; ++i) {
        strip.addContainer(make<XContainer>(nullptr, inlineLayout(R"(<container width="100" height="100"/>)")));
    }
    drag(strip.getContainerAt(1), {-160, 0});
    run(2000);
    EXPECT_EQ(strip.getContainerAt(4)->x(), 400);
    // Five boxes of 100 in a view of 300 can move by 200. The drag covers 160 and the glide must
    // stop at that limit.
    EXPECT_EQ(strip.offset(), -200);
}

TEST_F(ListTest, ATapSelectsTheRowUnlessItsButtonTakesIt) {
    fill(10);
    tap(row(0));
    tap(row(0));
    // A second tap on the selected row reports the selection again, without an unselect in
    // between.
    EXPECT_EQ(heard(), "containerSelected containerSelected ");
    tap(row(8).find("uiBtGo"));
    EXPECT_EQ(row(8).clicks, 1);
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(row(0).state(), "selected");
    tap(row(8));
    EXPECT_EQ(heard(), "containerUnselected containerSelected ");
    EXPECT_EQ(row(0).state(), "normal");
}

TEST_F(ListTest, ADisabledButtonKeepsItsLookWhenItsRowIsUnselected) {
    fill(2);
    XDisplayObject& button = row(0).findSafe("uiBtGo");
    button.setEnabled(false);
    // The faded look is noted before the row changes state twice, because the row's states reach
    // its children and could make the button look enabled.
    const double faded = button.alpha();
    ASSERT_LT(faded, 1);
    list->selectIndex(0);
    list->selectIndex(1);
    EXPECT_EQ(button.alpha(), faded);
    button.setEnabled(true);
    EXPECT_EQ(button.alpha(), 1);
}

TEST_F(ListTest, ReusesItsRowsAndForgetsTheirSelection) {
    fill(2);
    const Ref<NumberRow> first = &row(0);
    list->selectIndex(0);
    list->recycleContainer();
    // Recycling reports each row as removed but sends no unselect for the selected one.
    EXPECT_EQ(heard(), "containerSelected XList::containerRemoved XList::containerRemoved ");
    fill(2);
    // The pool hands the same object back for the same number, so its old selected look must have
    // been reset.
    EXPECT_EQ(&row(0), first);
    EXPECT_EQ(first->state(), "normal");
    EXPECT_EQ(texts(first), (std::vector<std::string>{"Row 0", "Go"}));
    list->selectIndex(1);
    row(1).dispose();
    list->selectIndex(0);
    // The disposed row was selected, yet the next selection sends no unselect for it.
    EXPECT_EQ(heard(), "containerSelected XList::containerRemoved containerSelected ");

    list->dispose();
    EXPECT_FALSE(first->valid());
    EXPECT_EQ(heard(), "");
}

TEST_F(ListTest, LaysNoRowOutAnewWhileItIsEmptied) {
    for (const bool reuses : {false, true}) {
        fill(9);
        const Ref<NumberRow> first = &row(0);
        const int timesRanked = first->timesRanked;
        reuses ? list->recycleContainer() : list->clearList(true);
        // Ranking the remaining rows after each removal would make emptying a long list needlessly
        // slow.
        EXPECT_EQ(first->timesRanked, timesRanked);
        EXPECT_EQ(list->length(), 0);
    }
}

TEST_F(ListTest, ForgetsADisposedRowBeforeItTellsOfItsRemoval) {
    fill(2);
    list->selectIndex(1);
    list->addXEventListener(XList::CONTAINER_REMOVED, Listener::unowned([this] { list->selectIndex(0); }));
    row(1).dispose();
    // The listener added last runs first, so its selection is recorded before the removal. No
    // unselect appears between them, which shows that the list had already let go of the disposed
    // row.
    EXPECT_EQ(heard(), "containerSelected containerSelected XList::containerRemoved ");
}

TEST_F(ListTest, ForgetsTheRowsOfAListInsideItToo) {
    const auto group = make<XContainer>(nullptr, inlineLayout(R"(<container width="100%" height="200">
        <list name="uiInner" width="100%" height="100%"/></container>)"));
    XList& inner = *list->addContainer(group)->findList("uiInner");
    // The inner list comes first, because emptying the outer one removes the group that holds it.
    for (XList* emptied : {&inner, list.get()}) {
        NumberRow* member = inner.addContainer(NumberRow::create(nullptr, 1));
        tap(member);
        // A tap on an inner row makes it the selection of the outer list as well, so both ways of
        // removing it must clear that selection.
        ASSERT_EQ(list->selection(), member);
        emptied->recycleContainer();
        EXPECT_EQ(list->selection(), nullptr);
    }
}

TEST_F(ListTest, ARowThatMovesOnBelongsToItsNewListAndLibraryOnly) {
    fill(2);
    list->selectIndex(0);
    XList& other = show<XList>(R"(<list width="800" height="400"/>)");
    other.addContainer(&row(0));
    EXPECT_EQ(list->length(), 1);
    EXPECT_EQ(list->selection(), nullptr);

    const auto first = make<XLibrary>();
    const auto second = make<XLibrary>();
    // The row goes back to the pool with the first library, and the next row must take its
    // children's context from the second.
    NumberRow::create(first, 1)->recycle();
    EXPECT_EQ(&NumberRow::create(second, 2)->find("uiLabel")->context(), second.get());
}

TEST_F(ListTest, GivesTheInputBackWhenItGoesDuringAPress) {
    XDisplayObject& other = show(R"(<element width="100" height="100"/>)");
    fill(10);
    hover(row(0));
    press();
    // The list goes while it still holds the press. If it kept the input, the other element would
    // never learn of the pointer.
    list->recycleContainer();
    list->dispose();
    release();
    hover(other);
    EXPECT_TRUE(other.isPointerOver());
}

TEST_F(ListTest, APressIsLostWhenItsRowComesToShowSomethingElse) {
    for (const int fingers : {0, 1}) {
        // Runs once as a device without touch and once with it.
        Stage::instance().window().device().maxTouchPoints = fingers;
        fill(2);
        moveTo(touchPoint(row(1).find("uiBtGo")));
        press();
        list->recycleContainer();
        // The pool puts the same button back under the finger, so without a reset the release
        // would count as a click on the new row.
        fill(2);
        release();
        EXPECT_EQ(row(1).clicks, 0) << fingers;
        list->recycleContainer();
    }
}

TEST_F(ListTest, AReleaseDoesNotSelectTheRowBehindWhatWasPressed) {
    fill(2);
    XDisplayObject& cover = show(R"(<image image="black_box" width="2000" height="1500"/>)");
    // The point is the middle of row 0, but the cover was shown later and lies on top.
    moveTo(list->boxToCanvas({400, 50}));
    press();
    cover.dispose();
    release();
    EXPECT_EQ(list->selection(), nullptr);
    run(500); // A quicker tap would still be meant for the cover.
    tap(row(0));
    EXPECT_EQ(list->selection(), &row(0));
}

TEST_F(ListTest, SortsByTextAndTellsTheRanks) {
    fill(11);
    const auto title = make<XFixSortContainer>(nullptr, templateLayout("tRowHeading"), "");
    // With the numbers 0 to 10, plain text order would put "10" before "2", so the keys have to
    // respect the value.
    list->addContainer(title);
    list->sort("highest");
    EXPECT_EQ(list->getContainerAt(0), title);
    // The heading stands first and takes rank 0, so the highest number gets rank 1.
    EXPECT_EQ((std::pair{row(0).number, row(0).rank}), (std::pair{10, 1}));
    list->sort({}, /*ascending=*/false);
    // In descending order the heading no longer stands above the numbers: 10 leads and 9 follows
    // with rank 1, one row and one gap down at 110.
    EXPECT_EQ((std::pair{row(1).number, row(1).rank}), (std::pair{9, 1}));
    EXPECT_EQ(row(1).y(), 110);
}

} // namespace
} // namespace quellan::test
