#include "support/Game.h"

#include <gtest/gtest-spi.h>

#include "engine/widgets/TextField.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"
#include "net/Inbox.h"

namespace {

// A window with all that a window does: it asks the server for a name and says what came of it.
class NamingLayout : public Layout {
  public:
    static std::shared_ptr<NamingLayout> create(const std::string& greeting) { return make<NamingLayout>(greeting); }
    bool init(const std::string& greeting) {
        setContentSize(windowSize());
        const Canvas c(*this);
        c.text("greeting", greeting, {.at = {0.9f, 0.8f}, .height = 0.1f});
        _field =
            &c.put("name", TextField::create("your name", {Fonts::Plain, 20}), {.at = {0.9f, 0.5f}, .height = 0.1f});
        c.button("save", "", {.at = {0.9f, 0.2f}}, [this] { request(300, _field->text()); }).setContentSize(60, 30);
        scheduleUpdate();
        return true;
    }
    void update(float) override {
        takeReplies({{3001, [this](const Reply& reply) {
                          addChild(TipsLayout::create(reply.ok() ? "saved" : reply.text(4), 0.1f));
                      }}});
    }

  private:
    TextField* _field = nullptr;
};

}  // namespace

TEST_F(Game, IsPlayedByItsTests) {
    open<NamingLayout>("Welcome!");
    EXPECT_TRUE(sees("Welcome"));
    tap("NamingLayout/name");
    type("Ann");
    tap("NamingLayout/save");
    EXPECT_EQ(server().lastRequest(), "300:Ann");
    server().answer("3001:0:u:1:taken");
    EXPECT_TRUE(sees("taken"));
    EXPECT_FALSE(sees("saved"));
    play(2);
    EXPECT_FALSE(sees("taken"));
    EXPECT_NONFATAL_FAILURE(tap("NamingLayout/gone"), "the player sees no NamingLayout/gone");
}
