#pragma once

namespace quellan {

/// Disposes the single instances of these classes in order, without making any that does not exist.
template <class... Singletons>
void disposeExisting() {
    ((Singletons::existing() ? Singletons::existing()->dispose() : void()), ...);
}

} // namespace quellan
