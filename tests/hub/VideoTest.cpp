// Videos that pay with something, over a link that breaks while they are watched.
#include "frame/globals/Player.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "net/models/GoodsModel.h"
#include "shop/goods/Goods.h"
#include "support/Books.h"
#include "support/LinkedHub.h"

namespace {

// Each video gets the same treatment: the link is cut half a second in, the count of message 501
// must stay where it was for nine seconds more, and it must rise by exactly one after the link is
// back.
TEST_F(LinkedHub, AVideoThatEndsWithoutALinkPaysOverTheNext) {
    arrive();
    const struct {
        const char* name;
        std::function<void()> watch;
    } videos[] = {{"the town's diamonds", [] { hub().mainInterface()->leftUITouch(Activity::DiamondAd); }},
                  {"the shop's ticket", [this] {
                       ask(OpenLayout::Shop);
                       tap("classBtn5");
                       const std::string ticket = GoodsModel::getGoodsDataByID(shop::GoodsId::LottoTicket)->name;
                       for (const auto& card : node("mainLayout/sv").children()) {
                           // The first card that bears the ticket's name ends the search. If none
                           // does, nothing is tapped and the count of 501 fails below.
                           if (card->child<Label>("name")->text() == ticket) return tap(card->name());
                       }
                   }}};
    for (const auto& [name, watch] : videos) {
        SCOPED_TRACE(name);
        // Taken anew in each round, since the first video has already raised the count by one.
        const int claimed = link().timesSent(501);
        watch();
        play(0.5f);
        link().cut();
        link().tunnel(10);
        play(9);
        EXPECT_EQ(link().timesSent(501), claimed);
        EXPECT_TRUE(untilLinked());
        play(1);
        EXPECT_EQ(link().timesSent(501), claimed + 1);
        play(2), tap("240,20"), play(1);  // what it brought
        EXPECT_EQ(differencesFrom(server().player()), "");
    }
}

}  // namespace
