/*
 * Finds and reads files below the root folder and writes files below the player's data folder.
 * fullPath() resolves a name for exists() and read(), while write() holds names to the same rule.
 * The root and the search paths have no lock, so they must be in place before other threads look
 * names up; the data folder is guarded.
 */
#include "engine/files.h"

#include "engine/log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <mutex>
#include <vector>

namespace engine::files {

namespace fs = std::filesystem;

namespace {

fs::path rootFolder;
std::vector<fs::path> searchPaths;
std::mutex guard;  // a phone reports purchases while the game starts
fs::path playerFolder;

// Names come from tables and levels, too: none may lead out of the folder that it is looked up in.
bool staysInside(const fs::path& name) {
    if (name.empty() || name.is_absolute()) return false;
    // Judged step by step: "a..b" may pass, "a/../b" may not, though it would end up inside.
    for (const fs::path& step : name)
        if (step == "..") return false;
    return true;
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        // A call may write only a part, or nothing when a signal cuts in; the loop goes on from
        // the byte reached.
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

}  // namespace

void setRoot(const fs::path& folder) { rootFolder = folder; }
const fs::path& root() { return rootFolder; }
void addSearchPath(std::string_view folder) { searchPaths.emplace_back(folder); }

fs::path fullPath(std::string_view name) {
    fs::path relative(name);
    if (!staysInside(relative)) return {};
    // Errors of the file system read as not found instead of being thrown.
    std::error_code ignored;
    fs::path found = rootFolder / relative;
    if (fs::is_regular_file(found, ignored)) return found;
    for (const fs::path& folder : searchPaths) {
        found = rootFolder / folder / relative;
        if (fs::is_regular_file(found, ignored)) return found;
    }
    return {};
}

bool exists(std::string_view name) { return !fullPath(name).empty(); }

std::optional<std::string> read(std::string_view name) { return readAt(fullPath(name)); }

std::optional<std::string> readAt(const fs::path& path) {
    if (path.empty()) return {};
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    // Opened at its end, the file tells its size as its position. An empty file gives an empty
    // string, not nothing.
    std::string content(static_cast<std::size_t>(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(content.data(), static_cast<std::streamsize>(content.size()))) return {};
    return content;
}

void setDataFolder(const fs::path& folder) {
    std::lock_guard lock(guard);
    playerFolder = folder;
}

fs::path dataFolder() {
    std::lock_guard lock(guard);
    return playerFolder;
}

bool write(std::string_view name, std::string_view content) {
    auto refuse = [&](const std::string& why) {
        log::complain(std::string(name) + ": cannot be written: " + why);
        return false;
    };
    const fs::path folder = dataFolder();
    if (folder.empty()) return refuse("there is no data folder");
    if (!staysInside(name)) return refuse("the name leads out of the data folder");
    fs::path path = folder / name, fresh = path;
    // The new content is gathered beside the old file, and rename() then swaps it in at one
    // stroke; a failed write leaves the old file as it was.
    fresh += ".new";
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);

    int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return refuse(std::strerror(errno));
    bool whole = writeAll(file, content);
    // Kept before close() and unlink(), which may overwrite it.
    int error = errno;
    ::close(file);
    if (whole && ::rename(fresh.c_str(), path.c_str()) == 0) return true;
    if (whole) error = errno;
    ::unlink(fresh.c_str());
    return refuse(std::strerror(error));
}

}  // namespace engine::files
