/*
 * Turns the texts of a figure's JSON and atlas files into one finished SkeletonData, shared as
 * const. parseSkeleton reads the JSON, parseAtlas makes pages and regions of the atlas, and Parser
 * then fills the data with both at hand. Names become indices as they are read, so the order is
 * fixed: bones before slots, slots before skins, skins before animations. Missing or odd values
 * fall back to defaults or drop a single item, while unreadable JSON or too large a table gives up
 * the whole figure.
 */
#include "engine/nodes/SkeletonData.h"

#include <rapidjson/document.h>

#include <charconv>
#include <numbers>
#include <optional>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/nodes/SkeletonReach.h"

namespace engine {

namespace {

using Json = rapidjson::Value;

// Being below 65536, it also lets the triangles keep corner numbers as uint16_t.
constexpr size_t MostCorners = 10000;       // of one mesh
// addOrder relies on this limit too, as it stores slot numbers as uint16_t.
constexpr size_t MostParts = 2000;          // bones, and slots: a broken file shall not fill the memory
// With 2000 slots there is room for 2097 orders (4194000 cells); one more goes over 4194304.
constexpr size_t MostCells = 4 << 20;       // of the table of skins and attachments, and of that of orders and slots
constexpr float ShortestLength = 1 / 60.f;  // a mere pose that loops ends once a frame

// --- Reading values that may be missing or of another type ---------------------------------------------------------

const Json* member(const Json& object, const char* key) {
    // FindMember may only be called on an object, so any other type counts as a missing member.
    if (!object.IsObject()) return nullptr;
    const auto found = object.FindMember(key);
    return found == object.MemberEnd() ? nullptr : &found->value;
}

// The view points into the JSON document and dies with it; whatever is kept must be copied into a
// std::string.
std::string_view text(const Json& value) {
    return value.IsString() ? std::string_view(value.GetString(), value.GetStringLength()) : std::string_view();
}

std::string_view text(const Json& object, const char* key) {
    const Json* value = member(object, key);
    return value ? text(*value) : std::string_view();
}

// Clamped while still a double, so 1e300 becomes 1e6 and not a value that float cannot hold.
float number(const Json& value, float otherwise = 0) {
    return value.IsNumber() ? float(std::clamp(value.GetDouble(), -1e6, 1e6)) : otherwise;
}

float number(const Json& object, const char* key, float otherwise = 0) {
    const Json* value = member(object, key);
    return value ? number(*value, otherwise) : otherwise;
}

// Lists may be shorter than expected: an index past the end gives the default.
float item(const Json& list, size_t index, float otherwise = 0) {
    return list.IsArray() && index < list.Size() ? number(list[rapidjson::SizeType(index)], otherwise) : otherwise;
}

// Each half falls back on its own: [2] with the default {1, 1} gives {2, 1}. A lone number is no
// list and gives the whole default.
Vec2 pair(const Json& object, const char* key, Vec2 otherwise = {}) {
    const Json* value = member(object, key);
    return value ? Vec2{item(*value, 0, otherwise.x), item(*value, 1, otherwise.y)} : otherwise;
}

// Does nothing for null or another type, so the result of member() can be passed on unchecked.
template <class Visit>
void eachItem(const Json* list, Visit visit) {
    if (!list || !list->IsArray()) return;
    for (const Json& value : list->GetArray()) visit(value);
}

template <class Visit>
void eachMember(const Json* object, Visit visit) {
    if (!object || !object->IsObject()) return;
    for (const auto& entry : object->GetObject()) visit(text(entry.name), entry.value);
}

// "rrggbb" or "rrggbbaa"
std::array<float, 4> color(std::string_view digits) {
    // Starts as opaque white, and pairs that are missing stay so: "ff8000" gives 1, 0.502, 0 and
    // alpha 1.
    std::array<float, 4> result{1, 1, 1, 1};
    for (size_t i = 0; i < 4 && digits.size() >= 2 * i + 2; ++i) {
        // from_chars leaves this untouched when it finds no hex digit, so an unreadable pair
        // counts as ff.
        int value = 255;
        std::from_chars(digits.data() + 2 * i, digits.data() + 2 * i + 2, value, 16);
        result[i] = float(value) / 255;
    }
    return result;
}

// The first of several equal names wins; -1 when there is none.
template <class Things>
int indexOf(const Things& things, std::string_view name) {
    for (size_t i = 0; i < things.size(); ++i) {
        if (things[i].name == name) return int(i);
    }
    return -1;
}

// --- The atlas -------------------------------------------------------------------------------------------------------

struct Region {
    // Index into Atlas::pages; -1 for a line that stands before the first page.
    int page = 0;
    Vec2 xy;
    Vec2 size;    // upright
    Vec2 orig;    // untrimmed
    Vec2 offset;  // of the trimmed part, from the untrimmed one's upper left corner
    // The picture lies in the page turned by a quarter, taking size.y across and size.x down.
    bool rotated = false;

