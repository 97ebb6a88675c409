// The first thing that a new player sees in the town: four cut-scenes, then a form that asks for the player's name.
#pragma once

#include "frame/windows/Canvas.h"

class BeginActionLayout_UI : public Layout {
  public:
    static std::shared_ptr<BeginActionLayout_UI> create() { return make<BeginActionLayout_UI>(); }
    bool init() override;

  private:
    enum Stage { None = 0, CutScenes = 1, Form = 9, AwaitingTap = 10, Naming = 11, Over = 13 };

    static constexpr Color CaptionColor{241, 222, 192}, CaptionOutline{73, 44, 31};
    static constexpr float PaperRise = 1 / 18.f, PaperZoom = 2.029f;

    void loadFixedResources();
    void goOnWith(Stage stage);  // all that still runs ends
    void createBeginActionLayer();
    Canvas stage() const;
    void skipBtn();
    void createCornerButton(const Canvas& c, const std::string& name, const char* key, Color color, Color outline,
                            Click click);
    void blockTouch();
    void enableTouch() { removeChild("BlockTouchNode"); }

    // The cut-scenes
    Layout& beginScene(int number, Click click = {});
    Label& createCaptions(Node& scene);
    void createScene1Layout();
    void createScene2Layout();
    void createScene3Layout();
    void createScene4Layout();
    static Canvas createViewport(const Canvas& c);
    static Layout& createPaper(const Canvas& viewport, int z);

    // The form
    void createStage9();
    void createForm(const Canvas& c);
    Label& createHint(const char* key);
    void awaitTap();
    void createStage10();
    void submit();
    void createStage11();
    void createStage13();
    void TipsLayer(const std::string& text);

    Stage stageNo = None;
    Layout* stageRoot = nullptr;
    TextField* nameInput = nullptr;
};
