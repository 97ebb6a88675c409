// Keeps a folder for one program: two games would each save over what the other has saved.
#pragma once

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <string>

namespace engine {

// The system gives the folder back when the program ends, however it ends.
class FolderLock {
  public:
    explicit FolderLock(const std::string& folder) : _folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        _refused = _folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    }
    ~FolderLock() {
        if (_folder >= 0) close(_folder);
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    bool isRefused() const { return _refused; }  // another program has it

  private:
    int _folder;
    bool _refused;
};

}  // namespace engine
