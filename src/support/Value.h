#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace quellan {

/// Dynamic data as JSON has it, plus "absent": what a missing member or item reads as.
///
/// Reading never throws and never inserts, so `answer["a"]["b"][3].toInt()` is safe on any answer. Objects keep the
/// order of their members. Copies are cheap and independent: they share storage until one is changed.
///
///     Value params = {{"id", 7}, {"stops", Value::array({1, 2})}};
class Value {
public:
    enum class Kind { Absent, Null, Bool, Number, Text, Array, Object };
    struct Member;

    Value() = default;
    Value(std::nullptr_t) : mData(nullptr) {}
    template <std::same_as<bool> T> // A template, so that pointers do not convert.
    Value(T flag) : mData(flag) {}
    template <class T>
        requires((std::is_arithmetic_v<T> || std::is_enum_v<T>) && !std::is_same_v<T, bool>)
    Value(T number) : mData(static_cast<double>(number)) {}
    Value(const char* text) : mData(std::string(text)) {}
    Value(std::string_view text) : mData(std::string(text)) {}
    Value(std::string text) : mData(std::move(text)) {}
    Value(std::initializer_list<Member> members);

    // Out of line: inlining the variant into every file costs much compile time.
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(Value other) noexcept;
    ~Value();

    static Value object();
    static Value array(std::vector<Value> items = {});
    template <class Range>
    static Value arrayOf(const Range& range) {
        return array(std::vector<Value>(std::begin(range), std::end(range)));
    }

    /// Nothing when the text is not JSON, or nests too deeply; `error` then says where.
    static std::optional<Value> parse(std::string_view json, std::string* error = nullptr);

    /// Absent members are left out; NaN and infinity become null. With an indent, one member to a line.
    std::string toJson(int indent = 0) const;

    Kind kind() const { return static_cast<Kind>(mData.index()); }
    bool isAbsent() const { return kind() == Kind::Absent; }
    bool isNull() const { return kind() == Kind::Null; }
    /// Neither absent nor null.
    bool isSet() const { return kind() > Kind::Null; }
    bool isBool() const { return kind() == Kind::Bool; }
    bool isNumber() const { return kind() == Kind::Number; }
    bool isText() const { return kind() == Kind::Text; }
    bool isArray() const { return kind() == Kind::Array; }
    bool isObject() const { return kind() == Kind::Object; }

    /// False for absent, null, false, 0, NaN and the empty text.
    bool truthy() const;
    /// Null and false are 0, true is 1, a text is parsed; absent and the rest are NaN.
    double toNumber() const;
    /// `toNumber`, or the fallback where that is not finite or the value is not set.
    double toNumber(double fallback) const;
    /// `toNumber` cut to an integer; NaN gives 0.
    int toInt() const;
    /// `toInt`, or the fallback where the value is not set.
    int toInt(int fallback) const { return isSet() ? toInt() : fallback; }
    std::uint32_t toUint() const { return static_cast<std::uint32_t>(toInt()); }
    /// Numbers and flags are spelt out; absent, null, arrays and objects give the fallback.
    std::string toText(std::string_view fallback = {}) const;
    /// The text without a copy; empty for every other kind.
    std::string_view textView() const;
    std::vector<int> toInts() const;
    std::vector<double> toNumbers() const;

    /// The number of items or members.
    std::size_t size() const { return items().size() + members().size(); }
    bool empty() const { return size() == 0; }
    /// Empty unless this is an array.
    std::span<const Value> items() const;
    /// Empty unless this is an object.
    std::span<const Member> members() const;
    /// The items of an array or the members' values of an object, for tables that come as either.
    std::vector<Value> values() const;

    /// True also for a member that is null.
    bool has(std::string_view key) const { return !(*this)[key].isAbsent(); }
    const Value& operator[](std::string_view key) const;
    /// An array's item, or the member of an object that has this number as its key.
    template <class T>
        requires(std::is_integral_v<T> || std::is_enum_v<T>)
    const Value& operator[](T index) const {
        return at(static_cast<std::int64_t>(index));
    }

    // Changing a value of another kind first makes it an empty object or array.
    Value& set(std::string_view key, Value value);
    /// The member, added as absent when missing. The reference lasts until this value is changed or copied.
    Value& edit(std::string_view key);
    void erase(std::string_view key);
    Value& push(Value item);
    /// The items. The reference lasts until this value is changed or copied.
    std::vector<Value>& editItems();

    /// Deep and strict: 1 is not "1". The order of members does not matter.
    bool operator==(const Value& other) const;

private:
    using Array = std::vector<Value>;
    struct Object;

    const Value& at(std::int64_t index) const;
    template <class T>
    T& unshared();

    std::variant<std::monostate, std::nullptr_t, bool, double, std::string, std::shared_ptr<Array>,
                 std::shared_ptr<Object>>
        mData;
};

struct Value::Member {
    Member(std::string_view name, Value content) : key(name), value(std::move(content)) {}

    std::string key;
    Value value;
};

} // namespace quellan