    // From a pixel of the upright, untrimmed picture, y downwards, to a place in the page.
    Vec2 uv(Vec2 pixel, const Texture& texture) const {
        // Places in the page count from the trimmed part. Example for a rotated region at xy 10,20
        // with size 30,40: its upper left pixel is found at 50,20 and its lower right one at
        // 10,50.
        const Vec2 p = pixel - offset;
        const Vec2 at = rotated ? Vec2{xy.x + size.y - p.y, xy.y + p.x} : xy + p;
        return {at.x / float(texture.width()), at.y / float(texture.height())};
    }
};

// A page that failed to load stays in the list as null to keep the numbering, but no region refers
// to it.
struct Atlas {
    std::vector<std::shared_ptr<Texture>> pages;
    std::vector<std::pair<std::string, Region>> regions;

    const Region* find(std::string_view name) const {
        for (const auto& [key, region] : regions) {
            if (key == name) return &region;
        }
        return nullptr;
    }
};

// Reads "12,34"; a missing second number leaves y as it was.
Vec2 commaPair(std::string_view digits) {
    Vec2 result;
    const char* end = digits.data() + digits.size();
    const auto first = std::from_chars(digits.data(), end, result.x);
    if (first.ptr != end) std::from_chars(first.ptr + 1, end, result.y);
    // from_chars also accepts "nan" and "inf", and clamp would let a NaN through, so these become
    // 0 first.
    const auto sane = [](float value) { return std::isfinite(value) ? std::clamp(value, 0.f, 1e5f) : 0; };
    return {sane(result.x), sane(result.y)};
}

// A line "page file" opens a page, and the lines after it describe its regions as a name followed
// by keys and values. Blank lines are skipped.
Atlas parseAtlas(const std::string& data, const std::function<std::shared_ptr<Texture>(const std::string&)>& loadPage) {
    Atlas atlas;
    std::istringstream lines(data);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, key, value;
        if (!(words >> name)) continue;
        if (name == "page") {
            // Null is stored as well; otherwise the regions that follow would be taken for parts
            // of the page before.
            if (words >> value) atlas.pages.push_back(loadPage(value));
            continue;
        }
        Region region;
        region.page = int(atlas.pages.size()) - 1;
        // Keys may come in any order. "rotate" stands alone, while every other key takes the next
        // word with it, even an unknown one, so that the pairs stay in step.
        while (words >> key) {
            if (key == "rotate") {
                region.rotated = true;
            } else if (words >> value) {
                if (key == "xy") region.xy = commaPair(value);
                if (key == "size") region.size = commaPair(value);
                if (key == "orig") region.orig = commaPair(value);
                if (key == "offset") region.offset = commaPair(value);
            }
        }
        // Without "orig" the picture was not trimmed.
        if (region.orig == Vec2()) region.orig = region.size;
        // The test of the page number comes first because back() must not be called on an empty
        // list.
        if (region.page >= 0 && atlas.pages.back()) atlas.regions.emplace_back(name, region);
    }
    return atlas;
}

// --- The figure ------------------------------------------------------------------------------------------------------

SkeletonData::Ease easeCurve(float x1, float y1, float x2, float y2) {
    // Samples a cubic Bezier curve from 0,0 to 1,1 at even steps of time, so that playing needs no
    // solving. With x1 and x2 inside 0 to 1 the time never runs backwards along the curve, which
    // the search below relies on. The y values are not limited and may overshoot.
    x1 = std::clamp(x1, 0.f, 1.f), x2 = std::clamp(x2, 0.f, 1.f);
    // One coordinate of the curve at t, with its ends fixed at 0 and 1 and a and b as the control
    // points.
    const auto along = [](float a, float b, float t) {
        return 3 * a * t * (1 - t) * (1 - t) + 3 * b * t * t * (1 - t) + t * t * t;
    };
    SkeletonData::Ease curve{};
    for (size_t i = 0; i < curve.size(); ++i) {
        const float time = float(i) / float(curve.size() - 1);
        float low = 0, high = 1;
        // Halves the range of t until its x meets the wanted time; 20 rounds leave about a
        // millionth.
        for (int halving = 0; halving < 20; ++halving) {
            const float middle = (low + high) / 2;
            (along(x1, x2, middle) < time ? low : high) = middle;
        }
        curve[i] = along(y1, y2, (low + high) / 2);
    }
    // The search only comes close to both ends, so they are set exactly.
    curve.front() = 0, curve.back() = 1;
    return curve;
}

// Used for one figure and then thrown away. It keeps references only, so the data and the atlas
// must outlive it.
class Parser {
  public:
    Parser(SkeletonData& data, const Atlas& atlas) : _data(data), _atlas(atlas) {}

