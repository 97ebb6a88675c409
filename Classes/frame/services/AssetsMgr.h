// Keeps each atlas loaded while somebody shows its pictures, knows which languages are on the device, and fetches
// files from the resource server, which it accepts only when they are what the server announced.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "frame/Prelude.h"

// A file that the server offers; its name is its path below the folder of downloads.
struct AssetsInfo {
    std::string name;
    std::string md5;  // 32 hexadecimal digits, in any case
    uint64_t size = 0;
};
using AssetsMap = std::map<std::string, AssetsInfo>;

class AssetsMgr {
  public:
    static AssetsMgr* getInstance();
    static AssetsMgr* instance;
    AssetsMgr();
    ~AssetsMgr();

    void init() { loadData(); }
    void loadData();
    void saveData();

    // --- Atlases, by name without ending --------------------------------------------------------------------------
    void loadAtlas(const std::vector<std::string>& names);
    void releaseAtlas(const std::vector<std::string>& names);
    void addDepCount(const std::string& name);
    void decsDepCount(const std::string& name);
    int depCount(const std::string& name) const;
    const std::map<std::string, int>& depCounts() const { return _depCounts; }
    void clear();          // forgets the counts alone
    void clearAllAtlas();  // unloads all

    // --- Languages ------------------------------------------------------------------------------------------------
    static bool isI18nFile(const std::string& name);
    bool isUsingI18nFile(const std::string& name) const;
    void addLan(int code);
    bool isLanFilesDownloaded(int code) const;
    void setUsingLanCode(int code);
    AssetsMap filterUnselectLangFile(const AssetsMap& files) const;  // without languages that aren't on the device
    AssetsMap getI18nFilesByLanCode(int code) const;
    int _usingLanCode = -1;

    // What the server offers. A name that would lead out of the folder of downloads is left out.
    void setAssetsInfo(const AssetsMap& files);
    static bool isSafeName(const std::string& name);
    bool isFirstOpenGame() const { return _firstOpen; }
    void setAlreadyOpenedGame();

    // --- Downloads ------------------------------------------------------------------------------------------------
    // One at a time. Each file is tried three times; `onFailed` ends it all.
    void downloadAndVerifyFiles(AssetsMap files, std::function<void(uint64_t bytes)> onProgress,
                                std::function<void()> onFileDone, std::function<void()> onAllDone,
                                std::function<void()> onFailed);
    void cancelDownload();
    void destoryDownloader() { cancelDownload(); }
    void tryDeleteFile(const std::string& name);
    bool detectFileMD5(const std::string& path, const std::string& md5) const;
    static std::string downloadFolder();
    std::string _downloadUrl;  // stands before each file's name
    int _downloadSpeed = 0;    // bytes a second

  private:
    struct Download;
    void measure(uint64_t bytes);
    void fileDone(size_t filesLeft);

    std::map<std::string, int> _depCounts;
    AssetsMap _assets;
    std::set<int> _languages;
    bool _firstOpen = true;
    std::shared_ptr<Download> _download;
    double _lastSample = 0;
};
