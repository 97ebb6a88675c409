/*
 * Turns the servers' text answers into typed data, finds the files that don't match it, and words
 * sizes, speeds and failures for the player. The functions keep no state between calls, and
 * unreadable list entries are skipped rather than reported.
 */
#include "login/ResourceList.h"

#include "frame/basics/Fields.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Threads.h"
#include "frame/services/VerifiedDownload.h"

namespace {

constexpr std::int64_t Kilobyte = 1024;
constexpr std::int64_t Megabyte = Kilobyte * Kilobyte;
constexpr std::int64_t LargestFile = Megabyte * Megabyte;  // sums and percents of such sizes stay within 64 bits
constexpr int FailuresWorthNaming = 2;
constexpr int NamedFiles = 3;

}  // namespace

std::optional<ResourceSummary> readResourceSummary(const std::vector<std::string>& fields) {
    // Field 0 is the status, which the caller tests itself, so reading starts at 1.
    static const Fields<ResourceSummary> summary{
        {1, &ResourceSummary::host}, {2, &ResourceSummary::md5}, {3, &ResourceSummary::pieces}};
    return summary(fields);
}

AssetsMap readResourceList(const std::vector<std::string>& pieces) {
    AssetsMap files;
    for (const std::string& piece : pieces) {
        const std::vector<std::string> halves = SplitString(piece, ":");
        if (halves.size() < 2) continue;
        for (const std::string& entry : SplitString(halves[1], ",")) {
            const std::vector<std::string> fields = SplitString(entry, "&&");
            if (fields.size() < 3 || fields[1].empty() || !AssetsMgr::isSafeName(fields[0])) continue;
            // An unreadable size becomes -1 and fails the range test below, while an empty file
            // with size 0 passes. If a name occurs twice, the later entry wins.
            const std::int64_t size = utils::toLong(fields[2]).value_or(-1);
            if (size >= 0 && size <= LargestFile) files[fields[0]] = {fields[0], fields[1], std::uint64_t(size)};
        }
    }
    return files;
}

std::vector<std::string> verifyAllFiles(const AssetsMap& files) {
    std::vector<std::string> bad;
    for (const auto& [name, file] : files) {
        if (utils::mustThreadsEnd()) break;
        if (!detectFileMD5(name, file.md5)) bad.push_back(name);
    }
    return bad;
}

std::string downloadSizeText(std::int64_t bytes) {
    // Kilobytes are rounded up, so a single byte shows as "1K" and not as "0K".
    if (bytes < Megabyte) return std::to_string((bytes + Kilobyte - 1) / Kilobyte) + "K";
    // Hundredths are rounded down and padded to two digits: 1101005 bytes leave 52429 over one
    // megabyte, which gives 5 and thus "1.05M".
    const std::int64_t hundredths = bytes % Megabyte * 100 / Megabyte;
    return std::to_string(bytes / Megabyte) + (hundredths < 10 ? ".0" : ".") + std::to_string(hundredths) + "M";
}

std::string downloadSpeedText(float kilobytes) {
    const auto whole = std::int64_t(kilobytes);
    return whole >= 1000 ? std::to_string(whole / 1000) + "M/s" : std::to_string(whole) + "K/s";
}

std::string failedFilesText(const std::map<std::string, int>& failures) {
    std::string text = getStartLanTextByCode("gui_ResDownloadFailedTips1") + "\n";
    int failing = 0;
    for (const auto& [name, count] : failures) {
        // A single failure is not counted. With five failing files the first three in name order
        // are named, and the closing sentence gives the total of 5.
        if (count >= FailuresWorthNaming && ++failing <= NamedFiles) text += name + "; ";
    }
    if (failing <= NamedFiles) return text;
    return text +
           filledText(getStartLanTextByCode("gui_ResDownloadFailedTips2"), {{"{{fileNum}}", std::to_string(failing)}});
}