    // False when the figure would be too large.
    bool parse(const Json& root) {
        if (const Json* skeleton = member(root, "skeleton")) {
            _data.size = {number(*skeleton, "width"), number(*skeleton, "height")};
        }
        eachItem(member(root, "bones"), [&](const Json& bone) { addBone(bone); });
        // There is always a bone 0, on which slots with an unknown bone can hang.
        if (_data.bones.empty()) _data.bones.push_back({"root", -1, {}});
        eachItem(member(root, "slots"), [&](const Json& slot) { addSlot(slot); });
        // Made even when the file has no such skin, and before all others: the filling below takes
        // skins[0] as the default one.
        addSkin("default", nullptr);
        const Json* skins = member(root, "skins");
        if (const Json* usual = skins ? member(*skins, "default") : nullptr) addSkin("default", usual);
        eachMember(skins, [&](std::string_view name, const Json& skin) {
            if (name != "default") addSkin(name, &skin);
        });
        // Checked before the rows are widened, as this is where the memory would be taken. It also
        // ends the parsing if addSkin ran out of room earlier.
        if (!hasRoom(_data.skins.size(), _data.attachments.size())) return false;
        for (auto& skin : _data.skins) skin.pieces.resize(_data.attachments.size(), -1);
        for (auto& skin : _data.skins) {
            for (size_t i = 0; i < skin.pieces.size(); ++i) {
                // What a skin lacks comes from the default skin. A -1 that remains means that
                // neither has a piece for this attachment.
                if (skin.pieces[i] < 0) skin.pieces[i] = _data.skins[0].pieces[i];
            }
        }
        // The names noted by addSlot can be resolved only now that the skins have made the
        // attachments.
        for (size_t i = 0; i < _data.slots.size(); ++i) {
            _data.slots[i].attachment = _data.attachment(int(i), _shownAtRest[i]);
        }
        addAnimations(member(root, "animations"));
        return !_tooLarge;
    }

  private:
    void addBone(const Json& json) {
        if (_data.bones.size() == MostParts) return;
        SkeletonData::Bone bone;
        bone.name = text(json, "name");
        // Only bones already read are searched, so a parent's index is always smaller than its
        // child's, and a walk from front to back meets parents first. An unknown parent, or one
        // listed later, becomes bone 0; the first bone has -1.
        bone.parent = _data.bones.empty() ? -1 : std::max(0, _data.bone(text(json, "parent")));
        bone.rest = joint(json);
        _data.bones.push_back(std::move(bone));
    }

    // A missing scale counts as 1, so that the joint keeps its size.
    static Joint joint(const Json& json) {
        return {pair(json, "at"), pair(json, "scale", {1, 1}), pair(json, "shear"), number(json, "rotation")};
    }

