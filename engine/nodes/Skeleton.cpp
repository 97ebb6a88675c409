/*
 * Plays the animations of a jointed figure and draws the pose that they make. Figures from the
 * same files share one SkeletonData, while each has a Player with its own tracks, pose and drawing
 * buffers. update first moves all tracks on and gathers notices, and only then calls the
 * callbacks, which may change the tracks. The pose is worked out when drawing, measuring or a
 * mixed start asks for it and `stale` is set: from rest, through the tracks, to a transform for
 * each bone. draw and shownBox pick pieces and corners by the same two methods, so they agree on
 * what shows.
 */
#include "engine/nodes/Skeleton.h"

#include <deque>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/nodes/SkeletonData.h"
#include "engine/render/Renderer.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

using Data = SkeletonData;

// Tracks are numbered 0 to 31; the vector grows up to the highest number used.
constexpr int MostTracks = 32;
constexpr int MostTurnsAStep = 100;  // reported when a step is far longer than the animation

std::unordered_map<std::string, std::shared_ptr<const Data>>& cache() {
    static std::unordered_map<std::string, std::shared_ptr<const Data>> files;
    return files;
}

std::shared_ptr<const Data> load(const std::string& json, const std::string& atlas) {
    // The line break keeps the two paths apart, so that different pairs don't run together into
    // one key.
    const std::string key = json + '\n' + atlas;
    if (const auto known = cache().find(key); known != cache().end()) return known->second;
    if (!files::exists(json) || !files::exists(atlas)) return nullptr;
    // "figures/hero.atlas" gives "figures/". Without a slash find_last_of returns npos, which plus
    // 1 is 0, so the folder is empty.
    const std::string folder = atlas.substr(0, atlas.find_last_of('/') + 1);
    auto data = parseSkeleton(json, files::read(json), files::read(atlas),
                              [&](const std::string& page) { return textures::load(folder + page); });
    // A failure isn't kept, so the next call tries the files again.
    if (data) cache()[key] = data;
    return data;
}

// Where `time` lies between two keys: the earlier one, the later one and the way between them, eased.
struct Between {
    const Data::Key* from;
    const Data::Key* to;
    float way;
};

Between between(const Data& data, const Data::Timeline& timeline, float time) {
    const auto& keys = timeline.keys;
    // Both searches count the keys at or before `time`, and need them sorted. With keys at 0, 1
    // and 2, time 1 gives 2, so the key at 1 is the earlier one.
    size_t next = 0;
    if (keys.size() <= 8) {
        while (next < keys.size() && keys[next].time <= time) ++next;
    } else {
        next = size_t(std::ranges::upper_bound(keys, time, {}, &Data::Key::time) - keys.begin());
    }
    // Before the first key its values hold already. A timeline needs at least one key.
    if (next == 0) return {&keys[0], &keys[0], 0};
    const Data::Key& from = keys[next - 1];
    // After the last key, or on a stepped one, the earlier values stay as they are.
    if (next == keys.size() || from.ease == Data::Step) return {&from, &from, 0};
    const Data::Key& to = keys[next];
    // Never a division by zero: the search leaves from.time <= time < to.time.
    float way = (time - from.time) / (to.time - from.time);
    if (from.ease >= 0) {
        const Data::Ease& ease = data.eases[size_t(from.ease)];
        // The ease is a table of evenly spaced samples. With 11 of them, a way of 0.25 is step
        // 2.5: halfway between samples 2 and 3. The min below keeps index + 1 inside the table
        // when the way rounds up to 1.
        const float step = way * float(ease.size() - 1);
        const size_t index = std::min(size_t(step), ease.size() - 2);
        way = std::lerp(ease[index], ease[index + 1], step - float(index));
    }
    return {&from, &to, way};
}

// Turns the shorter way round: from 350 to 10 degrees is +20, not -340, so halfway is 360.
float turned(float from, float to, float way) { return from + std::remainder(to - from, 360.f) * way; }

}  // namespace

