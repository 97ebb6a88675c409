// The second view: the greater rewards in a list and along a bar, and one of them on show.
#include "data/town/NpcDataMgr.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "offers/recharge/RechargeGiftLayout_UI.h"

namespace {

// Builds the track from the reward data: a list whose entries can be claimed, a bar whose items
// can be selected, and a showcase for one reward. Taps in the list and on the bar meet in
// updateMainReward(), which moves the highlight, refills the showcase and sets the condition text
// through selectedRewardId. It finds its nodes by their path of names, so the list, the showcase,
// the magnifier and the label must exist before it is first called, and renaming one of them
// breaks it. A claim goes to the server, and its answer builds the whole view anew.
constexpr int LastTier = 11;  // on show while none is selected
constexpr Color Brown{164, 80, 25};

std::string frame(const std::string& name) { return "RechargeGiftLayout2_" + name + ".png"; }
// Used both to name an entry and to find it again, in createRewardLayout() and in
// updateMainReward(), so the three places can't drift apart.
std::string entryName(int tier) { return "rewardItemLayout" + std::to_string(tier); }

// The translated text must hold the mark {{num}}, which is where the number goes.
std::string withNumber(const char* key, const std::string& number) {
    return filledText(getLanTextByCode(key), {{"{{num}}", number}});
}

void createExtraBtnLayout(const Canvas& view) {
    const Canvas c = view.in(view.panel("extraBtnLayout", {.at = {0.3f, 0.37f}, .height = 0.24f, .width = 0.24f}));
    c.picture("extraTagBg", frame("extraTagBg"), {.at = c.middle(), .height = 0.2f});
    c.picture("extraItems", frame("extraItems"), {.at = {0.12f, 0.138f}, .height = 0.1f});
    c.text("extraLabel", getLanTextByCode("gui_rechargeReward_extraGift"),
           {.at = {0.12f, 0.072f}, .height = 0.034f, .outline = {1, Brown}});
}

// The kind decides which field of the tier names the figure, so the two must belong together. A
// kind that isn't listed adds nothing, and the showcase stays empty.
void putOnShow(const Canvas& c, const RechargeGiftRewardData& tier, EGameRes kind) {
    switch (kind) {
        case EGameRes::Customer:
            // The customer is held as text and is turned into a number first, to look up the name
            // of its figure.
            c.figure("cloth", NpcDataMgr::getInstance()->getSpineNameById(table::toInt(tier.customer)), "normal",
                     {.at = c.middle() - Vec2{0, 0.12f}, .z = 9, .scale = 0.000185f});
            break;
        case EGameRes::Cloth:
            c.figure("cloth", "Usher_" + tier.cloth, "normal", {.at = {0.653f, 0.402f}, .z = 9, .scale = 0.00014f});
            break;
        case EGameRes::Portrait:
        // Both kinds take their name from portraitWin and show two figures, the avatar's frame and
        // the one of the profile.
        case EGameRes::PortraitWin:
            c.figure("avatarFrame", "avatarFrame_" + tier.portraitWin, "normal",
                     {.at = {0.432f, 0.456f}, .z = 9, .scale = 0.0009195f});
            c.figure("portraitFrame", "ProfileLayout_portraitFrame_" + tier.portraitWin, "normal",
                     {.at = {0.764f, 0.379f}, .z = 9, .scale = 0.0005f});
            break;
        case EGameRes::Pet:
            c.figure("cloth", "pet-" + tier.pet, "breath", {.at = {0.593f, 0.329f}, .z = 9, .scale = 0.0002575f});
            break;
        case EGameRes::ColoredName:
            c.picture("coloredNameDemo", frame(inLanguage("coloredNameExp_Lan")),
                      {.at = {0.613f, 0.408f}, .height = 0.395f});
            break;
        default:
            break;
    }
}

// A tag lies on the panel, where the list doesn't cut it, and follows its entry while that is in sight.
struct Tag {
    // Plain pointers without ownership: the entry lies in the list and the other two on the panel
    // around it, so all three go with that panel.
    Node *entry, *picture, *words;

