/*
 * Lists the mails as envelopes and shows the chosen one on a page beside them, with its text and
 * its attachments. init() takes a reversed copy of the player's mails, builds one envelope for
 * each and opens the first. From then on an index into _mails ties everything together: it names
 * the envelope, is kept by its tap handler, and tells read() which mail to show.
 */
#include "social/MailLayout_UI.h"

#include "frame/basics/Texts.h"
#include "frame/globals/Social.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "net/models/mailInfoClass.h"

namespace {

constexpr float PageWidth = 0.68f;

// Any state other than 0 and 1 counts as claimed.
const char* stateKey(const mailInfoClass& mail) {
    return mail.state == 0   ? "gui_Mail_State_Unread"
           : mail.state == 1 ? "gui_Mail_State_Read"
                             : "gui_Mail_State_Claimed";
}

// An amount that couldn't be read is below 0.
std::vector<RewardsData> attachments(const mailInfoClass& mail) {
    // Diamonds and coins are raised to 0 at least, so an unreadable amount doesn't turn into a
    // negative reward.
    return Gains{.diamonds = std::max(mail.diamond, 0),
                 .coins = std::max(mail.gold, 0),
                 .stamina = mail.stamina,
                 .staminaMinutes = mail.endlessStamina,
                 .items = mail.items,
                 .tiles = mail.tiles,
                 .pet = mail.pet,
                 .cloth = mail.cloth,
                 .avatar = mail.avatar,
                 .avatarFrame = mail.avatarFrame}
        .rewards();
}

void createAttachments(const Canvas& c, const std::vector<RewardsData>& rewards) {
    // Five slots of 0.125 already need 0.625, more than the row's width of 0.62, hence a list that
    // scrolls sideways.
    ListView& row = c.list("attachments", {.at = {PageWidth / 2, 0.085f}, .height = 0.13f, .width = 0.62f},
                           Canvas::Direction::Horizontal);
    for (const RewardsData& reward : rewards) {
        const Canvas slot = c.in(c.in(row).box(reward.kind, {.height = 0.125f, .width = 0.125f}));
        slot.picture("bg", "SocialLayout_itemBg.png", {.at = slot.middle(), .height = 0.118f});
        slot.item("icon", reward.iconFrame, {.at = slot.middle(), .longer = 0.08f});
        slot.text(
            "amount", "x" + std::to_string(reward.amount),
            {.at = {0.113f, 0.027f}, .height = 0.036f, .anchor = {1, 0.5f}, .outline = {2, SocialInk}, .shrink = 0.1f});
    }
}

}  // namespace

bool MailLayout_UI::init() {
    // Named before initBoard(), so that they are known when the board is set up.
    _extraAtlases = {"item0", "townTiles"};
    if (!initBoard("gui_Mail_Title_Mail", {1.28f, 0.8f})) return false;
    // An own list keeps the indexes steady while the window is open, even if the player's mails
    // change meanwhile.
    _mails.assign(g_player_totalMail.rbegin(), g_player_totalMail.rend());

    const Canvas c(*this);
    // Leaves before read(0), which needs at least one mail.
    if (_mails.empty()) return sayEmpty(c, "gui_Mail_Empty"), true;
    ListView& list = c.list("mails", {.at = {0.535f, 0.465f}, .height = 0.66f, .width = 0.47f});
    for (size_t i = 0; i < _mails.size(); ++i) createEnvelope(c.in(list), i);
    // Comes after the loop, because read() looks up the mark of every envelope and expects to find
    // it.
    read(0);
    return true;
}

void MailLayout_UI::createEnvelope(const Canvas& c, size_t index) {
    const mailInfoClass& mail = *_mails[index];
    const Canvas card =
        c.in(c.panel("mail" + std::to_string(index), {.height = 0.138f, .width = 0.47f, .sound = Sounds::Click},
                     [this, index] { read(index); }));
    card.picture("bg", "SocialLayout_card.png", {.at = card.middle(), .height = 0.13f});
    card.picture("chosen", "SocialLayout_cardChosen.png", {.at = card.middle(), .height = 0.13f, .hidden = true});
    card.picture("icon", "SocialLayout_mailIcon.png", {.at = {0.065f, 0.07f}, .height = 0.09f});
    card.text("title", mail.title,
              {.at = {0.12f, 0.092f}, .height = 0.038f, .anchor = {0, 0.5f}, .color = SocialInk, .shrink = 0.32f});
    card.text("date", mail.date,
              {.at = {0.12f, 0.046f}, .height = 0.028f, .anchor = {0, 0.5f}, .color = SocialFaintInk, .shrink = 0.2f});
    card.text("state", getLanTextByCode(stateKey(mail)),
              {.at = {0.44f, 0.046f},
               .height = 0.028f,
               .anchor = {1, 0.5f},
               .color = mail.state == 0 ? Color{217, 58, 76} : SocialFaintInk});
}

void MailLayout_UI::read(size_t index) {
    // Goes through all the envelopes, so the mark of the mail read before is cleared without
    // remembering which it was.
    for (size_t i = 0; i < _mails.size(); ++i)
        find("mails/mail" + std::to_string(i) + "/chosen")->setVisible(i == index);
    // The page is built anew for each mail; the old one has to go first, or two would lie on each
    // other.
    removeChild("page");

    const mailInfoClass& mail = *_mails[index];
    const Canvas c(*this), page = c.in(c.box("page", {.at = {1.13f, 0.465f}, .height = 0.66f, .width = PageWidth}));
    page.picture("bg", "SocialLayout_paper.png", {.at = page.middle(), .height = 0.66f});
    page.text("title", mail.title,
              {.at = {PageWidth / 2, 0.605f}, .height = 0.048f, .color = SocialInk, .shrink = 0.6f});

    // A copy, as the line breaks arrive as a backslash and an n and are replaced for display
    // alone.
    std::string content = mail.content;
    replace_str(content, "\\n", "\n");
    ScrollView& view = page.scroll("content", {.at = {PageWidth / 2, 0.365f}, .height = 0.37f, .width = 0.6f});
    Label& text = c.in(view).text(
        "text", content,
        {.height = 0.036f, .anchor = {0, 1}, .color = SocialInk, .wrap = 0.6f, .lineSpacing = 4, .sample = "A"});
    // The height is known only once the text has been wrapped, so the scroll area is sized after
    // it. The text hangs from its top left corner, and is then moved up to the area's top edge.
    view.setInnerSize({view.width(), text.boundingBox().height});
    text.setY(view.innerSize().height);
    createAttachments(page, attachments(mail));
}
