/*
 * Checks the player's card, its clothes, themes, pets, name and voice lines, together with the
 * pets' performances and the illustrated book. Most steps tap a button, let play() pass the time
 * for the server's answer, and compare the g_player globals with the badges, pictures and labels
 * on show. A choice counts only when the server grants it, so refused and late answers are
 * arranged before the tap that asks. The tests on LinkedHub deal with answers that arrive when the
 * card which asked is already closed.
 */
#include "data/level/PlayerLevels.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "net/OpenRequests.h"
#include "profile/book/IllustratedLayout_UI.h"
#include "profile/card/ProfileLayout.h"
#include "profile/pets/PetAnims.h"
#include "support/LinkedHub.h"

class Card : public Hub {
  protected:
    // Opens the card while the fixture is built, so each test on Card starts with it on screen.
    Card() { ask(OpenLayout::Profile); }
    void tapAndWait(std::string_view where) { tap(where), play(0.3f); }
    // Expects the name window to be open already, because it taps the input field, types and
    // confirms but does not open the window itself.
    void rename(const std::string& name) {
        tap("changeCase");
        type(name);
        tapAndWait("changeNameWindow/changeBtn");
    }
};

TEST_F(Card, WearsOnlyWhatTheServerGrants) {
    tap("tabBar2/nameLabel");
    tap("clothItem101");
    // Only the next request 113 is refused. The skin must stay at 100 then, and the same button
    // must work again at the second tap.
    server().command("next 113 refused no");
    tapAndWait("changeBtn");
    EXPECT_EQ(g_player_usingSkin, "100");
    tapAndWait("changeBtn");
    EXPECT_EQ(g_player_usingSkin, "101");
    EXPECT_TRUE(shows("clothItem101/usingBadge"));
    EXPECT_FALSE(shows("clothItem100/usingBadge"));

    tap("appearTabBar4");
    scrollTo("sv/appearProfileCardItemLayout[2]");
    tap("sv/appearProfileCardItemLayout[2]");
    tapAndWait("changeBtn");
    EXPECT_EQ(g_player_usingProfileTheme, "2");
    // The copy button shows that the card is whole again after it has taken on the new theme.
    EXPECT_TRUE(shows("ProfileLayout/content/copyBtn"));
    play(20);  // a pet's whole visit
    tapAndWait("ProfileLayout/main/closeBtn");
    EXPECT_TRUE(isFree());
}

TEST_F(Card, CarriesThreePetsOfTheFirstKindAtMost) {
    tap("tabBar3/nameLabel");
    for (const char* pet : {"pet0[2]", "pet0[3]"}) {
        tap(pet), tap("restBtn");
        tapAndWait("confirmBtn");
    }
    // New pets are appended to the one that was with the player before, which makes three. The
    // next attempt is turned away with a message that at most three can be carried, and no
    // confirmation opens.
    EXPECT_EQ(g_player_usingPet, "200004,200002,200007");
    tap("pet1"), tapAndWait("restBtn");
    EXPECT_TRUE(sees("最多携带3只宠物"));
    EXPECT_FALSE(shows("confirmBtn"));

    tap("pet0[2]"), tapAndWait("restBtn");
    tapAndWait("confirmBtn");
    // The same button sends a pet home that is already along. The middle entry goes, the other two
    // keep their order, and there is room for another.
    EXPECT_EQ(g_player_usingPet, "200004,200007");
    tap("pet1"), tapAndWait("restBtn");
    EXPECT_TRUE(shows("confirmBtn")) << "there is room again";
}

TEST_F(Card, ShowsWhatTheServersStateHasChanged) {
    server().player().set("avatar", "2");
    // A change in the server's record reaches the game only with a renewed state. The open card
    // has to take it up without being closed and opened again.
    renewStates({200});
    play(0.5f);
    EXPECT_EQ(node<Sprite>("ProfileLayout/content/avatar").frame()->name, "avatar_2.png");

    tap("tabBar3/nameLabel");
    EXPECT_FALSE(shows("pet0[2]/badge"));
    server().player().set("pet", "200004,200006");
    renewStates({200});
    play(0.5f);
    EXPECT_TRUE(shows("pet0[2]/badge"));
}

TEST_F(Card, KeepsShowingThePetThatThePlayerHasGoneOnTo) {
    tap("tabBar3/nameLabel");
    tap("pet0[2]"), tap("restBtn"), tapAndWait("confirmBtn");
    // The player moves on to another pet after confirming the first. The name is read now, because
    // a card that redraws on the new state might jump back to the confirmed pet.
    tap("pet0[3]");
    const std::string name = node<Label>("petDetail/petName").text();
    renewStates({200});
    play(0.5f);
    EXPECT_EQ(node<Label>("petDetail/petName").text(), name);
}

