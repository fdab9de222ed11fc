// The name table: screens ask for their layout files, and for the nodes inside them, by number. assets/names.tsv is its
// readable source.
#pragma once

#include <string>
#include <string_view>

constexpr int kLayoutNames = 7500;
constexpr int kLayoutNameBytes = 64;             // with the closing zero
constexpr unsigned char kLayoutNamesKey = 0x5b;  // taken from every byte of the built file
constexpr const char* kLayoutNamesFile = "prime/names.dat";

// An empty name for a free or unknown number. The table is read at the first call.
std::string MagicalMulticastStringById(int id);

// A path of numbers as a path of names: "#29/#30/#31/Text" is "panel/board/title/Text". "#694+12" is the name of 694
// with "12" behind it.
std::string layoutPath(std::string_view numbers);
