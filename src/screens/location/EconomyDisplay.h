#pragma once

#include <string>
#include <string_view>

#include "enums/GoodType.h"

namespace quellan {

class Location;
class Transporter;
class XDisplayObject;

// The small displays that markers, rows and panels share. Each sets the elements that the holder has, by name.

/// The good's icon, and its group's colour on the frame (a `tOutputGood` or `tInputGood`).
void showGood(XDisplayObject& holder, GoodType good, std::string_view frame = "uiImgIconBG",
              std::string_view icon = "uiImgIcon");

/// The bar "uiImgProgress". A fraction that is no number leaves it as it is.
void showProgress(XDisplayObject& holder, double fraction);

/// How full a store is: the bar, and "uiImgAlert" below the half. Up to the half the bar is red, or yellow if hopeful.
void showStock(XDisplayObject& holder, double fill, bool hopeful);

/// The share of its capacity that the location holds of the good; no number while the capacity is unknown.
double fillOf(const Location& location, GoodType good);

/// The round check mark of a row that can be chosen.
void showCheckMark(XDisplayObject& mark, bool selected);

/// Gives "uiSpeed", "uiCapacity", "uiReliability" and "uiEfficiency" the colour of the plugin's rarity where it
/// improves them. True when it improves any.
bool showPluginColors(XDisplayObject& holder, const Transporter& transporter);

/// For each attribute of a transporter type the block named "ui" and the attribute: what the type reaches with the
/// research so far, and bars for it as it is built, with that research and with all. A bonus transporter has only the
/// last one.
void showAttributes(XDisplayObject& holder, int transporterType);

std::string levelText(int level);
/// "Colony Lv. 3".
std::string typeAndLevel(const Location& location);
/// The wait at a factory; a blank time while it is unknown, and for a colony.
std::string waitText(const Location& location);
/// With a "+" unless it is negative.
std::string signedNumber(double value);

} // namespace quellan
