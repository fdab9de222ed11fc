#include "engine/settings_file.h"

#include <sqlite3.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <utility>

namespace engine::settings {

namespace fs = std::filesystem;

namespace {

constexpr const char* kPut = "INSERT OR REPLACE INTO stored VALUES(?, ?, ?)";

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

// A path may hold what has a meaning of its own in an address.
std::string inAddress(const fs::path& path) {
    std::string all;
    char code[4];
    for (unsigned char c : path.string()) {
        std::snprintf(code, sizeof code, "%%%02x", c);
        all += code;
    }
    return all;
}

bool store(Statement& put, const std::string& key, const Value& value) {
    put.bind(1, key);
    put.bindValue(2, value);
    put.bind(3, static_cast<std::int64_t>(fingerprint(key, value)));
    return put.run();
}

}  // namespace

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

Contents File::read() {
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

void File::setAside() {
    close();
    std::error_code ignored;
    fs::rename(path_, path_.string() + ".damaged", ignored);
    for (const char* rest : {"-wal", "-shm", "-journal"}) fs::remove(path_.string() + rest, ignored);
    damaged_ = false;
}

bool File::isFolding() {
    if (folding_.valid() && folding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) folding_.get();
    return folding_.valid();
}

void File::waitForFolding() {
    if (folding_.valid()) folding_.get();
}

void File::fold() {
    logPages_ = 0;
    folding_ = std::async(std::launch::async, [this] { foldIn(); });
}

void File::foldIn() {
    sqlite3_wal_checkpoint_v2(db_, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    // The first to write into the empty log waits for the disk again. It changes nothing.
    Statement commit(db_, "PRAGMA user_version");
    const std::int64_t same = commit.row() ? commit.number(0) : 0;
    commit.reset();
    run(("PRAGMA user_version = " + std::to_string(same)).c_str());
    logPages_ = 0;
}

bool File::writeAll(Mark mark, const Values& values, const std::vector<Arrival>& arrivals) {
    return open() && transaction(mark, [&] {
               if (!run("DELETE FROM stored") || !run("DELETE FROM arrivals")) return false;
               Statement put(db_, kPut);
               for (const auto& [key, value] : values)
                   if (!store(put, key, value)) return false;
               return std::all_of(arrivals.begin(), arrivals.end(),
                                  [&](const Arrival& a) { return !a.onDisk || insert(a); });
           });
}

bool File::writeChanges(Mark mark, const Values& values, const Names& changed, std::int64_t taken) {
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

bool File::writeArrival(Mark mark, const Arrival& arrival) {
    run("PRAGMA synchronous = FULL");  // somebody paid: this has to outlast a power cut, too
    bool written = transaction(mark, [&] { return insert(arrival); });
    run("PRAGMA synchronous = NORMAL");
    return written;
}

bool File::open() {
    if (db_) return true;
    std::error_code ignored;
    fs::create_directories(path_.parent_path(), ignored);
    const bool isNew = !fs::exists(path_, ignored);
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
        int keeps = 1;  // the log, when the game ends: a full disk would have no room for the next one
        sqlite3_file_control(db_, nullptr, SQLITE_FCNTL_PERSIST_WAL, &keeps);
        logPages_ = 1;  // or more: that of the last game
        // The file takes the room in which it will grow at once: a full disk has none later.
        if (isNew) run("CREATE TABLE room AS SELECT zeroblob(32768)");
        run("DROP TABLE IF EXISTS room");
        return true;
    }
    noteTrouble();
    close();
    return false;
}

// A folder or file that nobody may write to. The log of a killed game is read as well when there is one, which
// needs a way without locks.
bool File::openForReading() {
    const bool hasLog = fs::exists(path_.string() + "-wal");
    const std::string address = "file:" + inAddress(path_) + (hasLog ? "?vfs=unix-none" : "?immutable=1");
    sqlite3_open_v2(address.c_str(), &db_, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr);
    return run("PRAGMA locking_mode = EXCLUSIVE") && run("SELECT * FROM stored");
}

void File::close() {
    waitForFolding();
    // The log that stays holds nothing: the database beside it may be another one the next time.
    if (db_ && !damaged_ && logPages_ > 0) foldIn();
    sqlite3_close(db_);
    db_ = nullptr;
}

bool File::run(const char* sql) { return sqlite3_exec(db_, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

void File::noteTrouble() {
    trouble_ = sqlite3_errmsg(db_);
    int error = sqlite3_errcode(db_);
    damaged_ = error == SQLITE_CORRUPT || error == SQLITE_NOTADB;
}

bool File::readInto(Contents& found) {
    Statement integrity(db_, "PRAGMA integrity_check(1)");
    bool sound = integrity.row() && integrity.text(0) == "ok";
    Statement commit(db_, "PRAGMA user_version");
    if (commit.row()) found.mark.commit = commit.number(0);
    auto readStored = [&](const char* sql) {
        Statement stored(db_, sql);
        while (stored.row()) {
            std::string key = stored.text(0);
            Value value = stored.value(1);
            found.mark.sum += fingerprint(key, value);
            if (stored.number(2) == static_cast<std::int64_t>(fingerprint(key, value)))
                found.values.insert_or_assign(std::move(key), std::move(value));
            else
                sound = false;
        }
        return stored.finished();
    };
    const bool toTheEnd = readStored("SELECT key, value, fingerprint FROM stored ORDER BY key");
    // What lies behind a broken page is reached from the other end.
    if (!toTheEnd) readStored("SELECT key, value, fingerprint FROM stored ORDER BY key DESC");
    Statement arrivals(db_, "SELECT id, key, amount FROM arrivals ORDER BY id");
    while (arrivals.row()) {
        found.arrivals.push_back({arrivals.number(0), arrivals.text(1), static_cast<int>(arrivals.number(2))});
        found.mark.sum += fingerprint(found.arrivals.back());
    }
    // An old file beside a newer log opens without a word and holds a mixture of both.
    Statement sum(db_, "PRAGMA application_id");  // 0: from a time without sums
    const bool fits = sum.row() && (sum.number(0) == 0 || sum.number(0) == shortened(found.mark.sum));
    return sound && fits && toTheEnd && arrivals.finished();
}

bool File::insert(const Arrival& arrival) {
    Statement put(db_, "INSERT INTO arrivals VALUES(?, ?, ?)");
    put.bind(1, arrival.id);
    put.bind(2, arrival.key);
    put.bind(3, std::int64_t{arrival.amount});
    return put.run();
}

bool File::transaction(Mark mark, const std::function<bool()>& work) {
    if (!db_) return false;
    const std::string marks = "PRAGMA user_version = " + std::to_string(mark.commit) +
                              "; PRAGMA application_id = " + std::to_string(shortened(mark.sum));
    auto done = [&] {
        if (run("BEGIN IMMEDIATE") && work() && run(marks.c_str()) && run("COMMIT")) return true;
        noteTrouble();
        run("ROLLBACK");
        return false;
    };
    if (done()) return true;
    // On a nearly full disk the log cannot grow. Folded in, it begins anew in the place that it has.
    if (damaged_ || logPages_ == 0) return false;
    foldIn();
    return done();
}

}  // namespace engine::settings
