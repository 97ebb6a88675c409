#include "account/Panels.h"

#include "frame/basics/Texts.h"

namespace panels {

namespace {

constexpr float Smaller = 0.8f;
constexpr float TitleRoom = 0.86f;  // of a button's width

ActionPtr softly(ActionPtr action) { return easeInOut(std::move(action), 2); }

}  // namespace

std::string warningTitle() { return getStartLanTextByCode("gui_Network_Loading_Title_Warning"); }
std::string okText() { return getStartLanTextByCode("gui_Login_Btn_Ok"); }

Button& titledButton(const Canvas& c, std::string name, const std::string& picture, const std::string& title,
                     const Canvas::Spec& spec, Widget::Click click, float titleHeight) {
    Button& button = c.button(std::move(name), picture, spec, std::move(click));
    Label& label = c.title(button, title, {.height = titleHeight});
    if (label.width() > 0) label.setScale(std::min(label.scale(), TitleRoom * button.width() / label.width()));
    return button;
}

Label& longText(const Canvas& c, const std::string& text, const Canvas::Spec& view, bool bounces) {
    constexpr float Margin = 0.005f;
    ScrollView& scroll = c.scroll("scrollview_agreement", view);
    scroll.setBounce(bounces);
    Label& label = c.in(scroll).text(
        "agreementLabel", text,
        {.height = 0.033f, .anchor = {0, 1}, .z = 5, .font = view.font, .wrap = 1, .sample = Understood});
    scroll.setInnerSize({scroll.width(), label.boundingBox().height + 2 * Margin * c.unit()});
    label.setPosition((scroll.width() - c.unit()) / 2, scroll.innerSize().height - Margin * c.unit());
    return label;
}

void colorPassage(Label& label, Passage passage, Color color) {
    for (int i = passage.from; i < std::min(passage.to, label.letterCount()); ++i) label.setLetterColor(i, color);
}

void stress(Label& label, const std::vector<Passage>& passages, Color color, int end) {
    colorPassage(label, {0, end}, Black);
    for (const Passage& passage : passages) colorPassage(label, passage, color);
}

std::string playTimeRule() {
    return "您好，根据国家相关法律规定，所有网络游戏企业均不得在周五、周六、周日和法定节假日每日20时至21时以外的时间，"
           "以任何形式向未成年人提供网络游戏服务，请下线休息哦～";
}

Label& playTimeText(const Canvas& c, Vec2 at) {
    Label& label = c.text("textLabel", playTimeRule(), {.at = at, .height = 0.038f, .z = 2, .wrap = 0.753f});
    stress(label, {{14, 73}}, DarkRed, label.letterCount());
    return label;
}

void fadeInFromSmaller(Node& node) {
    node.setCascadeOpacity(true);
    node.setOpacity(0);
    node.setScale(Smaller);
    node.runAction(spawn(easeSineInOut(scaleTo(FadeSeconds, 1)), easeSineInOut(fadeIn(FadeSeconds))));
}

void fadeAway(Node& node, std::function<void()> onGone) {
    node.setCascadeOpacity(true);
    node.runAction(sequence(spawn(easeSineInOut(scaleTo(FadeSeconds, Smaller)), easeSineInOut(fadeOut(FadeSeconds))),
                            onGone ? call(std::move(onGone)) : delay(0), removeSelf()));
}

void bounceIn(Node& node) {
    node.setOpacity(0);
    node.setScale(0);
    node.runAction(spawn(sequence(softly(scaleTo(0.3f, 1.2f)), softly(scaleTo(0.2f, 1))), softly(fadeIn(0.3f))));
}

void bounceAway(Node& node, Node& window) {
    node.runAction(spawn(sequence(softly(scaleTo(0.2f, 1.2f)), softly(scaleTo(0.3f, 0))),
                         sequence(delay(0.2f), softly(fadeOut(0.3f)))));
    window.runAction(sequence(delay(1), removeSelf()));
}

}  // namespace panels
