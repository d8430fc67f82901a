#pragma once

#include <string_view>

namespace quellan {

class XDisplayObject;
class XText;

/// Makes a box of fixed height taller by what a text inside it lacks, up to what any canvas holds.
/// The text's height must follow the box's.
void growToFit(XDisplayObject& box, XText* text);

/// Cuts a text that its box cannot hold, such as a long name, and ends it with an ellipsis.
void shortenToFit(XText* text);
/// Shows a text, which is no key, on the element of that name as far as its box can hold it.
void showShortened(XDisplayObject& holder, std::string_view name, std::string_view text);

} // namespace quellan
