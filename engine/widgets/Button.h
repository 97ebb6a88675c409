// Buttons, pictures among widgets, check boxes and bars.
#pragma once

#include <array>

#include "engine/base/Percent.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A widget that is a picture. It is as large as the picture until code gives it another size, which stretches the
// picture. Without a picture it has the size that code gives it.
class ImageView : public Widget {
  public:
    static std::shared_ptr<ImageView> create(const std::string& picture = {}) { return make<ImageView>(picture); }
    bool init(const std::string& picture);
    void setPicture(const std::string& picture);
    void setSlices(Rect middle) { _face->setSlices(middle); }  // stretched, its corners keep their size: see Sprite
    Sprite& face() { return *_face; }

  protected:
    void onResized() override;
    void draw(Renderer& renderer, const DrawState& state) override;
    void show(const FramePtr& frame, bool givesSize);

  private:
    void fit();
    std::shared_ptr<Sprite> _face;
    bool _sized = false;    // by code
    bool _fitting = false;  // by the picture, now
};

// Its pictures may change at any time, also while it is held.
class Button : public ImageView {
  public:
    static std::shared_ptr<Button> create(const std::string& normal = {}, const std::string& pressed = {},
                                          const std::string& disabled = {}) {
        return make<Button>(normal, pressed, disabled);
    }
    bool init(const std::string& normal, const std::string& pressed, const std::string& disabled);

    // Where none is given, the normal picture serves; greyed when disabled.
    void setPictures(const std::string& normal, const std::string& pressed = {}, const std::string& disabled = {});
    void setNormalPicture(const std::string& picture) { setPictures(picture, _pictures[1], _pictures[2]); }
    void setDisabledPicture(const std::string& picture) { setPictures(_pictures[0], _pictures[1], picture); }
    const std::string& normalPicture() const { return _pictures[0]; }

    // How much larger picture and title are while it is held; 0 for none. What stands on the button keeps its size.
    void setPressZoom(float by) { _zoom = by; }

    void setTitle(const std::string& text, const Font& font, Color color = White);
    void setTitleText(const std::string& text);
    Label* title() const { return _title.get(); }  // in the middle; null before the first `setTitle`

  protected:
    void lookChanged() override;
    void onEnter() override;
    void onExit() override;
    void onCleanup() override;
    void onResized() override;
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    void showState();
    float zoomNow() const;

    std::array<std::string, 3> _pictures;  // normal, pressed, disabled
    std::array<FramePtr, 3> _frames;       // kept, for their atlas may be released before the button goes
    std::shared_ptr<Label> _title;
    float _zoom = 0.1f;
    bool _grows = false;   // towards the zoom, else back
    double _changed = -1;  // when that began
};

class CheckBox : public ImageView {
  public:
    static std::shared_ptr<CheckBox> create(const std::string& box, const std::string& mark) {
        return make<CheckBox>(box, mark);
    }
    bool init(const std::string& box, const std::string& mark);
    bool isSelected() const { return _selected; }
    void setSelected(bool selected) { _selected = selected; }   // calls nobody
    void onChange(std::function<void(bool selected)> handler);  // by the player

  protected:
    void pressed(Press step, const Touch& touch) override;
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    std::shared_ptr<Sprite> _mark;
    bool _selected = false;
    std::shared_ptr<const std::function<void(bool)>> _change;
};

// Shows a picture as far as it has come.
class LoadingBar : public ImageView, public HasPercent {
  public:
    enum class From { Left, Right };
    static std::shared_ptr<LoadingBar> create(const std::string& picture, float percent = 0) {
        return make<LoadingBar>(picture, percent);
    }
    bool init(const std::string& picture, float percent);
    float percent() const override { return _percent; }
    void setPercent(float percent) override { _percent = std::clamp(percent, 0.f, 100.f); }
    void setDirection(From from) { _from = from; }

  protected:
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    float _percent = 0;
    From _from = From::Left;
};

}  // namespace engine
