// The values stand in memory; two files hold them on disk, each a whole SQLite database. Every commit goes into one
// after the other, so that at any moment at least one is whole, and when one is found damaged the other holds all that
// was ever committed, but for the commit that was cut off.
//
// A commit goes into a file's log, which does not wait for the disk. Now and then the log is folded into the file, and
// that does: a thread does it for one file, while the other one takes the commits.
#include "engine/settings.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings_file.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <tuple>
#include <utility>
#include <vector>

namespace engine::settings {

namespace fs = std::filesystem;

namespace {

int saturated(std::int64_t number) { return static_cast<int>(std::clamp<std::int64_t>(number, INT_MIN, INT_MAX)); }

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
    bool isRefused() const { return refusing_; }

    void open(const fs::path& folder) {
        std::vector<Contents> found;
        for (const char* name : {"settings.db", "settings-second.db"}) {
            files_.push_back(std::make_unique<File>(folder / name));
            found.push_back(files_.back()->read());
        }
        // One that was missing has just been made: it is whole, and holds nothing.
        auto holdsAll = [](const Contents& one) { return one.whole && one.mark.commit > 0; };
        auto worth = [&](const Contents& one) { return std::tuple(holdsAll(one), one.mark.commit, one.values.size()); };
        auto worse = [&](const Contents& a, const Contents& b) { return worth(a) < worth(b); };
        const Contents& best = *std::max_element(found.begin(), found.end(), worse);
        values = best.values;
        // The phone may have reported before it was known where the player's things are.
        const std::vector<Arrival> early = std::exchange(arrivals_, best.arrivals);
        lastArrival_ = arrivals_.empty() ? 0 : arrivals_.back().id;
        taken_ = 0;  // the numbers start anew
        for (const Arrival& arrival : early) arrivals_.push_back({++lastArrival_, arrival.key, arrival.amount, false});
        if (!holdsAll(best))  // whatever can still be read in either
            for (const Contents& other : found) values.insert(other.values.begin(), other.values.end());
        mark_ = {best.mark.commit, sum()};

        const char* used = holdsAll(best) ? "the second copy is used" : "what could still be read is used";
        for (std::size_t i = 0; i < files_.size(); ++i) {
            File& file = *files_[i];
            file.complete = found[i].whole && found[i].mark == mark_ && !file.barred();
            if (file.barred())
                log::complain(file.name() + " cannot be written and is left alone: " + file.trouble());
            else if (file.damaged())
                log::complain(file.name() + " is damaged and was set aside; " + used);
            else if (found[i].mark.commit == 0 && mark_.commit > 0)
                log::complain(file.name() + " is missing or empty; " + used);
            // What was read in the best one stays there until the other one has it.
            const bool needed = &found[i] == &best && !files_[1 - i]->barred();
            if (file.damaged() && !needed) file.setAside();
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
            if (file->complete || file->barred() || (file->damaged() && !safe)) continue;
            if (safe && file->stepsToWait-- > 0) continue;
            if (file->damaged()) file->setAside();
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

    bool arrive(std::string_view key, int amount, Refused ifRefused) {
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
        if (safe || ifRefused == Refused::Stays) arrivals_.push_back(std::move(arrival));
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

void (*goesAlong)() = nullptr;

struct Declared {
    decltype(Keys::Key::absent) absent;
    bool twice = false;  // two features would share it
};

// Filled before main(), only read afterwards.
auto& declared() {
    static auto& keys = *new std::map<std::string, Declared, std::less<>>;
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

const Declared* declaration(std::string_view key) {
    auto found = declared().find(key);
    if (found == declared().end()) found = declared().find(family(key));
    return found == declared().end() ? nullptr : &found->second;
}

template <class T>
T absentValue(std::string_view key) {
    const Declared* known = declaration(key);
    const T* absent = known ? std::get_if<T>(&known->absent) : nullptr;
    return absent ? *absent : T{};
}

#ifdef NDEBUG
void check(std::string_view, const Value* = nullptr) {}
#else
void check(std::string_view key, const Value* value = nullptr) {
    const Declared* known = declaration(key);
    if (!known)
        log::complain("settings: " + std::string(key) + " is in no list of stored keys");
    else if (known->twice)
        log::complain("settings: " + std::string(key) + " is listed twice: two features would share it");
    else if (value && value->index() != known->absent.index())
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
    for (const Key& key : keys) {
        const auto [known, isNew] = declared().emplace(key.name, Declared{key.absent});
        known->second.twice = !isNew;
    }
}

bool isListed(std::string_view key) { return declaration(key); }

void open() {
    std::lock_guard lock(door);
    if (store.isOpen()) return;
    const fs::path folder = files::dataFolder();
    if (folder.empty()) return log::complain("settings: no data folder is set; nothing will be kept");
    store.open(folder);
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

void withEachCommit(void (*add)()) { goesAlong = add; }

bool commit() {
    if (goesAlong && !store.changed.empty()) goesAlong();
    std::lock_guard lock(door);
    return store.commit();
}

bool isKept() { return !store.isRefused(); }

bool addFromOutside(std::string_view key, int amount, Refused refused) {
    std::lock_guard lock(door);
    const fs::path folder = files::dataFolder();
    if (store.isOpen() || folder.empty()) return store.arrive(key, amount, refused);
    // The phone may report before the game has started.
    Store passing;
    passing.open(folder);
    bool added = passing.arrive(key, amount, refused);
    passing.close();
    return added;
}

void takeOverFromOutside() {
    std::lock_guard lock(door);
    store.takeOver();
}

}  // namespace engine::settings
