/*
 * Builds a panel with a console on one side and a column of buttons on the other. One button
 * fetches a file list over HTTP, hands the files to the assets manager and reports to the console.
 * The others look up nodes in the running scene by path, and hide, show or outline them. They
 * don't use the panel itself, so they are static. Network replies may arrive after the panel has
 * closed, and the log they use is guarded for that.
 */
#include "settings/GMLayout.h"

#include "engine/network/Http.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Json.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/services/AssetsMgr.h"
#include "net/LinkConfig.h"

namespace {

using Log = std::function<void(const std::string&)>;

void createBtnLayout(const Canvas& list, std::string name, const char* text, Widget::Click click) {
    Layout& button = list.panel(std::move(name), {.height = 0.077f, .width = 0.231f}, std::move(click));
    // Lets a drag that begins on a button still reach the list, so that it can scroll.
    button.setSwallowTouches(false);
    const Canvas c(button);
    c.picture("btn", "btn.png", {.at = c.middle(), .height = 0.064f});
    c.text("label", text, {.at = c.middle(), .height = 0.038f, .font = Fonts::Round});
}

// Turns the reply into a map by name. Anything but a JSON array gives an empty map, and of two
// entries with the same name the later one stays. A name that isSafeName() refuses is logged but
// left out.
AssetsMap readFileList(const std::string& body, const Log& log) {
    AssetsMap files;
    const rapidjson::Document list = utils::stringToJson(body);
    if (!list.IsArray()) return files;
    for (const rapidjson::Value& file : list.GetArray()) {
        const std::string name = utils::getStringMember(file, "name");
        log("正在下载文件:" + name);
        if (AssetsMgr::isSafeName(name))
            files[name] = {name, utils::getStringMember(file, "md5"), uint64_t(utils::getInt(file, "size", -1))};
    }
    return files;
}

// Later downloads come from there as well, until the next start.
void download(AssetsMap files, const Log& log) {
    AssetsMgr& assets = *AssetsMgr::getInstance();
    assets._downloadUrl = linkConfig().developmentFiles;
    // The callbacks hold copies of `log`, because they run after this function has returned.
    assets.downloadAndVerifyFiles(
        std::move(files), [](uint64_t) {}, [] {}, [log] { log("下载成功"); }, [log] { log("下载失败"); });
}

void toggle(const char* path) {
    if (Node* const node = getChildByPath(runningScene(), path)) node->setVisible(!node->isVisible());
}

// Lays a half-transparent box in a random colour over the object, as its sibling, and keeps it in
// place with a repeating action.
void outline(Node& layer, Node& object) {
    const auto channel = [] { return uint8_t(randomInt(0, 255)); };
    Layout& box = *layer.addChild(Layout::create(), 99999, "aabb");
    box.setBackground({channel(), channel(), channel()}, 160);
    // The weak pointer keeps the box from holding the object alive.
    const auto follow = [&box, object = object.weak()] {
        const std::shared_ptr<Node> followed = object.lock();
        // A bounding box is in the parent's coordinates, so it fits while both share a parent.
        // When the object is gone or has moved elsewhere, the box removes itself.
        if (!followed || followed->parent() != box.parent()) return box.removeFromParent();
        const Rect place = followed->boundingBox();
        box.setPosition(place.origin());
        box.setContentSize(place.width, place.height);
    };
    // The first call gives the box its place at once, before the repeated ones begin.
    follow();
    box.runAction(forever(sequence(delay(0.01f), call(follow))));
}

}  // namespace

bool GMLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    std::vector<std::string> paths = files::searchPaths();
    // Done before createContent(), so that pictures in this folder can be found while the panel is
    // built.
    paths.push_back("GMLayout");
    files::setSearchPaths(std::move(paths));
    createContent();
    return true;
}

void GMLayout::createContent() {
    const Canvas c(Canvas(*this).box("content", {.z = 1}));
    Layout& mask = c.shade(128);
    mask.setName("mask");
    mask.onClick([this] { removeFromParent(); });
    // Sets the two console pointers that log() relies on, so no button can be pressed before they
    // are there.
    createConsoleLayout(c);
    const Canvas list(c.list("sv", {.at = {0.328f, 0.478f}, .height = 0.844f, .width = 0.231f}));
    createBtnLayout(list, "downloadResBtn", "下载资源", [this] { onClickDownloadResBtn(); });
    createBtnLayout(list, "demoVideoBtn", "隐藏主界面", onClickVideoBtn);
    createBtnLayout(list, "closeGMBtn", "关闭入口", onClickCloseGmBtn);
    createBtnLayout(list, "machineAABB", "玩法AABB", onClickShowGameObjectAABB);
}

void GMLayout::createConsoleLayout(const Canvas& c) {
    constexpr float Width = 0.996f;
    _consoleList = &c.scroll("consoleLayout", {.at = {1.248f, 0.505f}, .height = 0.959f, .width = Width});
    _consoleList->setBackground(Black);
    // The label stands on the bottom edge and grows upwards as lines are added.
    _consoleLabel = &c.in(*_consoleList)
                         .text("content", "输出",
                               {.at = {Width / 2, 0}, .anchor = {0.5f, 0}, .font = {Fonts::Round, 10}, .wrap = Width});
}

void GMLayout::log(const std::string& text) {
    _logText += text + "\n";
    _consoleLabel->setText(_logText);
    // The scrolled area must follow the height of the text, or the added lines couldn't be
    // reached.
    _consoleList->setInnerSize({_consoleList->width(), _consoleLabel->boundingBox().height});
}

void GMLayout::onClickDownloadResBtn() {
    static HttpRequest listing;  // it goes on when the panel is closed
    // Once the panel has left the stage these calls do nothing, so a late reply doesn't touch it.
    const Log log = whileOnStage(*this, [this](const std::string& text) { this->log(text); });
    listing = httpGet(linkConfig().developmentFiles + "getAllRes", [log](const HttpReply& reply) {
        reply.ok() ? download(readFileList(reply.body, log), log) : log("请求失败");
    });
}

void GMLayout::onClickVideoBtn() { toggle("MainInterfaceLayout_UI"); }
void GMLayout::onClickCloseGmBtn() { toggle("NotiNode/gmBtn"); }

void GMLayout::onClickShowGameObjectAABB() {
    Node* const layer = getChildByPath(runningScene(), "baseLayout/frontLayout");
    if (!layer) return;
    // A second press takes the outlining away instead of adding more.
    if (layer->child("aabb")) return detectAndRemoveChild(layer, "aabb");
    // Goes over a copy, because outline() adds children to the same layer during the loop.
    for (const std::shared_ptr<Node>& object : layer->childrenCopy()) {
        const std::string& name = object->name();
        if (name.starts_with("machine") || name.starts_with("material") || name.starts_with("food"))
            outline(*layer, *object);
    }
}