    void addSlot(const Json& json) {
        if (_data.slots.size() == MostParts) return;
        SkeletonData::Slot slot;
        slot.name = text(json, "name");
        slot.bone = std::max(0, _data.bone(text(json, "bone")));
        slot.color = color(text(json, "color"));
        if (const Json* add = member(json, "add"); add && add->IsTrue()) slot.blend = Additive;
        _data.slots.push_back(std::move(slot));
        // Pushed together with the slot, so both lists share their indices.
        _shownAtRest.emplace_back(text(json, "attachment"));
    }

    // With null it merely makes sure that the skin exists. A name that comes again adds to the
    // same skin, and its later pieces replace earlier ones.
    void addSkin(std::string_view name, const Json* json) {
        int index = _data.skin(name);
        if (index < 0) {
            index = int(_data.skins.size());
            _data.skins.push_back({std::string(name), {}});
        }
        eachMember(json, [&](std::string_view slotName, const Json& attachments) {
            const int slot = _data.slot(slotName);
            if (slot < 0) return;
            eachMember(&attachments, [&](std::string_view attachment, const Json& piece) {
                // The piece comes first, so that a missing picture or a broken mesh adds no
                // attachment.
                const int found = addPiece(attachment, piece);
                // One more column is counted for the attachment that the next line may add.
                if (found < 0 || !hasRoom(_data.skins.size(), _data.attachments.size() + 1)) return;
                const size_t at = size_t(attachmentIndex(slot, attachment));
                auto& pieces = _data.skins[size_t(index)].pieces;
                // Rows grow only as far as needed here; parse() brings them to one width at the
                // end.
                if (pieces.size() <= at) pieces.resize(at + 1, -1);
                pieces[at] = found;
            });
        });
    }

    // A short file can ask for a large table.
    bool hasRoom(size_t rows, size_t columns) {
        // Once set, the flag stays: every later call fails too, and parse() returns false.
        if (rows * columns > MostCells) _tooLarge = true;
        return !_tooLarge;
    }

    // Skins share these indices: the same slot and name in two skins is one attachment, so a key
    // of an animation means the same under either skin.
    int attachmentIndex(int slot, std::string_view name) {
        const int known = _data.attachment(slot, name);
        if (known >= 0) return known;
        _data.attachments.push_back({std::string(name), slot});
        return int(_data.attachments.size()) - 1;
    }

    // Gives the index of the new piece, or -1 when it cannot be made. Without "picture" the
    // attachment's own name is looked up in the atlas.
    int addPiece(std::string_view name, const Json& json) {
        const std::string_view picture = text(json, "picture");
        const Region* region = _atlas.find(picture.empty() ? name : picture);
        if (!region) {
            log::warn("figure %s: the atlas has no picture for '%s'", _data.name, std::string(name));
            return -1;
        }
        SkeletonData::Piece piece;
        piece.page = region->page;
        const Texture& texture = *_atlas.pages[size_t(region->page)];
        if (const Json* corners = member(json, "corners")) {
            if (!addMesh(piece, json, *corners, *region, texture)) return -1;
        } else {
            addBox(piece, json, *region, texture);
        }
        _data.pieces.push_back(std::move(piece));
        return int(_data.pieces.size()) - 1;
    }

    // The size is that of the untrimmed picture, centred on the joint, but the corners enclose
    // just the trimmed part. Example: orig 100,50 drawn at 200,100 with offset 10,5 and region
    // size 80,40 puts the lower left corner at -80,-40 before the joint's transform. The triangles
    // stay empty, which tells a box from a mesh.
    static void addBox(SkeletonData::Piece& piece, const Json& json, const Region& region, const Texture& texture) {
        const Vec2 size = pair(json, "size", region.orig);
        // An empty picture gets a factor of 0 instead of a division by zero.
        const Vec2 unit{region.orig.x ? size.x / region.orig.x : 0, region.orig.y ? size.y / region.orig.y : 0};
        const Affine place = joint(json).transform();
        const float left = region.offset.x, right = left + region.size.x;
        const float top = region.offset.y, bottom = top + region.size.y;
        for (const Vec2 pixel : {Vec2{left, bottom}, Vec2{right, bottom}, Vec2{right, top}, Vec2{left, top}}) {
            // Pixels count downwards and the figure's y upwards, hence the swapped subtraction.
            const Vec2 fromCenter{pixel.x * unit.x - size.x / 2, size.y / 2 - pixel.y * unit.y};
            piece.corners.push_back(place.apply(fromCenter));
            piece.uvs.push_back(region.uv(pixel, texture));
        }
    }

