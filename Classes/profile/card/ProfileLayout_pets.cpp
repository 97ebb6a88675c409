// The Pet tab: the player's pets, and which of them come along.
#include "engine/base/Log.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/windows/Labels.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"
#include "net/models/PetModel.h"
#include "profile/card/ProfileLayout.h"

namespace {

// Shows the pets in a grid beside the details of the chosen one, and lets the player take a pet
// along or let it rest. createPetLayout builds the grid and picks the first pet; onClickPetItem
// then redraws the details and rebinds the shared button. That button leads through carryOrRest
// and a confirming popup to a request. receivePets stores the answer and has the tab rebuilt, with
// shownPet carrying the choice across. Nothing on the tab changes before that answer arrives.
constexpr Vec2 Left{0, 0.5f};

std::string nameOf(const std::string& pet) { return ClothesPetDataMgr::getPetInstance()->getNameById(pet); }
// Unlike the name, which is looked up by the text id, the description needs the id as a number.
std::string descriptionOf(const std::string& pet) {
    return ClothesPetDataMgr::getPetInstance()->getDescById(table::toInt(pet));
}
// Names what a tap will do, not the present state: a pet in use offers rest, another offers to be
// taken along.
std::string actionName(bool inUse) {
    return getLanTextByCode(inUse ? "gui_Personal_Card_Btn_Rest" : "gui_Personal_Card_Btn_Take");
}

void createSkillOption(const Canvas& c, const std::string& pet) {
    c.picture("playSkillAnimBg", "ProfileLayout_petLayout_playSkillAnimBg_0.png",
              {.at = {0.385f, 0.167f}, .height = 0.045f});
    c.text("playSkillAnimTxt", getLanTextByCode("gui_skillAnimation_option"),
           {.at = {0.401f, 0.169f}, .height = 0.039f, .shrink = 0.175f});
    CheckBox& box = c.put("playSkillAnimBtn",
                          CheckBox::create("ProfileLayout_playSkillAnimCheckBox_normal_0.png",
                                           "ProfileLayout_playSkillAnimCheckBox_select_0.png"),
                          {.at = {0.293f, 0.167f}, .height = 0.035f});
    box.setSelected(PetModel::getInstance()->getPlaySkillAnim(pet));
    // This panel lies above the box and its caption and takes the tap for both, so the box has to
    // be flipped by hand before its state is saved. Capturing the box by reference works because
    // both belong to the same detail panel; the pet id is copied.
    c.panel("clickHelperLayout", {.at = {0.388f, 0.169f}, .height = 0.06f, .width = 0.249f, .z = 1}, [&box, pet] {
        box.setSelected(!box.isSelected());
        PetModel::getInstance()->setPlaySkillAnim(pet, box.isSelected());
    });
}

}  // namespace

void ProfileLayout::createPetLayout() {
    constexpr int Columns = 3;
    constexpr float RowStep = 0.252f;
    const Canvas c = Canvas(newContent()).with(Fonts::Round);
    showTitle(c, "gui_Personal_Card_Title_Pet");
    // Starts without an action. onClickPetItem supplies the handler and the right caption, so with
    // no pets listed the button does nothing.
    c.button("restBtn", "ProfileLayout_petLayout_restBtn_0.png", {.at = {1.116f, 0.191f}, .height = 0.07f}, {});
    c.text("restLabel", actionName(true), {.at = {1.121f, 0.197f}, .height = 0.057f, .outline = {2, {172, 114, 0}}});

    const std::vector<std::string> pets = listedPets();
    // Rounds up to whole rows: 7 pets give (7 + 2) / 3 = 3 rows and an inner height of 3 * 0.252 +
    // 0.05 = 0.806, while no pets give 0 rows.
    const int rows = (int(pets.size()) + Columns - 1) / Columns;
    ScrollView& view = c.scroll("petSvLayout", {.at = {1.086f, 0.518f}, .height = 0.56f, .width = 0.641f});
    view.setInnerSize(c.size(0.641f, float(rows) * RowStep + 0.05f));
    // Taken after the inner size is set, because the rows are measured down from the top of this
    // room. Pet 4 lands in row 1, column 1, at x 0.345 and 0.403 below the top.
    const Canvas grid = c.in(view);
    for (int i = 0; const std::string& pet : pets) {
        const int row = i / Columns, column = i % Columns;
        createPetItemLayout(grid, pet, "pet" + std::to_string(row),
                            {0.145f + 0.2f * float(column), grid.room().height - 0.151f - RowStep * float(row)});
        ++i;
    }
    if (!pets.empty()) onClickPetItem(pets.front());
}

