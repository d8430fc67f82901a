/*
 * Converts attachment trees from and to Value, and turns a node's position and rotation into a
 * matrix. fromValue starts readNode at depth 0, which checks a node before it descends into the
 * children; toValue walks the tree the same way and writes the keys that readNode looks up. A
 * broken rule anywhere ends the whole read with FormatError, so no partial tree comes back.
 */
#include "system/gfx/mesh/MeshAttachment.h"

#include <cstddef>
#include <string_view>

#include "support/Bytes.h"
#include "support/Text.h"
#include "support/Value.h"
#include "system/math/Base3D.h"

namespace quellan {
namespace {

/// Some exported files name their attachments by the full path on the artist's machine.
constexpr std::string_view EXPORT_FOLDER = "C:/depot/vesk/mainline/client/assets/";

std::string assetPath(std::string_view file) {
    std::string path = replaceAll(file, "\\", "/");
    // The slashes are unified first because EXPORT_FOLDER is spelled with forward ones. A path
    // without that folder keeps its full length.
    if (const std::size_t at = path.find(EXPORT_FOLDER); at != std::string::npos) {
        path.erase(at, EXPORT_FOLDER.size());
    }
    return path;
}

V3D readVector(const Value& value) {
    return {value["x"].toNumber(0), value["y"].toNumber(0), value["z"].toNumber(0)};
}

Value vectorValue(const V3D& v) {
    return {{"x", v.x}, {"y", v.y}, {"z", v.z}};
}

MeshAttachment readNode(const Value& value, int depth) {
    MeshAttachment node{.file = assetPath(value["file"].textView()),
                        .scale = value["scale"].toNumber(1),
                        .name = value["name"].toText()};
    // The root has depth 0, so a node at depth 16 passes and one at 17 throws before its children
    // are read, which bounds the recursion.
    if (depth > MeshAttachment::MAX_DEPTH) {
        throw FormatError("the attachments nest too deeply");
    }
    if (depth > 0 && node.file.empty()) {
        throw FormatError("an attachment names no file");
    }
    if (value.has("pos")) {
        node.pos = readVector(value["pos"]);
        node.rotation = readVector(value["rotation"]);
    }
    for (const Value& child : value["children"].items()) {
        node.children.push_back(readNode(child, depth + 1));
    }
    return node;
}

} // namespace

MeshAttachment MeshAttachment::fromValue(const Value& root) {
    return readNode(root, 0);
}

Value MeshAttachment::toValue() const {
    Value childValues = Value::array();
    for (const MeshAttachment& child : children) {
        childValues.push(child.toValue());
    }
    // pos is written even when it is zero, since readNode takes the rotation only along with a
    // pos.
    return {{"name", name},
            {"file", file},
            {"scale", scale},
            {"pos", vectorValue(pos)},
            {"rotation", vectorValue(rotation)},
            {"children", childValues}};
}

M3D MeshAttachment::placement() const {
    Base3D frame{.pos = pos};
    frame.setRotation(rotation);
    return frame.transposedMatrix();
}

} // namespace quellan
