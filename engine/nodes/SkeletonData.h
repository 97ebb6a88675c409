// A figure's files, parsed into flat lists that are cheap to play from. engine/nodes/FIGURES.md describes the files.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/render/Renderer.h"

namespace engine {

// How a bone stands in its parent. As an animation's value: the difference from the rest pose, factors for the scale.
struct Joint {
    Vec2 position;
    Vec2 scale{1, 1};
    Vec2 shear;          // degrees
    float rotation = 0;  // degrees, clockwise
    Affine transform() const;
};

struct SkeletonData {
    struct Bone {
        std::string name;
        int parent = -1;  // always before its children
        Joint rest;
    };
    // A piece's name in a slot; what it looks like depends on the skin.
    struct Attachment {
        std::string name;
        int slot = 0;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        int attachment = -1;
        std::array<float, 4> color{1, 1, 1, 1};
        Blend blend;
    };
    struct Piece {
        int page = 0;
        std::vector<Vec2> corners;  // in the bone's space; four of them for a plain picture, in the renderer's order
        std::vector<Vec2> uvs;
        std::vector<uint16_t> triangles;  // none for a plain picture
    };
    struct Skin {
        std::string name;
        std::vector<int> pieces;  // by attachment, -1 for none
    };

    enum class Property : uint8_t { Rotate, Move, Scale, Shear, Color, Attachment, Deform, Order };
    static constexpr int Linear = -1;
    static constexpr int Step = -2;
    struct Key {
        float time = 0;
        int ease = Linear;              // to the next key: one of the above or an index into `eases`
        std::array<float, 4> values{};  // indices into `attachments`, `shifts` or `orders` where those are keyed
    };
    struct Timeline {
        Property property = Property::Rotate;
        int target = 0;  // bone, slot or, for `Deform`, attachment
        std::vector<Key> keys;
    };
    struct Event {
        float time = 0;
        std::string name;
    };
    struct Animation {
        std::string name;
        float length = 0;
        std::vector<Timeline> timelines;
        std::vector<Event> events;
    };
    using Ease = std::array<float, 17>;  // progress at even steps of time

    std::string name;  // of the file, for the log
    Size size;
    float reach = 0;  // no pose shows anything further from the origin
    std::vector<Bone> bones;
    std::vector<Slot> slots;  // back to front
    std::vector<Attachment> attachments;
    std::vector<Piece> pieces;
    std::vector<Skin> skins;  // the first is the default; the others hold its pieces where they have none
    std::vector<Animation> animations;
    std::vector<std::pair<std::string, int>> animationNames;  // sorted; several names may share one animation
    std::vector<std::vector<Vec2>> shifts;                    // of a mesh's corners
    std::vector<std::vector<uint16_t>> orders;                // of slots, back to front
    std::vector<Ease> eases;
    std::vector<std::shared_ptr<Texture>> pages;

    int bone(std::string_view name) const;  // -1 when there is none; the same below
    int slot(std::string_view name) const;
    int skin(std::string_view name) const;
    int attachment(int slot, std::string_view name) const;
    int animation(std::string_view name) const;
};

// Null, with a log line, when a file is missing or no figure can be made of it. What is broken in a readable file is
// left out. `loadPage` finds a page's picture by its file name.
std::shared_ptr<const SkeletonData> parseSkeleton(
    const std::string& name, const std::string& json, const std::string& atlas,
    const std::function<std::shared_ptr<Texture>(const std::string& file)>& loadPage);

}  // namespace engine
