// Places the pictures of letters side by side in a few large textures, so that many texts are drawn in one go.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/Texture.h"

namespace engine {

class GlyphPages {
  public:
    static constexpr int Side = 1024;  // of a page, in pixels

    struct Place {
        Texture* page = nullptr;
        int x = 0;
        int y = 0;
    };

    Place add(int width, int height, const uint8_t* rgba);

    // To be called before the first letter of a frame is looked up. True when the pages had filled up with letters of
    // other times and were thrown away: nobody may use a place of before.
    bool beginFrame();
    size_t count() const { return _pages.size(); }

  private:
    struct Shelf {
        size_t page;
        int y, height, end;
    };
    Shelf& shelfFor(int width, int height);

    std::vector<std::unique_ptr<Texture>> _pages;
    std::vector<Shelf> _shelves;
    int _top = Side;         // where the next shelf of the last page begins
    size_t _enough = Least;  // pages; what one screen needs is always allowed
    bool _fresh = false;
    static constexpr size_t Least = 4;
};

}  // namespace engine
