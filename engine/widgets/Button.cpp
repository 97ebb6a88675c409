/*
 * Draws widgets made of one stretched picture and builds buttons, check boxes and progress bars on
 * it. Pictures reach the face sprite through `show`, which may size the widget, and `fit` then
 * sizes and centres the face. A button picks one of three kept frames by its state and zooms while
 * it is held. Face, title and mark aren't added as children, so the widgets draw them themselves,
 * and the button also passes stage events on to its title. `ImageView::init` has to run before a
 * picture is shown, as it creates the face.
 */
#include "engine/widgets/Button.h"

#include "engine/stage/Director.h"

namespace engine {

// --- ImageView ----------------------------------------------------------------------------------------------------

bool ImageView::init(const std::string& picture) {
    _face = Sprite::create();
    setPicture(picture);
    return true;
}

void ImageView::setPicture(const std::string& picture) {
    show(picture.empty() ? nullptr : frames::picture(picture), true);
}

// Only a picture that `givesSize` may resize the widget, and only until code has set a size.
// `_fitting` tells `onResized` that the change comes from here; without it the first picture would
// count as a size set by code, and later ones would be stretched to it. A null frame leaves the
// size alone.
void ImageView::show(const FramePtr& frame, bool givesSize) {
    if (frame != _face->frame()) _face->setFrame(frame);
    if (frame && givesSize && !_sized) {
        _fitting = true;
        setContentSize(frame->size());
        _fitting = false;
    }
    fit();
}

void ImageView::fit() {
    if (!_face || !_face->frame()) return;
    // Without a size set by code the face keeps its frame's own size, so a smaller pressed picture
    // sits in the middle unstretched.
    _face->setContentSize(_sized ? contentSize() : _face->frame()->size());
    _face->setPosition(contentSize().center());
}

void ImageView::onResized() {
    if (!_fitting) _sized = true;
    fit();
}

void ImageView::draw(Renderer& renderer, const DrawState& state) { _face->visit(renderer, state); }

// --- Button -------------------------------------------------------------------------------------------------------

namespace {
constexpr double ZoomSeconds = 0.05;
}

bool Button::init(const std::string& normal, const std::string& pressed, const std::string& disabled) {
    setTouchEnabled(true);
    ImageView::init({});
    setPictures(normal, pressed, disabled);
    return true;
}

void Button::setPictures(const std::string& normal, const std::string& pressed, const std::string& disabled) {
    const std::array<std::string, 3> wanted{normal, pressed, disabled};
    for (size_t i = 0; i < wanted.size(); ++i) {
        // A name that stays the same but can't be found any more keeps its old frame, as its atlas
        // may have been released. If it can be found, it is fetched anew.
        if (wanted[i] == _pictures[i] && !frames::has(wanted[i])) continue;
        _frames[i] = wanted[i].empty() ? nullptr : frames::picture(wanted[i]);
    }
    _pictures = wanted;
    // The normal picture decides the size, even when the button is disabled or held and
    // `showState` then puts another in its place.
    show(_frames[0], true);
    showState();
}

void Button::showState() {
    // Disabled goes before held.
    const FramePtr& special = _frames[!isEnabled() ? 2 : isHeld() ? 1 : 0];
    show(special ? special : _frames[0], false);
    face().setGrey(!isEnabled() && !special);
}

void Button::lookChanged() {
    if (_grows != isHeld()) {
        // Read before `_grows` flips, since `zoomNow` depends on it. The start is then set back so
        // that the zoom turns round without a jump: released at 0.4, it counts as begun 0.03
        // seconds ago, and 1 - 0.03 / 0.05 is 0.4 again.
        const float zoom = zoomNow();
        _grows = isHeld();
        _changed = director::time() - ZoomSeconds * double(_grows ? zoom : 1 - zoom);
    }
    showState();
}

// How much of the zoom shows: 0 to 1.
float Button::zoomNow() const {
    const float part = float(std::clamp((director::time() - _changed) / ZoomSeconds, 0., 1.));
    return _grows ? part : 1 - part;
}

void Button::setTitle(const std::string& text, const Font& font, Color color) {
    // The title has to enter and leave the stage by hand; `onEnter` and `onExit` do so later on,
    // but a title exchanged while the button is on stage would miss them.
    if (_title && isOnStage()) _title->leaveStage();
    _title = Label::create(text, font);
    _title->setTextColor(color);
    _title->setPosition(contentSize().center());
    if (isOnStage()) _title->enterStage();
}

void Button::setTitleText(const std::string& text) {
    if (_title) _title->setText(text);
}

void Button::onEnter() {
    if (_title) _title->enterStage();
}

void Button::onExit() {
    ImageView::onExit();
    if (_title) _title->leaveStage();
}

void Button::onCleanup() {
    if (_title) _title->cleanup();
}

void Button::onResized() {
    ImageView::onResized();
    if (_title) _title->setPosition(contentSize().center());
}

void Button::draw(Renderer& renderer, const DrawState& state) {
    const float scale = 1 + _zoom * zoomNow();
    const Vec2 middle = contentSize().center();
    // The shift keeps the middle in place: at a scale of 1.1 a button 100 wide is drawn from -5 to
    // 105. The content size doesn't change.
    const DrawState zoomed{state.world * Affine{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)},
                           state.tint, state.seen};
    ImageView::draw(renderer, zoomed);
    if (_title) _title->visit(renderer, stateForChildren(zoomed));
}

// --- CheckBox -----------------------------------------------------------------------------------------------------

bool CheckBox::init(const std::string& box, const std::string& mark) {
    setTouchEnabled(true);
    _mark = Sprite::create(mark);
    return ImageView::init(box);
}

void CheckBox::onChange(std::function<void(bool)> handler) {
    _change = handler ? std::make_shared<const std::function<void(bool)>>(std::move(handler)) : nullptr;
}

void CheckBox::pressed(Press step, const Touch& touch) {
    if (step == Press::Ended) {
        _selected = !_selected;
        // The copy keeps the function alive while it runs, even if it calls `onChange` and
        // replaces itself.
        if (const auto change = _change) (*change)(_selected);
    }
    ImageView::pressed(step, touch);
}

void CheckBox::draw(Renderer& renderer, const DrawState& state) {
    ImageView::draw(renderer, state);
    if (!_selected) return;
    // Set at each drawing, so the mark follows a resize without further code.
    _mark->setPosition(contentSize().center());
    _mark->visit(renderer, state);
}

// --- LoadingBar ---------------------------------------------------------------------------------------------------

bool LoadingBar::init(const std::string& picture, float percent) {
    setPercent(percent);
    return ImageView::init(picture);
}

void LoadingBar::draw(Renderer& renderer, const DrawState& state) {
    const float shown = width() * _percent / 100;
    if (shown <= 0 || !state.shows(ownBox())) return;
    // Cuts the picture instead of squeezing it: 25 percent of a width of 200 shows 50 points, from
    // 0 or, from the right, from 150. `endBox` must follow, so the early return stands before
    // this.
    renderer.beginBox(state.world, {_from == From::Left ? 0 : width() - shown, 0, shown, height()});
    ImageView::draw(renderer, state);
    renderer.endBox();
}

}  // namespace engine
