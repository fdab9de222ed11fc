/*
 * Reads, writes and hashes files for the makers, and skips work whose result still stands.
 * whenChanged chains fingerprint over this program, the key and the inputs, compares the outcome
 * with the last stamp, and after `make` removes what was not made again. Errors do not travel back
 * to the caller: fail ends the whole process, from whichever thread it is called.
 */
#include "tools/maker.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <set>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

namespace {

// One for each thread, so that a place set by one job does not show up in the message of another.
thread_local std::string placeRead;

}  // namespace

Reading::Reading(std::string place) { placeRead = std::move(place); }
Reading::~Reading() { placeRead.clear(); }

void fail(const std::string& message) {
    std::fprintf(stderr, "assets: %s%s\n", placeRead.c_str(), message.c_str());
    std::_Exit(1);
}

std::vector<fs::path> filesBelow(const fs::path& folder, std::vector<std::string> endings) {
    std::vector<fs::path> found;
    if (!fs::is_directory(folder)) return found;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        if (std::find(endings.begin(), endings.end(), entry.path().extension()) != endings.end())
            found.push_back(entry.path());
    }
    // Directories are listed in no fixed order, but whenChanged hashes its inputs in the order
    // given.
    std::sort(found.begin(), found.end());
    return found;
}

std::string readFile(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) fail(file.string() + " cannot be read");
    std::ostringstream all;
    all << in.rdbuf();
    return all.str();
}

void writeFile(const fs::path& file, const std::string& content) {
    std::error_code ignored;
    if (fs::file_size(file, ignored) == content.size() && !ignored && readFile(file) == content) return;
    fs::create_directories(file.parent_path());
    // Written beside the target and then renamed, so that a build that stops halfway leaves no
    // half file under the real name.
    fs::path fresh = file.string() + ".new";
    std::ofstream out(fresh, std::ios::binary);
    out.write(content.data(), static_cast<std::streamsize>(content.size()));
    out.close();
    if (!out) fail(fresh.string() + " cannot be written");
    fs::rename(fresh, file);
}

std::uint64_t fingerprint(const std::string& bytes, std::uint64_t before) {  // FNV-1a
    for (unsigned char c : bytes) before = (before ^ c) * 1099511628211ull;
    // The length closes each piece, so that chained calls tell "ab", "c" from "a", "bc".
    return (before ^ bytes.size()) * 1099511628211ull;
}

namespace {

std::uint64_t ownHash() {
    static const std::uint64_t hash = fingerprint(readFile("/proc/self/exe"));
    return hash;
}

}  // namespace

void whenChanged(const Folders& folders, const std::string& key, const std::vector<fs::path>& inputs,
                 const std::function<std::vector<fs::path>()>& make) {
    std::uint64_t hash = fingerprint(key, ownHash());
    for (const fs::path& input : inputs)
        hash = fingerprint(readFile(input), fingerprint(input.lexically_relative(folders.assets), hash));

    // The stamp holds the hash, then the files that were made.
    fs::path stamp = folders.stamps() / key;
    std::set<std::string> before;
    if (std::ifstream in(stamp); in) {
        std::uint64_t old = 0;
        in >> old;
        // Steps over the line end after the number; otherwise the first name read would be empty.
        in.ignore();
        for (std::string made; std::getline(in, made);) before.insert(made);
        if (old == hash && std::all_of(before.begin(), before.end(),
                                       [&](const std::string& made) { return fs::exists(folders.out / made); }))
            return;
    }
    std::ostringstream text;
    text << hash << '\n';
    for (const fs::path& made : make()) {
        std::string name = made.lexically_relative(folders.out).string();
        text << name << '\n';
        before.erase(name);
    }
    // What is no longer made would go on working here and nowhere else.
    for (const std::string& gone : before) fs::remove(folders.out / gone);
    // Comes last: when `make` stops the build, the old stamp stays and the next run tries again.
    writeFile(stamp, text.str());
}

void inParallel(std::size_t count, const std::function<void(std::size_t)>& job) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::thread> threads;
    // hardware_concurrency may be 0 when the number of cores is not known, and one thread is
    // needed all the same.
    std::size_t wanted = std::min<std::size_t>(count, std::max(1u, std::thread::hardware_concurrency()));
    for (std::size_t i = 0; i < wanted; ++i)
        threads.emplace_back([&] {
            // Each thread takes the next free number until they run out, so a long job does not
            // hold up those still waiting while other threads are free.
            for (std::size_t mine; (mine = next++) < count;) job(mine);
        });
    for (std::thread& thread : threads) thread.join();
}
