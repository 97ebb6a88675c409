/*
 * Checks how files are found along the search paths, how lookups keep up with writes, renames and
 * removals, and which folders the game accepts for its saves. The fixture roots everything in a
 * temporary folder, with the writable folder searched first, so a file written there hides a
 * shipped one of the same name. Root, writable path and search paths are shared by the process and
 * are put back after each test.
 */
#include "engine/system/Files.h"

#include "engine/host/SaveFolder.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

struct Files : testing::Test {
    Files() {
        files::setRoot(folder.path);
        files::setWritablePath(folder.path + "writable");
        // Mixes an absolute path, names with and without a slash, the root itself as "" and a
        // repeated name. The repetition is dropped, so four of the five remain. The writable path
        // has to be set before it is read here.
        files::setSearchPaths({files::writablePath(), "fonts", "assets/", "", "fonts"});
    }
    ~Files() override {
        files::setRoot("");
        files::setWritablePath("");
        files::setSearchPaths({""});
    }
    TemporaryFolder folder;
};

}  // namespace

TEST_F(Files, AreFoundAlongTheSearchPaths) {
    folder.put("fonts/未来圆SC-Bold.ttf", "font");
    folder.put("assets/ui/menu.plist", "shipped");
    folder.put("assets/empty.json", "");
    EXPECT_EQ(files::searchPaths().size(), 4u);
    EXPECT_EQ(files::read("未来圆SC-Bold.ttf"), "font");
    EXPECT_EQ(files::read("ui/menu.plist"), "shipped");
    // Found through the empty search path, which stands for the root.
    EXPECT_EQ(files::fullPath("assets/ui/menu.plist"), folder.path + "assets/ui/menu.plist");
    EXPECT_EQ(files::read(folder.path + "assets/ui/menu.plist"), "shipped");
    // An empty file has size 0 and exists, while a missing one has -1; read alone gives "" for
    // both.
    EXPECT_EQ(files::size("empty.json"), 0);
    EXPECT_TRUE(files::exists("empty.json"));

    // "ui" is a folder in assets and doesn't count as a file, and "menu.plist" lies only in a
    // subfolder, which isn't searched by itself.
    for (const char* missing : {"", "ui", "/", "menu.plist", "none.json"}) {
        EXPECT_FALSE(files::exists(missing)) << missing;
        EXPECT_EQ(files::read(missing), "") << missing;
        EXPECT_EQ(files::size(missing), -1) << missing;
        EXPECT_EQ(files::md5OfFile(missing), "") << missing;
    }

    folder.put("GachaLayout/menu.plist", "later");
    // "menu.plist" was just looked for in vain, so a new path must also put an end to remembered
    // failures.
    files::addSearchPath("GachaLayout");
    EXPECT_EQ(files::read("menu.plist"), "later");
}

TEST_F(Files, LookupsFollowWhatTheGameWrites) {
    folder.put("assets/ui/menu.json", "shipped");
    const std::string downloaded = files::writablePath() + "ui/menu.json";
    EXPECT_EQ(files::read("ui/menu.json"), "shipped");
    EXPECT_TRUE(files::write(downloaded, "new"));
    EXPECT_EQ(files::read("ui/menu.json"), "new");
    EXPECT_TRUE(files::write(downloaded, "newer"));
    EXPECT_EQ(files::read("ui/menu.json"), "newer");

    // Asked before the rename on purpose: the lookup after it must not repeat this answer.
    EXPECT_FALSE(files::exists("moved.json"));
    EXPECT_TRUE(files::rename(downloaded, files::writablePath() + "moved.json"));
    EXPECT_EQ(files::read("moved.json"), "newer");
    // With the download moved away, the shipped file is found again.
    EXPECT_EQ(files::read("ui/menu.json"), "shipped");

    EXPECT_TRUE(files::remove(files::writablePath() + "moved.json"));
    EXPECT_FALSE(files::remove(files::writablePath() + "moved.json"));
    EXPECT_FALSE(files::exists("moved.json"));

    EXPECT_TRUE(files::write(files::writablePath() + "pack/a.json", "a"));
    EXPECT_TRUE(files::exists("pack/a.json"));
    EXPECT_TRUE(files::removeFolder(files::writablePath() + "pack"));
    EXPECT_FALSE(files::exists("pack/a.json"));
}

