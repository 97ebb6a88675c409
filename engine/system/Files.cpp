/*
 * Turns names into full paths by trying folders in order, and remembers hits and misses alike in a
 * table behind a mutex. Reading, sizes and checksums go through that lookup; writing, removing and
 * renaming take the path as given and, once done, forget the names that the change may have made
 * wrong. The folders are worked out anew from the root and the search paths when either changes.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <mutex>

#include "engine/base/TextMap.h"

namespace engine::files {

namespace {

std::string writable;
std::string root;
std::vector<std::string> paths{""};

// Guards what a lookup needs. A name maps to its full path, or to "" when it was looked for in vain.
std::mutex lookupMutex;
// Worked out from `root` and `paths`, which the setters change without the mutex; lookups on other
// threads read this list instead.
std::vector<std::string> folders{""};
TextMap<std::string> lookups;

std::string withSlash(std::string folder) {
    if (!folder.empty() && folder.back() != '/') folder += '/';
    return folder;
}

bool isFile(const std::string& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

// Looking for "./" catches "../" too. Spellings such as "ui/../a.png" are never remembered, as
// `fileChanged` couldn't find them by cutting up the real path.
bool isPlain(std::string_view path) { return path.find("//") == path.npos && path.find("./") == path.npos; }

void searchPathsChanged() {
    std::lock_guard lock(lookupMutex);
    folders.clear();
    for (const std::string& path : paths) folders.push_back(withSlash(path.starts_with('/') ? path : root + path));
    lookups.clear();
}

// A file came or went: forgets the names that may mean it, which are the ends of its path.
void fileChanged(std::string_view path) {
    std::lock_guard lock(lookupMutex);
    if (!isPlain(path)) return lookups.clear();
    // For "/data/ui/a.png" this forgets that name, then "data/ui/a.png", "ui/a.png" and "a.png".
    // Misses are remembered too, so a new file needs this as much as a removed one.
    while (!path.empty()) {
        if (const auto found = lookups.find(path); found != lookups.end()) lookups.erase(found);
        const size_t slash = path.find('/');
        if (slash == path.npos) return;
        path.remove_prefix(slash + 1);
    }
}

// Owns one open file. It can't be copied, as a second owner would close the number again, perhaps
// after another file has got it.
class Descriptor {
  public:
    explicit Descriptor(const std::string& path, int flags = O_RDONLY)
        : _number(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~Descriptor() { close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    explicit operator bool() const { return _number >= 0; }

    size_t read(char* buffer, size_t size) {
        ssize_t count;
        do count = ::read(_number, buffer, size);
        while (count < 0 && errno == EINTR);
        return count > 0 ? size_t(count) : 0;
    }

    // The system may take only a part: of 100 bytes it may write 60, and the next round offers the
    // other 40.
    bool write(std::string_view data) {
        while (!data.empty()) {
            const ssize_t count = ::write(_number, data.data(), data.size());
            if (count < 0 && errno == EINTR) continue;
            if (count <= 0) return false;
            data.remove_prefix(size_t(count));
        }
        return true;
    }

    bool sync() { return fsync(_number) == 0; }
    bool close() {
        // The number is given up before closing, so the destructor does nothing after an explicit
        // close.
        const int number = std::exchange(_number, -1);
        return number < 0 || ::close(number) == 0;
    }

  private:
    int _number;
};

class Md5 {
  public:
    Md5() : _context(EVP_MD_CTX_new()) { EVP_DigestInit_ex(_context, EVP_md5(), nullptr); }
    ~Md5() { EVP_MD_CTX_free(_context); }
    Md5(const Md5&) = delete;
    Md5& operator=(const Md5&) = delete;

    void add(std::string_view data) { EVP_DigestUpdate(_context, data.data(), data.size()); }
    // Ends the sum, so it is called once, after the last `add`. A byte gives two digits, high half
    // first: 0xA7 becomes "a7".
    std::string text() {
        unsigned char digest[EVP_MAX_MD_SIZE];
        unsigned length = 0;
        EVP_DigestFinal_ex(_context, digest, &length);
        std::string text;
        for (unsigned i = 0; i < length; ++i) {
            text += "0123456789abcdef"[digest[i] >> 4];
            text += "0123456789abcdef"[digest[i] & 15];
        }
        return text;
    }

  private:
    EVP_MD_CTX* _context;
};

}  // namespace

const std::string& writablePath() { return writable; }
void setWritablePath(std::string folder) {
    // A relative one would be written in the working directory and read below the root.
    writable = folder.empty() ? "" : withSlash(std::filesystem::absolute(folder).string());
}

void setRoot(std::string folder) {
    root = withSlash(std::move(folder));
    searchPathsChanged();
}

void setSearchPaths(std::vector<std::string> newPaths) {
    paths.clear();
    for (std::string& path : newPaths) {
        if (std::ranges::find(paths, path) == paths.end()) paths.push_back(std::move(path));
    }
    searchPathsChanged();
}

void addSearchPath(std::string folder, bool first) {
    // A folder already listed keeps its place, even when `first` is asked for.
    if (std::ranges::find(paths, folder) != paths.end()) return;
    paths.insert(first ? paths.begin() : paths.end(), std::move(folder));
    searchPathsChanged();
}

const std::vector<std::string>& searchPaths() { return paths; }

std::string fullPath(std::string_view name) {
    if (name.empty()) return {};
    if (name.starts_with('/')) return isFile(std::string(name)) ? std::string(name) : std::string();

    // Held over the disk checks too, so that a `fileChanged` on another thread can't fall between
    // the check and the storing, which would leave a stale answer behind.
    std::lock_guard lock(lookupMutex);
    if (const auto known = lookups.find(name); known != lookups.end()) return known->second;
    std::string found;
    for (const std::string& folder : folders) {
        std::string path = folder + std::string(name);
        if (!isFile(path)) continue;
        found = std::move(path);
        break;
    }
    if (isPlain(name)) lookups.emplace(name, found);
    return found;
}

bool exists(std::string_view name) { return !fullPath(name).empty(); }

std::string read(std::string_view name) {
    const std::string path = fullPath(name);
    if (path.empty()) return {};
    std::error_code error;
    const auto expected = std::filesystem::file_size(path, error);
    Descriptor file(path);
    if (error || !file) return {};

    // One byte more than expected, so that the end shows without another round.
    std::string data(size_t(expected) + 1, '\0');
    size_t length = 0;
    while (const size_t count = file.read(data.data() + length, data.size() - length)) {
        length += count;
        // A full buffer means the file is longer than expected. With 10 bytes expected it holds
        // 11, so a read of 10 leaves room and the next one gives 0.
        if (length == data.size()) data.resize(2 * length);
    }
    data.resize(length);
    return data;
}

long size(std::string_view name) {
    const std::string path = fullPath(name);
    std::error_code error;
    const auto bytes = std::filesystem::file_size(path, error);
    return path.empty() || error ? -1 : long(bytes);
}

bool write(const std::string& path, std::string_view data) {
    const std::string unfinished = path + ".unfinished";
    makeFolder(path.substr(0, path.rfind('/') + 1));
    unlink(unfinished.c_str());  // it may be a link that another user has left
    Descriptor file(unfinished, O_WRONLY | O_CREAT | O_EXCL);
    if (!file) return false;
    // The order matters: the data is on the disk before the rename, which swaps the new file in at
    // one stroke. A failure before that leaves the old file alone.
    if (!file.write(data) || !file.sync() || !file.close() || std::rename(unfinished.c_str(), path.c_str()) != 0) {
        unlink(unfinished.c_str());
        return false;
    }
    fileChanged(path);
    return true;
}

bool remove(const std::string& path) {
    if (unlink(path.c_str()) != 0) return false;
    fileChanged(path);
    return true;
}

bool rename(const std::string& from, const std::string& to) {
    if (std::rename(from.c_str(), to.c_str()) != 0) return false;
    fileChanged(from);
    fileChanged(to);
    return true;
}

bool makeFolder(const std::string& path) {
    std::error_code error;
    // Its result is false for a folder that was there already, so the check below decides.
    std::filesystem::create_directories(path, error);
    return std::filesystem::is_directory(path, error);
}

bool removeFolder(const std::string& path) {
    std::error_code error;
    // On an error `remove_all` gives the largest number, which passes `> 0`; hence the look at
    // `error` as well.
    const bool removed = std::filesystem::is_directory(path, error) && std::filesystem::remove_all(path, error) > 0;
    // Needed after a failure too, which may have removed some of the files.
    forgetLookups();
    return removed && !error;
}

std::string md5OfFile(std::string_view name) {
    const std::string path = fullPath(name);
    if (path.empty()) return {};
    Descriptor file(path);
    if (!file) return {};
    Md5 sum;
    std::vector<char> buffer(1 << 16);
    while (const size_t count = file.read(buffer.data(), buffer.size())) sum.add({buffer.data(), count});
    return sum.text();
}

std::string md5(std::string_view data) {
    Md5 sum;
    sum.add(data);
    return sum.text();
}

void forgetLookups() {
    std::lock_guard lock(lookupMutex);
    lookups.clear();
}

}  // namespace engine::files
