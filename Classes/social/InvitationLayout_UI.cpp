/*
 * Builds a board with the player's code, the points from invitations and whether an invitation has
 * been used, read once from the globals when it opens.
 */
#include "social/InvitationLayout_UI.h"

#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Social.h"

bool InvitationLayout_UI::init() {
    if (!initBoard("gui_Invitation_Title", {0.8f, 0.52f})) return false;

    const Canvas c(*this);
    c.text("codeTitle", getLanTextByCode("gui_Invitation_Code"),
           {.at = {0.889f, 0.615f}, .height = 0.04f, .color = SocialInk});
    c.picture("codeBase", "SocialLayout_card.png", {.at = {0.889f, 0.51f}, .height = 0.14f});
    c.text("code", g_friend_inviteCode,
           {.at = {0.889f, 0.512f}, .height = 0.07f, .font = Fonts::Title, .color = SocialInk, .shrink = 0.44f});
    // The number follows directly, so any colon or space has to be in the translated text.
    c.text("points", getLanTextByCode("gui_Invitation_Points") + std::to_string(g_friend_point),
           {.at = {0.889f, 0.385f}, .height = 0.04f, .color = SocialInk});
    c.text("used", getLanTextByCode(g_friend_invitationUsed ? "gui_Invitation_Used" : "gui_Invitation_Unused"),
           {.at = {0.889f, 0.32f}, .height = 0.032f, .color = SocialFaintInk, .shrink = 0.68f});
    return true;
}

// It has a shield of its own name, and never sent the hub's interface away.
void InvitationLayout_UI::close() {
    // The shield is a sibling of the window, so it is looked for while the window still hangs on
    // its parent.
    if (Node* const shield = getChildByPath(parent(), "shieldLayerInvite")) shield->removeFromParent();
    closeLayout();
}
