#pragma once

#include <memory>
#include <variant>

#include "support/Bytes.h"
#include "system/basic/BaseObject.h"

namespace quellan {

namespace platform {
struct Picture;
struct XmlElement;
} // namespace platform

/// What the asset cache can hold: bytes, a document, a picture, or an object such as a texture.
using Asset = std::variant<std::monostate, std::shared_ptr<const Bytes>, std::shared_ptr<const platform::XmlElement>,
                           std::shared_ptr<const platform::Picture>, Ref<BaseObject>>;

enum class DataState { Unavailable, Loading, Available };

/// One entry of the asset cache.
struct DataContainer {
    Asset data;
    DataState state = DataState::Unavailable;

    bool loading() const { return state == DataState::Loading; }
};

} // namespace quellan
