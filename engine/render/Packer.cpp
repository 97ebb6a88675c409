/*
 * Crops pictures to what can be seen and lays them on pages by a skyline, which knows the first
 * free row of each column. pack joins equal pictures, tries layOut with several widths, keeps the
 * smallest page and copies the pixels there; packAtlas gives large pictures pages of their own and
 * leaves the rest to pack. Each cropped part is held by a Piece: layOut fills in its place and
 * turn, which copy and frameOf read afterwards. frames::write puts the resulting frames into the
 * plist.
 */
#include "engine/render/Packer.h"

#include <climits>
#include <pugixml.hpp>
#include <sstream>

namespace engine {

namespace {

constexpr int Gap = 2;  // so that no neighbour shines through when a picture is drawn smaller

constexpr int LargePicture = 100'000;  // pixels

struct Piece {
    Box part;  // of the picture
    Box place;
    bool turned = false;
};

// The upper edge of what is free, from left to right.
class Skyline {
  public:
    explicit Skyline(int width) : _tops(size_t(width)) {}

    // Puts a box as high up as it goes.
    Box put(int width, int height, int& cost) const {
        // When the box is wider than the page, x stays -1 and the cost INT_MAX; layOut tells by x
        // that the piece doesn't fit.
        Box best{-1, 0, width, height};
        cost = INT_MAX;
        for (int x = 0; x + width <= int(_tops.size()); ++x) {
            // With an equal top to the left, the box would need no greater y one column further
            // left, so this x can't win.
            if (x && _tops[size_t(x)] == _tops[size_t(x) - 1] && x + width < int(_tops.size())) continue;
            const int y = *std::max_element(_tops.begin() + x, _tops.begin() + x + width);
            if (y + height < cost) cost = y + height, best.x = x, best.y = y;
        }
        return best;
    }
    // Free room below an uneven skyline is given up here: the columns take the box's lower edge as
    // their new top.
    void take(const Box& box) { std::fill_n(_tops.begin() + box.x, box.width, box.y + box.height); }
    int height() const { return *std::ranges::max_element(_tops); }