    static bool addMesh(SkeletonData::Piece& piece, const Json& json, const Json& corners, const Region& region,
                        const Texture& texture) {
        const Json* uvs = member(json, "uvs");
        // Corners and uvs are read side by side, so both must be lists of one length. Entries of a
        // wrong type still count, as zeros.
        if (!corners.IsArray() || corners.Size() > MostCorners || !uvs || !uvs->IsArray()) return false;
        if (uvs->Size() != corners.Size()) return false;
        eachItem(&corners, [&](const Json& corner) { piece.corners.push_back({item(corner, 0), item(corner, 1)}); });
        eachItem(uvs, [&](const Json& uv) {
            // The file gives uvs as fractions of the untrimmed picture, while Region::uv takes
            // pixels.
            piece.uvs.push_back(region.uv({item(uv, 0) * region.orig.x, item(uv, 1) * region.orig.y}, texture));
        });
        eachItem(member(json, "triangles"), [&](const Json& corner) {
            const float index = number(corner, -1);
            // Tested while still a float, because converting a negative or too large one to
            // uint16_t is undefined. A bad index becomes corner 0.
            piece.triangles.push_back(uint16_t(index >= 0 && index < float(corners.Size()) ? index : 0));
        });
        // Drops an unfinished triangle at the end: 8 indices become 6.
        piece.triangles.resize(piece.triangles.size() / 3 * 3);
        return !piece.triangles.empty() && !piece.corners.empty();
    }

    // --- Animations ---

    void addAnimations(const Json* animations) {
        // Animations are read in a first pass, since another name may stand in the file before the
        // animation it means.
        eachMember(animations, [&](std::string_view name, const Json& json) {
            if (json.IsObject()) _data.animationNames.emplace_back(name, addAnimation(name, json));
        });
        // A text instead of an animation is another name of one.
        std::vector<std::pair<std::string, int>> others;
        eachMember(animations, [&](std::string_view name, const Json& json) {
            for (const auto& [known, index] : _data.animationNames) {
                // Only names from the first pass are searched, so another name of another name is
                // dropped.
                if (json.IsString() && known == text(json)) return others.emplace_back(name, index), void();
            }
        });
        auto& names = _data.animationNames;
        names.insert(names.end(), others.begin(), others.end());
        // SkeletonData::animation() searches by halves and needs this order. Being stable, the
        // sort keeps a real animation ahead of another name that equals it.
        std::stable_sort(names.begin(), names.end(), [](auto& a, auto& b) { return a.first < b.first; });
    }

    int addAnimation(std::string_view name, const Json& json) {
        using Property = SkeletonData::Property;
        SkeletonData::Animation animation;
        animation.name = name;
        eachMember(member(json, "bones"), [&](std::string_view boneName, const Json& channels) {
            const int bone = _data.bone(boneName);
            if (bone < 0) return;
            // The last argument says how many values stand between the time and the ease.
            add(animation, Property::Rotate, bone, member(channels, "rotate"), 1);
            add(animation, Property::Move, bone, member(channels, "move"), 2);
            add(animation, Property::Scale, bone, member(channels, "scale"), 2);
            add(animation, Property::Shear, bone, member(channels, "shear"), 2);
        });
        eachMember(member(json, "slots"), [&](std::string_view slotName, const Json& channels) {
            const int slot = _data.slot(slotName);
            if (slot < 0) return;
            add(animation, Property::Color, slot, member(channels, "color"), 1);
            add(animation, Property::Attachment, slot, member(channels, "attachment"), 1);
            eachMember(member(channels, "deform"), [&](std::string_view attachment, const Json& keys) {
                // The target of a deform is an attachment, not a slot as in the two channels
                // above.
                const int index = _data.attachment(slot, attachment);
                if (index >= 0) add(animation, Property::Deform, index, &keys, 1);
            });
        });
        add(animation, Property::Order, 0, member(json, "order"), 1);
        eachItem(member(json, "events"), [&](const Json& event) {
            if (!event.IsArray() || event.Size() < 2) return;
            animation.events.push_back({std::max(0.f, item(event, 0)), std::string(text(event[1]))});
        });
        // Puts the latest event last for the length below, and keeps events of the same moment in
        // the file's order.
        std::ranges::stable_sort(animation.events, {}, &SkeletonData::Event::time);

        for (const auto& timeline : animation.timelines) {
            // add() stores no empty timeline and sorts the keys, so back() exists and is the
            // latest.
            animation.length = std::max(animation.length, timeline.keys.back().time);
        }
        if (!animation.events.empty()) animation.length = std::max(animation.length, animation.events.back().time);
        // "length" can only prolong: with the last key at 1.2, a length of 2 gives 2, but 1 still
        // gives 1.2.
        animation.length = std::max({animation.length, number(json, "length"), ShortestLength});
        _data.animations.push_back(std::move(animation));
        return int(_data.animations.size()) - 1;
    }

