// The short shows in which a pet uses its skill. They only show: whoever plays one applies the skill, and asks the
// player's wish first. Each ends by itself, also without its figure, and then calls `done` once.
#pragma once

#include <functional>
#include <string>

#include "frame/windows/Canvas.h"

class PetAnim : public Layout {
  public:
    using Done = std::function<void()>;
    bool init() override;

  protected:
    Canvas createStage();  // the layer "content"
    // "pet-<id>-skill" with its sound, playing these movements in a row. False when it can't get to the last one.
    bool perform(const Canvas& c, const std::string& pet, const Canvas::Spec& spec,
                 const std::vector<std::string>& movements);
    void performToEnd(const Canvas& c, const std::string& pet, const Canvas::Spec& spec,
                      const std::vector<std::string>& movements);
    void showSkill(const std::string& pet);
    void showOver(Node& window, std::string name, Done done);

    // The first tap on `area` while its tag is `TakesTaps` fades the show away and ends it.
    static constexpr int TakesTaps = 222, IgnoresTaps = 111;
    void endOnTap(Widget& area, float fadeSeconds);
    void end();
    virtual void leave();  // after `done`

    Done doneCallback;

  private:
    int effectId = 0;
    bool ended = false;
};

// --- Over the start banner; no touch gets through -------------------------------------------------------------------

class CommonPetAnim : public PetAnim {
  public:
    // A time limit above 0 cuts the show short.
    static void play(Node* layout, const std::string& petId, float timeLimit, Done done = {});
};

class Pet200005Anim : public PetAnim {
  public:
    static void play(Node* layout, Done done = {});
};

class Pet200006Anim : public PetAnim {
  public:
    static void play(Node* layout, Done done = {});
};

// --- On the running scene, working on a window ----------------------------------------------------------------------

// In the result's corner, while the window's coins count up to those of the level.
class Pet200004Anim : public PetAnim {
  public:
    static void play(Node* resultWindow, Done done = {});

  private:
    void createContent();
    void countCoins();

    std::weak_ptr<Node> hostWindow;
};

// Brings a point of energy to the energy-lack window, and closes that window after `done`.
class Pet200003Anim : public PetAnim {
  public:
    static void play(Node* energyLackWindow, Done done = {});

  private:
    void createContent(Node& host);
    void bringEnergy(const Canvas& c, Node& content, Node& host);
    void leave() override;

    std::weak_ptr<Node> hostWindow;
};
