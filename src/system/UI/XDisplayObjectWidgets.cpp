// The lookups and setters by name that need to know the widget classes.
#include <cstdint>
#include <string_view>

#include "system/UI/XCheckButton.h"
#include "system/UI/XDisplayObject.h"
#include "system/UI/XList.h"
#include "system/UI/XSlider.h"
#include "system/UI/XTextInput.h"

namespace quellan {

XButton* XDisplayObject::findButton(std::string_view name) const {
    return find<XButton>(name);
}

XCheckButton* XDisplayObject::findCheckBox(std::string_view name) const {
    return find<XCheckButton>(name);
}

XText* XDisplayObject::findText(std::string_view name) const {
    return find<XText>(name);
}

XTextInput* XDisplayObject::findInput(std::string_view name) const {
    return find<XTextInput>(name);
}

XImage* XDisplayObject::findImage(std::string_view name) const {
    return find<XImage>(name);
}

XSlider* XDisplayObject::findSlider(std::string_view name) const {
    return find<XSlider>(name);
}

XList* XDisplayObject::findList(std::string_view name) const {
    return find<XList>(name);
}

void XDisplayObject::setText(std::string_view name, std::string_view text) {
    if (XText* element = findText(name)) {
        element->setText(text);
    }
}

void XDisplayObject::setPlainText(std::string_view name, std::string_view text) {
    if (XText* element = findText(name)) {
        element->setPlainText(text);
    }
}

void XDisplayObject::setLabel(std::string_view name, std::string_view text) {
    if (XButton* button = findButton(name)) {
        button->setText(text);
    }
}

void XDisplayObject::setTextColor(std::string_view name, std::uint32_t color) {
    if (XText* element = findText(name)) {
        element->setTextColor(color);
    }
}

void XDisplayObject::setCheck(std::string_view name, bool checked) {
    if (XCheckButton* check = findCheckBox(name)) {
        check->setValue(checked);
    }
}

void XDisplayObject::setImage(std::string_view name, std::string_view image) {
    if (XImage* element = findImage(name)) {
        element->setImage(image);
    }
}

} // namespace quellan