    void follow(const ScrollView& list, float rise) const {
        const Rect box = entry->worldBox();
        // The entry moves inside the list but the tag is a child of the list's parent, so the
        // corner goes through world coordinates into that parent's own.
        const Vec2 corner = list.parent()->toLocal(box.origin());
        picture->setPosition(corner + Vec2{0.41f, rise} * unitHeight());
        words->setPosition(corner + Vec2{0.416f, rise - 0.01f} * unitHeight());
        // The entry's centre decides: one that is scrolled more than half out of the list loses
        // its tag, though an edge of it can still be seen.
        picture->setVisible(list.hits(box.center()));
        words->setVisible(picture->isVisible());
    }
};

}  // namespace

void RechargeGiftLayout_UI::createRechargeGiftLayout2() {
    Layout& content = Canvas(*this).box("content", {.z = 1});
    const Canvas c = Canvas(content).with(Fonts::Title);
    c.picture("bg", frame("bg"), {.at = {0.889f, 0.48f}, .height = 0.84f});
    c.picture("title", frame(inLanguage("titleLan")), {.at = {1.3f, 0.88f}, .height = 0.13f});
    c.picture("lid", frame("lid"), {.at = {0.66f, 0.225f}, .height = 0.03f});
    c.button("descBtn", frame("descBtn"), {.at = {0.22f, 0.82f}, .height = 0.06f}, [this] { popupDescWindow(); });
    c.button("closeBtn", frame("closeBtn"), {.at = {1.62f, 0.88f}, .height = 0.09f, .rest = 3},
             [this] { layoutDisappear(*this); });
    // Clipped, so that a large figure doesn't reach over the rest of the view. updateMainReward()
    // empties and refills this box.
    c.box("cn", {.at = {0.05f, 0.24f}, .height = 0.717f, .width = 1.25f, .anchor = {}}).setClipping(true);
    createExtraBtnLayout(c);
    // Hidden while no tier is selected; the lookup is checked as well, since NoTier has no popup
    // to open.
    c.button("magnifier", frame("magnifier"), {.at = {1.07f, 0.72f}, .height = 0.08f}, [this] {
        if (const auto tier = rewardDataMgr->getDataById(selectedRewardId)) createGiftInfoLayout(detailsOf(*tier));
    });
    c.picture("countBg", frame("countBg"), {.at = {1.375f, 0.155f}, .height = 0.07f});
    c.text("extraLabel",
           withNumber("gui_rechargeReward_Accumulate_Amount", utils::floatPriceToString(g_player_rechargeMoney, 0)),
           {.at = {1.375f, 0.155f}, .height = 0.04f, .shrink = 0.36f});
    // This text holds the place until updateMainReward() below writes the sentence with the amount
    // of the tier on show.
    c.text("conditionLabel", "累计充值888元\n即可获得",
           {.at = {1.13f, 0.29f}, .height = 0.11f, .anchor = {1, 0.5f}, .outline = {2, Brown}, .align = Align::End});
    createRewardLayout(c);
    createProgressLayout(c);
    c.button("arrowLeft", frame("arrow"), {.at = {0.088f, 0.5f}, .height = 0.094f}, [this] { show(Phase::Gifts); });
    // Comes after all the parts it looks up. Whatever was selected before a rebuild, NoTier clears
    // it, so a new view starts with the default reward.
    updateMainReward(NoTier);
    openAnim(&content);
}

