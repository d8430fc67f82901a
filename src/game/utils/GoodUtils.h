#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "enums/GoodGroupType.h"
#include "enums/GoodType.h"

namespace quellan {

class Value;

/// What a stop that loads nothing loads, and what an empty transporter carries.
inline constexpr GoodType NO_GOOD{0};

/// Everything about a good, from the server's table of goods. A good that the table lacks has no group, and level,
/// era and price 0.
namespace GoodUtils {

// 0xAARRGGBB
inline constexpr std::uint32_t COLOR_SOLID = 0xFFFF561B;
inline constexpr std::uint32_t COLOR_LIQUID = 0xFF3888B4;
inline constexpr std::uint32_t COLOR_GAS = 0xFFFFD04E;
inline constexpr std::uint32_t COLOR_ALL = 0xFFFFFFFF;

/// Replaces the table with these records.
void initData(const Value& table);
/// The server's table or the client's own list of goods has it.
bool isKnown(GoodType good);

/// Translated, once for each good.
const std::string& getName(GoodType good);
const std::string& getIcon(GoodType good);

GoodGroupType getGoodGroup(GoodType good);
std::uint32_t getGroupColor(GoodGroupType group);
std::uint32_t getGoodColor(GoodType good);
std::string getGroupIcon(GoodGroupType group);
std::string getGoodGroupIcon(GoodType good);
/// A text key, for a text field to translate.
std::string getGroupName(GoodGroupType group);
/// Translated.
std::string getGoodGroupName(GoodType good);

/// The variable of the price curves of goods and licences.
double getGoodLevel(GoodType good);
/// The first era in which the good is available.
int getGoodPhase(GoodType good);
bool isGoodPhaseOk(GoodType good);
/// How many goods the eras up to this one bring. Their ids count from 1.
int countGoodsUpTo(int era);
/// Those of the eras reached so far, by id.
std::vector<GoodType> goodsSoFar();
/// The base price, not rounded.
double getGoodPrice(GoodType good);

} // namespace GoodUtils
} // namespace quellan
