// A program of its own, since it checks layouts with the engine's own parser: make_assets runs it.
//
// Layouts, skeletons, particles and shaders: each source names, in its first element, the file that the game asks for.
#include "tools/layout_source.h"
#include "tools/maker.h"

#include <cstdio>
#include <map>
#include <sstream>

namespace fs = std::filesystem;

namespace {

using Made = std::map<std::string, std::pair<fs::path, std::string>>;  // the game's name: source and content

// Notes one file to be written. The first source of a name keeps it; a second one only brings a
// complaint that names the first.
void add(Made& made, const std::string& name, const fs::path& source, const std::string& content,
         std::vector<std::string>& complaints) {
    // The name is joined to the output folder later. An absolute path would replace that folder
    // and ".." could climb out of it. Any two dots in a row are refused, even inside a name such
    // as "a..b".
    if (name.find("..") != name.npos || name[0] == '/') {
        complaints.push_back(source.string() + ": \"" + name + "\" leads out of the content folder");
        return;
    }
    auto [known, fresh] = made.emplace(name, std::make_pair(source, content));
    if (!fresh)
        complaints.push_back(source.string() + ": " + name + " is already made by " + known->second.first.string());
}

// Particles are loaded as they are written.
void addParticles(const fs::path& source, Made& made, std::vector<std::string>& complaints) {
    // Parsed only to find the names; what is kept is the text as it was read.
    tinyxml2::XMLDocument document;
    std::string content = readFile(source);
    if (document.Parse(content.data(), content.size()) != tinyxml2::XML_SUCCESS || !document.RootElement() ||
        !document.RootElement()->Attribute("file")) {
        complaints.push_back(source.string() + ":" + std::to_string(document.ErrorLineNum()) +
                             ": one element with file=\"the name that the game asks for\" expected");
        return;
    }
    std::istringstream names(document.RootElement()->Attribute("file"));
    // Each name gets the same content, so file="a b" makes two files.
    for (std::string name; names >> name;) add(made, name, source, content, complaints);
}

// The first line of a shader says "// file: name name".
void addShader(const fs::path& source, Made& made, std::vector<std::string>& complaints) {
    std::string content = readFile(source);
    std::istringstream first(content.substr(0, content.find('\n')));
    std::string slashes, word;
    // If the line has fewer than two words, the missing ones stay empty and end in the same
    // complaint.
    if (first >> slashes >> word; slashes != "//" || word != "file:")
        complaints.push_back(source.string() + ":1: \"// file: the name that the game asks for\" expected");
    for (std::string name; first >> name;) add(made, name, source, content, complaints);
}

}  // namespace

int main(int count, char** words) {
    if (count != 3) fail("usage: make_layouts ASSETS OUT");
    const Folders folders{words[1], words[2]};
    std::vector<fs::path> inputs;
    // The frames and styles lie below "layouts" and so are inputs as well.
    for (const char* kind : {"layouts", "skeletons", "particles", "shaders"})
        for (const fs::path& file : filesBelow(folders.assets / kind, {".xml", ".frag"})) inputs.push_back(file);

    whenChanged(folders, "layouts", inputs, [&] {
        Made made;
        std::vector<std::string> complaints;
        LayoutSource source;
        fs::path frames = folders.assets / "layouts" / "frames";
        // Has to come before the first expand, which would otherwise copy the name of a frame as a
        // plain element.
        source.readFrames(frames);
        for (const fs::path& file : inputs) {
            // The first folder below the assets decides: shaders/glow.frag gives "shaders".
            std::string kind = file.lexically_relative(folders.assets).begin()->string();
            if (kind == "particles")
                addParticles(file, made, complaints);
            else if (kind == "shaders")
                addShader(file, made, complaints);
            else if (file.parent_path() != frames) {
                // Layouts and skeletons both come here. The files in the frames folder are passed
                // over, since they are only parts for others.
                LayoutSource::Output out = source.expand(file);
                for (const std::string& name : out.files) add(made, name, file, out.content, complaints);
            }
        }
        // Added after the loop, when the source has collected what it found in the frames and in
        // every expanded file.
        complaints.insert(complaints.end(), source.complaints().begin(), source.complaints().end());
        // Every mistake is printed before the run fails, so they can be mended in one go. The
        // writing comes after this check, so no file is written from a set with mistakes.
        for (const std::string& complaint : complaints) std::fprintf(stderr, "%s\n", complaint.c_str());
        if (!complaints.empty()) fail(std::to_string(complaints.size()) + " mistakes in layouts");

        std::vector<fs::path> written;
        for (const auto& [name, one] : made) {
            written.push_back(folders.out / name);
            writeFile(written.back(), one.second);
        }
        return written;
    });
}