// What plays, and the pose that comes of it.
struct Skeleton::Player {
    // How a slot looks in the present pose. The shifts are numbers into data.shifts and count only
    // while `bent` is the attachment that shows.
    struct SlotLook {
        int attachment = -1;
        std::array<float, 4> color{1, 1, 1, 1};
        int bent = -1;  // the attachment whose corners are shifted
        int shiftFrom = 0, shiftTo = 0;
        float shiftWay = 0;
    };
    // The whole pose from which a new animation takes over. A length of 0 means that nothing
    // fades.
    struct Fade {
        std::vector<Joint> joints;
        std::vector<std::array<float, 4>> colors;
        float time = 0;
        float length = 0;
    };
    // The delay runs only while the track isn't playing, so it counts from the end of the
    // animation before.
    struct Queued {
        std::string name;  // as it was asked for
        int animation;
        bool loop;
        float delay;
    };
    // The animation and its time outlast its end, which is what lets the last pose stay.
    struct Track {
        int animation = -1;
        std::string name;
        float time = 0;
        float told = -1;  // up to here the events are out
        bool loop = false;
        bool plays = false;  // else its pose stays beneath those that play
        Fade fade;
        std::deque<Queued> queue;
    };
    // Kept until all tracks have moved. The names are copies, since the track may play something
    // else by then. Track -1 marks a notice that was silenced.
    struct Notice {
        int track;
        bool completed;
        std::string text;  // of an event
        std::string animation;
    };

    // rest() reads restAttachments, so these must be filled first.
    explicit Player(const Data& figure) : data(figure), world(figure.bones.size()) {
        for (size_t i = 0; i < data.slots.size(); ++i) usualOrder.push_back(uint16_t(i));
        restAttachments.reserve(data.slots.size());
        for (const auto& slot : data.slots) restAttachments.push_back(slot.attachment);
        rest();
    }

    // Refers to the data that Skeleton holds, so the player must not outlive it.
    const Data& data;
    std::vector<Track> tracks;
    // The numbers of the animations before and after, and the seconds to fade between them.
    std::vector<std::pair<std::array<int, 2>, float>> mixes;
    std::vector<Notice> notices;
    std::function<void(const std::string&)> complete;
    std::function<void(const std::string&, const std::string&)> event;
    int skin = 0;
    float scale = 1;
    std::vector<int> restAttachments;  // those chosen by the game among them

    bool stale = true;
    std::vector<Joint> joints;
    std::vector<Affine> world;  // from bone to node
    std::vector<SlotLook> slots;
    std::vector<uint16_t> usualOrder;
    // Points to this player's own list or to one in the data; a copied or moved player would point
    // into the old one.
    const std::vector<uint16_t>* order = &usualOrder;
    // Used again by each call of cornersOf that bends something, so its result holds only until
    // the next call.
    std::vector<Vec2> bentCorners;
    using Visible = std::pair<uint16_t, const Data::Piece*>;  // a slot and its piece
    std::vector<Visible> visible;
    std::vector<Vertex> corners;

    // --- Playing ---

    Track* track(int index) {
        if (index < 0 || index >= MostTracks) return nullptr;
        // Growing may move the tracks, so references taken earlier must not be used afterwards.
        if (tracks.size() <= size_t(index)) tracks.resize(size_t(index) + 1);
        return &tracks[size_t(index)];
    }

    void start(Track& track, const Queued& next) {
        float mix = 0;
        // An animation that has ended still counts as the one before, as its number stays in the
        // track.
        for (const auto& [ends, seconds] : mixes) {
            if (track.animation == ends[0] && next.animation == ends[1]) mix = seconds;
        }
        track.fade = {};
        if (mix > 0) {
            // Must come before the track changes, while the pose is still that of the old
            // animation.
            pose();
            track.fade = {joints, {}, 0, mix};
            for (const SlotLook& slot : slots) track.fade.colors.push_back(slot.color);
        }
        track.animation = next.animation;
        track.name = next.name;
        track.time = 0;
        // Below zero, so that events at time 0 are told too.
        track.told = -1;
        track.loop = next.loop;
        track.plays = true;
        stale = true;
    }

    void advance(int index, float seconds) {
        Track& track = tracks[size_t(index)];
        if (!track.plays) return waitForNext(index, seconds);
        stale = true;
        track.fade.time += seconds;
        track.time += seconds;
        const float length = data.animations[size_t(track.animation)].length;
        // A step may pass the end more than once: with length 1, a time of 3.3 tells three turns
        // and leaves 0.3. After the most turns allowed, the rest pass without notices.
        for (int turns = 0; track.time >= length && turns < MostTurnsAStep; ++turns) {
            tellEvents(index, length);
            notices.push_back({index, true, {}, track.name});
            // Something in the queue ends a loop at the close of its present turn.
            if (!track.loop || !track.queue.empty()) {
                const float late = track.time - length;
                // Stopping exactly at the end keeps the last pose; the time beyond it goes to
                // whatever waits.
                track.time = length;
                track.plays = false;
                return waitForNext(index, late);
            }
            track.time -= length;
            track.told = -1;
        }
        if (track.time >= length) track.time = std::fmod(track.time, length);
        tellEvents(index, track.time);
    }