void ProfileLayout::createPetItemLayout(const Canvas& grid, const std::string& id, std::string name, Vec2 at) {
    const std::string kind = petKind(id);
    // The kind picks the outline colour and is also part of the background and badge file names,
    // so a new kind needs pictures of its own.
    const Color outline = kind == "1" ? Color{210, 119, 0} : Color{209, 0, 31};
    const bool inUse = isPetUsing(id);
    const Canvas c = grid.in(
        grid.panel(std::move(name), {.at = at, .height = 0.275f, .width = 0.216f}, [this, id] { onClickPetItem(id); }));
    c.item("bg", "ProfileLayout_petItemBg_" + kind + ".png", {.at = {0.108f, 0.137f}, .height = 0.237f});
    c.item("pet", "pet_" + id + ".png", {.at = {0.104f, 0.156f}, .height = 0.173f});
    if (inUse) {
        c.item("badge", "ProfileLayout_petItemBadge_" + kind + ".png", {.at = {0.057f, 0.213f}, .height = 0.086f});
        c.text("badgeLabel", getLanTextByCode("gui_Persona_Card_Label_Taking"),
               {.at = {0.046f, 0.227f}, .height = 0.033f, .turned = -45, .outline = {2, outline}, .shrink = 0.072f});
    }
    c.text("petName", nameOf(id), {.at = {0.106f, 0.053f}, .height = 0.045f, .outline = {3, outline}, .shrink = 0.15f});
    // The count of carried pets against the limit, such as 2/3, appears just on kind 1 pets that
    // are in use.
    if (inUse && kind == "1") {
        c.picture("tagBg", "ProfileLayout_petItemCarryNumBg_1.png", {.at = {0.173f, 0.213f}, .height = 0.033f});
        c.text("taglabel", std::to_string(getCurCarryingPetNum(kind)) + "/" + std::to_string(getMaxCarryPetNum(kind)),
               {.at = {0.177f, 0.214f}, .height = 0.029f, .color = {176, 100, 0}});
    }
}

void ProfileLayout::onClickPetItem(const std::string& id) {
    // Remembered so that showPetsInUse can choose the same pet again after a rebuild.
    shownPet = id;
    createPetDetailLayout(id);
    const bool inUse = isPetUsing(id);
    find<Label>("content/restLabel")->setText(actionName(inUse));
    // Replaces the handler of the pet chosen before. The in-use state is fixed at this moment; the
    // rebuild after a successful reply calls this method again and so refreshes it.
    find<Button>("content/restBtn")->onClick([this, id, inUse] { carryOrRest(id, inUse); });
}

void ProfileLayout::createPetDetailLayout(const std::string& id) {
    Node& content = *child("content");
    // The old panel has to go before the new one is added, or the details of two pets would lie on
    // top of each other.
    detectAndRemoveChild(&content, "petDetail");
    const Canvas c = Canvas(Canvas(content).panel("petDetail", {.at = {0.401f, 0.5f}, .height = 1, .width = 0.8f}))
                         .with(Fonts::Round);
    c.figure("pet", "pet-" + id, "breath", {.at = {0.468f, 0.506f}, .scale = 0.0002205f, .track = 1});
    c.text("petName", nameOf(id), {.at = {0.479f, 0.366f}, .height = 0.06f, .outline = {2, Ink}});

    ScrollView& view = c.scroll("petDescSv", {.at = {0.479f, 0.263f}, .height = 0.127f, .width = 0.371f});
    Label& description =
        c.in(view).text("petDesc", descriptionOf(id),
                        {.height = 0.039f, .anchor = {0.5f, 1}, .color = Ink, .wrap = 0.357f, .sample = "placeholder"});
    // The wrapped text decides how far the view scrolls, so the label must exist before the size
    // is set. It is then hung by its top edge from the inner size read back from the view, which
    // keeps the first line at the top even if the view holds a larger size.
    view.setInnerSize({view.width(), description.boundingBox().height});
    description.setPosition(view.width() / 2, view.innerSize().height);

    if (ClothesPetDataMgr::getPetInstance()->canSkipAnim(id)) createSkillOption(c, id);
}

// --- Carrying and resting -------------------------------------------------------------------------------------------

