/*
 * Implements a JSON-like value as a variant in which arrays and objects sit behind shared
 * pointers. Reading looks straight into that storage and answers a wrong kind or a missing key
 * with an empty view or one shared absent value. Changes to items and members pass through
 * `unshared`, which first gives the value storage of its own, so copies do not see each other's
 * edits. Objects keep their members in a vector and add a hash index once they grow.
 */
#include "support/Value.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <iterator>
#include <utility>

#include "support/Numbers.h"
#include "support/Text.h"

namespace quellan {
namespace {

const Value& absent() {
    static const Value ABSENT;
    return ABSENT;
}

} // namespace

struct Value::Object {
    /// Up to this many members, searching beats hashing.
    static constexpr std::size_t SMALL = 24;

    std::vector<Member> members;
    // Stays empty up to 24 members, then maps each key to its place in `members`, so it must be
    // rebuilt when places shift.
    TextMap<std::size_t> positions;

    /// The number of members when the key is missing.
    std::size_t find(std::string_view key) const {
        if (members.size() <= SMALL) {
            return std::ranges::find(members, key, &Member::key) - members.begin();
        }
        const auto found = positions.find(key);
        return found == positions.end() ? members.size() : found->second;
    }

    // Starts at the count already indexed: adding the 25th member indexes places 0 to 24 at once,
    // adding the 26th only place 25. This relies on keys being unique, which `edit` ensures by
    // searching first.
    void indexNewMembers() {
        for (std::size_t i = positions.size(); members.size() > SMALL && i < members.size(); ++i) {
            positions.emplace(members[i].key, i);
        }
    }
};

Value::Value(std::initializer_list<Member> members) : mData(std::make_shared<Object>()) {
    for (const Member& member : members) {
        set(member.key, member.value);
    }
}

Value::Value(const Value& other) = default;
// Leaves the source absent. A plain variant move would leave it an array or object with a null
// pointer, which `items` and `members` would then dereference.
Value::Value(Value&& other) noexcept : mData(std::exchange(other.mData, {})) {}
Value::~Value() = default;

Value& Value::operator=(Value other) noexcept {
    mData.swap(other.mData);
    return *this;
}

Value Value::object() {
    return Value(std::initializer_list<Member>());
}

Value Value::array(std::vector<Value> items) {
    Value result;
    result.editItems() = std::move(items);
    return result;
}

bool Value::truthy() const {
    if (isText()) {
        return !textView().empty();
    }
    return isArray() || isObject() || std::fabs(toNumber()) > 0;
}

double Value::toNumber() const {
    switch (kind()) {
        case Kind::Null:
            return 0;
        case Kind::Bool:
            return std::get<bool>(mData);
        case Kind::Number:
            return std::get<double>(mData);
        case Kind::Text:
            return parseNumber(textView());
        default:
            return NOT_A_NUMBER;
    }
}

double Value::toNumber(double fallback) const {
    const double number = toNumber();
    // Null alone converts to 0, so `isSet` is what makes it take the fallback: with 5, null gives
    // 5 but false gives 0.
    return isSet() && std::isfinite(number) ? number : fallback;
}

int Value::toInt() const {
    return quellan::toInt(toNumber());
}

std::string Value::toText(std::string_view fallback) const {
    switch (kind()) {
        case Kind::Bool:
            return truthy() ? "true" : "false";
        case Kind::Number:
            return numberToText(toNumber());
        case Kind::Text:
            return std::get<std::string>(mData);
        default:
            return std::string(fallback);
    }
}

std::string_view Value::textView() const {
    const auto* text = std::get_if<std::string>(&mData);
    return text ? *text : std::string_view();
}

std::vector<int> Value::toInts() const {
    std::vector<int> numbers;
    for (const Value& item : items()) {
        numbers.push_back(item.toInt());
    }
    return numbers;
}

std::vector<double> Value::toNumbers() const {
    std::vector<double> numbers;
    for (const Value& item : items()) {
        numbers.push_back(item.toNumber());
    }
    return numbers;
}

std::span<const Value> Value::items() const {
    const auto* array = std::get_if<std::shared_ptr<Array>>(&mData);
    return array ? **array : std::span<const Value>();
}

std::span<const Value::Member> Value::members() const {
    const auto* object = std::get_if<std::shared_ptr<Object>>(&mData);
    return object ? (*object)->members : std::span<const Member>();
}

std::vector<Value> Value::values() const {
    std::vector<Value> all(items().begin(), items().end());
    for (const Member& member : members()) {
        all.push_back(member.value);
    }
    return all;
}

const Value& Value::operator[](std::string_view key) const {
    const auto* object = std::get_if<std::shared_ptr<Object>>(&mData);
    if (!object) {
        return absent();
    }
    const std::size_t position = (*object)->find(key);
    return position < (*object)->members.size() ? (*object)->members[position].value : absent();
}

const Value& Value::at(std::int64_t index) const {
    if (isObject()) {
        return (*this)[std::to_string(index)];
    }
    const auto all = items();
    return index >= 0 && index < std::ssize(all) ? all[index] : absent();
}

// Hands out storage that only this value holds. Another kind is dropped for an empty container; a
// shared one is copied one level deep, and nested containers stay shared until they are edited in
// turn.
template <class T>
T& Value::unshared() {
    auto* storage = std::get_if<std::shared_ptr<T>>(&mData);
    if (!storage) {
        return *mData.emplace<std::shared_ptr<T>>(std::make_shared<T>());
    }
    if (storage->use_count() > 1) {
        *storage = std::make_shared<T>(**storage);
    }
    return **storage;
}

// The value is taken by copy, so putting a value into itself stores its former content and makes
// no cycle.
Value& Value::set(std::string_view key, Value value) {
    edit(key) = std::move(value);
    return *this;
}

Value& Value::edit(std::string_view key) {
    Object& object = unshared<Object>();
    const std::size_t position = object.find(key);
    if (position == object.members.size()) {
        object.members.emplace_back(key, Value());
        object.indexNewMembers();
    }
    return object.members[position].value;
}

void Value::erase(std::string_view key) {
    if (!isObject()) {
        return;
    }
    Object& object = unshared<Object>();
    if (const std::size_t position = object.find(key); position < object.members.size()) {
        object.members.erase(object.members.begin() + static_cast<std::ptrdiff_t>(position));
        // The members behind the erased one moved down by one, so their old places are wrong. With
        // 24 or fewer left, the index stays empty.
        object.positions.clear();
        object.indexNewMembers();
    }
}

Value& Value::push(Value item) {
    editItems().push_back(std::move(item));
    return *this;
}

std::vector<Value>& Value::editItems() {
    return unshared<Array>();
}

bool Value::operator==(const Value& other) const {
    if (isArray() && other.isArray()) {
        return std::ranges::equal(items(), other.items());
    }
    if (isObject() && other.isObject()) {
        const auto allFoundIn = [](const Value& a, const Value& b) {
            return std::ranges::all_of(a.members(),
                                       [&](const Member& member) { return b[member.key] == member.value; });
        };
        // A member stored as absent equals a missing one, so {a: 1} equals {a: 1, b: absent}. The
        // first pass compares values; the second only looks for members of the other that are
        // missing here.
        return allFoundIn(*this, other) &&
               std::ranges::all_of(other.members(), [&](const Member& m) { return m.value.isAbsent() || has(m.key); });
    }
    // Two arrays or two objects never get here, so no pointers are compared; different kinds are
    // unequal, and so is NaN with itself.
    return mData == other.mData;
}

} // namespace quellan
