// Buttons, pictures among widgets, check boxes and bars.
#pragma once

#include "engine/Frames.h"
#include "engine/Label.h"
#include "engine/Percent.h"
#include "engine/Sprite.h"
#include "engine/Widget.h"

namespace engine {

// Its pictures can change at any time, also while it is held.
class Button : public Widget {
  public:
    // Pictures go by name and are given here in the order normal, pressed, disabled, which `init`
    // and `setPictures` share.
    static std::shared_ptr<Button> create(const std::string& normal, const std::string& pressed = {},
                                          const std::string& disabled = {}) {
        return make<Button>(normal, pressed, disabled);
    }
    // Needed beside the other overload, since `normal` has no default there. It hands three empty
    // names to the same `init`.
    static std::shared_ptr<Button> create() { return make<Button>("", "", ""); }
    bool init(const std::string& normal, const std::string& pressed, const std::string& disabled);

    void setPictures(const std::string& normal, const std::string& pressed = {}, const std::string& disabled = {});
    void setNormalPicture(const std::string& picture);
    void setPressedPicture(const std::string& picture);
    void setDisabledPicture(const std::string& picture);
    // A reference into the button itself: copy the name if it must outlive the button or a change
    // of its pictures.
    const std::string& normalPicture() const { return _pictures[0]; }
    Sprite& face() { return *_face; }  // what shows now

    void setPressZoom(float by) { _zoom = by; }  // how much larger while held; 0 for none
    void setSlices(Rect inner);

    void setTitle(const std::string& text, const Font& font, Color color = White);
    void setTitleText(const std::string& text);
    // The button keeps ownership; hold the pointer no longer than the button lives.
    Label* title() const { return _title.get(); }  // null before the first `setTitle`

  protected:
    void heldChanged() override;
    void onResized() override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    void showFace();
    // Names by state; index 0 is the normal picture, as `normalPicture` shows.
    std::string _pictures[3];
    std::shared_ptr<Sprite> _face;
    std::shared_ptr<Label> _title;
    float _zoom = 0.1f;
    // A factor, where `_zoom` is an addition to 1: with 0.1, a size of 100 means 110 while held.
    float _zoomNow = 1;
};

// A picture that can be pressed and sliced.
class ImageView : public Widget {
  public:
    static std::shared_ptr<ImageView> create(const std::string& picture = {}) { return make<ImageView>(picture); }
    bool init(const std::string& picture);
    void setPicture(const std::string& picture);
    void setSlices(Rect inner);  // corners keep their size when the view is resized
    Sprite& face() { return *_face; }

  protected:
    void onResized() override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    std::shared_ptr<Sprite> _face;
};

// A box with a mark and one flag, `_selected`. `setSelected` writes that flag and nothing else, so
// a change handler may call it, say to refuse a choice, without being called again.
class CheckBox : public Widget {
  public:
    static std::shared_ptr<CheckBox> create(const std::string& box, const std::string& mark) {
        return make<CheckBox>(box, mark);
    }
    bool init(const std::string& box, const std::string& mark);
    bool isSelected() const { return _selected; }
    void setSelected(bool selected) { _selected = selected; }  // calls nobody
    // Holds one handler: a second call replaces the first.
    void onChange(std::function<void(bool selected)> handler) { _change = std::move(handler); }

  protected:
    void pressEnded(const Touch& touch) override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    std::shared_ptr<Sprite> _box, _mark;
    bool _selected = false;
    // Empty until `onChange` is called. Calling an empty std::function throws, so test it first.
    std::function<void(bool)> _change;
};

// A picture that stands for a value from 0 to 100. Through `HasPercent`, code that doesn't know
// this class can find and read the value with a dynamic_cast, as the monkey does to notice
// progress.
class LoadingBar : public Widget, public HasPercent {
  public:
    enum class From { Left, Right };
    static std::shared_ptr<LoadingBar> create(const std::string& picture, float percent = 0) {
        return make<LoadingBar>(picture, percent);
    }
    bool init(const std::string& picture, float percent);
    float percent() const override { return _percent; }
    // Out of range values are pulled to the nearest end: 130 is kept as 100 and -5 as 0, so
    // `percent` may return something else than what was set.
    void setPercent(float percent) override { _percent = std::clamp(percent, 0.f, 100.f); }
    void setDirection(From from) { _from = from; }
    void setPicture(const std::string& picture);
    void setSlices(Rect inner);

  protected:
    void onResized() override;
    void draw(Renderer& renderer, const Look& look) override;

  private:
    std::shared_ptr<Sprite> _face;
    float _percent = 0;
    From _from = From::Left;
};

}  // namespace engine