    void waitForNext(int index, float seconds) {
        Track& track = tracks[size_t(index)];
        if (track.queue.empty()) return;
        track.queue.front().delay -= seconds;
        if (track.queue.front().delay > 0) return;
        // Taken out before pop_front, which destroys the entry.
        const Queued next = std::move(track.queue.front());
        track.queue.pop_front();
        start(track, next);
        // The delay is now zero or below, and what it lacks has already passed. If 0.2 seconds
        // were left over and the delay was 0.05, the new animation begins 0.15 seconds in. Each
        // round takes one entry from the queue, so the two methods can't call each other for ever.
        advance(index, -next.delay);
    }

    void tellEvents(int index, float until) {
        Track& track = tracks[size_t(index)];
        for (const auto& [time, text] : data.animations[size_t(track.animation)].events) {
            // Open at the start and closed at the end, so steps that meet don't tell an event
            // twice: after 0.5 a step to 0.8 tells one at 0.8 but not one at 0.5.
            if (time > track.told && time <= until) notices.push_back({index, false, text, track.name});
        }
        track.told = until;
    }

    void forgetNotices(int index) {
        // Marked, not erased, because update may be walking through the list by number when a
        // callback leads here.
        for (Notice& notice : notices) {
            if (notice.track == index) notice.track = -1;
        }
    }

    // --- The pose ---

    void rest() {
        // Each pose begins here, since timelines touch only their own targets; anything else would
        // keep values from the pose before.
        joints.resize(data.bones.size());
        for (size_t i = 0; i < joints.size(); ++i) joints[i] = data.bones[i].rest;
        slots.resize(data.slots.size());
        for (size_t i = 0; i < slots.size(); ++i) slots[i] = {restAttachments[i], data.slots[i].color};
        order = &usualOrder;
    }

    void pose() {
        if (!stale) return;
        stale = false;
        rest();
        // Animations that have ended go first and those that play go over them. Within each group
        // a later track replaces what an earlier one set.
        for (const bool plays : {false, true}) {
            for (Track& track : tracks) {
                if (track.animation < 0 || track.plays != plays) continue;
                apply(data.animations[size_t(track.animation)], track.time);
                // Fades all that has been laid down so far, so tracks applied later aren't drawn
                // into this fade.
                if (track.fade.time < track.fade.length) fade(track.fade);
            }
        }
        const Affine root{scale, 0, 0, scale, 0, 0};
        // Parents must stand before their children in the data, so that their transform is already
        // new here. The root carries the figure's scale down to every bone.
        for (size_t i = 0; i < joints.size(); ++i) {
            const int parent = data.bones[i].parent;
            world[i] = (parent < 0 ? root : world[size_t(parent)]) * joints[i].transform();
        }
    }

    void apply(const Data::Animation& animation, float time) {
        using Property = Data::Property;
        for (const Data::Timeline& timeline : animation.timelines) {
            const auto [from, to, way] = between(data, timeline, time);
            const auto value = [&, from = from, to = to, way = way](size_t i) {
                return std::lerp(from->values[i], to->values[i], way);
            };
            // A bone, a slot or an attachment, depending on the property.
            const size_t target = size_t(timeline.target);
            switch (timeline.property) {
                // Bone values are measured from rest: turns, moves and shears are added to it and
                // scales multiply it. They don't build on what an earlier track set.
                case Property::Rotate:
                    joints[target].rotation = data.bones[target].rest.rotation + value(0);
                    break;
                case Property::Move:
                    joints[target].position = data.bones[target].rest.position + Vec2{value(0), value(1)};
                    break;
                case Property::Shear:
                    joints[target].shear = data.bones[target].rest.shear + Vec2{value(0), value(1)};
                    break;
                case Property::Scale: {
                    const Vec2 usual = data.bones[target].rest.scale;
                    joints[target].scale = {usual.x * value(0), usual.y * value(1)};
                    break;
                }
                case Property::Color:
                    slots[target].color = {value(0), value(1), value(2), value(3)};
                    break;
                // Attachments and orders have nothing in between, so the earlier key's value holds
                // until the next key.
                case Property::Attachment:
                    slots[target].attachment = int(from->values[0]);
                    break;
                case Property::Order:
                    order = &data.orders[size_t(from->values[0])];
                    break;
                // The target is an attachment, which leads to its slot. Only the two shifts and
                // the way are noted; cornersOf blends them if that attachment shows. A slot
                // remembers one bend, the last applied.
                case Property::Deform: {
                    SlotLook& slot = slots[size_t(data.attachments[target].slot)];
                    slot.bent = timeline.target;
                    slot.shiftFrom = int(from->values[0]), slot.shiftTo = int(to->values[0]), slot.shiftWay = way;
                    break;
                }
            }
        }
    }

