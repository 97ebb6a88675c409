// What changes for several screens at once. A window listens when it enters the screen and, when it leaves,
// drops all that it listens to.
#pragma once

#include "engine/stage/Event.h"
#include "engine/stage/Node.h"
#include "frame/Prelude.h"

namespace Events {

inline constexpr const char* DiamondChange = "DiamondChange";
inline constexpr const char* ItemChange = "ItemsChange";  // counts of props
inline constexpr const char* ResourcesChange = "ResourcesChange";
inline constexpr const char* PurchasedSomething = "PurchasedSomething";  // with the id of the product
inline constexpr const char* AvatarChange = "AvatarChange";
inline constexpr const char* AvatarFrameChange = "AvatarFrameChange";
inline constexpr const char* SkinChange = "SkinChange";
inline constexpr const char* ProfileThemeChange = "ProfileThemeChange";
inline constexpr const char* LanguageChange = "LanguageChange";
inline constexpr const char* StatesRenewed =
    "StatesRenewed";  // after trouble, the globals are again as the server has it

inline constexpr const char* MapChange = "MapChange";
inline constexpr const char* MapScoreChange = "MapScoreChange";
inline constexpr const char* TileRenovate = "TileRenovate";  // a building was cleaned, refurbished or removed

// A kitchen object is in another state: the state, then the name of the object's node.
inline constexpr const char* FsmStateChange = "FsmStateChange";

inline constexpr const char* HideMainUI = "HideMainUI";
inline constexpr const char* ShowMainUI = "ShowMainUI";
inline constexpr const char* LoadingFinish = "LoadingFinish";

inline constexpr const char* WsFirtConnectSuccess = "WsFirtConnectSuccess";
inline constexpr const char* WsFirtConnectFailed = "WsFirtConnectFailed";

}  // namespace Events

inline void addEventListener(const std::string& name, Node* node, events::Handler callback) {
    node->listen(name, std::move(callback));
}

inline void removeEventListeners(Node* node) { node->unlistenAll(); }

// An empty text is no data.
inline void dispatchEvent(std::string_view name, const std::string& text = {}) {
    events::send(name, text.empty() ? EventData() : EventData(text));
}
inline void dispatchEvent(std::string_view name, const std::vector<std::string>& texts) { events::send(name, texts); }
