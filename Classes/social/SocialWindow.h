// What the windows about other players share: their board, a player's face, and the ways to a profile and a town.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

struct PlayerInfo;

inline constexpr Color SocialInk{103, 69, 54, 255};
inline constexpr Color SocialFaintInk{165, 125, 95, 255};

class SocialWindow : public BaseLayout {
  protected:
    // Loads the pictures, and puts up a board of that size with its title and its close button.
    bool initBoard(const std::string& titleKey, Size board);
    virtual void close();

    // What stands in the place of an empty list.
    void sayEmpty(const Canvas& c, const std::string& textKey);
};

// A player's avatar in its frame, which can be tapped where there is a click.
Layout& playerFace(const Canvas& c, std::string name, int avatar, int frame, const Canvas::Spec& spec,
                   Widget::Click click = {});
Label& playerName(const Canvas& c, const std::string& name, int colored, Canvas::Spec spec);
// A sign with its number to the right of it, in a box of that name.
void scoreBadge(const Canvas& c, std::string name, const std::string& icon, int score, Vec2 at, float height);

void showProfile(const PlayerInfo& player);