    void fade(const Fade& fade) {
        // pose() calls this only while time is below length, so the length isn't zero and the way
        // stays below 1. Attachments and drawing order don't fade but change at once.
        const float way = fade.time / fade.length;
        for (size_t i = 0; i < joints.size(); ++i) {
            const Joint& from = fade.joints[i];
            Joint& to = joints[i];
            to.position = from.position + (to.position - from.position) * way;
            to.scale = from.scale + (to.scale - from.scale) * way;
            to.shear = from.shear + (to.shear - from.shear) * way;
            to.rotation = turned(from.rotation, to.rotation, way);
        }
        for (size_t i = 0; i < slots.size(); ++i) {
            for (size_t c = 0; c < 4; ++c) slots[i].color[c] = std::lerp(fade.colors[i][c], slots[i].color[c], way);
        }
    }

    const Data::Piece* shown(size_t slot) const {
        const SlotLook& look = slots[slot];
        // Null for an empty slot, a fully clear one, or an attachment for which the present skin
        // has no piece.
        if (look.attachment < 0 || look.color[3] <= 0) return nullptr;
        const int piece = data.skins[size_t(skin)].pieces[size_t(look.attachment)];
        return piece < 0 ? nullptr : &data.pieces[size_t(piece)];
    }

    // A piece's corners in its bone's space, shifted where an animation bends it.
    const std::vector<Vec2>& cornersOf(size_t slot, const Data::Piece& piece) {
        const SlotLook& look = slots[slot];
        // A bend meant for another attachment of this slot leaves the one that shows alone.
        if (look.bent < 0 || look.bent != look.attachment) return piece.corners;
        bentCorners = piece.corners;
        const auto &from = data.shifts[size_t(look.shiftFrom)], &to = data.shifts[size_t(look.shiftTo)];
        for (size_t i = 0; i < bentCorners.size(); ++i) {
            // Corners beyond the end of a list of shifts count as not shifted. Shifts of 2 and 4
            // with a way of 0.5 move a corner by 3.
            const Vec2 a = i < from.size() ? from[i] : Vec2(), b = i < to.size() ? to[i] : Vec2();
            bentCorners[i] += a + (b - a) * look.shiftWay;
        }
        return bentCorners;
    }

    // --- Drawing ---

    Paint paint(const Visible& shown) const {
        Paint paint;
        paint.texture = data.pages[size_t(shown.second->page)].get();
        paint.blend = data.slots[shown.first].blend;
        return paint;
    }

    // Writes one vertex for each corner and returns the place after the last, so that the next
    // piece can follow. The caller must provide the room.
    Vertex* put(Vertex* vertex, const Visible& shown, const DrawState& state) {
        const auto& [slot, piece] = shown;
        const Affine place = state.world * world[size_t(data.slots[slot].bone)];
        const auto& color = slots[slot].color;
        const auto part = [](float value, uint8_t of) {
            // Held to 0 to 1 first, because an eased value can overshoot and wouldn't fit a byte.
            // The 0.5 rounds: half of 255 becomes 128.
            return uint8_t(std::clamp(value, 0.f, 1.f) * float(of) + 0.5f);
        };
        const Color tint = premultiplied({part(color[0], state.tint.r), part(color[1], state.tint.g),
                                          part(color[2], state.tint.b), part(color[3], state.tint.a)});
        const auto& at = cornersOf(slot, *piece);
        for (size_t i = 0; i < at.size(); ++i) *vertex++ = {place.apply(at[i]), piece->uvs[i], tint};
        return vertex;
    }
};

