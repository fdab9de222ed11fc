/*
 * Expands a layout by walking its source tree and writing plain elements into a new document.
 * Frames and styles are read first and kept as pointers into their parsed documents; expand then
 * sends each element through one function that leaves it out, copies it, or hands it on to a slot,
 * a repeat or a frame, which come back to the same function for their children. Values in braces
 * are filled in on the way. Mistakes are collected instead of stopping the work, and a chain of
 * the frames in use lets each complaint name the places that led to it. The finished elements are
 * checked by the engine's parser at the end, with complaints traced back to the source.
 */
#include "tools/layout_source.h"

#include "engine/layout_file.h"
#include "tools/maker.h"
#include "tools/sums.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <iterator>
#include <sstream>
#include <utility>

using tinyxml2::XMLElement;
namespace fs = std::filesystem;

namespace {

constexpr int kDeepest = 20;  // frames inside frames

}  // namespace

// What is wrong in a frame may have come from who uses it.
std::string LayoutSource::users() const {
    // Goes from the innermost frame outwards, which gives "; used in b.xml:7; used in c.xml:12"
    // when c uses b and b uses the frame at fault.
    std::string all;
    for (const Inside* at = within_; at; at = at->outer)
        all += "; used in " + *at->file + ":" + std::to_string(at->user->GetLineNum());
    return all;
}

void LayoutSource::complain(const std::string& file, int line, const std::string& what) {
    complaints_.push_back(file + ":" + std::to_string(line) + ": " + what + users());
}

tinyxml2::XMLDocument* LayoutSource::open(const fs::path& file) {
    auto document = std::make_unique<tinyxml2::XMLDocument>();
    std::string text = readFile(file);
    if (document->Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS || !document->RootElement()) {
        complain(file.string(), document->ErrorLineNum(),
                 document->Error() ? document->ErrorStr() : "an element expected");
        return nullptr;
    }
    // Kept as long as this object, because frames_ and styles_ point to elements inside. The
    // documents are held by pointer, so they stay in place when the vector grows.
    documents_.push_back(std::move(document));
    return documents_.back().get();
}

void LayoutSource::readFrames(const fs::path& folder) {
    for (const fs::path& file : filesBelow(folder, {".xml"})) {
        auto* document = open(file);
        if (!document) continue;
        const XMLElement* root = document->RootElement();
        if (file.stem() == "styles") {
            // The attributes of the root are values that every frame and layout can use.
            for (const auto* a = root->FirstAttribute(); a; a = a->Next()) shared_[a->Name()] = a->Value();
            for (const XMLElement* e = root->FirstChildElement(); e; e = e->NextSiblingElement()) {
                const char* name = e->Attribute("name");
                if (std::strcmp(e->Name(), "style") != 0 || !name)
                    complain(file.string(), e->GetLineNum(), "<style name=\"...\"> expected");
                else
                    styles_[name] = e;
            }
            continue;
        }
        if (std::strcmp(root->Name(), "frame") != 0) complain(file.string(), root->GetLineNum(), "<frame> expected");
        // Stored even after the complaint, so that elements with this name are still expanded as a
        // frame.
        frames_[file.stem().string()] = {file.string(), root};
    }
}

// Replaces each pair of braces, first by a value of that name, else by a sum. With x = 3, "a{x}b"
// becomes "a3b". What was put in is not searched for braces again, and an opening brace without a
// closing one stays in the text.
std::string LayoutSource::filled(const char* text, const Values& values, const std::string& file,
                                 const XMLElement& at) {
    std::string out;
    while (const char* brace = std::strchr(text, '{')) {
        const char* end = std::strchr(brace, '}');
        if (!end) break;
        out.append(text, brace);
        std::string what(brace + 1, end);
        text = end + 1;
        auto known = values.find(what);
        // With kind = gold and gold = 12, {$kind} gives 12. If the name held there is unknown, the
        // text is tried as a sum and then complained about.
        if (what[0] == '$')  // the value whose name another one holds
            if (auto holder = values.find(what.substr(1)); holder != values.end()) known = values.find(holder->second);
        if (known != values.end()) {
            out += known->second;
            continue;
        }
        // A sum without a finite result is reported below instead of being written into the
        // layout.
        if (auto sum = sumOf(what, values); sum && std::isfinite(*sum)) {
            out += shortNumber(*sum);
            continue;
        }
        // The faulty braces are dropped and the rest of the text is still read, so further
        // mistakes in it show up in the same run.
        std::string names;
        for (const auto& [name, value] : values) names += " " + name;
        complain(file, at.GetLineNum(), "{" + what + "} is neither a value nor a sum; known here:" + names);
    }
    return out + text;
}