// The ranking keeps what it was told of the player before.
TEST_F(Hub, ACardFromTheRankingTakesTheFormerLookAgain) {
    ask(OpenLayout::Ranking), play(1);
    // Opens the card from the player's own row in the ranking, picks an item on the given tab and
    // asks for it. The card stays open for the caller to check.
    const auto change = [this](const char* tab, const std::string& item) {
        tap("ownRow"), play(0.5f);
        tap("tabBar2/nameLabel"), tap(tab);
        scrollTo(item), tap(item), tap("changeBtn"), play(0.5f);
    };
    const auto close = [this] { tap("ProfileLayout/main/closeBtn"), play(0.5f); };
    // The list copies the current avatar before the first change, so the second round asks for the
    // former one, which the ranking still remembers.
    for (const std::string& avatar : {std::string("2"), g_player_usingAvatar}) {
        change("appearTabBar2", "avatarItem" + avatar);
        EXPECT_TRUE(shows("avatarItem" + avatar + "/usingBadge")) << avatar;
        close();
    }
    for (const std::string& theme : {std::string("2"), g_player_usingProfileTheme}) {
        change("appearTabBar4", "sv/appearProfileCardItemLayout[" + theme + "]");
        EXPECT_TRUE(shows("ProfileLayout/content/copyBtn")) << "the card in its new theme, " << theme;
        close();
    }
}

TEST_F(Card, ARefusedNameCostsNothing) {
    const std::string name = g_player_name;
    tap("changeNameBtn");
    server().command("next 202 refused no");
    rename("小橙");
    EXPECT_EQ(g_player_name, name);
    EXPECT_EQ(g_player_freeChangeNameTime, 1);
    EXPECT_EQ(node<Label>("uameLabel").text(), name);

    tap("changeNameBtn");
    // Nine characters are too many, and pressing the button again changes nothing. The player's
    // present name is then typed, and after all this the free change must still be there.
    rename("一二三四五六七八九");
    tapAndWait("changeNameWindow/changeBtn");
    rename(name);
    EXPECT_EQ(g_player_name, name);
    EXPECT_EQ(g_player_freeChangeNameTime, 1) << "the name that stays is no new one";
    // Eight characters are accepted, and this is what uses up the one free change.
    rename("一二三四五六七八");
    EXPECT_EQ(server().player().text("name"), "一二三四五六七八");
    EXPECT_EQ(g_player_freeChangeNameTime, 0);
}

TEST_F(LinkedHub, AThemeThatIsGrantedToWhoDidntWaitIsThere) {
    arrive();
    constexpr float WhileTheCardShrinks = 0.2f, BehindTheNextCard = 1;
    // The card is closed 0.1 seconds after the request, and half a second follows. An answer after
    // 0.2 seconds thus falls into the closing, while one after 1 second arrives when the next card
    // has been open for about 0.4.
    for (const auto& [late, theme] : {std::pair{WhileTheCardShrinks, "2"}, {BehindTheNextCard, "1"}}) {
        ask(OpenLayout::Profile);
        tap("tabBar2/nameLabel"), tap("appearTabBar4");
        const std::string item = std::string("sv/appearProfileCardItemLayout[") + theme + "]";
        scrollTo(item), tap(item);
        link().answerLate(1022, late);
        tap("changeBtn");
        server().command("say 999881");  // lifts the waiting layer
        play(0.1f);
        tap("ProfileLayout/main/closeBtn"), play(0.5f);
        EXPECT_TRUE(isFree()) << "the card came back";

        ask(OpenLayout::Profile), play(1);
        EXPECT_EQ(g_player_usingProfileTheme, theme);
        // The theme's number is part of the picture's name, so this proves that the card is drawn
        // in the granted theme and not merely that the global has changed.
        EXPECT_EQ(node<Sprite>("tabBar1/nomal").frame()->name,
                  std::string("ProfileLayout_tabBar_nomal_") + theme + ".png");
        closeFront(), play(0.5f);
    }
}

TEST_F(LinkedHub, APetThatIsGrantedBehindTheCardHelpsInTheNextLevel) {
    arrive();
    AdManager::getInstance()->setRestTimes(0);
    ask(OpenLayout::Profile);
    tap("tabBar3/nameLabel"), tap("pet0[2]"), tap("restBtn");
    link().answerLate(117, 1);
    tap("popupConformUsePetLayout/confirmBtn");
    server().command("say 999881");  // lifts the waiting layer
    play(0.1f);
    tap("ProfileLayout/main/closeBtn"), play(0.3f);
    // About 0.4 seconds have passed of the one that the answer takes, so the old pet must still be
    // set. Without this check the test could pass with a grant that came while the card was open.
    ASSERT_EQ(g_player_usingPet, "200004");

    hub().openSpecificDrinkShop(14), play(1);
    tap("beginBtn");
    // Looks every tenth of a second for at most 15 seconds, since the text may be gone again soon
    // after it appears.
    for (float waited = 0; !sees("+10") && waited < 15; waited += 0.1f) play(0.1f);
    EXPECT_TRUE(sees("+10")) << "seconds";
}