Skeleton::Skeleton() = default;
// Defined here because destroying the player needs its full type.
Skeleton::~Skeleton() = default;

// The other methods use the data and the player without asking, so they may be called only after
// this has returned true.
bool Skeleton::init(const std::string& json, const std::string& atlas, float scale) {
    _data = load(json, atlas);
    if (!_data) {
        missing::note("figure", json);
        return false;
    }
    _player = std::make_unique<Player>(*_data);
    _player->scale = scale;
    scheduleUpdate();
    return true;
}

// Figures already made keep their share of the data; only later ones read the files again.
void Skeleton::forgetFiles() { cache().clear(); }

// --- What plays ------------------------------------------------------------------------------------------------------

static int findAnimation(const Data& data, const std::string& name) {
    const int animation = data.animation(name);
    static std::unordered_set<std::string> missed;
    if (animation >= 0) return animation;
    missing::note("movement", name + " of " + data.name);
    // The log names each missing animation of a figure once, while the note above is made every
    // time.
    if (missed.insert(data.name + '\n' + name).second) log::warn("figure %s: no animation '%s'", data.name, name);
    return animation;
}

bool Skeleton::setAnimation(int index, const std::string& name, bool loop) {
    const int animation = findAnimation(*_data, name);
    Player::Track* track = _player->track(index);
    if (animation < 0 || !track) return false;
    track->queue.clear();
    // What the replaced animation still had to tell is silenced, also when a callback of this very
    // step calls this.
    _player->forgetNotices(index);
    _player->start(*track, {name, animation, loop, 0});
    return true;
}

bool Skeleton::addAnimation(int index, const std::string& name, bool loop, float delay) {
    const int animation = findAnimation(*_data, name);
    Player::Track* track = _player->track(index);
    if (animation < 0 || !track) return false;
    const Player::Queued next{name, animation, loop, std::max(0.f, delay)};
    // Only a track with nothing playing or waiting can begin at once. Anything else queues, so
    // that the order of the calls is kept.
    if (track->plays || !track->queue.empty() || next.delay > 0) {
        track->queue.push_back(next);
    } else {
        _player->start(*track, next);
    }
    return true;
}

void Skeleton::clearTrack(int index) {
    if (index < 0 || size_t(index) >= _player->tracks.size()) return;
    Player::Track& track = _player->tracks[size_t(index)];
    track.queue.clear();
    // The animation's number stays, so its pose lies beneath the others until resetPose lets it
    // go.
    track.plays = false;
    _player->forgetNotices(index);
}

void Skeleton::clearTracks() {
    for (size_t i = 0; i < _player->tracks.size(); ++i) clearTrack(int(i));
}

std::string Skeleton::animation(int index) const {
    if (index < 0 || size_t(index) >= _player->tracks.size()) return {};
    const Player::Track& track = _player->tracks[size_t(index)];
    return track.plays ? track.name : std::string();
}

bool Skeleton::hasAnimation(const std::string& name) const { return _data->animation(name) >= 0; }

std::vector<std::string> Skeleton::animationNames() const {
    std::vector<std::string> names;
    for (const auto& [name, animation] : _data->animationNames) names.push_back(name);
    return names;
}

float Skeleton::duration(const std::string& name) const {
    const int animation = _data->animation(name);
    return animation < 0 ? 0 : _data->animations[size_t(animation)].length;
}

void Skeleton::setMix(const std::string& from, const std::string& to, float seconds) {
    const std::array<int, 2> ends{_data->animation(from), _data->animation(to)};
    if (ends[0] < 0 || ends[1] < 0) return;
    // Keeps one entry for each pair, so a later call replaces the earlier time.
    std::erase_if(_player->mixes, [&](const auto& mix) { return mix.first == ends; });
    _player->mixes.emplace_back(ends, seconds);
}

bool Skeleton::setSkin(const std::string& name) {
    const int skin = _data->skin(name);
    if (skin < 0) return false;
    // The pose needn't be made anew: shown() looks the piece up in the present skin each time.
    _player->skin = skin;
    return true;
}

