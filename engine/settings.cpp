// The values stand in memory; two files hold them on disk, each a whole SQLite database. Every commit goes into one
// after the other, so that at any moment at least one is whole, and when one is found damaged the other holds all that
// was ever committed, but for the commit that was cut off.
//
// A commit goes into a file's log, which does not wait for the disk. Now and then the log is folded into the file, and
// that does: a thread does it for one file, while the other one takes the commits.
#include "engine/settings.h"

#include "engine/files.h"
#include "engine/log.h"

#include <sqlite3.h>

#include <algorithm>
#include <atomic>
#include <climits>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <utility>
#include <variant>
#include <vector>

namespace engine::settings {

namespace fs = std::filesystem;

namespace {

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

int saturated(std::int64_t number) { return static_cast<int>(std::clamp<std::int64_t>(number, INT_MIN, INT_MAX)); }

// SQLite finds a broken structure; this finds a flipped bit inside a value.
std::uint64_t fingerprint(std::string_view key, const Value& value) {
    std::uint64_t hash = 14695981039346656037u;
    auto mix = [&](const void* data, std::size_t size) {
        for (std::size_t i = 0; i < size; ++i)
            hash = (hash ^ static_cast<const unsigned char*>(data)[i]) * 1099511628211u;
    };
    mix(key.data(), key.size());
    std::size_t kind = value.index();
    mix(&kind, 1);
    if (auto* whole = std::get_if<int>(&value)) mix(whole, sizeof *whole);
    if (auto* real = std::get_if<double>(&value)) mix(real, sizeof *real);
    if (auto* text = std::get_if<std::string>(&value)) mix(text->data(), text->size());
    return hash;
}

std::uint64_t fingerprint(const Arrival& arrival) {
    return fingerprint(std::to_string(arrival.id) + arrival.key, arrival.amount);
}

// As much of a sum as a file's header holds.
int shortened(std::uint64_t sum) { return static_cast<int>(sum); }

class Statement {
public:
    Statement(sqlite3* db, const char* sql) { sqlite3_prepare_v2(db, sql, -1, &statement_, nullptr); }
    ~Statement() { sqlite3_finalize(statement_); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    void bind(int at, std::int64_t number) { sqlite3_bind_int64(statement_, at, number); }
    void bind(int at, std::string_view text) {
        sqlite3_bind_text64(statement_, at, text.data() ? text.data() : "", text.size(), SQLITE_STATIC, SQLITE_UTF8);
    }
    void bindValue(int at, const Value& value) {
        if (auto* whole = std::get_if<int>(&value)) return bind(at, std::int64_t{*whole});
        if (auto* text = std::get_if<std::string>(&value)) return bind(at, std::string_view(*text));
        sqlite3_bind_double(statement_, at, std::get<double>(value));
    }
    bool row() { return (last_ = sqlite3_step(statement_)) == SQLITE_ROW; }
    bool run() {
        bool done = !row() && finished();
        sqlite3_reset(statement_);
        return done;
    }
    void reset() { sqlite3_reset(statement_); }
    bool finished() const { return last_ == SQLITE_DONE; }

    std::int64_t number(int column) { return sqlite3_column_int64(statement_, column); }
    std::string text(int column) {
        auto* start = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
        return start ? std::string(start, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))) : "";
    }
    Value value(int column) {
        switch (sqlite3_column_type(statement_, column)) {
            case SQLITE_INTEGER:
                return static_cast<int>(number(column));
            case SQLITE_FLOAT:
                return sqlite3_column_double(statement_, column);
            default:
                return text(column);
        }
    }

private:
    sqlite3_stmt* statement_ = nullptr;
    int last_ = SQLITE_ERROR;
};

// What tells one state of a file from all others.
struct Mark {
    std::int64_t commit = 0;  // counts up: of two whole files the one with the higher number is newer
    std::uint64_t sum = 0;    // of all fingerprints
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
    explicit File(fs::path path) : path_(std::move(path)) {}
    ~File() { close(); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    Contents read() {
        Contents found;
        std::error_code ignored;
        bool hadContent = fs::file_size(path_, ignored) > 0 && !ignored;
        if (open()) {
            found.whole = readInto(found);
            damaged_ = !found.whole;
            return found;
        }
        // What cannot be opened now may be whole the next time, so it must not be written over.
        barred_ = hadContent && !damaged_;
        if (barred_) found.whole = openForReading() && readInto(found);
        close();
        return found;
    }

    // Keeps the damaged file for a closer look and makes room for a new one.
    void setAside() {
        close();
        std::error_code ignored;
        fs::rename(path_, path_.string() + ".damaged", ignored);
        for (const char* rest : {"-wal", "-shm", "-journal"}) fs::remove(path_.string() + rest, ignored);
        damaged_ = false;
    }

    bool complete = false;  // holds all that was committed, but for what it missed
    Names missed;           // changed while its log was folded in
    int stepsToWait = 0;    // before an incomplete file is tried again while another one is complete

    bool damaged() const { return damaged_; }
    bool barred() const { return barred_; }
    const std::string& trouble() const { return trouble_; }
    std::string name() const { return path_.filename().string(); }

    bool isFolding() {
        if (folding_.valid() && folding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) folding_.get();
        return folding_.valid();
    }
    void waitForFolding() {
        if (folding_.valid()) folding_.get();
    }
    void fold() {
        logPages_ = 0;
        folding_ = std::async(std::launch::async, [this] {
            sqlite3_wal_checkpoint_v2(db_, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
            // The first to write into the empty log waits for the disk again. It changes nothing.
            Statement commit(db_, "PRAGMA user_version");
            const std::int64_t same = commit.row() ? commit.number(0) : 0;
            commit.reset();
            run(("PRAGMA user_version = " + std::to_string(same)).c_str());
        });
    }
    int logPages() const { return logPages_; }

    // All that is stored, in place of whatever the file held.
    bool writeAll(Mark mark, const Values& values, const std::vector<Arrival>& arrivals) {
        return open() && transaction(mark, [&] {
                   if (!run("DELETE FROM stored") || !run("DELETE FROM arrivals")) return false;
                   Statement put(db_, kPut);
                   for (const auto& [key, value] : values)
                       if (!store(put, key, value)) return false;
                   return std::all_of(arrivals.begin(), arrivals.end(),
                                      [&](const Arrival& a) { return !a.onDisk || insert(a); });
               });
    }

    bool writeChanges(Mark mark, const Values& values, const Names& changed, std::int64_t taken) {
        return transaction(mark, [&] {
            Statement put(db_, kPut), remove(db_, "DELETE FROM stored WHERE key = ?");
            for (const std::string& key : changed) {
                auto found = values.find(key);
                if (found != values.end()) {
                    if (!store(put, key, found->second)) return false;
                    continue;
                }
                remove.bind(1, key);
                if (!remove.run()) return false;
            }
            Statement takenOver(db_, "DELETE FROM arrivals WHERE id <= ?");
            takenOver.bind(1, taken);
            return takenOver.run();
        });
    }

    bool writeArrival(Mark mark, const Arrival& arrival) {
        run("PRAGMA synchronous = FULL");  // somebody paid: this has to outlast a power cut, too
        bool written = transaction(mark, [&] { return insert(arrival); });
        run("PRAGMA synchronous = NORMAL");
        return written;
    }

private:
    static constexpr const char* kPut = "INSERT OR REPLACE INTO stored VALUES(?, ?, ?)";

    bool open() {
        if (db_) return true;
        std::error_code ignored;
        fs::create_directories(path_.parent_path(), ignored);
        sqlite3_open_v2(path_.c_str(), &db_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
        sqlite3_busy_timeout(db_, 1000);
        if (run("PRAGMA locking_mode = EXCLUSIVE") && run("PRAGMA journal_mode = WAL") &&
            run("PRAGMA synchronous = NORMAL") &&
            run("CREATE TABLE IF NOT EXISTS stored(key TEXT PRIMARY KEY, value, fingerprint INTEGER) WITHOUT ROWID") &&
            run("CREATE TABLE IF NOT EXISTS arrivals(id INTEGER PRIMARY KEY, key TEXT, amount INTEGER)")) {
            auto count = [](void* self, sqlite3*, const char*, int pages) {
                static_cast<File*>(self)->logPages_ = pages;
                return SQLITE_OK;
            };
            sqlite3_wal_hook(db_, count, this);  // in place of folding in by itself
            return true;
        }
        noteTrouble();
        close();
        return false;
    }

    // A folder or file that nobody may write to. The log of a killed game is read as well when there is one, which
    // needs a way without locks.
    bool openForReading() {
        const bool hasLog = fs::exists(path_.string() + "-wal");
        const std::string address = "file:" + path_.string() + (hasLog ? "?vfs=unix-none" : "?immutable=1");
        sqlite3_open_v2(address.c_str(), &db_, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr);
        return run("PRAGMA locking_mode = EXCLUSIVE") && run("SELECT * FROM stored");
    }

    void close() {
        waitForFolding();
        sqlite3_close(db_);
        db_ = nullptr;
    }

    bool run(const char* sql) { return sqlite3_exec(db_, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

    void noteTrouble() {
        trouble_ = sqlite3_errmsg(db_);
        int error = sqlite3_errcode(db_);
        damaged_ = error == SQLITE_CORRUPT || error == SQLITE_NOTADB;
    }

    bool readInto(Contents& found) {
        Statement integrity(db_, "PRAGMA integrity_check(1)");
        bool sound = integrity.row() && integrity.text(0) == "ok";
        Statement commit(db_, "PRAGMA user_version");
        if (commit.row()) found.mark.commit = commit.number(0);
        Statement stored(db_, "SELECT key, value, fingerprint FROM stored");
        while (stored.row()) {
            std::string key = stored.text(0);
            Value value = stored.value(1);
            found.mark.sum += fingerprint(key, value);
            if (stored.number(2) == static_cast<std::int64_t>(fingerprint(key, value)))
                found.values.insert_or_assign(std::move(key), std::move(value));
            else
                sound = false;
        }
        Statement arrivals(db_, "SELECT id, key, amount FROM arrivals ORDER BY id");
        while (arrivals.row()) {
            found.arrivals.push_back({arrivals.number(0), arrivals.text(1), static_cast<int>(arrivals.number(2))});
            found.mark.sum += fingerprint(found.arrivals.back());
        }
        // An old file beside a newer log opens without a word and holds a mixture of both.
        Statement sum(db_, "PRAGMA application_id");  // 0: from a time without sums
        const bool fits = sum.row() && (sum.number(0) == 0 || sum.number(0) == shortened(found.mark.sum));
        return sound && fits && stored.finished() && arrivals.finished();
    }

    bool store(Statement& put, const std::string& key, const Value& value) {
        put.bind(1, key);
        put.bindValue(2, value);
        put.bind(3, static_cast<std::int64_t>(fingerprint(key, value)));
        return put.run();
    }

    bool insert(const Arrival& arrival) {
        Statement put(db_, "INSERT INTO arrivals VALUES(?, ?, ?)");
        put.bind(1, arrival.id);
        put.bind(2, arrival.key);
        put.bind(3, std::int64_t{arrival.amount});
        return put.run();
    }

    template <class Work>
    bool transaction(Mark mark, Work work) {
        if (!db_) return false;
        const std::string marks = "PRAGMA user_version = " + std::to_string(mark.commit) +
                                  "; PRAGMA application_id = " + std::to_string(shortened(mark.sum));
        if (run("BEGIN IMMEDIATE") && work() && run(marks.c_str()) && run("COMMIT")) return true;
        noteTrouble();
        run("ROLLBACK");
        return false;
    }

    fs::path path_;
    sqlite3* db_ = nullptr;
    std::future<void> folding_;
    std::atomic<int> logPages_ = 0;
    std::string trouble_;
    bool damaged_ = false, barred_ = false;
};

// The player's values and the two files that keep them.
class Store {
public:
    Values values;
    Names changed;  // since the last commit

    void set(std::string_view key, Value value) {
        auto found = values.find(key);
        if (found == values.end())
            values.emplace(key, std::move(value));
        else if (found->second != value)
            found->second = std::move(value);
        else
            return;
        changed.emplace(key);
    }

    bool isOpen() const { return !files_.empty(); }

    void open(const fs::path& folder) {
        std::vector<Contents> found;
        for (const char* name : {"settings.db", "settings-second.db"}) {
            files_.push_back(std::make_unique<File>(folder / name));
            found.push_back(files_.back()->read());
        }
        auto worse = [](const Contents& a, const Contents& b) {
            return std::pair(a.whole, a.mark.commit) < std::pair(b.whole, b.mark.commit);
        };
        const Contents& best = *std::max_element(found.begin(), found.end(), worse);
        values = best.values;
        // The phone may have reported before it was known where the player's things are.
        const std::vector<Arrival> early = std::exchange(arrivals_, best.arrivals);
        lastArrival_ = arrivals_.empty() ? 0 : arrivals_.back().id;
        taken_ = 0;  // the numbers start anew
        for (const Arrival& arrival : early) arrivals_.push_back({++lastArrival_, arrival.key, arrival.amount, false});
        if (!best.whole)  // whatever can still be read in either
            for (const Contents& other : found) values.insert(other.values.begin(), other.values.end());
        mark_ = {best.mark.commit, sum()};

        for (std::size_t i = 0; i < files_.size(); ++i) {
            File& file = *files_[i];
            file.complete = found[i].whole && found[i].mark.commit == mark_.commit && !file.barred();
            if (file.barred())
                log::complain(file.name() + " cannot be written and is left alone: " + file.trouble());
            else if (file.damaged())
                log::complain(file.name() + " is damaged and was set aside; " +
                              (best.whole ? "the second copy is used" : "what could still be read is used"));
            else if (found[i].mark.commit == 0 && mark_.commit > 0)
                log::complain(file.name() + " is missing or empty; the second copy is used");
            if (file.damaged()) file.setAside();
        }
        takeOver();
        commit();
    }

    void close() {
        for (auto& file : files_) file->waitForFolding();
        takeOver();
        commit();
        files_.clear();
        arrivals_.clear();
        values.clear();
        changed.clear();
    }

    // All complete files hold the same. One that refused what another took is incomplete, and written anew as a whole.
    bool commit() {
        if (!isOpen()) {
            changed.clear();
            return true;
        }
        const Mark next = changed.empty() ? mark_ : Mark{mark_.commit + 1, sum()};
        bool safe = changed.empty() && anyComplete();
        std::vector<File*> refused;
        auto write = [&](File& file) {
            if (!file.complete || (changed.empty() && file.missed.empty())) return;
            file.missed.insert(changed.begin(), changed.end());
            if (file.isFolding()) return;
            if (!file.writeChanges(next, values, file.missed, taken_)) return refused.push_back(&file);
            file.missed.clear();
            safe = true;
        };
        for (auto& file : files_) write(*file);
        for (auto& file : files_) {
            if (safe || !file->isFolding()) continue;  // else nobody has it
            file->waitForFolding();
            write(*file);
        }
        for (File* file : refused) dropIfNeeded(*file, safe);
        for (auto& file : files_) {
            if (file->complete || file->barred()) continue;
            if (safe && file->stepsToWait-- > 0) continue;
            file->waitForFolding();
            file->complete = file->writeAll(next, values, arrivals_);
            if (file->complete) file->missed.clear();
            file->stepsToWait = 600;
            safe |= file->complete;
        }
        keepLogsSmall();
        if (safe) {
            mark_ = next;
            changed.clear();
        }
        tell(safe);
        return safe;
    }

    bool arrive(std::string_view key, int amount) {
        Arrival arrival{++lastArrival_, std::string(key), amount};
        const Mark next{mark_.commit + 1, mark_.sum + fingerprint(arrival)};
        bool safe = false;
        std::vector<File*> refused;
        for (auto& file : files_) {
            if (!file->complete) continue;
            file->waitForFolding();
            if (file->missed.empty() && file->writeArrival(next, arrival))
                safe = true;
            else
                refused.push_back(file.get());
        }
        arrival.onDisk = safe;  // if not, it comes to disk with the values
        arrivals_.push_back(std::move(arrival));
        if (!safe) return false;
        for (File* file : refused) file->complete = false;
        mark_ = next;
        return true;
    }

    // The sum and the end of what arrived go into the same commit.
    void takeOver() {
        for (const Arrival& arrival : arrivals_) {
            auto found = values.find(arrival.key);
            const int* before = found == values.end() ? nullptr : std::get_if<int>(&found->second);
            values.insert_or_assign(arrival.key, saturated(std::int64_t{before ? *before : 0} + arrival.amount));
            changed.insert(arrival.key);
            taken_ = arrival.id;
        }
        arrivals_.clear();
    }

private:
    std::uint64_t sum() const {
        std::uint64_t all = 0;
        for (const auto& [key, value] : values) all += fingerprint(key, value);
        for (const Arrival& arrival : arrivals_)
            if (arrival.onDisk) all += fingerprint(arrival);
        return all;
    }

    bool anyComplete() const {
        return std::any_of(files_.begin(), files_.end(), [](const auto& file) { return file->complete; });
    }

    // Else they grow to megabytes, and fill a nearly full phone.
    void keepLogsSmall() {
        constexpr int large = 32, tooLarge = 48;  // pages
        const auto folding = std::ranges::find_if(files_, [](const auto& file) { return file->isFolding(); });
        if (folding != files_.end()) {
            const bool wait = std::ranges::any_of(files_, [](auto& file) { return file->logPages() >= tooLarge; });
            if (wait) (*folding)->waitForFolding();
            return;
        }
        const auto due = std::ranges::find_if(files_, [](const auto& file) {
            return file->complete && file->missed.empty() && file->logPages() >= large;
        });
        if (due != files_.end()) (*due)->fold();
    }

    void dropIfNeeded(File& file, bool othersHaveIt) {
        if (othersHaveIt || file.damaged()) file.complete = false;
        if (!file.damaged()) return;
        log::complain(file.name() + " was damaged while the game ran; it was set aside and is written anew");
        file.setAside();
    }

    void tell(bool safe) {
        if (safe == !refusing_) return;
        refusing_ = !safe;
        if (refusing_) log::complain("the disk refuses the stored settings: " + files_.front()->trouble());
    }

    std::vector<std::unique_ptr<File>> files_;
    std::vector<Arrival> arrivals_;  // on disk, and not yet part of the values
    std::int64_t lastArrival_ = 0, taken_ = 0;
    Mark mark_;  // of what the complete files hold
    bool refusing_ = false;
};

// Never destroyed: what runs at exit may still ask.
Store& store = *new Store;
// Values belong to the game's thread alone. Files and arrivals are shared with the phone's threads.
std::mutex door;

using Default = decltype(Keys::Key::absent);

// Filled before main(), only read afterwards.
auto& declared() {
    static auto& keys = *new std::map<std::string, Default, std::less<>>;
    return keys;
}

// "item_bought12" is in the list as "item_bought#".
std::string family(std::string_view key) {
    std::string name;
    for (char c : key) {
        if (c < '0' || c > '9')
            name += c;
        else if (name.empty() || name.back() != '#')
            name += '#';
    }
    return name;
}

const Default* declaration(std::string_view key) {
    auto found = declared().find(key);
    if (found == declared().end()) found = declared().find(family(key));
    return found == declared().end() ? nullptr : &found->second;
}

template <class T>
T absentValue(std::string_view key) {
    const Default* known = declaration(key);
    const T* absent = known ? std::get_if<T>(known) : nullptr;
    return absent ? *absent : T{};
}

#ifdef NDEBUG
void check(std::string_view, const Value* = nullptr) {}
#else
void check(std::string_view key, const Value* value = nullptr) {
    const Default* known = declaration(key);
    if (!known)
        log::complain("settings: " + std::string(key) + " is in no list of stored keys");
    else if (value && value->index() != known->index())
        log::complain("settings: " + std::string(key) + " was set to another type than its list says");
}
#endif

void put(std::string_view key, Value value) {
    check(key, &value);
    store.set(key, std::move(value));
}

const Value* find(std::string_view key) {
    check(key);
    auto found = store.values.find(key);
    return found == store.values.end() ? nullptr : &found->second;
}

}  // namespace

Keys::Keys(std::initializer_list<Key> keys) {
    for (const Key& key : keys) declared().emplace(key.name, key.absent);
}

void open() {
    std::lock_guard lock(door);
    if (store.isOpen()) return;
    if (files::dataFolder().empty()) return log::complain("settings: no data folder is set; nothing will be kept");
    store.open(files::dataFolder());
}

void close() {
    std::lock_guard lock(door);
    store.close();
}

bool has(std::string_view key) { return find(key); }

int getInt(std::string_view key) { return getInt(key, absentValue<int>(key)); }
bool getBool(std::string_view key) { return getBool(key, absentValue<int>(key) != 0); }
double getDouble(std::string_view key) { return getDouble(key, absentValue<double>(key)); }
std::string getString(std::string_view key) { return getString(key, absentValue<std::string_view>(key)); }

std::vector<std::string> keys() {
    std::vector<std::string> all;
    for (const auto& [key, value] : store.values) all.push_back(key);
    return all;
}

int getInt(std::string_view key, int absent) {
    const Value* value = find(key);
    if (!value) return absent;
    if (auto* whole = std::get_if<int>(value)) return *whole;
    if (auto* real = std::get_if<double>(value)) return static_cast<int>(std::clamp<double>(*real, INT_MIN, INT_MAX));
    return absent;
}

bool getBool(std::string_view key, bool absent) { return getInt(key, absent) != 0; }

double getDouble(std::string_view key, double absent) {
    const Value* value = find(key);
    if (!value) return absent;
    if (auto* real = std::get_if<double>(value)) return *real;
    if (auto* whole = std::get_if<int>(value)) return *whole;
    return absent;
}

std::string getString(std::string_view key, std::string_view absent) {
    const Value* value = find(key);
    auto* text = value ? std::get_if<std::string>(value) : nullptr;
    return text ? *text : std::string(absent);
}

void setInt(std::string_view key, int value) { put(key, value); }
void setBool(std::string_view key, bool value) { put(key, int{value}); }

void setDouble(std::string_view key, double value) {
    if (std::isnan(value)) return log::complain("settings: " + std::string(key) + " was set to no number; it stays");
    put(key, value);
}

void setString(std::string_view key, std::string_view value) { put(key, std::string(value)); }

void remove(std::string_view key) {
    check(key);
    auto found = store.values.find(key);
    if (found == store.values.end()) return;
    store.values.erase(found);
    store.changed.emplace(key);
}

bool commit() {
    std::lock_guard lock(door);
    return store.commit();
}

bool addFromOutside(std::string_view key, int amount) {
    std::lock_guard lock(door);
    if (store.isOpen() || files::dataFolder().empty()) return store.arrive(key, amount);
    // The phone may report before the game has started.
    Store passing;
    passing.open(files::dataFolder());
    bool added = passing.arrive(key, amount);
    passing.close();
    return added;
}

void takeOverFromOutside() {
    std::lock_guard lock(door);
    store.takeOver();
}

}  // namespace engine::settings
