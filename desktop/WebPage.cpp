/*
 * Shows a local HTML page in a window over the running scene, in place of the web page that the
 * address names. The address itself is only displayed; its last word picks the file.
 */
#include "desktop/WebPage.h"

#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "engine/widgets/WebView.h"
#include "frame/basics/Language.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

namespace {

constexpr int InFront = 2147483646;

class WebPage : public BaseLayout {
  public:
    static std::shared_ptr<WebPage> create(const std::string& url) { return make<WebPage>(url); }
    bool init(const std::string& url) {
        if (!BaseLayout::init()) return false;
        _atlasGroup = "SettingLayout";
        loadAssets();
        const Canvas c(*this);
        c.shade(128);
        c.picture("base", "SettingLayout_PrivicyLayout_base1.png", {.at = c.middle(), .height = 0.75f});
        c.text("address", url, {.at = {0.889f, 0.79f}, .height = 0.04f, .color = Black, .shrink = 0.85f});
        c.put("page", WebView::create(), {.at = {0.889f, 0.45f}, .height = 0.56f, .width = 1.02f})
            .loadFile(inLanguage(url.substr(url.rfind('/') + 1) + "Lan") + ".html");
        c.button("closeBtn", "SettingLayout_PrivicyLayout_closeBtn.png", {.at = {1.4f, 0.81f}, .height = 0.09f},
                 [this] { removeFromParent(); });
        return true;
    }
};

}  // namespace

void showWebPage(const std::string& url) {
    // A window needs a scene to stand in, so a call before the first one does nothing.
    if (runningScene()) WebPage::create(url)->openLayout("WebPage", InFront);
}
