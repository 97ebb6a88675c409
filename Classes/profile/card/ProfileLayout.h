// A player's card. On the player's own, tabs change the look, carry pets and play the outfits' voices.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "net/models/PlayerModel.h"
#include "net/models/RewardItem.h"
#include "profile/card/PetRules.h"

struct ClothVoiceData;
struct LookKind;

// One class spread over several source files, which share the nodes under "content" and the fields
// below. What is shown comes partly from playerInfo, a copy made at opening, and partly from the
// g_player_ globals, which hold the player's own current state.
class ProfileLayout : public BaseLayout {
  public:
    static constexpr const char* NodeName = "ProfileLayout";
    // NotGiven has two uses: as an argument it asks openLayout to find out who it is, and as
    // playerType it marks a preview.
    enum PlayerType { NotGiven = 0, Self = 1, Friend = 2, Stranger = 3 };

    // Above everything, and without a word to the hub's interface. Type 0 finds out who it is; a preview has neither
    // tabs nor buttons.
    static void openLayout(const PlayerInfo& info, int type, bool preview);
    using BaseLayout::openLayout;

    // Runs before the player's data is there, so it can only prepare what doesn't depend on it:
    // texts, pictures and listeners.
    bool init() override;
    void update(float) override;
    void closeLayout(std::function<void()> onClosed = {}) override;

  private:
    // The number also ends the name of the tab's node, as in "tabBar2", and is what the click
    // handlers receive.
    struct TabInfo {
        int kind;
        std::string title;
    };
    using Tabs = std::vector<TabInfo>;
    static constexpr Color Ink{154, 61, 0};

    // The card and what several tabs have: ProfileLayout.cpp
    void loadFixedResources();
    void createContent();
    void createTabBarLayout(const Canvas& c);
    void onClickTabBar(int kind);
    void markTabBar(int selected);
    // The box it returns lasts only until the next call, which removes it.
    Layout& newContent();
    static Skeleton* themeFigure(const Canvas& c, std::string name, const std::string& path, int z);
    static void showOutfit(const Canvas& c, const std::string& id, float x = 0.493f);
    static void showAvatar(const Canvas& c, const std::string& avatar, const std::string& frame);
    static void showAvatarFrame(const Canvas& c, const std::string& frame);
    static void showTitle(const Canvas& c, const char* key);
    static void markSmallTabs(Node& parent, const std::string& prefix, const Tabs& tabs, int selected);
    static void markSelected(Node* item, bool selected);
    static int sayOnChange(const std::string& outfit);

    // ProfileLayout_overview.cpp
    void createOverViewLayout();
    void createPlayerButtons(const Canvas& c);
    void createNameRows(const Canvas& c);
    void createScores(const Canvas& c);
    void createShopProgressLayout(const Canvas& c);
    void createAppearanceInfoLayout(const Canvas& c);
    void createOverviewTabViewLayout(const Canvas& c);
    void onClickOverviewTabBar(int kind);
    void visitTown();

    // ProfileLayout_name.cpp
    void createChangeNameWindow();
    void confirmName(TextField& field);
    void showOwnName();

    // ProfileLayout_dress.cpp
    void createAppearanceLayout();
    void onClickAppearTabBar(int kind);
    void createAppearList(const Canvas& c, const LookKind& look);
    void createAppearGrid(const Canvas& c, const LookKind& look);
    void createAppearItem(const Canvas& c, const LookKind& look, const std::string& id, const Canvas::Spec& spec);
    // A tap marks the item, tries it on and arms the change button. The button sends the request,
    // receiveLook stores the answer in the global and sends the event, and showInUse brings the
    // card in line with it.
    void onClickAppearItemLayout(Node& item, const LookKind& look, const std::string& id);
    // Changes only what is seen; neither the globals nor playerInfo are touched.
    void tryOn(const LookKind& look, const std::string& id);
    void receiveLook(const LookKind& look, const Reply& reply);
    void showInUse(const LookKind& look);

    // ProfileLayout_pets.cpp
    void createPetLayout();
    void createPetItemLayout(const Canvas& c, const std::string& id, std::string name, Vec2 at);
    void onClickPetItem(const std::string& id);
    void createPetDetailLayout(const std::string& id);
    void carryOrRest(const std::string& id, bool inUse);
    void popupConformUsePetLayout(const std::string& id, bool inUse, std::function<void()> onConfirm);
    void receivePets(const Reply& reply);
    void showPetsInUse();

    // ProfileLayout_visitor.cpp
    void createPetCorner(Layout& content);
    void createPet(Layout& layout);

    // ProfileLayout_voices.cpp
    void createVoiceLayout();
    void onClickVoiceAvatarItem(const std::string& id, Node& item);
    void onClickVoiceItem(const ClothVoiceData& line, Node& item);
    void typeLine(Node& box, Node& item);

    // Has gone through withoutPlaceholders, so the lists hold no "0" except among themes, and the
    // worn ids aren't empty. showInUse keeps the worn ids in step with the globals.
    PlayerInfo playerInfo;
    PlayerType playerType = NotGiven;
    // Filled once by loadFixedResources with four, five and four tabs.
    Tabs mainTabs, overviewTabs, appearTabs;

    PetBag petBag;
    bool petTapLocked = false;
    std::string shownPet;

    // Weak, because the items belong to the node tree and vanish when their list is removed. An
    // expired one means that nothing is selected.
    std::weak_ptr<Node> selectedAppearItem, selectedVoiceClothItem, playingVoiceItem;
    int voiceEffectId = 0;
};
