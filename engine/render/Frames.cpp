/*
 * Turns atlas files into frames and keeps them findable by name. An atlas is parsed, checked
 * against the pages of its texture and appended to a list whose order is its rank; its frames are
 * then entered in one map from names, where later entries replace earlier ones. Unloading uses the
 * same list to give names back to older atlases. List and map must change together, since the
 * lookups read the map alone and isLoaded the list alone.
 */
#include "engine/render/Frames.h"

#include <pugixml.hpp>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/base/TextMap.h"
#include "engine/render/DisplayArea.h"
#include "engine/system/Files.h"

namespace engine {

Size Frame::size() const { return original * (1 / displayArea::contentScale()); }

// A quarter turn swaps the sides, so a turned frame's width comes from its height in the texture.
// Upright, 40 of 100 pixels wide with an offset of 10: the width is 0.4 and the left edge 0.5 +
// 0.1 - 0.2 = 0.4.
Rect Frame::part() const {
    const float width = (rotated ? pixels.height : pixels.width) / original.width;
    const float height = (rotated ? pixels.width : pixels.height) / original.height;
    return {0.5f + offset.x / original.width - width / 2, 0.5f + offset.y / original.height - height / 2, width,
            height};
}

std::array<Vec2, 4> Frame::corners() const {
    const float w = float(texture->width()), h = float(texture->height());
    const Vec2 upperLeft{pixels.x / w, pixels.y / h}, upperRight{pixels.maxX() / w, pixels.y / h};
    const Vec2 lowerLeft{pixels.x / w, pixels.maxY() / h}, lowerRight{pixels.maxX() / w, pixels.maxY() / h};
    // Turned clockwise, the picture's lower left corner lies at the upper left.
    if (rotated) return {upperLeft, lowerLeft, lowerRight, upperRight};
    return {lowerLeft, lowerRight, upperRight, upperLeft};
}

namespace frames {
namespace {

struct Atlas {
    std::string plist;
    std::vector<FramePtr> frames;
};
struct Loaded {
    std::vector<Atlas> atlases;  // the newest last
    TextMap<FramePtr> byName;
    // Atlas paths and picture names that were warned of; removeAll keeps them, so a warning isn't
    // repeated after it.
    std::unordered_set<std::string> reported;

