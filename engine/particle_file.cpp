/*
 * Turns the XML text of a particle effect into a ParticleFile and keeps the result by name.
 * loadParticleFile() reads the text and gives it to a Reader, which takes the flags and pictures
 * from the root and then looks up each attribute of the root's direct children in two tables.
 * These tables point at the field to fill, and the two parse() functions do the filling. A setting
 * that is unknown or malformed costs a complaint and leaves its default; only unreadable XML or a
 * wrong root gives null.
 */
#include "engine/particle_file.h"

#include "engine/files.h"
#include "engine/log.h"
#include "engine/pictures.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <map>
#include <sstream>

namespace engine {
namespace {

// A new range needs a field in ParticleFile and a line here; readSetting() finds it by element and
// attribute together, so "size" can mean one field under <start> and another under <end>.
const struct {
    const char* element;
    const char* attribute;
    Range ParticleFile::*range;
} kRanges[] = {{"emit", "seconds", &ParticleFile::seconds},
               {"emit", "rate", &ParticleFile::rate},
               {"emit", "burst", &ParticleFile::burst},
               {"emit", "most", &ParticleFile::most},
               {"emit", "x", &ParticleFile::x},
               {"emit", "y", &ParticleFile::y},
               {"move", "life", &ParticleFile::life},
               {"move", "angle", &ParticleFile::angle},
               {"move", "speed", &ParticleFile::speed},
               {"move", "wind", &ParticleFile::wind},
               {"move", "gravity", &ParticleFile::gravity},
               {"move", "radial", &ParticleFile::radial},
               {"move", "sideways", &ParticleFile::sideways},
               {"move", "drag", &ParticleFile::drag},
               {"move", "spin", &ParticleFile::spin},
               {"start", "turned", &ParticleFile::turned},
               {"start", "size", &ParticleFile::startSize},
               {"end", "size", &ParticleFile::endSize},
               {"start", "opacity", &ParticleFile::startOpacity},
               {"end", "opacity", &ParticleFile::endOpacity}};

const struct {
    const char* element;
    std::vector<Color> ParticleFile::*colors;
} kColors[] = {{"start", &ParticleFile::startColors}, {"end", &ParticleFile::endColors}};

// "200~40" stops the first strtof at the '~' with middle 200, and the second at the end with
// spread 40. "200" alone keeps spread 0, while "200~" and "200px" fail. `out` is touched only on
// success, so a bad value leaves the default standing.
bool parse(const std::string& text, Range& out) {
    char* end = nullptr;
    Range read;
    read.middle = std::strtof(text.c_str(), &end);
    if (end == text.c_str()) return false;
    if (*end == '~') {
        const char* spread = end + 1;
        read.spread = std::strtof(spread, &end);
        if (end == spread) return false;
    }
    if (*end || !std::isfinite(read.middle) || !std::isfinite(read.spread)) return false;
    out = read;
    return true;
}

// The words replace the default list rather than add to it, and one bad word rejects them all. An
// empty list is refused too: startColors must keep at least one entry, because each particle picks
// from it.
bool parse(const std::string& text, std::vector<Color>& out) {
    std::vector<Color> read;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        Color color;
        if (word.size() != 7 || !parseColor(word, color)) return false;  // opacity has an attribute of its own
        read.push_back(color);
    }
    if (read.empty()) return false;
    out = std::move(read);
    return true;
}

// Good for one read() only, since that moves file_ out. It keeps a reference to the name, so the
// caller's string must outlive it.
class Reader {
public:
    explicit Reader(const std::string& name) : name_(name) {}

    std::shared_ptr<const ParticleFile> read(const std::string& text) {
        tinyxml2::XMLDocument document;
        if (document.Parse(text.c_str(), text.size()) != tinyxml2::XML_SUCCESS) {
            complain(document.ErrorLineNum(), "not readable XML");
            return nullptr;
        }
        const auto* root = document.RootElement();
        if (!root || std::string_view(root->Name()) != "particles") {
            complain(1, "expected <particles>");
            return nullptr;
        }
        readRoot(*root);
        for (const auto* e = root->FirstChildElement(); e; e = e->NextSiblingElement())
            for (const auto* a = e->FirstAttribute(); a; a = a->Next())
                if (!readSetting(e->Name(), a->Name(), a->Value()))
                    complain(a->GetLineNum(), std::string("<") + e->Name() + "> has no " + a->Name() + "=\"" +
                                                  a->Value() + "\"; expected a number, \"200~40\" or colours");
        return std::make_shared<ParticleFile>(std::move(file_));
    }

private:
    void readRoot(const tinyxml2::XMLElement& root) {
        // An attribute that is absent leaves the default of its flag, which is false for glow and
        // true for stays.
        for (auto [name, flag] : {std::pair{"glow", &file_.glow}, std::pair{"stays", &file_.stays}}) {
            const char* given = root.Attribute(name);
            std::string_view word = given ? given : "";
            if (given && word != "yes" && word != "no")
                complain(root.GetLineNum(), std::string("expected ") + name + "=\"yes\" or \"no\"");
            if (given) *flag = word == "yes";
        }
        std::istringstream names(root.Attribute("picture") ? root.Attribute("picture") : "");
        for (std::string picture; names >> picture;) {
            const Picture* found = pictures::find(picture);
            // A picture that cannot be found still takes its place in the list, so the others are
            // chosen as often as the file intends.
            file_.pictures.push_back(found ? found : &pictures::missing(picture));
        }
        // Particles choose by an index below the size of this list, so it must not be empty.
        if (file_.pictures.empty()) {
            complain(root.GetLineNum(), "expected a picture=\"...\"");
            file_.pictures.push_back(&pictures::missing(name_));
        }
    }

    bool readSetting(std::string_view element, std::string_view attribute, const char* value) {
        for (const auto& known : kRanges)
            if (element == known.element && attribute == known.attribute) return parse(value, file_.*known.range);
        for (const auto& known : kColors)
            if (element == known.element && attribute == "color") return parse(value, file_.*known.colors);
        return false;
    }

    void complain(int line, const std::string& what) const {
        log::complain(name_ + ":" + std::to_string(line) + ": " + what);
    }

    const std::string& name_;
    ParticleFile file_;
};

}  // namespace

std::shared_ptr<const ParticleFile> loadParticleFile(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const ParticleFile>, std::less<>> loaded;
    if (auto found = loaded.find(name); found != loaded.end()) return found->second;
    std::string key(name);
    auto text = files::read(name);
    if (!text) log::complain("particles " + key + " are missing");
    // Null is stored as well, so a missing or unreadable file is tried, and complained about, only
    // once.
    return loaded[key] = text ? Reader(key).read(*text) : nullptr;
}

}  // namespace engine