bool Skeleton::setAttachment(const std::string& slotName, const std::string& name) {
    const int slot = _data->slot(slotName);
    const int attachment = slot < 0 ? -1 : _data->attachment(slot, name);
    if (slot < 0 || (attachment < 0 && !name.empty())) return false;
    // Becomes part of the rest pose, so it lasts through every new pose, but an animation with
    // attachment keys for the slot goes over it.
    _player->restAttachments[size_t(slot)] = attachment;
    _player->stale = true;
    return true;
}

void Skeleton::resetPose() {
    for (Player::Track& track : _player->tracks) {
        // pose() passes over a negative number, so only tracks that still play shape the figure.
        // Attachments set by setAttachment are undone below.
        if (!track.plays) track.animation = -1;
    }
    for (size_t i = 0; i < _data->slots.size(); ++i) _player->restAttachments[i] = _data->slots[i].attachment;
    _player->stale = true;
}

void Skeleton::onComplete(std::function<void(const std::string&)> callback) { _player->complete = std::move(callback); }

void Skeleton::onEvent(std::function<void(const std::string&, const std::string&)> callback) {
    _player->event = std::move(callback);
}

void Skeleton::update(float seconds) {
    Player& player = *_player;
    // Time never runs backwards, even with a negative time scale.
    for (size_t i = 0; i < player.tracks.size(); ++i) player.advance(int(i), std::max(0.f, seconds * _timeScale));
    if (player.notices.empty()) return;

    // A callback may play something else, which silences what was replaced, or remove this figure.
    const auto alive = shared_from_this();
    const bool wasOnStage = isOnStage();
    // Ends as soon as a callback takes the figure off the stage or puts it on; the notices left
    // are then dropped.
    for (size_t i = 0; i < player.notices.size() && isOnStage() == wasOnStage; ++i) {
        const Player::Notice notice = player.notices[i];
        if (notice.track < 0) continue;
        if (notice.completed) {
            // A copy is called, since the callback may set another in its own place.
            if (const auto callback = player.complete) callback(notice.animation);
        } else if (const auto callback = player.event) {
            callback(notice.text, notice.animation);
        }
    }
    player.notices.clear();
}

// --- What shows ------------------------------------------------------------------------------------------------------

Size Skeleton::dataSize() const { return _data->size; }

Rect Skeleton::shownBox() const {
    _player->pose();
    const Affine& place = localTransform();
    // Any corner is below the first and above the second, so the first corner sets both. If none
    // comes, low stays above high and the box is empty, at the node's position.
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (size_t i = 0; i < _data->slots.size(); ++i) {
        const Data::Piece* piece = _player->shown(i);
        if (!piece) continue;
        const Affine toParent = place * _player->world[size_t(_data->slots[i].bone)];
        for (const Vec2 corner : _player->cornersOf(i, *piece)) {
            const Vec2 at = toParent.apply(corner);
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    if (low.x > high.x) return {position().x, position().y, 0, 0};
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Skeleton::draw(Renderer& renderer, const DrawState& state) {
    Player& player = *_player;
    // Tested before the pose is made, so a figure out of sight costs little. A negative scale
    // mirrors the figure but reaches as far.
    const float reach = _data->reach * std::abs(player.scale);
    if (!state.shows({-reach, -reach, 2 * reach, 2 * reach})) return;
    player.pose();
    player.visible.clear();
    for (const uint16_t slot : *player.order) {
        if (const Data::Piece* piece = player.shown(slot)) player.visible.emplace_back(slot, piece);
    }
    for (auto next = player.visible.begin(); next != player.visible.end();) {
        const Paint paint = player.paint(*next);
        if (!next->second->triangles.empty()) {
            // Exactly as many as the piece has, because the whole vector is handed on.
            player.corners.resize(next->second->corners.size());
            player.put(player.corners.data(), *next, state);
            renderer.triangles(paint, player.corners, next->second->triangles);
            ++next;
            continue;
        }
        // Neighbours that are painted alike go together.
        const auto end = std::find_if(next, player.visible.end(), [&](const Player::Visible& other) {
            return !other.second->triangles.empty() || !(player.paint(other) == paint);
        });
        // Only neighbours share a call, so the drawing order is kept. put fills the room piece by
        // piece, each starting where the last one ended.
        Vertex* vertex = renderer.quads(paint, size_t(end - next));
        for (; next != end; ++next) vertex = player.put(vertex, *next, state);
    }
}

}  // namespace engine
