/*
 * Counts the users of each atlas and unloads it when the last one lets go, and keeps the announced
 * files, the downloaded languages and the language in use in the settings. getInstance restores
 * these on first use, and the setters write them back through saveData. The atlas counts live in
 * memory alone. The language filters go by the number after "Lan" in a file's name.
 */
#include "frame/services/AssetsMgr.h"

#include "engine/base/Log.h"
#include "engine/render/Frames.h"
#include "engine/render/Texture.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Build.h"
#include "frame/globals/Screens.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Pictures.h"

AssetsMgr* AssetsMgr::instance = nullptr;

AssetsMgr* AssetsMgr::getInstance() {
    if (!instance) {
        static AssetsMgr manager;
        // Set before loadData, so that a call to getInstance from within it would get this object
        // instead of loading again.
        instance = &manager;
        manager.loadData();
    }
    return instance;
}

// --- What it remembers --------------------------------------------------------------------------------------------

void AssetsMgr::loadData() {
    if (const std::string codes = settings::getText("DownLoadedLan"); !codes.empty()) {
        const std::vector<int> list = utils::strSplitToInt(codes, ",");
        _languages = {list.begin(), list.end()};
    }
    _usingLanCode = settings::getInt("UsingLanCode", -1);
    // -1 means that no choice was saved. Builds for overseas then follow the device's language,
    // the others take 0.
    if (_usingLanCode == -1) _usingLanCode = g_isOverseas ? GameHelper::getLocalLanguageCode() : 0;

    for (const std::string& piece : utils::strSplit(settings::getText("AssetsStr"), "|")) {
        const std::vector<std::string> parts = utils::strSplit(piece, "&");
        // A saved file reads name&md5&size, and files are parted by "|". A piece without exactly
        // three parts, or with anything but digits in its size, is skipped and the rest still
        // load.
        if (parts.size() != 3 || parts[2].find_first_not_of("0123456789") != std::string::npos) continue;
        _assets[parts[0]] = {parts[0], parts[1], std::strtoull(parts[2].c_str(), nullptr, 10)};
    }
    // Must stay below the loop: addLan saves everything, and with _assets still empty it would
    // wipe the stored list.
    if (_languages.empty()) addLan(_usingLanCode);
    _firstOpen = settings::getBool("FIRSTOPENDGAME", true);
}

void AssetsMgr::saveData() {
    std::string codes, files;
    for (const int code : _languages) codes += (codes.empty() ? "" : ",") + std::to_string(code);
    for (const auto& [key, file] : _assets)
        files += (files.empty() ? "" : "|") + file.name + "&" + file.md5 + "&" + std::to_string(file.size);
    settings::setText("DownLoadedLan", codes);
    settings::setText("AssetsStr", files);
    settings::setInt("UsingLanCode", _usingLanCode);
}

void AssetsMgr::setAssetsInfo(const AssetsMap& files) {
    _assets = files;
    // Done before saving, so refused names don't reach the settings either.
    std::erase_if(_assets, [](const auto& entry) { return !isSafeName(entry.second.name); });
    saveData();
}

void AssetsMgr::setAlreadyOpenedGame() {
    // The exchange lets only the first call through, so the setting is written once.
    if (!std::exchange(_firstOpen, false)) return;
    settings::setBool("FIRSTOPENDGAME", false);
}

// --- Atlases ------------------------------------------------------------------------------------------------------

void AssetsMgr::loadAtlas(const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        const std::string plist = name + ".plist", texture = name + ".pvr.ccz";
        // An atlas needs both its files. If one is missing it is neither loaded nor counted.
        if (!files::exists(plist) || !files::exists(texture)) {
            log::debug("没有找到图集: %s", texture);
            continue;
        }
        frames::load(plist, texture);
        // Counted on each call, even when the atlas is there already, so every load needs its own
        // release.
        addDepCount(name);
    }
}

void AssetsMgr::releaseAtlas(const std::vector<std::string>& names) {
    for (const std::string& name : names) decsDepCount(name);
}

void AssetsMgr::addDepCount(const std::string& name) { ++_depCounts[name]; }

void AssetsMgr::decsDepCount(const std::string& name) {
    int& count = _depCounts[name];
    // With two users the first release leaves 1 and the atlas stays; the second reaches 0 and
    // unloads it. A name that was never counted would fall to -1, so the count is set back to 0
    // and can't go negative.
    if (--count > 0) return;
    count = 0;
    frames::unload(name + ".plist");
    textures::remove(name + ".pvr.ccz");
    log::debug("正在卸载: %s", name + ".pvr.ccz");
}

int AssetsMgr::depCount(const std::string& name) const {
    const auto found = _depCounts.find(name);
    return found == _depCounts.end() ? 0 : found->second;
}

void AssetsMgr::clear() { _depCounts.clear(); }

void AssetsMgr::clearAllAtlas() {
    textures::removeAll();
    frames::removeAll();
    // The counts go too, or the next users would add to those of atlases that are no longer
    // loaded.
    clear();
}

// --- Languages ----------------------------------------------------------------------------------------------------

bool AssetsMgr::isI18nFile(const std::string& name) { return name.find("Lan") != std::string::npos; }

bool AssetsMgr::isUsingI18nFile(const std::string& name) const {
    const std::vector<std::string> matches = utils::reMatchAll(name, "Lan[0-9]+");
    // "Lan3" in a name gives code 3, and the first match decides. A name with "Lan" but no digits
    // after it counts as not in use, so filterUnselectLangFile drops it.
    return !matches.empty() && isLanFilesDownloaded(utils::safeStoi(matches.front().substr(3), -1));
}

void AssetsMgr::addLan(int code) {
    _languages.insert(code);
    saveData();
}

bool AssetsMgr::isLanFilesDownloaded(int code) const { return _languages.contains(code); }

void AssetsMgr::setUsingLanCode(int code) {
    // An unchanged code returns early, without touching g_languageCode or the settings.
    if (code == _usingLanCode) return;
    g_languageCode = _usingLanCode = code;
    saveData();
}

AssetsMap AssetsMgr::filterUnselectLangFile(const AssetsMap& files) const {
    AssetsMap kept;
    for (const auto& [key, file] : files) {
        // Files without a language mark are kept whatever languages are on the device.
        if (!isI18nFile(file.name) || isUsingI18nFile(file.name)) kept.emplace(key, file);
    }
    return kept;
}

AssetsMap AssetsMgr::getI18nFilesByLanCode(int code) const {
    AssetsMap kept;
    for (const auto& [key, file] : _assets) {
        if (key.find("Lan" + std::to_string(code)) != std::string::npos) kept.emplace(key, file);
    }
    return kept;
}
