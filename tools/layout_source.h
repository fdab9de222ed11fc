// Turns what people write in assets/layouts (shared frames, styles, values in braces, repeats) into the plain elements
// that the game reads.
#pragma once

#include "tools/sums.h"

#include <tinyxml2.h>

#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

class LayoutSource {
public:
    using Values = NamedValues;

    // Each file of the folder is a frame, an element of its own for all layouts; "styles.xml" holds the styles.
    void readFrames(const std::filesystem::path& folder);

    struct Output {
        std::vector<std::string> files;  // the names under which the game asks for it
        std::string content;
    };
    Output expand(const std::filesystem::path& file);

    // "file:line: what was expected", of all that was read and expanded so far.
    const std::vector<std::string>& complaints() const { return complaints_; }

private:
    struct Place {
        std::string file;
        int line;
        std::string users;
    };
    struct Frame {
        std::string file;
        const tinyxml2::XMLElement* root;
    };
    // Elements that a user of a frame wrote between its tags; they keep the values of where they stand.
    struct Inside {
        const tinyxml2::XMLElement* user = nullptr;
        const Values* values = nullptr;
        const std::string* file = nullptr;
        const Inside* outer = nullptr;
    };

    tinyxml2::XMLDocument* open(const std::filesystem::path& file);
    void children(const tinyxml2::XMLElement& from, tinyxml2::XMLElement& to, const Values& values,
                  const std::string& file, const Inside* inside);
    void element(const tinyxml2::XMLElement& from, tinyxml2::XMLElement& to, const Values& values,
                 const std::string& file, const Inside* inside);
    void frame(const Frame& frame, const tinyxml2::XMLElement& user, tinyxml2::XMLElement& to, const Values& values,
               const std::string& file, const Inside* inside);
    void repeat(const tinyxml2::XMLElement& from, tinyxml2::XMLElement& to, const Values& values,
                const std::string& file, const Inside* inside);
    void fillSlot(const tinyxml2::XMLElement& slot, tinyxml2::XMLElement& to, const Inside* inside);
    std::string filled(const char* text, const Values& values, const std::string& file, const tinyxml2::XMLElement& at);
    std::string users() const;
    void complain(const std::string& file, int line, const std::string& what);

    std::vector<std::unique_ptr<tinyxml2::XMLDocument>> documents_;
    std::map<std::string, Frame, std::less<>> frames_;
    std::map<std::string, const tinyxml2::XMLElement*, std::less<>> styles_;
    Values shared_;
    std::deque<Place> places_;  // where each written element comes from
    std::vector<std::string> complaints_;
    const Inside* within_ = nullptr;  // the frame whose elements are written
    int depth_ = 0;
};
