# How libraries and programs are declared: from all the sources of a folder, over one precompiled header.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)

set(QUELLAN_COMMON_HEADERS
    <algorithm> <array> <cmath> <cstdint> <cstring> <deque> <filesystem> <functional> <limits> <map> <memory> <numbers>
    <numeric> <optional> <set> <span> <stdexcept> <string> <string_view> <unordered_map> <unordered_set> <utility>
    <variant> <vector> <fmt/core.h>)

# quellan_precompile(<target> <headers>...): a target that only holds a precompiled header for others to reuse.
function(quellan_precompile target)
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${target}.cpp CONTENT "")
    add_library(${target} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${target}.cpp)
    target_link_libraries(${target} PUBLIC fmt::fmt)
    target_precompile_headers(${target} PRIVATE ${ARGN})
endfunction()

quellan_precompile(quellan_pch ${QUELLAN_COMMON_HEADERS})

# quellan_sources(<variable> <folder>): the folder's sources at any depth, but for a program's main.cpp.
function(quellan_sources variable folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    set(${variable} ${sources} PARENT_SCOPE)
endfunction()

# quellan_library(<target> <folder> <public dependencies>...)
function(quellan_library target folder)
    quellan_sources(sources ${folder})
    add_library(${target} STATIC ${sources} ${PROJECT_BINARY_DIR}/quellan_pch.cpp)
    target_link_libraries(${target} PUBLIC ${ARGN})
    target_precompile_headers(${target} REUSE_FROM quellan_pch)
endfunction()

# quellan_use_packages(<target> <pkg-config names>...): third-party libraries that only this target's sources see.
# Their compiler flags are left out, since any difference in flags would void the precompiled header.
function(quellan_use_packages target)
    pkg_check_modules(${target}_PACKAGES QUIET REQUIRED ${ARGN})
    target_include_directories(${target} SYSTEM PRIVATE ${${target}_PACKAGES_INCLUDE_DIRS})
    target_link_libraries(${target} PRIVATE ${${target}_PACKAGES_LINK_LIBRARIES})
endfunction()