void RechargeGiftLayout_UI::createRewardLayout(const Canvas& view) {
    const Canvas c = view.in(view.panel("rewardLayout", {.at = {1.375f, 0.49f}, .height = 0.525f, .width = 0.429f}));
    c.picture("bg", frame("rewardDetailContentBg"), {.at = c.middle(), .height = 0.525f});
    ListView& list = c.list("svLayout", {.at = c.middle(), .height = 0.481f, .width = 0.391f});
    list.setGap(0.015f * c.unit());

    // Collected first and placed later, because the entries have no final position until the list
    // is arranged.
    std::vector<Tag> tags;
    const RefList<RechargeGiftRewardData> tiers = rewardDataMgr->getAllData();
    for (size_t i = 0; i < tiers.size(); ++i) {
        createRewardItemLayout(c.in(list), *tiers[i]);
        // Locked and claimed tiers get no tag.
        if (statusOf(tiers[i]->ID, float(tiers[i]->amount)) != Claimable) continue;
        // The index keeps the names of the tags apart, as they all lie on the same panel.
        const std::string n = std::to_string(i);
        // The entry is looked up by its name, so it must have been created just above.
        tags.push_back({list.child(entryName(tiers[i]->ID)),
                        &c.picture("claimableTag" + n, frame("claimableTag"), {.height = 0.07f}),
                        &c.text("claimableTxt" + n, getLanTextByCode("gui_Topup_Rebate_Label_Received"),
                                {.height = 0.03f, .z = 2, .shrink = 0.1f})});
    }
    // Must come before follow(), which reads where the entries stand.
    list.arrange();
    for (const Tag& tag : tags) tag.follow(list, 0.06f);
    // The handler gets its own copy of the tags, as the local vector ends with this method; the
    // pointers in it stay good while the panel stands.
    list.onScroll([&list, tags] {
        for (const Tag& tag : tags) tag.follow(list, 0.08f);
    });
    utils::runInDelay([&list] { list.scrollTo(0, 100, 0.5f); }, 0.5f, &list);
}

void RechargeGiftLayout_UI::createRewardItemLayout(const Canvas& list, const RechargeGiftRewardData& tier) {
    const ERewardStatus status = statusOf(tier.ID, float(tier.amount));
    // A claimable entry is claimed and not selected; a locked or claimed one goes on show. The
    // status is the one of the moment of building, which a rebuild after a claim or a new total
    // brings up to date.
    const Canvas entry =
        list.in(list.panel(entryName(tier.ID), {.height = 0.111f, .width = 0.392f},
                           [this, status, id = tier.ID] { status == Claimable ? claim(id) : updateMainReward(id); }));
    // What is drawn on c is cut to the shape of the entry's background; what is put on entry
    // itself is not.
    const Canvas c =
        list.in(entry.mask("mask", frame("rewardDetailItemBg"), {.height = 0.111f, .anchor = {}, .threshold = 0}));
    // May be null for a tier without a main reward; the icon name is then empty and the name is
    // written in brown.
    const RewardItemType* const main = rewardDataMgr->getMainRewardById(tier.ID);
    c.picture("bg", frame("rewardDetailItemBg"), {.at = entry.middle(), .height = 0.111f});
    c.item("icon", main ? main->icon : "", {.at = {0.062f, 0.057f}, .longer = 0.088f});
    c.text("rewardName", tier.name,
           {.at = {0.125f, 0.057f},
            .height = 0.038f,
            .anchor = {0, 0.5f},
            .color = main && main->type == EGameRes::ColoredName ? Color{121, 114, 229} : Brown,
            .shrink = 0.2f});
    if (status == Claimed) {
        c.picture("claimedMask", frame("rewardDetailItemMask"), {.at = entry.middle(), .height = 0.111f});
        c.text("conditionLabel", getLanTextByCode("gui_Topup_Rebate_Label_Available"),
               {.at = {0.37f, 0.025f}, .height = 0.034f, .anchor = {1, 0.5f}});
    }
    // Lies on the entry and not in the mask, so it isn't cut, and updateMainReward() finds it as a
    // direct child. Hidden until the tier is selected.
    entry.picture("activeFrame", frame("rewardDetailItemActiveFrame"),
                  {.at = entry.middle(), .height = 0.111f, .hidden = true});
}