  private:
    std::vector<int> _tops;
};

// The page's height, 0 when a piece is too wide.
int layOut(std::vector<Piece*>& pieces, int width) {
    Skyline sky(width);
    for (Piece* piece : pieces) {
        const int w = piece->part.width + Gap, h = piece->part.height + Gap;
        int upright = 0, turned = 0;
        const Box a = sky.put(w, h, upright), b = sky.put(h, w, turned);
        // Turned must be truly better, so a tie stays upright. On an empty page 40 wide, a part of
        // 10 × 30 becomes 12 × 32 with its gap: upright it ends at 32, turned at 12, so it is
        // turned.
        piece->turned = turned < upright;
        piece->place = piece->turned ? b : a;
        if (piece->place.x < 0) return 0;
        sky.take(piece->place);
    }
    return sky.height();
}

void copy(const Pixels& from, const Piece& piece, Pixels& page) {
    for (int v = 0; v < piece.part.height; ++v) {
        for (int u = 0; u < piece.part.width; ++u) {
            // A quarter turn clockwise: in a part 3 wide and 2 high, the upper left pixel goes to
            // x = 1, y = 0, the upper right corner of the turned one.
            const int x = piece.place.x + (piece.turned ? piece.part.height - 1 - v : u);
            const int y = piece.place.y + (piece.turned ? u : v);
            const size_t source = size_t(piece.part.y + v) * size_t(from.width) + size_t(piece.part.x + u);
            std::copy_n(&from.rgba[source * 4], 4, &page.rgba[(size_t(y) * size_t(page.width) + size_t(x)) * 4]);
        }
    }
}

Frame frameOf(const NamedPixels& picture, const Piece& piece) {
    const Box& part = piece.part;
    Frame frame;
    frame.name = picture.name;
    frame.rotated = piece.turned;
    frame.pixels = {float(piece.place.x), float(piece.place.y), float(piece.turned ? part.height : part.width),
                    float(piece.turned ? part.width : part.height)};
    frame.original = {float(picture.pixels.width), float(picture.pixels.height)};
    // From the middle of the whole picture to the middle of the part, with y upwards. A part at x
    // = 10, 20 wide, in a picture 100 wide gives 10 + 10 - 50 = -30.
    frame.offset = {float(part.x) + float(part.width) / 2 - frame.original.width / 2,
                    frame.original.height / 2 - float(part.y) - float(part.height) / 2};
    return frame;
}

}  // namespace

Box visiblePart(const Pixels& pixels) {
    int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            if (!pixels.rgba[(size_t(y) * size_t(pixels.width) + size_t(x)) * 4 + 3]) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    // right is one past the last visible column, so 0 means that no pixel was visible.
    return right ? Box{left, top, right - left, bottom - top} : Box{0, 0, 1, 1};
}

Page pack(std::vector<NamedPixels> pictures, int longestSide) {
    // Must come before visiblePart, which would claim one pixel even of a picture without any, and
    // copy would then read past its end.
    std::erase_if(pictures, [](const NamedPixels& picture) { return picture.pixels.empty(); });
    std::ranges::sort(pictures, {}, &NamedPixels::name);

    // The width belongs to the key because the same bytes can be 2 × 8 or 4 × 4 pixels. A map's
    // entries stay where they are when others are added, so pointers to its pieces remain good.
    std::map<std::pair<int, std::vector<uint8_t>>, Piece> different;  // by width and content
    std::vector<const Piece*> pieces;
    for (const auto& [name, pixels] : pictures) {
        const auto [entry, isNew] = different.try_emplace({pixels.width, pixels.rgba});
        if (isNew) entry->second.part = visiblePart(pixels);
        pieces.push_back(&entry->second);
    }

    std::vector<Piece*> tallestFirst;
    double area = 0;
    for (auto& [content, piece] : different) {
        tallestFirst.push_back(&piece);
        area += double(piece.part.width + Gap) * (piece.part.height + Gap);
    }
    // By the longer side, then by width. Ties keep the map's order, which depends on content
    // alone, so the layout can be repeated.
    std::ranges::stable_sort(tallestFirst, std::greater(), [](const Piece* piece) {
        return std::pair(std::max(piece->part.width, piece->part.height), piece->part.width);
    });

    const double side = std::sqrt(area);
    int bestWidth = 0;
    int64_t best = INT64_MAX;
    // Starts below a square's side and widens by about a twelfth: an area of 10000 tries 81, 88,
    // 96 and so on. Widths from twice the side on are tried just while nothing has fitted yet.
    for (int width = int(side * 0.8) + 1; width <= longestSide && (!bestWidth || width < side * 2);
         width += width / 12 + 1) {
        const int height = layOut(tallestFirst, width);
        if (height > 0 && height <= longestSide && int64_t(width) * height < best) {
            best = int64_t(width) * height;
            bestWidth = width;
        }
    }
    if (!bestWidth) return {};

    Page page;
    page.pixels.width = bestWidth;
    // Has to run again: each try overwrote the places in the shared pieces, and the last width
    // tried need not be the best.
    page.pixels.height = layOut(tallestFirst, bestWidth);
    page.pixels.rgba.resize(size_t(page.pixels.width) * size_t(page.pixels.height) * 4);
    for (size_t i = 0; i < pictures.size(); ++i) {
        copy(pictures[i].pixels, *pieces[i], page.pixels);
        page.frames.push_back(frameOf(pictures[i], *pieces[i]));
    }
    return page;
}

AtlasFiles packAtlas(std::vector<NamedPixels> pictures) {
    std::ranges::sort(pictures, {}, &NamedPixels::name);
    std::vector<NamedPixels> small;
    std::vector<std::string> pages;
    std::vector<Frame> frames;
    for (NamedPixels& picture : pictures) {
        const Piece piece{visiblePart(picture.pixels)};
        const auto [x, y, width, height] = piece.part;
        if (width * height < LargePicture) {
            small.push_back(std::move(picture));
            continue;
        }
        Pixels alone{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
        copy(picture.pixels, piece, alone);
        const std::string page = textures::encodePacked(alone);
        frames.push_back(frameOf(picture, piece));
        // Large pictures that encode to the same bytes share a page. When none is found, the index
        // equals the size, which is where the page is added next.
        frames.back().page = size_t(std::ranges::find(pages, page) - pages.begin());
        if (frames.back().page == pages.size()) pages.push_back(page);
    }
    if (!small.empty()) {
        const Page shared = pack(std::move(small));
        if (shared.frames.empty()) return {};
        // The shared page is added after this loop, so the present size is its index. The numbers
        // must follow the order in which the pages are joined in the texture.
        for (const Frame& frame : shared.frames) frames.emplace_back(frame).page = pages.size();
        pages.push_back(textures::encodePacked(shared.pixels));
    }
    if (frames.empty()) return {};
    AtlasFiles files{frames::write(frames), {}};
    for (const std::string& page : pages) files.texture += page;
    return files;
}

namespace frames {

std::string write(const std::vector<Frame>& list) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("plist");
    root.append_attribute("version") = "1.0";
    const auto put = [](pugi::xml_node dictionary, const std::string& key, const char* type) {
        dictionary.append_child("key").text() = key.c_str();
        return dictionary.append_child(type);
    };
    pugi::xml_node all = put(root.append_child("dict"), "frames", "dict");
    for (const Frame& frame : list) {
        const auto text = [](std::initializer_list<float> values) {
            std::ostringstream line;
            for (const float number : values) line << (line.tellp() ? "," : "") << number;
            return line.str();
        };
        pugi::xml_node entry = put(all, frame.name, "dict");
        const Rect& box = frame.pixels;
        put(entry, "box", "string").text() = text({box.x, box.y, box.width, box.height}).c_str();
        put(entry, "size", "string").text() = text({frame.original.width, frame.original.height}).c_str();
        // Entries are left out when there is nothing to tell: no offset, the first page, not
        // turned.
        if (frame.offset != Vec2{})
            put(entry, "offset", "string").text() = text({frame.offset.x, frame.offset.y}).c_str();
        if (frame.page) put(entry, "page", "integer").text() = unsigned(frame.page);
        if (frame.rotated) put(entry, "turned", "true");
    }
    std::ostringstream result;
    document.save(result, " ");
    return result.str();
}

}  // namespace frames
}  // namespace engine
