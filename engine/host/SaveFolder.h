// Keeps the folder that the game saves in: for its user, since it holds what logs the player in, and for one program,
// since two games would each save over what the other has saved.
#pragma once

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <string>

#include "engine/system/Files.h"

namespace engine {

// The system gives the folder back when the program ends, however it ends.
class SaveFolder {
  public:
    // Makes it when it isn't there, and shuts others out of one that is.
    explicit SaveFolder(const std::string& path) {
        const mode_t usual = umask(077);
        files::makeFolder(path);
        umask(usual);
        _folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        struct stat info {};
        if (_folder < 0 ? errno == EACCES : fstat(_folder, &info) != 0 || !isForOne(path, info)) {
            _refusal = path + " isn't yours alone. Play from a folder of your own with --data.";
        } else if (_folder >= 0) {
            if (info.st_mode & 077) fchmod(_folder, info.st_mode & 0700);
            if (flock(_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
                _refusal = "Another game is playing from " + path +
                           ", or another user has locked it. Close that game, or play from another folder with --data.";
        }
    }
    ~SaveFolder() {
        if (_folder >= 0) close(_folder);
    }
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;

    const std::string& refusal() const { return _refusal; }  // what to tell the user; "" when the game may save there

  private:
    // Not another user's, nor one that many need, such as /tmp.
    static bool isForOne(const std::string& path, const struct stat& info) {
        return info.st_uid == geteuid() && !(info.st_mode & S_ISVTX) && path != "/";
    }

    int _folder;
    std::string _refusal;
};

}  // namespace engine
