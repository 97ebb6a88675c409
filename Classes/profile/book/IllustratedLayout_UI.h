// The collection book: each shop's materials, drinks and machines, and the town's decorations. Whoever opens it puts a
// shield below it and slides the hub's interface out.
#pragma once

#include "data/town/TownTables.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "profile/book/Collection.h"

class IllustratedLayout_UI : public BaseLayout {
  public:
    struct Contents {
        std::vector<int> shopIDs;  // every shop that can be opened
        bool showSecondShopKind = false;
        bool showSecondTileKind = false;
    };
    static std::shared_ptr<IllustratedLayout_UI> create(Contents contents) {
        return make<IllustratedLayout_UI>(std::move(contents));
    }
    bool init(Contents contents);

  private:
    static constexpr Color Ink{152, 61, 0}, Rust{192, 83, 11};
    static constexpr int FirstTileKind = 2, CellsAPage = 5;

    // IllustratedLayout_UI.cpp: the frame and the overview
    void loadFixedResources();
    void createContent();
    void createPanes();
    Canvas canvasAt(std::string_view path);
    void createLeftOpenType0(const Canvas& c);
    void createRightOpenType0(const Canvas& c);

    // IllustratedLayout_UI_page.cpp
    bool onTilePage() const { return place.kind >= FirstTileKind; }
    void createShopIllutrated(const Canvas& c);
    void createTileIllustrated(const Canvas& c);
    void createFilters(const Canvas& c);
    void createGrid(const Canvas& c, float topArrow, float bottomArrow);
    void createLeftShopInfo();
    void createRightShopInfo(size_t index);
    void describeSeen(const Canvas& c, const illustratedInfoClass& entry);

    // Where the player is in the book; all 0 is the overview.
    struct Place {
        int kind = 0;
        bool onPage = false;
        int filter = 0;  // of a shop: an entry's type; of the tiles: a place in `appearSemicates`
        int page = 0;
    } place;
    int selectedShopID = 0;
    std::string selectedShopName;
    BookPage shownEntries;

    Contents contents;
    RefList<illustratedInfoClass> entries;
    RefList<tileIDStageID> tileStages;
    RefList<MapEditLayout_UI_appearSemicateClass> appearSemicates;
    RefList<MapEditLayout_UI_semicateClass> semicates;
};