    // A key is [time, value..., ease].
    void add(SkeletonData::Animation& animation, SkeletonData::Property property, int target, const Json* keys,
             size_t values) {
        SkeletonData::Timeline timeline{property, target, {}};
        eachItem(keys, [&](const Json& json) {
            // keyValues reads key[1] without asking, so shorter keys are left out here.
            if (!json.IsArray() || json.Size() < 2) return;
            SkeletonData::Key key;
            key.time = std::max(0.f, item(json, 0));
            key.values = keyValues(property, target, json);
            // For two values the ease is item 3, as in [0.5, 10, 20, "in"]; for one value it is
            // item 2. Without it the key keeps its default.
            if (json.Size() > values + 1) key.ease = ease(json[rapidjson::SizeType(values + 1)]);
            timeline.keys.push_back(key);
        });
        if (timeline.keys.empty()) return;
        // Two keys at the same time stay in the file's order.
        std::ranges::stable_sort(timeline.keys, {}, &SkeletonData::Key::time);
        animation.timelines.push_back(std::move(timeline));
    }

    // What the floats mean depends on the property: plain values, a colour, or an index.
    // Attachment indices stay within MostCells, far below the 16777216 up to which a float holds
    // every whole number.
    std::array<float, 4> keyValues(SkeletonData::Property property, int target, const Json& key) {
        using Property = SkeletonData::Property;
        switch (property) {
            case Property::Color:
                return color(text(key[1]));
            case Property::Attachment:
                // An unknown name gives -1, just as it does for a slot at rest.
                return {float(_data.attachment(target, text(key[1])))};
            case Property::Order:
                return {float(addOrder(key[1]))};
            case Property::Deform: {
                std::vector<Vec2> shift;
                // The list keeps its length from the file, whatever the number of corners of the
                // piece.
                eachItem(&key[1], [&](const Json& by) { shift.push_back({item(by, 0), item(by, 1)}); });
                _data.shifts.push_back(std::move(shift));
                return {float(_data.shifts.size() - 1)};
            }
            default:
                return {item(key, 1), item(key, 2)};
        }
    }

    // The named slots come to the front, in their order; the others stay as they are.
    int addOrder(const Json& names) {
        // When there is no room the 0 is never used, since parse() then fails.
        if (!hasRoom(_data.orders.size() + 1, _data.slots.size())) return 0;
        std::vector<uint16_t> front, order;
        eachItem(&names, [&](const Json& name) {
            const int slot = _data.slot(text(name));
            // A slot named twice counts once, so each order holds every slot exactly once.
            if (slot >= 0 && std::ranges::find(front, slot) == front.end()) front.push_back(uint16_t(slot));
        });
        for (size_t i = 0; i < _data.slots.size(); ++i) {
            if (std::ranges::find(front, i) == front.end()) order.push_back(uint16_t(i));
        }
        // The front is the end of the list: slots a, b, c, d with the names c, a give b, d, c, a.
        order.insert(order.end(), front.begin(), front.end());
        _data.orders.push_back(std::move(order));
        return int(_data.orders.size()) - 1;
    }