    auto find(const std::string& plist) { return std::ranges::find(atlases, plist, &Atlas::plist); }
};
Loaded& loaded() {
    static Loaded all;
    return all;
}

// --- The atlas file: a property list, frame by frame -----------------------------------------------------------
// The value that follows a key in a dictionary.
pugi::xml_node value(const pugi::xml_node& dictionary, const char* key) {
    // pugixml drops blank text and comments by default, so the next sibling of a key is its
    // value's element.
    for (const pugi::xml_node entry : dictionary.children("key")) {
        if (std::string_view(entry.text().get()) == key) return entry.next_sibling();
    }
    return {};
}

template <size_t Count>
bool numbers(const pugi::xml_node& node, std::array<float, Count>& result) {
    const char* text = node.text().get();
    for (float& number : result) {
        char* end = nullptr;
        number = std::strtof(text, &end);
        // Written as a negation so that NaN, which fails the comparison, is refused as well as
        // numbers of a million and more.
        if (end == text || !(std::abs(number) < 1e6f)) return false;
        text = *end == ',' ? end + 1 : end;
    }
    return true;
}

bool readFrame(const pugi::xml_node& entry, Frame& frame) {
    std::array<float, 4> box{};
    std::array<float, 2> size{}, offset{};
    if (!numbers(value(entry, "box"), box) || !numbers(value(entry, "size"), size)) return false;
    if (box[0] < 0 || box[1] < 0 || box[2] <= 0 || box[3] <= 0 || size[0] <= 0 || size[1] <= 0) return false;
    // The offset may be missing: nothing is parsed then, and it stays 0, 0.
    numbers(value(entry, "offset"), offset);
    frame.pixels = {box[0], box[1], box[2], box[3]};
    frame.original = {size[0], size[1]};
    frame.offset = {offset[0], offset[1]};
    frame.page = value(entry, "page").text().as_uint();
    frame.rotated = std::string_view(value(entry, "turned").name()) == "true";
    return true;
}

}  // namespace

std::vector<Frame> read(const std::string& plist) {
    std::vector<Frame> list;
    pugi::xml_document document;
    if (!document.load_buffer(plist.data(), plist.size())) return list;
    for (const pugi::xml_node key : value(document.child("plist").child("dict"), "frames").children("key")) {
        Frame frame;
        frame.name = key.text().get();
        // A frame without a usable box or size is left out, and the rest are still read.
        if (readFrame(key.next_sibling(), frame)) list.push_back(std::move(frame));
    }
    return list;
}

// --- The loaded ones ----------------------------------------------------------------------------------------------
bool load(const std::string& plist, const std::string& texture) {
    Loaded& all = loaded();
    if (const auto known = all.find(plist); known != all.atlases.end()) {
        // Moves the known atlas to the end, the place of the newest, and keeps the order of the
        // others; nothing is read again.
        std::rotate(known, known + 1, all.atlases.end());
    } else {
        std::vector<Frame> list = read(files::read(plist));
        if (list.empty()) {
            if (files::exists(plist) && all.reported.insert(plist).second) log::warn("%s lists no pictures", plist);
            return false;
        }
        const std::vector<std::shared_ptr<Texture>> pages = textures::loadPages(texture);
        if (pages.empty()) return false;
        Atlas atlas{plist, {}};
        for (Frame& frame : list) {
            const std::shared_ptr<Texture> page = frame.page < pages.size() ? pages[frame.page] : nullptr;
            if (!page || frame.pixels.maxX() > float(page->width()) || frame.pixels.maxY() > float(page->height())) {
                log::warn("%s: %s lies outside the texture", plist, frame.name);
                continue;
            }
            frame.texture = page;
            atlas.frames.push_back(std::make_shared<const Frame>(std::move(frame)));
        }
        all.atlases.push_back(std::move(atlas));
    }
    // Runs for a known atlas too, so that its frames take back names that a newer one had claimed.
    for (const FramePtr& frame : all.atlases.back().frames) all.byName.insert_or_assign(frame->name, frame);
    return true;
}

void unload(const std::string& plist) {
    Loaded& all = loaded();
    const auto known = all.find(plist);
    if (known == all.atlases.end()) return;
    // Taken out of the list but kept until the end, because `gone` holds only views of names that
    // its frames own.
    const Atlas atlas = std::move(*known);
    all.atlases.erase(known);
    std::unordered_set<std::string_view> gone;
    for (const FramePtr& frame : atlas.frames) {
        const auto entry = all.byName.find(frame->name);
        // Another frame holds the name by now, so its entry stays.
        if (entry == all.byName.end() || entry->second != frame) continue;
        all.byName.erase(entry);
        gone.insert(frame->name);
    }
    // An older atlas that is still loaded may have a frame of that name too.
    for (const Atlas& other : all.atlases) {
        // The list runs from old to new, so the newest of the remaining atlases writes last and
        // wins.
        for (const FramePtr& frame : other.frames) {
            if (gone.contains(frame->name)) all.byName.insert_or_assign(frame->name, frame);
        }
    }
}

bool isLoaded(const std::string& plist) { return loaded().find(plist) != loaded().atlases.end(); }

void removeAll() {
    loaded().atlases.clear();
    loaded().byName.clear();
}

bool has(std::string_view name) { return loaded().byName.contains(name); }

FramePtr get(std::string_view name) {
    const auto& all = loaded().byName;
    const auto entry = all.find(name);
    return entry == all.end() ? nullptr : entry->second;
}

FramePtr whole(std::shared_ptr<Texture> texture) {
    auto frame = std::make_shared<Frame>();
    // The size is read before the texture is moved away; a null texture isn't allowed here.
    frame->original = {float(texture->width()), float(texture->height())};
    frame->pixels = {0, 0, frame->original.width, frame->original.height};
    frame->texture = std::move(texture);
    return frame;
}

FramePtr picture(const std::string& name) {
    if (FramePtr frame = get(name)) return frame;
    if (std::shared_ptr<Texture> texture = name.empty() ? nullptr : textures::load(name))
        return whole(std::move(texture));
    if (!name.empty()) missing::note("frame", name);
    // The insertion succeeds only the first time, while missing::note is called at each miss.
    if (!name.empty() && loaded().reported.insert(name).second) log::warn("no picture \"%s\"", name);
    static const FramePtr blank = whole(std::make_shared<Texture>(Pixels{32, 32, {}}));
    return blank;
}

}  // namespace frames
}  // namespace engine
