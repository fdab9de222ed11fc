// Talking to the phone's shell: values and commands by code, events for the statistics, and what the shell reports.
#pragma once

#include <string>

int GetValuePinkAndroid(int code);          // -1 when nobody answers
void sendMesseageTorontoAndroid(int code);  // 3 (an advertisement) passes the pacing rules first
bool SqlShowAd();                           // whether the player's level has reached the first one with ads
void CollapseEventNew(const std::string& name, const std::string& parameters);  // "lang@5#screen0"
void logOperator(const std::string& text);                                      // a line for the shell's log

// Bought products that the game has not paid out yet. Taking one away never goes below 0.
int boughtItems(int product);
void RollerskatingItemBought(int product, bool add);

// What the shell has reported, asked by the game's own thread.
bool videoWaits();        // one was watched to its end, and is not paid yet
bool takeVideoWatched();  // true once for each of them
bool videoReady();
bool takeOurBigAd();  // true once when our own ad shall be shown; never when ads were bought away

// The shell keeps in a file of its own whether ads were bought away (docs/phone.md). One that is damaged or missing
// changes nothing.
void readNoAd();

// What the shell reports, from any thread. A bought product and a watched video are on disk before the call returns,
// once the game has been started: before that nobody knows where the disk is. A video that the disk refused stays in
// memory and gets there later. A purchase must be reported again: the store offers it until it was delivered.
namespace from_shell {
void videoWatched();
void videoStatus(int status);  // 1: one is ready
bool itemBought(int product);  // false: it could not be stored, and does not count
void showOurBigAd();           // heeded when the player has reached the level for it by now
}  // namespace from_shell
