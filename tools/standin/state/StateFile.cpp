/*
 * Turns a whole State into JSON text and back, and keeps that text on disk. Both directions walk
 * the types at compile time: a record is taken apart through the names and the tie that
 * QUELLAN_STORED generates, and its fields are handled recursively until plain values remain. A
 * field listed in that macro is thus both written and read, under its own name, so renaming one
 * cuts it off from values already on disk.
 */
#include "standin/state/StateFile.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <unistd.h>

#include <cstddef>
#include <fstream>
#include <sstream>
#include <string_view>
#include <system_error>
#include <tuple>
#include <type_traits>
#include <vector>

#include "standin/state/State.h"
#include "support/Bytes.h"
#include "support/Text.h"

namespace quellan::standin {
namespace {

template <class T>
concept Record = requires { T::FIELD_NAMES; };
template <class T>
concept Dictionary = requires { typename T::mapped_type; };
// Tested before the other two kinds, so that a std::string is stored as one text and not as a list
// of characters.
template <class T>
concept Plain = std::is_convertible_v<T, Value>;

template <class T, class Visit>
void forEachField(T& record, Visit visit) {
    // The preprocessor joins the macro's arguments with single spaces, even across lines, so
    // `Stop` yields "locationId, load, unload" and the split gives three names. fields() ties the
    // same arguments in the same order, and the comma fold visits them from left to right, which
    // keeps each name beside its field.
    static const std::vector<std::string_view> NAMES = split(T::FIELD_NAMES, ", ");
    std::size_t index = 0;
    std::apply([&](auto&... field) { (visit(NAMES[index++], field), ...); }, record.fields());
}

/// A record becomes an object, a collection a list, and a dictionary a list of pairs.
template <class T>
Value store(const T& source) {
    if constexpr (Plain<T>) {
        return source;
    } else if constexpr (Record<T>) {
        Value object;
        forEachField(source, [&](std::string_view name, const auto& field) { object.set(name, store(field)); });
        return object;
    } else {
        Value list = Value::array();
        for (const auto& item : source) {
            if constexpr (Dictionary<T>) {
                // A pair keeps a numeric key a number, where an object would need text:
                // `containers` with 2 under good 3 becomes [[3,2]].
                list.push(Value::array({store(item.first), store(item.second)}));
            } else {
                list.push(store(item));
            }
        }
        return list;
    }
}

void expect(bool condition) {
    if (!condition) {
        throw FormatError("a field is missing or of the wrong kind");
    }
}

template <Plain T>
T restorePlain(const Value& stored) {
    if constexpr (std::is_same_v<T, Value>) {
        return stored;
    } else if constexpr (std::is_same_v<T, std::string>) {
        expect(stored.isText());
        return stored.toText();
    } else if constexpr (std::is_same_v<T, bool>) {
        expect(stored.isBool());
        return stored.truthy();
    } else {
        expect(stored.isNumber());
        return std::is_floating_point_v<T> ? static_cast<T>(stored.toNumber()) : static_cast<T>(stored.toInt());
    }
}

template <class T>
T restore(const Value& stored) {
    T result{};
    if constexpr (Plain<T>) {
        result = restorePlain<T>(stored);
    } else if constexpr (Record<T>) {
        // Fields are looked up by name, so their order in the file does not matter and names
        // unknown to the record are ignored.
        forEachField(result, [&]<class F>(std::string_view name, F& field) { field = restore<F>(stored[name]); });
    } else {
        expect(stored.isArray());
        for (const Value& item : stored.items()) {
            if constexpr (Dictionary<T>) {
                result.emplace(restore<typename T::key_type>(item[0]), restore<typename T::mapped_type>(item[1]));
            } else {
                // Inserting at the end suits vectors and sets alike, and keeps a vector's order.
                result.insert(result.end(), restore<typename T::value_type>(item));
            }
        }
    }
    return result;
}

bool writeDurably(int file, std::string_view text) {
    while (!text.empty()) {
        // A write may take only part of the text; the next round sends the rest.
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written < 0) {
            return false;
        }
        text.remove_prefix(written);
    }
    return ::fsync(file) == 0;
}

} // namespace

std::string stateToText(const State& state) {
    return store(state).toJson();
}

State stateFromText(std::string_view text) {
    const std::optional<Value> stored = Value::parse(text);
    if (!stored) {
        throw FormatError("it is not JSON");
    }
    return restore<State>(*stored);
}

std::optional<State> readStateFile(const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) {
        return std::nullopt;
    }
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    try {
        return stateFromText(text.view());
    } catch (const FormatError& error) {
        throw FormatError(fmt::format("cannot read {}: {}; remove it to start anew", path.string(), error.what()));
    }
}

void writeStateFile(const std::filesystem::path& path, std::string_view text) {
    const std::string draft = path.string() + ".new";
    const int file = ::open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC | O_NOFOLLOW, S_IRUSR | S_IWUSR);
    const bool written = file >= 0 && writeDurably(file, text);
    // Taken before the close, which may overwrite errno.
    const int reason = errno;
    if (file >= 0) {
        ::close(file);
    }
    if (!written) {
        throw std::system_error(reason, std::generic_category(), "cannot write " + path.string());
    }
    // The draft lies beside the target, so the rename stays within one directory. It comes after
    // the fsync, so the name never passes to content that has not been flushed.
    std::filesystem::rename(draft, path);
}

} // namespace quellan::standin
