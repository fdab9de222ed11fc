// The asset builder: make_assets ASSETS OUT [KIND...]. Without a kind it makes all of them; only what changed is made.
#include "tools/maker.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>

namespace {

// make_layouts lies beside this program.
void makeLayouts(const Folders& folders) {
    const std::filesystem::path maker =
        std::filesystem::read_symlink("/proc/self/exe").replace_filename("make_layouts");
    const pid_t child = ::fork();
    if (child == 0) {
        ::execl(maker.c_str(), maker.c_str(), folders.assets.c_str(), folders.out.c_str(), nullptr);
        fail(maker.string() + " cannot be started");
    }
    int status = 0;
    if (child < 0 || ::waitpid(child, &status, 0) < 0) fail("layouts cannot be made");
    if (status != 0) std::_Exit(1);  // it has said why
}

}  // namespace

int main(int count, char** words) {
    if (count < 3) fail("usage: make_assets ASSETS OUT [KIND...]");
    Folders folders{std::filesystem::absolute(words[1]).lexically_normal(),
                    std::filesystem::absolute(words[2]).lexically_normal()};
    const struct {
        const char* kind;
        void (*make)(const Folders&);
    } makers[] = {{"texts", makeTexts},       {"fonts", makeFonts},     {"sounds", makeSounds},
                  {"pictures", makePictures}, {"layouts", makeLayouts}, {"levels", makeLevels}};
    for (const auto& maker : makers) {
        bool wanted = count == 3;
        for (int i = 3; i < count; ++i) wanted = wanted || std::strcmp(words[i], maker.kind) == 0;
        if (wanted) maker.make(folders);
    }
}