TEST_F(Game, APetsShowEndsOnceAlsoWithoutItsFigure) {
    expectMissing({"pet-999-skill", "pet_999_skill"});
    for (const auto& [pet, limit] : {std::pair{"200009", 2.9f}, {"200010", 0.f}, {"999", 0.f}}) {
        int ends = 0;
        CommonPetAnim::play(&scene(), pet, limit, [&] { ++ends; });
        play(6);
        // Six seconds outlast the limit of 2.9. The callbacks are counted, so an end reported both
        // by the limit and by the figure would show as 2, and a missing figure that reported none
        // as 0.
        EXPECT_EQ(ends, 1) << pet;
        EXPECT_FALSE(scene().child(std::string("pet") + pet + "Anim")) << pet;
    }
}

TEST_F(Game, TheBookRevealsWhatTheOpenShopHasReached) {
    g_playerStageLvlInfos = {
        std::make_shared<PlayerStageLvlInfo>(PlayerStageLvlInfo{.stage = 14, .level = 1, .stars = 3}),
        std::make_shared<PlayerStageLvlInfo>(PlayerStageLvlInfo{.stage = 1, .level = 3})};
    open<IllustratedLayout_UI>(IllustratedLayout_UI::Contents{{1, 14}});
    tap("shopBtn"), tap("createItem");
    // The unlocked machines are stored under the user's id and the stage, so the two shops keep
    // separate lists.
    EXPECT_EQ(settings::getText(g_userID + "-1-illustratedUnlockedMachine"), "12,16");
    tap("backBtn"), tap("shopBtn[2]"), tap("createItem");
    EXPECT_EQ(settings::getText(g_userID + "-14-illustratedUnlockedMachine"), "71,74");
    tap("closeBtn"), play(1);
    EXPECT_TRUE(hubIsIn());
}

TEST_F(Card, TypesALineAndFadesItAway) {
    tap("tabBar4/nameLabel");
    tapAndWait("playBtn");
    EXPECT_TRUE(sees("今天做点什么呢"));
    tapAndWait("voiceItemLayout[2]/playBtn");
    EXPECT_TRUE(sees("我就知道"));
    play(4);
    EXPECT_FALSE(sees("我就知道"));
}

TEST_F(Hub, AFriendsCardLeadsToTheirTown) {
    ask(OpenLayout::Friends);
    PlayerInfo neighbour{.userId = "1001", .name = "阿柠"};
    // The arguments are the same as for user 1002 in the next test, whose card does have a button
    // to add a friend. The difference must come from who the player is.
    ProfileLayout::openLayout(neighbour, ProfileLayout::NotGiven, false);
    EXPECT_FALSE(shows("tabBarLayout"));
    EXPECT_FALSE(shows("ProfileLayout/content/addFriendBtn"));
    tap("ProfileLayout/content/visitBtn");
    play(2);
    EXPECT_FALSE(scene().child("ProfileLayout"));
    EXPECT_FALSE(scene().child("FriendLayout"));
    EXPECT_TRUE(scene().child("VisitFriendLayout_UI"));
}

TEST_F(Hub, TheAnswerToAFriendRequestLiesOverTheCard) {
    ProfileLayout::openLayout({.userId = "1002", .name = "小麦"}, ProfileLayout::NotGiven, false);
    play(0.5f);
    tap("ProfileLayout/content/addFriendBtn");
    play(0.2f);
    // The last child of the scene is drawn over the others, so the answer is not hidden by the
    // card.
    EXPECT_EQ(scene().children().back()->name(), "mainUILayout");
}

TEST_F(Game, TheHamsterCountsTheCoinsUpAndOutlivesItsWindow) {
    g_earnedCoins = 150;
    for (const bool windowStays : {true, false}) {
        Layout& window = Canvas(scene()).box("result", {});
        const Canvas panel(Canvas(Canvas(window).box("SettlementLayout", {})).box("successLayout", {}));
        panel.text("tipsLabelg", "120", {.at = panel.middle(), .height = 0.1f});
        int ends = 0;
        Pet200004Anim::play(&window, [&] { ++ends; });
        // In the second round the window goes right after the show has begun. The show must not
        // touch the label any more, yet still report its end once and remove itself.
        if (!windowStays) window.removeFromParent();
        play(7);
        // The label starts at 120 and is counted up to the 150 coins earned, so 30 are added
        // before the eyes of the player.
        EXPECT_EQ(sees("150"), windowStays);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(scene().child("petAnim"));
        scene().removeChild("result");
    }
}
