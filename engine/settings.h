// Everything that a player has: values by key, read from memory, committed to disk once at the end of each step that
// changed something. All that one tap changes is saved together or not at all.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine::settings {

// What a feature stores, with the value that a new player has. One list, beside the code that uses it:
//
//     const engine::settings::Keys stored{{"goldCount", 5000}, {"hasRun", false}, {"item_bought#", 0}};
//
// # stands for any number. A debug build complains about a key that is in no list or in two, and about a value of
// another type.
class Keys {
public:
    struct Key {
        std::string_view name;
        std::variant<int, double, std::string_view> absent;
    };
    Keys(std::initializer_list<Key> keys);
};
bool isListed(std::string_view key);

// Opens the store in the data folder. A damaged file is set aside and the last good copy is used.
void open();
void close();  // commits, then forgets

bool has(std::string_view key);  // tells "absent" from a stored 0
// Without `absent`, a value that is not stored is as its list says.
int getInt(std::string_view key);
int getInt(std::string_view key, int absent);
bool getBool(std::string_view key);
bool getBool(std::string_view key, bool absent);
double getDouble(std::string_view key);
double getDouble(std::string_view key, double absent);
std::string getString(std::string_view key);
std::string getString(std::string_view key, std::string_view absent);

// A value that is stored already changes nothing and costs no commit.
void setInt(std::string_view key, int value);
void setBool(std::string_view key, bool value);
void setDouble(std::string_view key, double value);
void setString(std::string_view key, std::string_view value);
void remove(std::string_view key);
std::vector<std::string> keys();  // of all that is stored

// Called by stage::step(); also before the app goes to the background. False when the disk refused; the changes stay
// in memory and go with the next commit.
bool commit();
bool isKept();  // whether the last commit came to disk

// Called first by each commit that has something to save: what `add` sets goes along with it.
void withEachCommit(void (*add)());

// For the phone's own threads: adds to a whole number, on disk before the call returns. The game sees the sum from its
// next step on. Counted exactly once, whatever is killed when. False when the disk refused: then it stays in memory and
// goes with the next commit, like all else; or it is forgotten, because whoever hears of the refusal reports it again.
enum class Refused { Stays, Forgotten };
bool addFromOutside(std::string_view key, int amount, Refused refused = Refused::Stays);
void takeOverFromOutside();  // called by stage::step()

}  // namespace engine::settings
