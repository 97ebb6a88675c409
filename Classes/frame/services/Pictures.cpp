/*
 * Loads atlases and figures ahead of their use, and falls back to a fixed picture name for frames
 * that aren't loaded.
 */
#include "frame/services/Pictures.h"

#include "engine/base/Log.h"
#include "engine/nodes/Skeleton.h"
#include "engine/render/Frames.h"
#include "engine/system/Files.h"

void loadAtlas(const std::string& name, const std::string& folder) {
    const std::string plist = folder + name + ".plist", texture = folder + name + ".pvr.ccz";
    // With either file missing nothing is loaded, and nothing is reported.
    if (files::exists(plist) && files::exists(texture)) frames::load(plist, texture);
}

std::string getSafeSpriteFrameName(const std::string& name) { return frames::has(name) ? name : "checkItem.png"; }

namespace utils {

void preLoadSpine(const std::string& path) {
    // The figure is dropped at once; only a failure is of interest.
    if (!Skeleton::create(path + ".json", path + ".atlas")) log::warn("预加载spine动画出错: %s", path);
}

}  // namespace utils
