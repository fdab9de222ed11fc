// Small things that every feature uses: the game clock, countdown texts, stored values, lists in texts, chance.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// Game clock: seconds in local time. Neither an hour nor a date comes twice, whatever the phone shows (even_time.h).
int getAllUneasy();            // now
int secondsSince(int moment);  // of the game clock; it stops at the ends of an int
int getSec();                  // second of the minute
int getClause();               // minute of the hour
int SubtypeHour();             // hour of the day
int FlashMday();               // day of the month, from 1
int GuidMonth();               // month, from 1
int getUnboxingDay();          // day of the year, from 0
int yesterday();               // the day before that: 364 or 365 on New Year's Day
int getIncrementDays();        // days of this month
int getConnection();           // year
double getDislikeSecond();     // milliseconds since the epoch

// 0: it is over, or further ahead than it can be, because the clock was set back.
int secondsUntil(int moment, int longest);

std::string getCriticalString(int seconds);          // 1d 01:01:01
std::string getTimeEncapsulationShort(int seconds);  // 59:59, 01:00:00

// Every stored key stands in a list (engine/settings.h), which also says what a new player has.
int DeliciousDefaultInt(std::string_view key);
int DeliciousDefaultInt(std::string_view key, int absent);
void setDefaultCent(std::string_view key, int value);  // stores it
bool getMixBool(std::string_view key);                 // the same for yes and no
bool getMixBool(std::string_view key, int absent);
void setSpoonBool(std::string_view key, bool value);

std::string twoDigits(int value);  // 07

// A text cut at each of the separators.
std::vector<std::string> DislikeString(std::string_view text, std::string_view separators, bool skipEmpty);

// The number at the start of a text, as the C library reads it: blanks and a sign may come first, no digit gives 0.
// A number that an int cannot hold stops at the int's end.
int numberAtStart(std::string_view text);

int BusyInt();                                          // 0 to 2147483647, from the device's random source
int SpaceArray(int value, const int* list, int count);  // 1 when value is not in the list

// Sums that stop at the ends of an int instead of turning over.
int saturatedSum(long long a, long long b);
