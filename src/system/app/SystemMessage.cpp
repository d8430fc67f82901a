/*
 * Builds a message box from a picture and two labels on the stage's 2D layer. The singleton's
 * existence is itself the shown state: `show` disposes of any earlier box before building a new
 * one, and `hide` only disposes. The box is centred when built and again on every resize the stage
 * sends.
 */
#include "system/app/SystemMessage.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/app/Stage.h"
#include "system/app/display/StageBitmap.h"
#include "system/app/display/StageContainer.h"
#include "system/app/display/StageLabel.h"
#include "system/basic/DisposeExisting.h"
#include "system/load/EmbeddedAsset.h"

namespace quellan {
namespace {

// Both frames are measured from the box's top-left corner, since the labels are its children.
constexpr Rectangle TITLE_FRAME{250, 140, 420, 50};
constexpr Rectangle TEXT_FRAME{250, 170, 420, 100};
constexpr int TITLE_SIZE = 25;
constexpr int TEXT_SIZE = 20;
constexpr std::uint32_t TEXT_COLOR = 0x646363;

std::string withoutMarkup(std::string_view html) {
    std::string text;
    // Without a `<`, `open` is `npos` and the inner search fails as well, which ends the loop. A
    // `<` that no `>` follows therefore stays in the text.
    for (std::size_t open = html.find('<'); html.find('>', open) != std::string_view::npos; open = html.find('<')) {
        text += html.substr(0, open);
        html.remove_prefix(html.find('>', open) + 1);
    }
    text += html;
    // `&amp;` comes last so that nothing is decoded twice: `&amp;lt;` becomes `&lt;` and not `<`.
    for (const auto& [entity, character] : {std::pair{"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&amp;", "&"}}) {
        text = replaceAll(text, entity, character);
    }
    return text;
}

Ref<StageLabel> addLabel(StageContainer& box, const Rectangle& frame, int size, std::string text) {
    auto label = make<StageLabel>(TextFormat{.size = size, .color = TEXT_COLOR});
    label->setFrame(frame);
    label->setText(std::move(text));
    box.addChild(label);
    return label;
}

} // namespace

void SystemMessage::show(std::string_view title, std::string_view text, std::optional<platform::Picture> picture) {
    hide();
    instance().build(title, text, picture ? std::move(*picture) : EmbeddedAsset::picture(EmbeddedAsset::INFO));
}

void SystemMessage::hide() {
    disposeExisting<SystemMessage>();
}

bool SystemMessage::isShown() {
    return existing() != nullptr;
}

std::string SystemMessage::shownTitle() {
    return isShown() ? instance().mTitle->text() : "";
}

std::string SystemMessage::shownText() {
    return isShown() ? instance().mText->text() : "";
}

void SystemMessage::build(std::string_view title, std::string_view text, platform::Picture picture) {
    mBox = registerObject(make<StageContainer>());
    mPicture = make<StageBitmap>(std::move(picture));
    mBox->addChild(mPicture);
    // Only the title is stripped of markup; tags in the text would be shown as they stand.
    mTitle = addLabel(*mBox, TITLE_FRAME, TITLE_SIZE, withoutMarkup(title));
    mText = addLabel(*mBox, TEXT_FRAME, TEXT_SIZE, std::string(text));
    Stage::instance().layer().addChild(mBox);
    registerXEventListener(Stage::instance(), Stage::RESIZE, &SystemMessage::centre);
    centre();
}

void SystemMessage::centre() {
    const Stage& stage = Stage::instance();
    // The picture's size stands for the box's, which is never set here. A picture 600 wide on a
    // stage 800 wide goes to x = 100; on a stage 400 wide it goes to -100 and overhangs both sides
    // equally.
    mBox->setPosition({(stage.width() - mPicture->width()) / 2, (stage.height() - mPicture->height()) / 2});
}

} // namespace quellan
