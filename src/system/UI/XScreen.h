#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "system/UI/XLibrary.h"
#include "system/load/LoadWait.h"

namespace quellan {

/// The base of every screen (docs/writing-a-screen.md): it loads one layout file into itself, fades in once its
/// pictures are there, moves between named screen states, and fades out and is disposed when closed. Its owner puts it
/// into the tree.
class XScreen : public XLibrary {
public:
    static constexpr std::string_view STATE_START = "start";
    static constexpr std::string_view STATE_NORMAL = "default";
    static constexpr std::string_view STATE_HIGHSCORE = "highscore";
    static constexpr EventType SCREEN_LOADED = "XScreen:screenLoaded";
    static constexpr EventType SCREEN_CLOSED = "XScreen:screenClosed";
    static constexpr EventType SCREEN_DISPOSED = "XScreen:screenDisposed";

    /// A singleton screen disposes the open screen of its class when it is set up.
    explicit XScreen(bool singleton = false);

    /// With its package, as page views report it: "screens.user::Login".
    virtual std::string_view className() const = 0;

    /// The newest screen of exactly this class, until it is disposed; null otherwise.
    template <class Screen>
    static Screen* openScreen() {
        return static_cast<Screen*>(newestOf(typeid(Screen)));
    }
    template <class Screen>
    static bool isScreenOpen() {
        return openScreen<Screen>() != nullptr;
    }
    /// Sends `SCREEN_DISPOSED` and `XLIBRARY_FAILED` for every screen, which is the event's subject.
    static XEventDispatcher& staticDispatcher();

    /// Loads a file of the layout folder. `onLoadComplete` follows in a later frame, never within this call.
    void load(std::string_view file);
    void readScreen(const LayoutFile& layout);
    bool screenLoaded() const { return mScreenLoaded; }
    /// From `load` until it begins to show, or has failed to load.
    bool arriving() const { return mArrival.has_value(); }
    bool loadAhead() override { return (mScreenLoaded || !arriving()) && XLibrary::loadAhead(); }

    const std::string& screenState() const { return mScreenState; }
    /// Moves the numbers that the layout lists for both states from the current state to this one.
    void translateScreenState(std::string_view state);
    /// Applies all of the state at once.
    void forceScreenState(std::string_view state);
    /// True while the screen fades or moves between states.
    bool inTransition() const;

    virtual void close();
    bool isClosed() const { return mClosed; }

    /// Puts a backdrop behind the screen that swallows every touch aimed past it.
    void block();
    void unblock();
    /// Scales the screen to the largest size that fits the canvas.
    void superSizeScreen();
    /// The scale that the screen takes on a phone.
    double smartScale() const { return mSmartScale; }
    void setSmartScale(double scale) { mSmartScale = scale; }
    static bool smartPhone();
    void trackPageView() const;

    /// "uiBtClose" closes the screen, unless it has a handler of its own.
    void onButtonClick(XButton& button) override;
    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void update() override;
    void draw() override;

protected:
    using Transition = Ref<XAnimation> (*)();

    void setUp() override;
    void onDispose() override;
    void onLayoutArrived(const LayoutFile& layout) override { readScreen(layout); }
    void fail(std::string_view reason) override;

    /// The whole tree stands. An override calls the base first, then finds and fills its elements.
    virtual void onLoadComplete();
    /// It begins to show.
    virtual void onArrival() {}
    virtual void onInAnimationComplete() {}
    /// A move between two screen states has ended.
    virtual void onScreenTransititonFinished() {}

    /// The screen appears and goes at once.
    void disableTransitions() { mDefaultInTransitionClass = mDefaultOutTransitionClass = nullptr; }

    /// Null for none.
    Transition mDefaultInTransitionClass;
    Transition mDefaultOutTransitionClass;
    /// The state to move to after loading; empty for none.
    std::string mScreenStartState{STATE_NORMAL};
    int mScreenTransitionDuration = 300; ///< milliseconds
    /// A screen that builds its tree in code sets this itself.
    bool mScreenLoaded = false;

private:
    static XScreen* newestOf(const std::type_info& type);

    void readScreenPart();
    void appear();
    void stepScreenState();
    void onFadedOut();

    bool mSingleton;
    bool mClosed = false;
    std::string mScreenState{STATE_START};
    std::string mScreenLastState{STATE_START};
    std::optional<std::int64_t> mScreenTransitionTime; ///< when the running move ends
    LayoutRef mXMLData;                                ///< held while the library part loads
    double mSmartScale = UNSET;
    Ref<XDisplayObject> mBlocker;
    std::optional<LoadWait> mArrival; ///< while it is arriving: the wait for its pictures
};

} // namespace quellan
