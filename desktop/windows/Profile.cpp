// The profile card, the pets' shows and the collection book.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/globals/Screens.h"
#include "profile/book/IllustratedLayout_UI.h"
#include "profile/card/ProfileLayout.h"
#include "profile/pets/PetAnims.h"

namespace {

// Shows the profile card, the collection book and the pets' animations. Two openers are made once
// and shared: the card comes through the hub, the book over a shield, and the scripts tap from
// there to the tab or item wanted. The pets' shows are started directly and photographed after a
// short wait.
const gallery::Opener ownCard = gallery::byHub(OpenLayout::Profile);
// The inner braces form one list of 1, 14 and 20, from which the book's Contents are built.
const gallery::Opener book = gallery::overShield<IllustratedLayout_UI>(IllustratedLayout_UI::Contents{{1, 14, 20}});

// A script starts from a newly opened window, so avatars, frames and themes repeat the tap on
// tabBar2 before choosing a tab inside it. The pets' entries are lambdas, so the running scene is
// asked for when the show starts and not while the table is built.
const gallery::Lines lines{
    {"IllustratedLayout_UI", book},
    {"IllustratedLayout_UI/new", book, "tap shopBtn"},
    {"IllustratedLayout_UI/seen", book, "tap shopBtn; tap createItem"},
    {"IllustratedLayout_UI/tiles", book, "tap leftLayout/classifyBtn[2]; tap createItem"},
    {"ProfileLayout", ownCard, "wait 3"},
    {"ProfileLayout/name", ownCard, "tap changeNameBtn"},
    {"ProfileLayout/settings", ownCard, "tap ProfileLayout/content/settingBtn; wait 1"},
    {"ProfileLayout/outfits", ownCard, "tap tabBar2/nameLabel; tap clothItem101"},
    {"ProfileLayout/avatars", ownCard, "tap tabBar2/nameLabel; tap appearTabBar2; tap avatarItem204"},
    {"ProfileLayout/frames", ownCard, "tap tabBar2/nameLabel; tap appearTabBar3; tap avatarFrameItem3"},
    {"ProfileLayout/themes", ownCard, "tap tabBar2/nameLabel; tap appearTabBar4; tap appearProfileCardItemLayout"},
    {"ProfileLayout/pets", ownCard, "tap tabBar3/nameLabel"},
    {"ProfileLayout/restPet", ownCard, "tap tabBar3/nameLabel; tap restBtn"},
    {"ProfileLayout/voices", ownCard, "tap tabBar4/nameLabel; tap playBtn; wait 0.3"},
    {"CommonPetAnim", [] { CommonPetAnim::play(runningScene(), "200007", 4.96f); }, "wait 0.7"},
    {"Pet200005Anim", [] { Pet200005Anim::play(runningScene()); }, "wait 0.7"},
    {"Pet200006Anim", [] { Pet200006Anim::play(runningScene()); }, "wait 0.7"},
    {"Pet200004Anim", [] { Pet200004Anim::play(nullptr); }, "wait 1.6"},
};

}  // namespace