void ProfileLayout::carryOrRest(const std::string& id, bool inUse) {
    const std::string kind = petKind(id);
    // The limit matters only when taking a pet along; resting is let through even at the limit.
    // With a limit of 3, a third pet still gets the popup and a fourth gets the tip.
    if (const int limit = getMaxCarryPetNum(kind); !inUse && getCurCarryingPetNum(kind) >= limit) {
        return GlobalTipsLayer(
            filledText(getLanTextByCode("gui_petCarryNumToMaxTips"), {{"{{num}}", std::to_string(limit)}}));
    }
    // carryPet or uncarryPet runs when the player confirms, not when the popup opens, so closing
    // the popup sends nothing. The id is copied because the popup outlives this call.
    popupConformUsePetLayout(id, inUse,
                             [this, id, inUse] { requestFor(this, 117, inUse ? uncarryPet(id) : carryPet(id)); });
}

void ProfileLayout::popupConformUsePetLayout(const std::string& id, bool inUse, std::function<void()> onConfirm) {
    constexpr Color Dark{49, 49, 49};
    // Added to the card itself rather than to the content, with a high z to lie above the tab. Its
    // buttons may hold it by reference since they are its children.
    Layout& popup = Canvas(*this).panel("popupConformUsePetLayout", {.z = 9999});
    const Canvas c(popup);
    c.shade(128);
    c.picture("bg", "ProfileLayout_popupWindow_bg.png", {.at = {0.928f, 0.508f}, .height = 0.605f});
    c.button("closeBtn", "ProfileLayout_closeBtn.png", {.at = {1.342f, 0.759f}, .height = 0.108f},
             [&popup] { popup.removeFromParent(); });
    c.text("title", getLanTextByCode("gui_petDetail"),
           {.at = {0.573f, 0.747f}, .height = 0.084f, .anchor = Left, .outline = {2, {164, 80, 25}}});

    const std::string question = filledText(getLanTextByCode(inUse ? "gui_confirmLetPetRest" : "gui_confirmCarryPet"),
                                            {{"{{petName}}", nameOf(id)}});
    Label& tips = c.text("tips", question, {.at = {0.574f, 0.658f}, .height = 0.046f, .anchor = Left, .color = Dark});
    // Searches for the same name that was filled into the question, so the pet's name stands out
    // in its own colour.
    utils::searchAndChangeColor(&tips, nameOf(id), {236, 157, 120});

    c.figure("pet", "pet-" + id, "breath", {.at = {0.662f, 0.431f}, .z = 4, .scale = 0.000175f, .track = 1});
    c.picture("detailBg", "ProfileLayout_popupWindow_detailBg.png", {.at = {1.044f, 0.479f}, .height = 0.255f});
    const std::string heading = getLanTextByCode("gui_petProp") + ":";
    c.text("detailTitle", heading, {.at = {0.851f, 0.571f}, .height = 0.039f, .anchor = Left, .color = Dark});
    c.text("detailContent", descriptionOf(id),
           {.at = {0.892f, 0.536f},
            .height = 0.033f,
            .anchor = {0, 1},
            .color = Dark,
            .wrap = 0.38f,
            .lineSpacing = 10,
            .sample = heading.c_str()});

    c.button("confirmBtn", "ProfileLayout_popupWindow_confirmBtn.png", {.at = {0.932f, 0.286f}, .height = 0.0875f},
             [&popup, onConfirm = std::move(onConfirm)] {
                 // Runs before the removal, since removing the popup may destroy this button and
                 // with it the lambda that owns onConfirm.
                 onConfirm();
                 popup.removeFromParent();
             });
    c.text("confirmLabel", actionName(inUse),
           {.at = {0.932f, 0.288f}, .height = 0.058f, .outline = {1, {180, 60, 60}}});
}

void ProfileLayout::receivePets(const Reply& reply) {
    // Field 4 carries the error text on failure and the new value on success. A failed reply
    // leaves g_player_usingPet and the tab as they were.
    if (!reply.ok()) return log::debug("1171:%s", reply.text(4));
    g_player_usingPet = reply.text(4);
    showPetsInUse();
}

void ProfileLayout::showPetsInUse() {
    if (!find("content/petSvLayout")) return;  // the player has gone on to another tab
    // A copy is needed: createPetLayout selects the first pet and so overwrites shownPet. With pet
    // B shown and A first in the list, the member would hold A by the time the choice is restored.
    const std::string shown = shownPet;
    createPetLayout();
    if (!shown.empty()) onClickPetItem(shown);
}
