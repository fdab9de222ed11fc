// One of the two files that hold the player's values: a SQLite database, and the log that its commits go into.
// settings.cpp decides which of them is read and what each is given.
#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

struct sqlite3;

namespace engine::settings {

using Value = std::variant<int, double, std::string>;
using Values = std::map<std::string, Value, std::less<>>;
using Names = std::set<std::string, std::less<>>;

// What another thread added and the game has not yet taken into its own values.
struct Arrival {
    std::int64_t id;
    std::string key;
    int amount;
    bool onDisk = true;
};

// SQLite finds a broken structure; this finds a flipped bit inside a value.
std::uint64_t fingerprint(std::string_view key, const Value& value);
std::uint64_t fingerprint(const Arrival& arrival);

// What tells one state of a file from all others.
struct Mark {
    std::int64_t commit = 0;  // counts up: of two whole files the one with the higher number is newer
    std::uint64_t sum = 0;    // of all fingerprints
    bool operator==(const Mark&) const = default;
};

// All that one file holds, as far as it can be read.
struct Contents {
    bool whole = false;
    Mark mark;
    Values values;
    std::vector<Arrival> arrivals;
};

class File {
public:
    explicit File(std::filesystem::path path) : path_(std::move(path)) {}
    ~File() { close(); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    Contents read();
    void setAside();  // keeps the damaged file for a closer look and makes room for a new one

    bool complete = false;  // holds all that was committed, but for what it missed
    Names missed;           // changed while its log was folded in
    int stepsToWait = 0;    // before an incomplete file is tried again while another one is complete

    bool damaged() const { return damaged_; }
    bool barred() const { return barred_; }  // it may be whole, but cannot be written
    const std::string& trouble() const { return trouble_; }
    std::string name() const { return path_.filename().string(); }

    // Its log goes into the database, on another thread. The log keeps its place on the disk and is written anew.
    void fold();
    bool isFolding();
    void waitForFolding();
    int logPages() const { return logPages_; }

    // False when the disk refuses: then nothing has changed. writeAll: in place of whatever the file held.
    bool writeAll(Mark mark, const Values& values, const std::vector<Arrival>& arrivals);
    bool writeChanges(Mark mark, const Values& values, const Names& changed, std::int64_t taken);
    bool writeArrival(Mark mark, const Arrival& arrival);

private:
    bool open();
    bool openForReading();
    void close();
    bool run(const char* sql);
    void noteTrouble();
    bool readInto(Contents& found);
    bool insert(const Arrival& arrival);
    void foldIn();
    bool transaction(Mark mark, const std::function<bool()>& work);

    std::filesystem::path path_;
    sqlite3* db_ = nullptr;
    std::future<void> folding_;
    std::atomic<int> logPages_ = 0;  // 0: none since it was folded in
    std::string trouble_;
    bool damaged_ = false, barred_ = false;
};

}  // namespace engine::settings
