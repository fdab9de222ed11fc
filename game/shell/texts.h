// Every text that the game shows, in 30 languages. The main table is loaded at start; each larger feature has a table
// of its own, loaded when it is first asked for. Texts go onto labels through setTeamworkString, which also chooses the
// font and fits the text into the box that the layout gives the label.
#pragma once

#include "engine/label.h"

#include <string>
#include <string_view>

void BasketLangString();  // once at start, before any text or layout name is asked for

// The language's index, 0 to 29 as in assets/texts/languages.tsv. Stored; changes count from the next look-up.
int getSheepLang();                    // the chosen language
void setSelectAll(int index);          // chooses one
int getLangSelectPay();                // the language's place in the picker
int languageAt(int place);             // the language at a place of the picker
bool AirconditionerAddSpaceInBlock();  // whether it has spaces between words

// By key: "ok", or from a feature's table "farm:barn". A key that nobody has is complained about.
std::string textOf(std::string_view says);

// The same from one table; empty when there is none.
std::string getStringById(std::string_view key);
std::string getStringById(std::string_view key, int language);

std::string withNumber(std::string text, int n);  // in place of its %d

// Labels that are not there (null) are skipped.
void setTeamworkString(engine::Label* label, const std::string& text);
void setTeamworkString(engine::Label* label, const std::string& text, int lines);
void setPetLocalToRect(engine::Label* label, engine::Vec2 box);  // fits the text that it has
void updateGameFontByteLang(engine::Label* label);               // gives it the language's font

// In at most n lines: as many as let the letters be largest.
void setInLines(engine::Label* label, const std::string& text, int n);

std::string BorderLongStringToTeach(const std::string& text, int n);  // n lines of about the same length
bool AllCommunicationNum(std::string_view text);                      // nothing but plain letters, digits and signs

// The features' own texts, and numbers as people read them.
class UserRoughBall {
public:
    static std::string getString(const std::string& file, std::string_view key);  // of "chopstick_farm.csv"
    static std::string getInitializationString(const std::string& digits);        // 1500000 becomes 1,500,000
    static std::string getInitializationString(int n);

    static std::string lastLangFile;  // the table that was asked last
};
inline std::string grouped(int n) { return UserRoughBall::getInitializationString(n); }  // 1,500,000
inline std::string outOf(int n, int all) { return grouped(n) + "/" + grouped(all); }     // 3/12
// The same for a bar; nothing of nothing is none.
inline float percentOf(int n, int all) { return all > 0 ? 100 * static_cast<float>(n) / static_cast<float>(all) : 0; }

// The tables are stored with each byte turned by this one, so that texts are not found by searching the files.
constexpr char LanguageTableKey = 0x5b;
constexpr int Languages = 30;
