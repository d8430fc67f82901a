/*
 * Plays the client by sending it random input. act draws one action by weight, runs it and lets
 * some time pass. Actions that need a target ask choose, which gathers the shown elements that
 * pass a filter, favours those seldom tried, and returns one that a touch would really reach.
 * Gestures are built from press, slideTo and release, which take canvas points and turn them into
 * pixels for mouse or finger. The tries are counted in mMemory, which belongs to the caller, so
 * one run steers the next.
 */
#include "play/survival/Monkey.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/LayoutCheck.h"
#include "harness/RawInput.h"
#include "harness/TestGpu.h"
#include "screens/GameModes.h"
#include "screens/loading/Loading.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/UI/XContainer.h"
#include "system/UI/XSlider.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"
#include "system/app/Stage.h"

namespace quellan::test {
namespace {

namespace keys = platform::keys;
using Kind = platform::WindowEvent::Kind;

// ENTER stands here twice and so is drawn twice as often as any other key. The letters matter most
// together with control, which pressKey adds at times.
constexpr std::uint32_t KEYS[] = {
    keys::ENTER,  keys::ENTER,   keys::ESCAPE, keys::BACK,  keys::MENU,  keys::TAB,    keys::BACKSPACE,
    keys::DELETE, keys::LEFT,    keys::RIGHT,  keys::UP,    keys::DOWN,  keys::HOME,   keys::END,
    keys::SPACE,  keys::PAGE_UP, keys::PLUS,   keys::MINUS, keys::COMMA, keys::PERIOD, keys::F1,
    keys::F5,     'A',           'C',          'V',         'X'};
// The first size is also the one that resize returns to from a tiny window, so it must stay a
// usable one.
constexpr std::pair<int, int> WINDOW_SIZES[] = {{1280, 720}, {1280, 720}, {1920, 1080}, {1024, 768}, {3440, 1440},
                                                {600, 1000}, {320, 200},  {1, 1},       {2000, 30}};
// Among these are numbers too large for 64 bits or for a double, format placeholders, markup, a
// line break and characters of several bytes.
constexpr const char* ODD_TEXTS[] = {" ",
                                     "0",
                                     "-5",
                                     "99999999999999999999",
                                     "1e999",
                                     "SID_OK",
                                     "SID_NONE",
                                     "_VALUE0 {} %s",
                                     "<b>&amp;\"\\",
                                     "Größe \xF0\x9F\x9A\x80",
                                     "two\nlines",
                                     "/help",
                                     "http://example.org/a b",
                                     "../.."};
constexpr int COLONIES = 36;
constexpr int FACTORIES_OF_A_COLONY = 46;

XUIManager& root() {
    return XUIManager::instance();
}

// Layout and hit tests work in canvas units, the input functions in pixels of the window.
Point inPixels(Point onCanvas) {
    return onCanvas * root().scale();
}

template <class T>
bool is(XDisplayObject& element) {
    return dynamic_cast<T*>(&element) != nullptr;
}

bool isControl(XDisplayObject& element) {
    return is<XButton>(element) || is<XContainer>(element) || is<XSlider>(element) || is<XTextInput>(element) ||
           element.drag() || element.hasXEventListener(XDisplayObject::TOUCH_ACTION_EVENT);
}

bool leadsOut(XDisplayObject& element) {
    constexpr std::string_view WORDS[] = {"Close", "Cancel", "Back", "BtOk", "BtMap", "BtOverlay"};
    return is<XButton>(element) &&
           std::ranges::any_of(WORDS, [&](std::string_view word) { return contains(element.name(), word); });
}

// The class name without its namespaces, taken from the element itself if it is a screen. Empty if
// it belongs to none.
std::string screenName(XDisplayObject& element) {
    const XScreen* screen = is<XScreen>(element) ? static_cast<XScreen*>(&element) : element.ancestor<XScreen>();
    return screen ? std::string(split(screen->className(), "::").back()) : "";
}

/// What is always there would otherwise keep closing the screens that have only just been opened.
double appealOf(XDisplayObject& element, const std::string& screen) {
    // Asked first, as the screen around these two would give them a far higher weight. An ordinary
    // control with as many tries is fifty times as likely.
    if (element.name() == "uiBtLogoutButton" || element.name() == "uiBtOverlay") {
        return 0.02;
    }
    if (screen == "Root" || screen == "Gameoverlay" || screen.ends_with("Block")) {
        return 0.25;
    }
    return leadsOut(element) ? 0.7 : 1;
}

bool mapIsShown() {
    // All three must hold before the camera or the entities are used: the mode may already be MAP
    // while the world is still loading.
    return gameModes().view() == GameView::MAP && World::instance().ready() && !Loading::existing();
}

} // namespace

void Monkey::act() {
    struct Action {
        double weight;
        void (Monkey::*run)();
    };
    // The weights add up to 99.15, so each is nearly a percentage: about 60 in a hundred actions
    // tap a control, and the context is lost about once in 660.
    static constexpr Action ACTIONS[] = {
        {60, &Monkey::tapControl}, {3, &Monkey::tapTwice},   {4, &Monkey::tapAnywhere},    {5, &Monkey::tapEntity},
        {1, &Monkey::hold},        {2, &Monkey::hover},      {3, &Monkey::dragAnywhere},   {5, &Monkey::dragAndDrop},
        {1, &Monkey::pinch},       {3, &Monkey::turnWheel},  {7, &Monkey::fillInput},      {3, &Monkey::pressKey},
        {0.7, &Monkey::resize},    {0.3, &Monkey::minimise}, {0.15, &Monkey::loseContext}, {1, &Monkey::jumpInTime},
    };
    (this->*mDice.weighted(ACTIONS)->run)();
    pause();
}

void Monkey::headForTheMap() {
    // Without a button that looks like a way out, or in 40 % of the calls, a random tap is made
    // instead. That gets past screens whose way out has another name.
    if (const auto control = mDice.chance(0.6) ? choose(leadsOut) : std::nullopt) {
        tap(control->point);
    } else {
        mDice.chance(0.8) ? tapControl() : tapAnywhere();
    }
    mDriver.frame();
    mDriver.frame(500);
}

bool Monkey::isFreeOnTheMap() {
    XDisplayObject* fleet = mapIsShown() ? UIDriver::shown("uiBtTransporterList") : nullptr;
    // Being shown is not enough, since another screen may lie on top; some point of the button
    // must be reachable.
    return fleet && reachablePoint(*fleet, root());
}

std::optional<Monkey::Control> Monkey::choose(Filter wanted) {
    std::vector<Control> controls;
    std::map<std::string, int> namesakes;
    forEachShown(root(), [&](XDisplayObject& element) {
        if (element.enabled() && element.hasBeenDrawn() && wanted(element)) {
            const std::string screen = screenName(element);
            const std::string name = screen + "/" + element.name();
            mJournal.reach("screens", screen);
            ++namesakes[name];
            // Tries lower the weight by a square root: a control tried 3 times has half the weight
            // of a new one, after 99 times a tenth. None ever drops to zero.
            controls.push_back({&element, name, appealOf(element, screen) / std::sqrt(1 + mMemory[name])});
        }
    });
    for (Control& control : controls) {
        // Ten entries of one name are each divided by about 5 and together weigh as much as two
        // single controls.
        control.weight /= std::pow(namesakes[control.name], 0.7); // A long list must not outweigh all else.
    }
    // Draws until a candidate can be hit. Each miss removes one from the list, so the loop ends,
    // with nullopt if all are covered or out of the window.
    while (!controls.empty()) {
        const auto control = mDice.weighted(controls);
        const Rectangle& box = control->element->bounds();
        // Keeps a tenth of the size away from each edge, but varies the point, so that different
        // parts of a large control are touched.
        const Point inBox{box.width * mDice.between(0.1, 0.9), box.height * mDice.between(0.1, 0.9)};
        control->point = control->element->boxToCanvas(inBox);
        const XDisplayObject* hit = root().bounds().contains(control->point)
                                        ? XUIManager::findInBounds(root(), control->point.x, control->point.y)
                                        : nullptr;
        // A hit on something inside the control counts as well, such as the label of a button.
        // Anything else lies over it and would take the tap.
        if (hit && (hit == control->element || control->element->isDeepChild(hit))) {
            // Counted only now, so a control that is covered keeps its weight for the time when it
            // can be reached.
            ++mMemory[control->name];
            mJournal.reach("controls", control->name);
            mJournal.note(control->name);
            return *control;
        }
        controls.erase(control);
    }
    return std::nullopt;
}

Point Monkey::anywhere() {
    return {mDice.between(0, root().bounds().width), mDice.between(0, root().bounds().height)};
}

void Monkey::press(Point point) {
    if (mUsesFingers) {
        input::touchDown(1, inPixels(point));
    } else {
        // The pointer is moved there first, as a real mouse cannot press where it has not been.
        input::moveMouse(inPixels(point));
        input::pressMouse(inPixels(point));
    }
}

void Monkey::slideTo(Point point) {
    mUsesFingers ? input::touchMove(1, inPixels(point)) : input::dragMouse(inPixels(point));
    // A frame after each move lets the client see the steps of a drag one by one, not just the
    // last.
    mDriver.frame();
}

void Monkey::release(Point point) {
    mUsesFingers ? input::touchUp(1, inPixels(point)) : input::releaseMouse(inPixels(point));
}

void Monkey::tap(Point point) {
    press(point);
    // Otherwise press and release reach the client without a frame between them.
    if (mDice.chance(0.3)) {
        mDriver.frame();
    }
    release(point);
}

void Monkey::drag(Point from, Point to) {
    press(from);
    // Over a distance of 100 the pointer stops at 20, 60 and 100, so the release comes where the
    // last move ended.
    for (const double share : {0.2, 0.6, 1.0}) {
        slideTo(from + (to - from) * share);
    }
    release(to);
}

// Mostly long enough for a screen to open; sometimes the next action meets it half loaded or half faded.
void Monkey::pause() {
    mDriver.frame();
    if (mDice.chance(0.8)) {
        mDriver.frame(mDice.below(700));
    }
}

void Monkey::tapControl() {
    const auto control = choose(isControl);
    // With nothing to touch it still taps somewhere, so that a screen without controls does not
    // bring the run to a halt.
    tap(control ? control->point : anywhere());
}

void Monkey::tapTwice() {
    const auto control = mDice.chance(0.7) ? choose(isControl) : std::nullopt;
    const Point point = control ? control->point : anywhere();
    mJournal.note("twice");
    // Both taps use the same point, chosen once. The second may meet something else there if the
    // first has changed the screen.
    tap(point);
    tap(point);
}

void Monkey::tapAnywhere() {
    mJournal.note("a tap anywhere");
    tap(anywhere());
}

// Panning there would take a hundred actions, so the camera is put over it.
void Monkey::tapEntity() {
    if (!mapIsShown()) {
        return tapControl();
    }
    // Mostly the home colony, whose id is cut to its last three digits: 3012 becomes 12.
    const int colony = mDice.chance(0.7) ? ProfileManager::instance().homeColonyId() % 1000 : 1 + mDice.below(COLONIES);
    const int factory = 1 + mDice.below(mDice.chance(0.7) ? 12 : FACTORIES_OF_A_COLONY);
    const WorldEntity* entity =
        EntityManager::instance().getEntity(mDice.chance(0.3) ? colony : colony * 100 + factory);
    // A quarter of the time one of the player's transporters takes the place of the entity, even
    // where the id above led to nothing.
    const TransporterView* fleet = TransporterManager::instance().view();
    if (fleet && fleet->numTransporter() > 0 && mDice.chance(0.25)) {
        entity = fleet->transporters()[mDice.below(fleet->numTransporter())];
    }
    if (entity) {
        mJournal.note(fmt::format("entity {}", entity->id()));
        CameraController& rig = World::instance().cameraController();
        rig.setInstantDistance(mDice.between(8, 30));
        rig.setTarget(entity->pos(), true);
        // Gives the camera a frame at its new place before the tap in the centre, where the entity
        // should now be.
        mDriver.frame(400);
        tap(root().bounds().centre());
    }
}

void Monkey::hold() {
    if (const auto control = choose(isControl)) {
        mJournal.note("held");
        press(control->point);
        // Five frames of 400 ms keep the control pressed for two seconds.
        for (int i = 0; i < 5; ++i) {
            mDriver.frame(400);
        }
        release(control->point);
    }
}

void Monkey::hover() {
    if (const auto control = choose([](XDisplayObject& element) { return !element.tooltip().empty(); })) {
        mJournal.note("hovered");
        input::moveMouse(inPixels(control->point));
        mDriver.frame(1000);
    }
}

void Monkey::dragAnywhere() {
    mJournal.note("a drag anywhere");
    const bool turns = mDice.chance(0.2);
    // Drawn on its own line because C++ leaves the order of evaluating arguments open; two draws
    // within the call could swap start and end between compilers.
    const Point from = anywhere();
    input::setRightButton(turns);
    drag(from, anywhere());
    // Set back after the drag, or later presses would be made with the right button too.
    input::setRightButton(false);
}

void Monkey::dragAndDrop() {
    const auto source = choose([](XDisplayObject& element) { return element.drag() || is<XSlider>(element); });
    if (!source) {
        return tapControl();
    }
    // Looked for before the drag starts, while the source is still in its place. A slider, or a
    // source without any target in sight, may be let go anywhere.
    const auto target = choose([](XDisplayObject& element) { return element.drop(); });
    mJournal.note("dragged");
    drag(source->point, target ? target->point : anywhere());
}

void Monkey::pinch() {
    if (!mUsesFingers) {
        return turnWheel();
    }
    mJournal.note("a pinch");
    const Point thumb = anywhere();
    const Point finger = anywhere();
    // The resting finger is number 2, because drag moves number 1. It goes down first and up last,
    // so both touch during the whole drag.
    input::touchDown(2, inPixels(thumb));
    drag(finger, anywhere());
    input::touchUp(2, inPixels(thumb));
}

void Monkey::turnWheel() {
    mJournal.note("the wheel");
    const Point point = inPixels(anywhere());
    input::moveMouse(point);
    input::turnWheel(point, mDice.between(-12, 12));
}

void Monkey::fillInput() {
    const auto control = choose(is<XTextInput>);
    if (!control) {
        return tapControl();
    }
    std::string text = fmt::format(fmt::runtime(contains(control->name, "mail") ? "ape{}@example.org" : "Monkey{}"),
                                   mDice.below(1000));
    // A fifth of all texts are odd ones, and a twentieth are 3000 letters long.
    if (mDice.chance(0.25)) {
        text = mDice.chance(0.2) ? std::string(3000, 'W') : mDice.oneOf(ODD_TEXTS);
    }
    mJournal.note(fmt::format("typed {:.40}", text));
    tap(control->point);
    // The tap must have given the field the focus before keys are sent. Control and A then select
    // the old text, so that the new one replaces it.
    mDriver.frame();
    input::pressKey('A', {.control = true});
    input::type(text);
    if (mDice.chance(0.4)) {
        input::pressKey(keys::ENTER);
    }
}

void Monkey::pressKey() {
    const std::uint32_t key = mDice.oneOf(KEYS);
    mJournal.note(fmt::format("key {}", key));
    input::keyDown(key, {.shift = mDice.chance(0.2), .control = mDice.chance(0.2), .alt = mDice.chance(0.05)});
    // The key stays down for a frame of 100 ms, so the client can see it held.
    mDriver.frame(100);
    input::keyUp(key);
}

void Monkey::resize() {
    const auto [width, height] = mDice.oneOf(WINDOW_SIZES);
    mJournal.note(fmt::format("a window of {} x {}", width, height));
    mDriver.resize(width, height);
    // A window of 1 x 1 or 2000 x 30 gets a single tap and is then enlarged again, as little could
    // be done in it. 320 x 200 is just large enough to stay.
    if (std::min(width, height) < 200) {
        tapAnywhere();
        mDriver.resize(WINDOW_SIZES[0].first, WINDOW_SIZES[0].second);
    }
}

void Monkey::minimise() {
    mJournal.note("minimised");
    Stage::instance().dispatchInput({.kind = Kind::Deactivate});
    // Time goes on while the window is inactive, here five seconds, before it is activated again.
    for (int i = 0; i < 5; ++i) {
        mDriver.frame(1000);
    }
    Stage::instance().dispatchInput({.kind = Kind::Activate});
}

void Monkey::loseContext() {
    mJournal.note("the context is lost");
    TestGpu::context().lose();
}

void Monkey::jumpInTime() {
    const int seconds = mDice.below(mDice.chance(0.1) ? 1800 : 60);
    mJournal.note(fmt::format("a frame of {} s", seconds));
    // All the time passes in a single frame, up to 59 seconds or, in a tenth of the calls, up to
    // 1799. Timers then have to cope with one large step.
    mDriver.frame(seconds * 1000);
}

} // namespace quellan::test