void LayoutSource::children(const XMLElement& from, XMLElement& to, const Values& values, const std::string& file,
                            const Inside* inside) {
    for (const XMLElement* e = from.FirstChildElement(); e; e = e->NextSiblingElement())
        element(*e, to, values, file, inside);
}

void LayoutSource::element(const XMLElement& from, XMLElement& to, const Values& values, const std::string& file,
                           const Inside* inside) {
    // Decided before anything else, so an element that is left out brings no complaints about its
    // attributes or children. Without "when" it is kept.
    if (const char* when = from.Attribute("when")) {
        std::string value = filled(when, values, file, from);
        if (value.empty() || value == "no" || value == "0") return;
    }
    // These two names come before the frames, so a frame file called slot or repeat would not be
    // reached.
    if (std::strcmp(from.Name(), "slot") == 0) return fillSlot(from, to, inside);
    if (std::strcmp(from.Name(), "repeat") == 0) return repeat(from, to, values, file, inside);
    if (auto known = frames_.find(from.Name()); known != frames_.end())
        return frame(known->second, from, to, values, file, inside);

    XMLElement* made = to.InsertNewChildElement(from.Name());
    // The made element points to its place, which a deque leaves where it is when more are added;
    // a vector could move it. The users are noted now, as the chain has changed by the time the
    // parser complains.
    places_.push_back({file, from.GetLineNum(), users()});
    made->SetUserData(&places_.back());
    // The style goes first, so that the element's own attributes below overwrite it. Its braces
    // see only the shared values, not those of the frame or repeat around the element.
    if (const char* name = from.Attribute("style")) {
        std::string wanted = filled(name, values, file, from);
        auto style = styles_.find(wanted);
        if (style == styles_.end())
            complain(file, from.GetLineNum(), "there is no style \"" + wanted + "\" in frames/styles.xml");
        else
            for (const auto* a = style->second->FirstAttribute(); a; a = a->Next())
                if (std::strcmp(a->Name(), "name") != 0)
                    made->SetAttribute(a->Name(), filled(a->Value(), shared_, file, from).c_str());
    }
    // These three have done their work here and in the slots, and the game gets none of them.
    for (const auto* a = from.FirstAttribute(); a; a = a->Next()) {
        if (std::strcmp(a->Name(), "style") == 0 || std::strcmp(a->Name(), "when") == 0 ||
            std::strcmp(a->Name(), "slot") == 0)
            continue;
        made->SetAttribute(a->Name(), filled(a->Value(), values, file, from).c_str());
    }
    children(from, *made, values, file, inside);
}

void LayoutSource::frame(const Frame& frame, const XMLElement& user, XMLElement& to, const Values& values,
                         const std::string& file, const Inside* inside) {
    // A frame that uses itself, directly or through others, would otherwise never end. This
    // returns before the depth is raised, so the count stays right.
    if (depth_ >= kDeepest) return complain(file, user.GetLineNum(), "frames stand inside each other without end");
    ++depth_;
    // A frame starts from the shared values and its own defaults. It sees values of its user only
    // if they are passed as attributes.
    Values own = shared_;
    for (const auto* a = frame.root->FirstAttribute(); a; a = a->Next()) own[a->Name()] = a->Value();
    std::vector<const tinyxml2::XMLAttribute*> others;
    for (const auto* a = user.FirstAttribute(); a; a = a->Next()) {
        if (std::strcmp(a->Name(), "when") == 0 || std::strcmp(a->Name(), "slot") == 0) continue;
        // An attribute that the frame declares becomes a value, filled in with what is known where
        // the user stands. The others wait until the frame has written its elements.
        if (frame.root->Attribute(a->Name()))
            own[a->Name()] = filled(a->Value(), values, file, user);
        else
            others.push_back(a);
    }
    // Lives only during this call, as do the pointers to it. The chain is set before the defaults
    // are filled, so mistakes there name the user too. Defaults are filled in the order written:
    // with w="10" h="{w}" and a user who gives w="30", h becomes 30.
    Inside mine{&user, &values, &file, inside};
    const Inside* outer = std::exchange(within_, &mine);
    // Defaults may be sums of the other values.
    for (const auto* a = frame.root->FirstAttribute(); a; a = a->Next())
        if (!user.Attribute(a->Name())) own[a->Name()] = filled(a->Value(), own, frame.file, *frame.root);

    // The target may already have children, so the last one is remembered; what follows it
    // afterwards is the first element that this frame wrote.
    XMLElement* last = to.LastChildElement();
    children(*frame.root, to, own, frame.file, &mine);
    // Set back before the remaining attributes, because mistakes in those stand in the user's file
    // and not in the frame.
    within_ = outer;
    // What the frame does not ask for belongs to its first element: name, pos, tag, hidden.
    XMLElement* first = last ? last->NextSiblingElement() : to.FirstChildElement();
    // Set last, so they win over what the frame itself wrote on that element.
    for (const auto* a : others) {
        if (first)
            first->SetAttribute(a->Name(), filled(a->Value(), values, file, user).c_str());
        else
            complain(file, user.GetLineNum(), "nothing here takes \"" + std::string(a->Name()) + "\"");
    }
    --depth_;
}

