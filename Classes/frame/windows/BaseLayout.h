// What the game's full windows have in common: their size, their atlases, and how they come and go.
//
//     bool SavingPotLayout::init() {
//         if (!BaseLayout::init()) return false;
//         _atlasGroup = "SavingPot";
//         loadAssets();
//         Canvas c(*this);
//         ...
//         appear();
//         scheduleUpdate();
//         return true;
//     }
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class BaseLayout : public Layout {
  public:
    ~BaseLayout() override;
    bool init() override;  // 16:9, one unit high, anchored at its centre

    // Loads `_atlasGroup`'s atlases and `_extraAtlases`. What was loaded is given back when the window leaves the
    // stage, or when it goes without ever having been there.
    virtual void loadAssets();
    virtual void releaseAssets();

    virtual void openAnim(Node* node = nullptr);  // pops in, the window itself if there is no node
    virtual void closeAnim();                     // pops out, and is gone

    // Puts the window into the middle of the running scene. One that is open stays as it is.
    virtual void openLayout(const std::string& name, int z);
    virtual void closeLayout(std::function<void()> onClosed = {});  // shrinks away; called just before it is gone
    virtual void autoExitLayout(float seconds);
    void cancelAutoExitLayout();

  protected:
    // How most windows come: they grow a little too large while the shield below them darkens the screen.
    void appear();
    void appearSoftly();  // hardly too large, and without the shield
    // Goes the way that `appear` came. `onClosed` is called just before the window is gone: it ends the window's task
    // in the popup queue and shows the hub's interface again.
    void disappear(std::function<void()> onClosed = {});
    // The same at once, without any movement: its shield and itself. The window may be gone when the call returns.
    void vanish(std::function<void()> onClosed = {});

    void onEnter() override;
    void onExit() override;

    std::string _atlasGroup;  // the window's name in AtlasDep.json
    std::vector<std::string> _extraAtlases;

  private:
    void grow(ActionPtr beyond, ActionPtr back);

    std::vector<std::string> _loadedAtlases;
    bool _darkens = false;  // the shield, when it enters the stage
};
