#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quellan {

/// The name of an event, reduced to a hash so that comparing costs nothing.
///
///     static constexpr EventType DISPOSE = "XEventDispatcher::dispose";
class EventType {
public:
    constexpr EventType(std::string_view name) {
        for (const char character : name) {
            mHash = (mHash ^ static_cast<unsigned char>(character)) * 0x100000001B3;
        }
    }
    constexpr EventType(const char* name) : EventType(std::string_view(name)) {}
    EventType(const std::string& name) : EventType(std::string_view(name)) {}

    constexpr bool operator==(const EventType&) const = default;

private:
    std::uint64_t mHash = 0xCBF29CE484222325;
};

} // namespace quellan
