#pragma once

#include <string_view>
#include <tuple>

/// Names the fields of a record that go into the state file (StateFile.cpp).
#define QUELLAN_STORED(...)                                       \
    static constexpr std::string_view FIELD_NAMES = #__VA_ARGS__; \
    auto fields() {                                               \
        return std::tie(__VA_ARGS__);                             \
    }                                                             \
    auto fields() const {                                         \
        return std::tie(__VA_ARGS__);                             \
    }
