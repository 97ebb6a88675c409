// What the servers say about the files that the game must have, and what the player is told about fetching them.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "frame/services/AssetsMgr.h"

struct ResourceSummary {
    std::string host;
    std::string md5;  // of the whole list
    int pieces = 0;   // in which the list comes, plus one
};
inline constexpr const char* NoResourcesMD5 = "d41d8cd98f00b204e9800998ecf8427e";

// The fields of the resource gate's answer; nothing when they can't be read.
std::optional<ResourceSummary> readResourceSummary(const std::vector<std::string>& fields);

// Each piece is "name:file&&md5&&size,...". Entries that can't be read or lead out of the game's folder are left out.
AssetsMap readResourceList(const std::vector<std::string>& pieces);

std::vector<std::string> verifyAllFiles(const AssetsMap& files);  // the missing and the damaged ones; on any thread

std::string downloadSizeText(std::int64_t bytes);  // "293K", "12.34M"
std::string downloadSpeedText(float kilobytes);    // "999K/s", "1M/s"
std::string failedFilesText(const std::map<std::string, int>& failures);
