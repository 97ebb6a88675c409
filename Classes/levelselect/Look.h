// Colours and sounds that the level chooser and the random challenge share.
#pragma once

#include "engine/base/Geometry.h"
#include "frame/Prelude.h"

namespace look {

inline constexpr Color Brown{114, 70, 59};
inline constexpr Color Cocoa{103, 69, 54};
inline constexpr Color Charcoal{49, 49, 49};
inline constexpr Color Coral{229, 112, 96};
inline constexpr Color Orange{228, 113, 63};
// Outlines
inline constexpr Color DarkRed{162, 45, 45};
inline constexpr Color Brick{196, 66, 61};
inline constexpr Color Clay{169, 82, 60};
// The random challenge's createRes has a Rust of its own, {164, 68, 0}, which doesn't follow a
// change made here.
inline constexpr Color Rust{164, 80, 25};
inline constexpr Color Amber{173, 74, 14};

// Left puts the middle of the left edge on the given point, so a text of any length begins there
// and grows to the right.
inline constexpr Vec2 Left{0, 0.5f};  // anchors
inline constexpr Vec2 Right{1, 0.5f};

inline constexpr const char* GlitchSound = "se_normalTips_interAcitonGlitch_tolvane.mp3";
inline constexpr const char* GiveSound = "se_normalButton_giveSometing_tolvane.mp3";
// Played when a chosen prop is taken back; GiveSound goes with choosing it.
inline constexpr const char* GetSound = "se_normalButton_getSometing_tolvane.mp3";
inline constexpr const char* SpendSound = "se_normalButton_spendDiamond_tolvane.mp3";
inline constexpr const char* StartSound = "se_choosePartButton_startGame_tolvane.mp3";

}  // namespace look
