// The bubble that shows what a gift of an event holds, a row for each thing. Places and sizes are in units.
#pragma once

#include "frame/windows/Canvas.h"

struct RewardRow {
    std::string icon;  // empty or unknown: a parcel
    std::string count;
};

class RewardFloat {
  public:
    static constexpr const char* UsualName = "popupFloatWindow";
    static constexpr Size UsualSize{0.306f, 0.4565f};

    enum Beside { Stays, Closes, ClosesAndPasses };  // what a tap beside it does

    struct Spec {
        const char* name = UsualName;
        Vec2 tip;            // where it points to
        bool hangs = false;  // below its tip
        Size size = UsualSize;
        Beside beside = ClosesAndPasses;
        std::optional<Vec2> gift = {};  // a tap there closes it and does nothing else
    };
    RewardFloat(Node& window, const Spec& spec);

    // A board that has its own height with three rows.
    void boardFor(size_t rows, const std::string& picture, float ownHeight = 0.4285f) const;
    void board(const std::string& picture, float height, float ownHeight) const;

    struct RowLook {
        const char* picture;
        const char* iconName = "item";
        const char* countName = "num";
        float iconSize = 0.0695f;
        const char* font = Fonts::Plain;
    };
    void row(int index, float y, const RewardRow& row, const RowLook& look) const;

    Canvas canvas() const { return Canvas(*_panel); }

  private:
    Layout* _panel;
};