TEST_F(Files, ARelativeWritableFolderLiesInTheWorkingDirectory) {
    const std::filesystem::path before = std::filesystem::current_path();
    // The working directory is changed only while the path is set. The path has to be made
    // absolute at that moment, or the write below would land in the old directory.
    std::filesystem::current_path(folder.path);
    files::setWritablePath("saved");
    std::filesystem::current_path(before);
    EXPECT_TRUE(files::write(files::writablePath() + "a", "a"));
    EXPECT_EQ(files::read(files::writablePath() + "a"), "a");
    EXPECT_EQ(files::read(folder.path + "saved/a"), "a");
}

TEST_F(Files, TheGameSavesInAFolderForOneUserAndOneProgram) {
    using std::filesystem::perms;
    // Three folders are fit for saving: one that doesn't exist yet, an empty one whose rights can
    // still be narrowed to the owner, and a used one that is already the owner's alone. The link
    // leads nowhere and must survive untouched.
    folder.put("played/letter", "");
    std::filesystem::create_directory_symlink("/nowhere", folder.path + "played/link");
    std::filesystem::permissions(folder.path + "played", perms::owner_all);
    std::filesystem::create_directory(folder.path + "empty");
    std::filesystem::permissions(folder.path + "empty", perms(0775));
    for (const char* name : {"new/saved/", "empty/", "played/"}) {
        const std::string path = folder.path + name;
        {
            const SaveFolder first(path);
            EXPECT_EQ(first.refusal(), "");
            EXPECT_EQ(std::filesystem::status(path).permissions(), perms::owner_all);
            // `first` still holds the folder, so a second taker is refused. It lets go at the end
            // of the block, and the check after it succeeds.
            EXPECT_THAT(SaveFolder(path).refusal(), testing::StartsWith("Another game is playing from " + path));
        }
        EXPECT_EQ(SaveFolder(path).refusal(), "");
    }
    EXPECT_TRUE(std::filesystem::exists(folder.path + "played/letter"));
    EXPECT_TRUE(std::filesystem::is_symlink(folder.path + "played/link"));
}

TEST_F(Files, TheGameShutsNobodyOutOfOtherFolders) {
    using std::filesystem::perms;
    folder.put("home/settings.json", "any program's");
    std::filesystem::create_directory(folder.path + "shared");
    // A folder with files in it that others may read, an empty one that everybody may write to,
    // and a file in place of a folder. Each is refused for its own reason.
    for (const auto& [name, rights, refusal] : {std::tuple("home/", perms(0750), " is open to others"),
                                                std::tuple("shared/", perms(01777), " isn't yours alone"),
                                                std::tuple("home/settings.json/", perms(0644), " can't be opened")}) {
        const std::string path = folder.path + name;
        // The slash at the end is cut off, since a path to a plain file can't be used with one.
        std::filesystem::permissions(path.substr(0, path.size() - 1), rights);
        EXPECT_THAT(SaveFolder(path).refusal(), testing::StartsWith(path + refusal));
        // A refusal must leave the rights as they were, or other programs would lose their access.
        EXPECT_EQ(std::filesystem::status(path.substr(0, path.size() - 1)).permissions(), rights);
    }
}

TEST_F(Files, AFailedWriteLeavesTheFileAndNoRubbish) {
    const std::string path = files::writablePath() + "box";
    // Makes "box" a folder with something in it, which a file can't replace.
    ASSERT_TRUE(files::makeFolder(path + "/taken"));
    EXPECT_FALSE(files::write(path, "data"));  // a folder is in the way
    EXPECT_FALSE(files::write("/proc/nowhere/file", "data"));
    // Only "box" itself may remain; a second entry would be a leftover of the failed write.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(files::writablePath()), {}), 1);
}

TEST_F(Files, AWriteGoesThroughNoLink) {
    folder.put("other", "another's");
    folder.put("writable/a", "old");
    // If the write followed this link, "new" would end up in "other" instead of in a file of its
    // own.
    std::filesystem::create_symlink(folder.path + "other", files::writablePath() + "a.unfinished");
    EXPECT_TRUE(files::write(files::writablePath() + "a", "new"));
    EXPECT_EQ(files::read(folder.path + "other"), "another's");
    EXPECT_EQ(files::read(files::writablePath() + "a"), "new");
}

TEST_F(Files, Md5IsThatOfTheWholeContent) {
    folder.put("abc", "abc");
    // Long enough that a digest of just a first piece would show up as different.
    folder.put("large", std::string(200000, 'a'));
    EXPECT_EQ(files::md5OfFile("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(files::md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(files::md5OfFile("large"), files::md5(std::string(200000, 'a')));
}
