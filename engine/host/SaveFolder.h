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

    // Makes it when it isn't there, and closes an empty one to others, as far as nobody else needs it. Gives the
    // refusal. The stand-in server, which starts first, does this too.
    static std::string prepare(const std::string& path) {
        const mode_t usual = umask(077);
        std::error_code error;
        std::filesystem::create_directories(path, error);
        umask(usual);
        struct stat info {};
        if (error || stat(path.c_str(), &info) != 0)
            return path + " can't be opened. Play from a folder of your own with --data.";
        const auto isOpen = [&] { return (info.st_mode & 077) != 0; };
        // Another user's, or one that many need, such as /tmp or an empty /opt.
        if (info.st_uid != geteuid() ||
            (isOpen() && (info.st_mode & S_ISVTX || std::filesystem::canonical(path, error).parent_path() == "/")))
            return path + " isn't yours alone. Play from a folder of your own with --data.";
        // Some disks close nothing.
        if (isOpen() && std::filesystem::is_empty(path, error) && chmod(path.c_str(), 0700) == 0)
            stat(path.c_str(), &info);
        if (!isOpen()) return "";
        return path + " is open to others. Close it with \"chmod 700\", or play from another folder with --data.";
    }

  private:
    int _folder = -1;
    std::string _refusal;
};

}  // namespace engine
