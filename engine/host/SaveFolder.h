// Keeps the folder that the game saves in: for its user, since it holds what logs the player in, and for one program,
// since two games would each save over what the other has saved.
#pragma once

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <string>

namespace engine {

// The system gives the folder back when the program ends, however it ends.
class SaveFolder {
  public:
    explicit SaveFolder(const std::string& path) : _refusal(prepare(path)) {
        if (!_refusal.empty()) return;
        _folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
            _refusal = "Another game is playing from " + path +
                       ", or another user has locked it. Close that game, or play from another folder with --data.";
    }
    ~SaveFolder() {
        if (_folder >= 0) close(_folder);
    }
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;

    const std::string& refusal() const { return _refusal; }  // what to tell the user; "" when the game may save there

    // Makes it when it isn't there, and shuts others out of one that is the game's. Gives the refusal. The stand-in
    // server, which starts first, does this too.
    static std::string prepare(const std::string& path) {
        const mode_t usual = umask(077);
        std::error_code error;
        std::filesystem::create_directories(path, error);
        umask(usual);
        struct stat info {};
        if (error || stat(path.c_str(), &info) != 0)
            return path + " can't be opened. Play from a folder of your own with --data.";
        const bool isOpen = info.st_mode & 077;
        // Another user's, or one that many need, such as /tmp or an empty /opt.
        if (info.st_uid != geteuid() || info.st_mode & S_ISVTX ||
            (isOpen && std::filesystem::canonical(path, error).parent_path() == "/"))
            return path + " isn't yours alone. Play from a folder of your own with --data.";
        if (!isTheGames(path))
            return path + " holds what isn't the game's. Play from a new or empty folder with --data.";
        if (isOpen) {
            chmod(path.c_str(), info.st_mode & 0700);
            removeLinksOfOthers(path);
        }
        return "";
    }

  private:
    // Empty, or the game has saved there. A first start that was cut short has left the stand-in server's folder alone.
    static bool isTheGames(const std::string& path) {
        bool isEmpty = true;
        std::error_code error;
        for (std::filesystem::directory_iterator at(path, error), end; at != end; at.increment(error)) {
            const std::string name = at->path().filename();
            if (name.starts_with("settings.json")) return true;  // also one that is kept as broken
            isEmpty = isEmpty && name == "server";
        }
        return isEmpty && !error;
    }

    // They may have left some while they could write there, and what is saved would go where those lead.
    static void removeLinksOfOthers(const std::string& path) {
        std::error_code error;
        for (std::filesystem::recursive_directory_iterator at(path, error), end; at != end; at.increment(error)) {
            struct stat info {};
            const char* const name = at->path().c_str();
            if (lstat(name, &info) == 0 && S_ISLNK(info.st_mode) && info.st_uid != geteuid()) unlink(name);
        }
    }

    int _folder = -1;
    std::string _refusal;
};

}  // namespace engine
