/*
 * Makes a record wrong in one random place or, now and then, in many of its numbers at once.
 * spoil() has collect() list the places of the record with a name, a pointer and a weight, draws
 * one and overwrites it with what damaged() returns. damaged() leaves it to the dice whether the
 * value is dropped, mistyped, swollen or misleading. mTurns counts the hits by name and outlives
 * the records, so a place hit in one record is drawn less often in the next.
 */
#include "play/survival/Spoiler.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <string_view>
#include <vector>

namespace quellan::test {
namespace {

constexpr double HUGE_NUMBERS[] = {2147483647, -2147483648.0, 4294967295, 1e9, -1e9, 1e18, 1e308, -1e308, 1e-300};
/// Ids of nothing, and of something else: a colony, a factory, a plugin, a tech.
constexpr double STRAY_NUMBERS[] = {0, -1, 0.5, 1, 2, 7, 13, 101, 999, 2001, 987654};
constexpr const char* STRAY_TEXTS[] = {
    "", " ", "../../x", "SID_NONE", "{0} %s _VALUE0", "<b>[p=1]\n\t", "\xF0\x9F\x9A\x80", "-1"};
constexpr std::string_view REFERENCES[] = {"id", "Id", "Type", "type", "from", "to", "stops", "hotspot"};
constexpr double INFLATED_RECORDS = 0.06;
constexpr std::size_t HUGE_TEXT = 20'000;
constexpr std::size_t HUGE_LIST = 300;

} // namespace

std::string Spoiler::spoil(Value& record, const std::string& kind) {
    if (mDice.chance(INFLATED_RECORDS)) {
        inflateAmounts(record);
        return kind + " has huge amounts";
    }
    std::vector<Place> places;
    // The places point into the record itself, so it must not be changed between here and the
    // assignment below.
    collect(record, kind, places);
    const Place& place = *mDice.weighted(places);
    ++mTurns[place.name];
    Value worse = damaged(*place.value);
    // No client can tell a wrong key from a new one.
    if (place.name.ends_with(".token") && !worse.textView().empty()) {
        worse = "";
    }
    *place.value = worse;
    return fmt::format("{} = {:.60}", place.name, worse.isAbsent() ? "(dropped)" : worse.toJson());
}

// A place never hit weighs 4, then 1, 1/2, 1/3 and so on, so a new place is eight times as likely
// as one hit twice. The record as a whole is a place too. List items share one name ending in [],
// and so one count.
void Spoiler::collect(Value& value, const std::string& name, std::vector<Place>& places) {
    const auto turns = mTurns.find(name);
    places.push_back({name, &value, turns == mTurns.end() ? 4.0 : 1.0 / turns->second});
    if (value.isArray() && !value.empty()) {
        // One item stands for all.
        collect(value.editItems()[mDice.below(value.size())], name + "[]", places);
    }
    for (std::size_t i = 0; i < value.members().size(); ++i) {
        const std::string key = value.members()[i].key;
        collect(value.edit(key), std::string(name).append(".").append(key), places);
    }
}

// Sums and differences overflow only when several numbers are huge at once, in a record that is otherwise accepted.
void Spoiler::inflateAmounts(Value& value) {
    if (value.isNumber() && mDice.chance(0.5)) {
        value = mDice.oneOf(HUGE_NUMBERS);
    } else if (value.isArray()) {
        std::ranges::for_each(value.editItems(), [this](Value& item) { inflateAmounts(item); });
    }
    for (std::size_t i = 0; i < value.members().size(); ++i) {
        const std::string key = value.members()[i].key;
        // Goes by the ending of the key: playerId ends in Id and keeps its value, and a member
        // named stops is left alone with everything in it.
        if (std::ranges::none_of(REFERENCES, [&](std::string_view ending) { return key.ends_with(ending); })) {
            inflateAmounts(value.edit(key));
        }
    }
}

// Two of the five numbers lead to misleading(), which therefore has twice the share of each other
// kind of damage.
Value Spoiler::damaged(const Value& value) {
    switch (mDice.below(5)) {
        case 0:
            return {};
        case 1:
            return ofOtherKind();
        case 2:
            return swollen(value);
        default:
            return misleading(value);
    }
}

Value Spoiler::ofOtherKind() {
    const Value kinds[] = {nullptr,      true,           false,           3,
                           "text",       Value::array(), Value::object(), Value::array({nullptr, 1, "x"}),
                           {{"id", "x"}}};
    return mDice.oneOf(kinds);
}

// Repeats a list's own items until there are 300, so that each is well formed and only the length
// is unusual. Numbers, flags, objects and empty lists become a huge number.
Value Spoiler::swollen(const Value& value) {
    if (value.isText()) {
        return std::string(HUGE_TEXT, 'W');
    }
    if (value.isArray() && !value.empty()) {
        Value list = value;
        while (list.size() < HUGE_LIST) {
            list.push(mDice.oneOf(value.items()));
        }
        return list;
    }
    return mDice.oneOf(HUGE_NUMBERS);
}

Value Spoiler::misleading(const Value& value) {
    if (value.isText()) {
        return mDice.oneOf(STRAY_TEXTS);
    }
    if (value.isBool()) {
        return !value.truthy();
    }
    if (value.isArray()) {
        // Keeps only the beginning of the list, and at least the last item goes: of 5 items, 0 to
        // 4 remain.
        return Value::array({value.items().begin(), value.items().begin() + mDice.below(value.size())});
    }
    return value.isObject() ? Value::object() : Value(mDice.oneOf(STRAY_NUMBERS));
}

} // namespace quellan::test
