// Finds, reads and writes the game's files. A name is looked up in the search paths, in order;
// an absolute name is taken as it stands. A missing file reads as empty. Safe from any thread,
// but the folders and search paths are set on the main thread alone.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::files {

// Where the game may write: ends in "/", "" as long as nobody has set it. The host sets it before the game starts;
// tests give each its own folder.
const std::string& writablePath();
void setWritablePath(std::string folder);

// Where relative search paths lie (the folder that holds "assets" and "fonts").
void setRoot(std::string folder);

void setSearchPaths(std::vector<std::string> folders);  // duplicates are ignored
void addSearchPath(std::string folder, bool first = false);
const std::vector<std::string>& searchPaths();

std::string fullPath(std::string_view name);  // "" when there is no such file
bool exists(std::string_view name);
std::string read(std::string_view name);
long size(std::string_view name);  // -1 when missing

// These take a full path (usually `writablePath()` + name) and tell whether it worked. `write` makes the folders
// on the way and replaces the file whole or leaves it as it was.
bool write(const std::string& path, std::string_view data);
bool remove(const std::string& path);
bool rename(const std::string& from, const std::string& to);
bool makeFolder(const std::string& path);  // with its parents; true as well when it is there already
bool removeFolder(const std::string& path);

// 32 lower-case hexadecimal characters; "" for a missing file.
std::string md5OfFile(std::string_view name);
std::string md5(std::string_view data);

// Forget where files were found; call it after files came or went behind our back.
void forgetLookups();

}  // namespace engine::files