    int ease(const Json& json) {
        const std::string_view name = text(json);
        if (name == "step") return SkeletonData::Step;
        if (name == "in") return addEase(0.42f, 0, 1, 1);
        if (name == "out") return addEase(0, 0, 0.58f, 1);
        if (name == "smooth") return addEase(0.42f, 0, 0.58f, 1);
        // Missing numbers are filled from 0, 0, 1, 1, which by themselves make a straight line.
        if (json.IsArray()) return addEase(item(json, 0), item(json, 1), item(json, 2, 1), item(json, 3, 1));
        return SkeletonData::Linear;
    }

    // Equal curves are stored once, and keys share their index.
    int addEase(float x1, float y1, float x2, float y2) {
        const SkeletonData::Ease curve = easeCurve(x1, y1, x2, y2);
        const auto known = std::ranges::find(_data.eases, curve);
        if (known != _data.eases.end()) return int(known - _data.eases.begin());
        _data.eases.push_back(curve);
        return int(_data.eases.size()) - 1;
    }

    SkeletonData& _data;
    const Atlas& _atlas;
    std::vector<std::string> _shownAtRest;  // by slot
    bool _tooLarge = false;
};

}  // namespace

Affine Joint::transform() const {
    // The same result as below without the sines and cosines, for joints that are neither turned
    // nor sheared.
    if (rotation == 0 && shear == Vec2()) return {scale.x, 0, 0, scale.y, position.x, position.y};
    constexpr float Radians = std::numbers::pi_v<float> / 180;
    // The rotation is subtracted from both shears, so equal shears act as a turn. With rotation
    // 90, no shear and scale 1 the first four numbers are about 0, -1, 1, 0.
    const float alongX = (shear.x - rotation) * Radians, alongY = (shear.y - rotation) * Radians;
    return {std::cos(alongX) * scale.x,
            std::sin(alongX) * scale.x,
            -std::sin(alongY) * scale.y,
            std::cos(alongY) * scale.y,
            position.x,
            position.y};
}

int SkeletonData::bone(std::string_view name) const { return indexOf(bones, name); }
int SkeletonData::slot(std::string_view name) const { return indexOf(slots, name); }
int SkeletonData::skin(std::string_view name) const { return indexOf(skins, name); }

// Different slots may use the same attachment name, so both must match.
int SkeletonData::attachment(int slot, std::string_view name) const {
    for (size_t i = 0; i < attachments.size(); ++i) {
        if (attachments[i].slot == slot && attachments[i].name == name) return int(i);
    }
    return -1;
}

// Works only once the names are sorted. Of equal names it finds the first; the result is an index
// into animations, which several names may share.
int SkeletonData::animation(std::string_view name) const {
    const auto found =
        std::ranges::lower_bound(animationNames, name, {}, [](auto& entry) -> std::string_view { return entry.first; });
    return found != animationNames.end() && found->first == name ? found->second : -1;
}

std::shared_ptr<const SkeletonData> parseSkeleton(
    const std::string& name, const std::string& json, const std::string& atlas,
    const std::function<std::shared_ptr<Texture>(const std::string& file)>& loadPage) {
    rapidjson::Document document;
    // The iterative parser does not recurse, so deep nesting cannot exhaust the call stack.
    document.Parse<rapidjson::kParseIterativeFlag>(json.data(), json.size());
    if (document.HasParseError() || !document.IsObject()) {
        log::warn("figure %s: not readable", name);
        return nullptr;
    }
    // Comes after the JSON check, so that an unreadable figure loads no pages.
    const Atlas pictures = parseAtlas(atlas, loadPage);
    auto data = std::make_shared<SkeletonData>();
    data->name = name;
    // Copied with its null entries, as each piece refers to its page by number.
    data->pages = pictures.pages;
    if (!Parser(*data, pictures).parse(document)) {
        log::warn("figure %s: too many skins, attachments or orders", name);
        return nullptr;
    }
    // Computed last because it takes the filled data.
    data->reach = reachOf(*data);
    return data;
}

}  // namespace engine
