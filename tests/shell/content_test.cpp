// Everything that the build made can be loaded, and nothing in it names what is not there.
#include "engine/audio.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/layout_file.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/pictures.h"
#include "engine/screen.h"
#include "engine/shader.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "game/shell/texts.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// The names under which the game finds the files that one maker made.
std::vector<std::string> madeBy(const std::string& maker) {
    // The stamps folder lies beside the content folder: replace_filename swaps the last part of
    // the path, so /build/content becomes /build/stamps.
    std::ifstream stamp(fs::path(CONTENT_FOLDER).replace_filename("stamps") / maker);
    std::vector<std::string> names;
    std::string line;
    // The first getline stands where a loop sets itself up, so the first line of the stamp is read
    // and dropped. A stamp that cannot be opened gives an empty list, and the tests for loading
    // and for sounds refuse one.
    for (std::getline(stamp, line); std::getline(stamp, line);) names.push_back(line);
    return names;
}

void expectPictures(const std::vector<std::string>& names) {  // those that show only after a while
    for (const std::string& name : names) EXPECT_TRUE(engine::pictures::find(name)) << name;
}

}  // namespace

TEST(Content, LoadsWithoutAComplaint) {
    engine::files::setRoot(CONTENT_FOLDER);
    BasketLangString();  // so that each layout says its texts
    engine::stage::replace(std::make_unique<engine::Scene>());
    std::vector<std::string> names = madeBy("layouts");
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        // The start of the file tells its kind, not the ending of its name. A file that cannot be
        // read gives an empty start and falls through to the particles, where create has to return
        // something.
        std::string start = engine::files::read(name).value_or("").substr(0, 200);
        std::unique_ptr<engine::Node> made;
        if (start.find("<layout") != start.npos) {
            made = engine::loadLayout(name);
            ASSERT_TRUE(made);
            expectPictures(engine::layoutFile(name)->moves.pictures);
        } else if (start.find("<skeleton") != start.npos) {
            made = engine::Skeleton::create(name);
            ASSERT_TRUE(made);
            for (const auto& clip : engine::layoutFile(name)->clips) expectPictures(clip.moves.pictures);
            for (const auto& skin : engine::layoutFile(name)->skins)
                for (const auto& [part, picture] : skin.pictures) expectPictures({picture});
        } else if (start.find("// file:") != 0) {
            made = engine::Particles::create(name);
            ASSERT_TRUE(made);
        }
    }
    // Compared with an empty list instead of counted, so that a failure prints the complaints
    // themselves.
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}

// Names in the code with one of these endings, and those of sounds and texts. A name without a folder is the end of one
// that the code puts together, and so is what follows a "%d".
TEST(Content, HasAllThatTheCodeNames) {
    engine::files::setRoot(CONTENT_FOLDER);
    BasketLangString();
    // Names stand between line breaks: a search for "\nui/coin.png\n" finds only the whole name,
    // and one for "coin.png\n" also finds the end of a longer one.
    std::string all;
    for (const char* maker : {"layouts", "sounds"})
        for (const std::string& name : madeBy(maker)) all += "\n" + name + "\n";
    std::ifstream pictures(fs::path(CONTENT_FOLDER) / "pictures.txt");
    // The stream holds its own copy of the line, so the variable can take the single words in
    // turn: first the kind, then the name.
    for (std::string line; std::getline(pictures, line);)
        if (std::istringstream words(line); words >> line && line == "picture" && words >> line)
            all += "\n" + line + "\n";

    // Group 1 takes file names by their ending and the ob_ names, group 2 what else is handed to
    // playSoundHit, group 3 the key of a text. Which group matched decides below how the name is
    // looked up.
    const std::regex name(
        R"re("([^"]+\.(?:png|csb|skel|plist|frag)|ob_[a-z_]+)"|playSoundHit\("([^"]+)"|(?:textOf\(|\.says = )"([^"]+)"[),])re");
    for (const auto& file : fs::recursive_directory_iterator(SOURCE_FOLDER "/game")) {
        std::ifstream in(file.path());
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            ++number;
            // Skips a line whose first character after the spaces begins a comment. An empty line
            // goes too, since both searches then give npos. A comment behind code is still
            // searched.
            if (line.find_first_not_of(' ') == line.find("//")) continue;
            for (std::sregex_iterator at(line.begin(), line.end(), name), end; at != end; ++at) {
                if ((*at)[3].matched) {
                    EXPECT_FALSE(textOf(at->str(3)).empty()) << file.path().string() << ":" << number;
                    continue;
                }
                std::string wanted = (*at)[1].matched ? (*at)[1] : (*at)[2];
                // Without a dot it is a sound: ob_cri_hit becomes flour/ob_cri_hit.ogg.
                if (wanted.find('.') == wanted.npos) wanted = "flour/" + wanted + ".ogg";
                const std::size_t putIn = wanted.rfind('%');
                // Only what follows the last placeholder is known here, so "a%d_b%d_ui.png" leaves
                // "_ui.png". Two characters are cut for the placeholder itself.
                if (putIn != wanted.npos) wanted.erase(0, putIn + 2);
                // The search begins at the second character, so "/face.png", left over from
                // "%d/face.png", still counts as an end and not as a whole name.
                const bool whole = wanted.find('/', 1) != wanted.npos;
                EXPECT_NE(all.find((whole ? "\n" : "") + wanted + "\n"), all.npos)
                    << file.path().string() << ":" << number << ": assets/ makes no " << wanted;
            }
        }
    }
}

TEST(Content, ShadersAreTaken) {
    ::setenv("SDL_VIDEODRIVER", "offscreen", 1);
    engine::files::setRoot(CONTENT_FOLDER);
    ASSERT_TRUE(engine::screen::open("", 72, 128));
    // Zeros will do, since nothing is drawn: only whether the program can be taken into use
    // matters.
    const float projection[16] = {};
    int shaders = 0;
    for (const std::string& name : madeBy("layouts")) {
        if (!engine::files::read(name).value_or("").starts_with("// file:")) continue;
        ++shaders;
        // The cast to a reference throws if the shader is of another class, which fails the test
        // as well. The complaint is fetched only when the expectation fails.
        EXPECT_TRUE(dynamic_cast<engine::Program&>(*engine::loadShader(name)).use(projection))
            << engine::log::complaints().back();
    }
    // Without this the test would pass with a stamp that names no shaders.
    EXPECT_GT(shaders, 0);
    engine::screen::close();
}

TEST(Content, SoundsCanBeHeard) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    engine::files::setRoot(CONTENT_FOLDER);
    engine::audio::open();
    std::vector<std::string> names = madeBy("sounds");
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names) {
        EXPECT_NE(engine::audio::play(name), -1) << name;
        engine::audio::stopAll();
    }
    engine::audio::close();
    EXPECT_EQ(engine::log::complaints(), std::vector<std::string>{});
}
