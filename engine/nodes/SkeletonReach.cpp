/*
 * Works out a bound on how far a figure can stretch without posing it. The keys of the animations
 * give the largest move and scale of a bone and the largest shift of a mesh's corners. A pass from
 * parents to children turns these into bounds for the whole figure, to which the pieces of the
 * skins then add their furthest corners. Only lengths are added and multiplied, so rotations and
 * directions play no part.
 */
#include "engine/nodes/SkeletonReach.h"

#include <numbers>

namespace engine {
namespace {

using Data = SkeletonData;

// The most that a bone is ever moved and enlarged.
struct Extreme {
    float distance = 0;
    float scale = 1;
    bool sheared = false;
};

float larger(Vec2 factors) { return std::max(std::abs(factors.x), std::abs(factors.y)); }

// By how much easings that swing beyond their keys can raise a value.
float overshootOf(const Data& data) {
    float most = 1;
    for (const Data::Ease& ease : data.eases) {
        // A value between two keys is at most the larger one times this sum. Within 0 to 1 the sum
        // is 1; at 1.25 it is 1.25 + 0.25 = 1.5.
        for (const float way : ease) most = std::max(most, std::abs(way) + std::abs(1 - way));
    }
    return most;
}

}  // namespace

float reachOf(const Data& data) {
    const float overshoot = overshootOf(data);
    std::vector<Extreme> bones(data.bones.size());
    std::vector<float> bends(data.attachments.size());
    for (const Data::Animation& animation : data.animations) {
        for (const auto& [property, target, keys] : animation.timelines) {
            const auto at = size_t(target);
            for (const Data::Key& key : keys) {
                const Vec2 value = Vec2{key.values[0], key.values[1]} * overshoot;
                if (property == Data::Property::Move) bones[at].distance = std::max(bones[at].distance, value.length());
                if (property == Data::Property::Scale) bones[at].scale = std::max(bones[at].scale, larger(value));
                if (property == Data::Property::Shear) bones[at].sheared = true;
                if (property != Data::Property::Deform) continue;
                // A deform key holds an index, so the overshoot goes on the shifts' lengths
                // instead.
                for (const Vec2 shift : data.shifts[size_t(key.values[0])])
                    bends[at] = std::max(bends[at], shift.length() * overshoot);
            }
        }
    }

    // From each bone's own extremes to those in the figure.
    for (size_t i = 0; i < bones.size(); ++i) {
        const auto& [name, parent, rest] = data.bones[i];
        // Parents come before their children, so this entry already holds for the whole figure.
        const Extreme above = parent < 0 ? Extreme{} : bones[size_t(parent)];
        // Slanted axes of length 1 can lengthen a diagonal, up to the square root of 2 when they
        // fall together.
        const float shear = bones[i].sheared || rest.shear != Vec2{} ? std::numbers::sqrt2_v<float> : 1;
        // With 10 and a scale of 2 above, a rest position 3 away and a move of 4 give 10 + 2 * (3
        // + 4) = 24.
        bones[i].distance = above.distance + above.scale * (rest.position.length() + bones[i].distance);
        bones[i].scale *= above.scale * larger(rest.scale) * shear;
    }

    std::vector<float> lengths;  // to each piece's furthest corner; a piece may be in many skins
    for (const Data::Piece& piece : data.pieces) {
        float& length = lengths.emplace_back(0);
        for (const Vec2 corner : piece.corners) length = std::max(length, corner.length());
    }

    float reach = 0;
    for (const Data::Skin& skin : data.skins) {
        for (size_t i = 0; i < skin.pieces.size(); ++i) {
            if (skin.pieces[i] < 0) continue;
            const Extreme& bone = bones[size_t(data.slots[size_t(data.attachments[i].slot)].bone)];
            reach = std::max(reach, bone.distance + bone.scale * (lengths[size_t(skin.pieces[i])] + bends[i]));
        }
    }
    return reach;
}

}  // namespace engine
