// Shows the text of a local HTML document, without its looks; there is no browser on the desktop.
#pragma once

#include "engine/nodes/Label.h"
#include "engine/widgets/ScrollView.h"

namespace engine {

class WebView : public ScrollView {
  public:
    static std::shared_ptr<WebView> create() { return make<WebView>(); }
    bool init() override;
    void loadFile(const std::string& file);
    void loadHtml(const std::string& html);
    const std::string& text() const { return _label->text(); }

  protected:
    void onResized() override;

  private:
    void layOut();
    Label* _label = nullptr;
};

// The document's visible text: a line for each paragraph, entities resolved.
std::string textOfHtml(const std::string& html);

}  // namespace engine