// Puts in those children of the user whose "slot" is the name of this one; a slot without a name
// takes the children without "slot". Outside a frame, or without a match, nothing is written.
void LayoutSource::fillSlot(const XMLElement& slot, XMLElement& to, const Inside* inside) {
    if (!inside) return;
    const char* wanted = slot.Attribute("name");
    // The children stand in the user's file, so for them the chain, the values and the file are
    // those of the user. A slot among them therefore belongs to the next frame outwards.
    const Inside* frame = std::exchange(within_, inside->outer);
    for (const XMLElement* e = inside->user->FirstChildElement(); e; e = e->NextSiblingElement()) {
        const char* chosen = e->Attribute("slot");
        if (std::string(wanted ? wanted : "") == (chosen ? chosen : ""))
            element(*e, to, *inside->values, *inside->file, inside->outer);
    }
    within_ = frame;
}

void LayoutSource::repeat(const XMLElement& from, XMLElement& to, const Values& values, const std::string& file,
                          const Inside* inside) {
    auto number = [&](const char* name, int absent) {
        const char* text = from.Attribute(name);
        return text ? std::atoi(filled(text, values, file, from).c_str()) : absent;
    };
    std::istringstream each(from.Attribute("each") ? filled(from.Attribute("each"), values, file, from) : "");
    const std::vector<std::string> words{std::istream_iterator<std::string>(each), {}};
    // With each="a b c", times is 3 unless given, and if given it must agree. Without "columns"
    // the number is far above the 2000 rounds allowed, so every round is in row 0.
    int times = number("times", static_cast<int>(words.size())), columns = number("columns", 1000000);
    if (times < 1 || times > 2000 || columns < 1 || (!words.empty() && times != static_cast<int>(words.size())))
        return complain(
            file, from.GetLineNum(),
            "<repeat times=\"1 to 2000\" [columns=\"1 or more\"]> or <repeat each=\"some words\"> expected");
    for (int i = 0; i < times; ++i) {
        // A fresh copy for each round, so that "sum" from one word does not linger for a later
        // word that is no sum.
        Values own = values;
        if (!words.empty()) {
            const std::string& word = own["each"] = words[static_cast<std::size_t>(i)];
            if (const auto sum = sumOf(word, {})) own["sum"] = shortNumber(*sum);
        }
        // In the fifth round with three columns, n is 5, i is 4, column is 4 % 3 = 1 and row is 4
        // / 3 = 1.
        own["n"] = std::to_string(i + 1);
        own["i"] = std::to_string(i);
        own["column"] = std::to_string(i % columns);
        own["row"] = std::to_string(i / columns);
        children(from, to, own, file, inside);
    }
}

LayoutSource::Output LayoutSource::expand(const fs::path& file) {
    Output out;
    auto* source = open(file);
    if (!source) return out;
    const XMLElement& root = *source->RootElement();
    std::string place = file.string();

    // "goes", for the frames: where the closing begins.
    const char* closing = root.Attribute("close");
    // Set anew for each layout, before anything is filled in, so the value of the layout before
    // does not carry over.
    shared_["goes"] = std::to_string(closing ? std::atoi(closing) : engine::ScreenFrames{}.close.first);
    tinyxml2::XMLDocument document;
    XMLElement* made = document.NewElement(root.Name());
    document.InsertEndChild(made);
    places_.push_back({place, root.GetLineNum(), ""});
    made->SetUserData(&places_.back());
    for (const auto* a = root.FirstAttribute(); a; a = a->Next())
        if (std::strcmp(a->Name(), "file") != 0)
            made->SetAttribute(a->Name(), filled(a->Value(), shared_, place, root).c_str());
    // No frame surrounds the layout itself, so a slot at this level stays empty.
    children(root, *made, shared_, place, nullptr);

    std::istringstream names(root.Attribute("file") ? root.Attribute("file") : "");
    for (std::string name; names >> name;) out.files.push_back(name);
    if (out.files.empty()) complain(place, root.GetLineNum(), "file=\"the name that the game asks for\" expected");

    // The elements checked here are made ones without lines of their own, so the place noted for
    // each gives file, line and users. The chain is empty by now, and complain adds no users a
    // second time.
    engine::parseLayout(*made, [&](const XMLElement& e, const std::string& what) {
        const auto* at = static_cast<const Place*>(e.GetUserData());
        complain(at ? at->file : place, at ? at->line : 0, what + (at ? at->users : ""));
    });
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    out.content = printer.CStr();
    return out;
}
