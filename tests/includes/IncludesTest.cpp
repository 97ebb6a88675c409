// Includes point downward: read from the sources themselves.
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "SourceFolder.h"

namespace {

namespace fs = std::filesystem;
using Names = std::vector<std::string>;

struct Include {
    fs::path file, header;  // from the project's root; a header from elsewhere as it is written

    std::string said() const { return file.string() + " includes " + header.string(); }
};

std::vector<Include> includesIn(const char* folder) {
    const fs::path root = SOURCES;
    std::vector<Include> includes;
    for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
        const fs::path file = entry.path().lexically_relative(root);
        if (file.extension() != ".h" && file.extension() != ".cpp") continue;
        std::ifstream source(entry.path());
        // Only a directive in the first column counts; an indented one is passed over.
        for (std::string line; std::getline(source, line);) {
            if (!line.starts_with("#include \"") && !line.starts_with("#include <")) continue;
            // For `#include "a/b.h"` the quote is at 9, so begin is 10, and the closing quote at
            // 15 gives a length of 5.
            const size_t begin = line.find_first_of("\"<") + 1;
            fs::path header = line.substr(begin, line.find_first_of("\">", begin) - begin);
            // The including file's own folder goes before Classes. A header found in neither keeps
            // its written path, which is already right for one that is given from the root.
            if (fs::is_regular_file(root / file.parent_path() / header))
                header = file.parent_path() / header;
            else if (fs::is_regular_file(root / "Classes" / header))
                header = "Classes" / header;
            // A header in angle brackets that the project doesn't have is dropped here, but a
            // quoted one is kept even if it is nowhere, so that the tests below can object to it.
            // Normalizing takes out "..", without which the first folders of the path would
            // mislead.
            if (fs::is_regular_file(root / header) || line[begin - 1] == '"')
                includes.push_back({file, header.lexically_normal()});
        }
    }
    // Without this a test could pass because it had nothing to check.
    EXPECT_FALSE(includes.empty()) << folder;
    return includes;
}

std::string top(const fs::path& path) { return *path.begin(); }
// The path needs two parts at least.
std::string folderOf(const fs::path& path) { return *std::next(path.begin()); }  // or the file, where it has none

// Folders that may include each other count as one.
std::string subsystemOf(const fs::path& path) {
    // The stem makes a header and its source that lie directly in Classes one subsystem.
    const std::string folder = fs::path(folderOf(path)).stem();
    if (folder == "net" || folder == "data") return "frame";
    return folder == "levelui" ? "level" : folder;
}

using Graph = std::map<std::string, std::map<std::string, Include>>;  // with one include for each arrow

// The includes that lead from `from` to `to`; empty when none do.
std::string wayBetween(Graph& graph, const std::string& from, const std::string& to, std::set<std::string>& seen) {
    for (const auto& [next, include] : graph[from]) {
        // Compared before `seen` is asked, so that a search from a folder to itself can end. With
        // a -> b -> a, the call for a goes on to b, which finds a and gives back the two includes
        // in order.
        if (next == to) return "\n  " + include.said();
        if (!seen.insert(next).second) continue;
        const std::string rest = wayBetween(graph, next, to, seen);
        if (!rest.empty()) return "\n  " + include.said() + rest;
    }
    return "";
}

TEST(Includes, TheGamesFoldersFormNoCircle) {
    Graph graph;
    for (const Include& include : includesIn("Classes")) {
        if (top(include.header) != "Classes") continue;
        const std::string from = subsystemOf(include.file), to = subsystemOf(include.header);
        // Includes within a subsystem would be circles of one. emplace keeps the first include of
        // each arrow as the example to show.
        if (from != to) graph[from].emplace(to, include);
    }
    for (const auto& [subsystem, arrows] : graph) {
        // Fresh for each start: a folder that doesn't lead to one subsystem may still lead to
        // another.
        std::set<std::string> seen;
        const std::string circle = wayBetween(graph, subsystem, subsystem, seen);
        ASSERT_TRUE(circle.empty()) << circle;
    }
}

TEST(Includes, TheGameKnowsNoStandIn) {
    for (const Include& include : includesIn("Classes"))
        EXPECT_THAT(top(include.header), testing::AnyOf("Classes", "engine")) << include.said();
}

TEST(Includes, TheEngineLooksOnlyDownAndKnowsNothingOfTheGame) {
    // From the lowest floor up; the position in this list is the rule, so a new folder must be put
    // in at its height.
    const Names floors{"base",  "system",  "network",  "sound", "render", "stage",
                       "nodes", "widgets", "autoplay", "host",  "tools",  "bench"};
    const auto floorOf = [&](const fs::path& path) {
        const auto floor = std::ranges::find(floors, folderOf(path));
        EXPECT_TRUE(floor != floors.end()) << path << " lies on no floor";
        return floor - floors.begin();
    };
    for (const Include& include : includesIn("engine")) {
        // Stops the test before floorOf would judge a path that isn't the engine's.
        ASSERT_EQ(top(include.header), "engine") << include.said();
        // The same floor is allowed. render (4) may include base (0), but not the other way round.
        EXPECT_LE(floorOf(include.header), floorOf(include.file)) << include.said();
    }
}

}  // namespace