void RechargeGiftLayout_UI::createProgressLayout(const Canvas& view) {
    const Canvas panel =
        view.in(view.panel("progressLayout", {.at = {0.66f, 0.15f}, .height = 0.104f, .width = 0.927f}));
    const RefList<RechargeGiftRewardData> tiers = rewardDataMgr->getAllData();
    panel.bar("progressBar", frame("progressBar"), calcProgress(tiers, g_player_rechargeMoney),
              {.at = panel.middle(), .height = 0.04f});
    panel.picture("progressFrame", frame("progressBg"), {.at = panel.middle(), .height = 0.04f});
    // Centres are 0.205 apart. The fifth stands at 0.054 + 4 * 0.205 = 0.874 and ends at 0.927,
    // the width of the panel, so a sixth would lie outside it.
    float x = 0.054f;
    for (const auto& tier : tiers) {
        // A tap here selects the tier even when it could be claimed; claiming is left to the list.
        const Canvas item(panel.panel("progressItemLayout", {.at = {x, 0.052f}, .height = 0.103f, .width = 0.106f},
                                      [this, id = tier->ID] { updateMainReward(id); }));
        const Canvas c(item.mask("mask", frame("rewardItemBg"), {.height = 0.103f, .anchor = {}}));
        const RewardItemType* const main = rewardDataMgr->getMainRewardById(tier->ID);
        c.picture("bg", frame("rewardItemBg"), {.at = item.middle(), .height = 0.103f});
        c.item("icon", main ? main->icon : "", {.at = item.middle(), .longer = 0.076f, .z = 2});
        // The threshold doesn't matter, as the question is just whether the id is among the
        // claimed ones, so 0 is passed.
        c.picture("claimedMask", frame(inLanguage("claimedMaskLan")),
                  {.at = item.middle(), .height = 0.103f, .z = 3, .hidden = statusOf(tier->ID, 0) != Claimed});
        x += 0.205f;
    }
}

// Selects a tier, or clears the selection when the same one is tapped again: with 8 selected,
// another 8 gives NoTier, while a 9 moves on to 9.
void RechargeGiftLayout_UI::updateMainReward(int tierId) {
    // Reads selectedRewardId at the moment of the call, hence one call before the change and one
    // after it. For NoTier no entry is found and nothing happens.
    const auto highlight = [this](bool on) {
        if (Node* const rim = find("content/rewardLayout/svLayout/" + entryName(selectedRewardId) + "/activeFrame"))
            rim->setVisible(on);
    };
    highlight(false);
    selectedRewardId = tierId == selectedRewardId ? NoTier : tierId;
    highlight(true);
    const bool selected = selectedRewardId != NoTier;
    find("content/magnifier")->setVisible(selected);

    // With nothing selected, tier 11 provides the figure and the amount, though selectedRewardId
    // stays NoTier.
    const auto tier = rewardDataMgr->getDataById(selected ? selectedRewardId : LastTier);
    const RewardItemType* const main = rewardDataMgr->getMainRewardById(selectedRewardId);
    // Without the data the former reward stays on show, but highlight and magnifier have already
    // changed. A missing main reward matters only for a selected tier, since the default is shown
    // as Cloth and doesn't read it.
    if (!tier || (selected && !main)) return;
    Node& showcase = *find("content/cn");
    // Removes the former figure and the two extra pictures, which would else pile up with each
    // selection.
    showcase.removeAllChildren();
    const Canvas c(showcase);
    putOnShow(c, *tier, selected ? main->type : EGameRes::Cloth);
    // These two belong to the default show and lie beside its figure; a selected tier appears
    // without them.
    if (!selected) {
        c.picture("reward1", frame("reward1"), {.at = {0.279f, 0.502f}, .height = 0.378f, .z = 9});
        c.picture("reward2", frame("reward2"), {.at = {0.888f, 0.297f}, .height = 0.17f, .z = 9});
    }
    // The amount is that of the tier on show, so the default one gives its sum too.
    find<Label>("content/conditionLabel")
        ->setText(withNumber("gui_rechargeReward_expectedReward", std::to_string(tier->amount)));
}
