/*
 * Sorts letters into shelves, rows of like height that fill from left to right on square pages.
 * add finds or opens a shelf and uploads the pixels there; single places are never freed,
 * beginFrame drops all pages together.
 */
#include "engine/render/GlyphPages.h"

namespace engine {

GlyphPages::Shelf& GlyphPages::shelfFor(int width, int height) {
    for (Shelf& shelf : _shelves)
        if (shelf.height == height && shelf.end + width <= Side) return shelf;
    if (_top + height > Side) {
        // A shelf that is a little too high is better than a new page.
        for (Shelf& shelf : _shelves)
            if (shelf.height > height && shelf.height < height * 3 / 2 && shelf.end + width <= Side) return shelf;
        _pages.push_back(std::make_unique<Texture>(Pixels{Side, Side, std::vector<uint8_t>(size_t(Side) * Side * 4)}));
        _top = 0;
    }
    _shelves.push_back({_pages.size() - 1, _top, height, 0});
    _top += height;
    return _shelves.back();
}

GlyphPages::Place GlyphPages::add(int width, int height, const uint8_t* rgba) {
    if (width > Side || height > Side) return {};
    Shelf& shelf = shelfFor(width, std::min((height + 3) / 4 * 4, Side));
    const Place place{_pages[shelf.page].get(), shelf.end, shelf.y};
    shelf.end += width;
    place.page->update(place.x, place.y, width, height, rgba);
    return place;
}

bool GlyphPages::beginFrame() {
    // The frame since the clearing has shown what one screen needs, so the limit becomes twice
    // that: 3 pages allow 6, while 1 page still allows Least, 4.
    if (_fresh) _enough = std::max(Least, _pages.size() * 2);
    _fresh = _pages.size() > _enough;
    if (!_fresh) return false;
    _pages.clear();
    _shelves.clear();
    _top = Side;
    return true;
}

}  // namespace engine
