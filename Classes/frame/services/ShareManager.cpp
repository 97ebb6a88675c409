/*
 * Sharing is a round trip: `shareImage` stores the callback and sends path and target to Java, and
 * the exported `shareCallBack` later runs the stored callback through `shareSuccess`.
 */
#include "frame/services/ShareManager.h"

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Java.h"
#include "frame/Prelude.h"

namespace {

const java::Export shareCallBack("PayHelper", "shareCallBack", [](const java::Arguments&) {
    log::debug("这是shareCallBack，分享结束了");
    ShareManager::getInstance()->shareSuccess();
});

}  // namespace

ShareManager* ShareManager::getInstance() {
    static ShareManager instance;
    return &instance;
}

std::string ShareManager::targetName(int index) {
    constexpr const char* names[] = {"WeChatMoments", "WeChatFriends", "QQ"};
    return index >= 0 && index < int(std::size(names)) ? names[index] : "";
}

void ShareManager::shareImage(const std::string& path, const std::string& target, std::function<void()> callback) {
    // Leaves before the callback is stored, so the one of an earlier share stays in force.
    if (!files::exists(path)) return log::debug("分享的文件:%s不存在", path);
    _shareCallback = std::move(callback);
    java::call("AppActivity", "shareGame", {path, target});
}

void ShareManager::shareSuccess() const {
    // Runs a copy, because the callback may share again and so replace the stored one while it is
    // running.
    if (const std::function<void()> callback = _shareCallback) callback();
}

void share_game() { java::call("AppActivity", "shareGame"); }
