// Random texts for all readers of level files. fuzz.sh runs it for as long as you like with libFuzzer; the ordinary
// tests run the kept texts and small changes of them.
#include "engine/log.h"
#include "game/levels/level_draft.h"
#include "tests/levels/whole_level.h"

#include <cstdint>
#include <cstdio>
#include <cstdlib>

// The first letter chooses the source ("0" to "6"), the rest is the level's readable text.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    auto source = static_cast<LevelSource>((data[0] + 1) % LevelSources);
    LevelXmlSyntax::content = {};
    LevelXmlSyntax::cx = 7;
    engine::log::forgetComplaints();
    bool read = readLevelText(source, 12, {reinterpret_cast<const char*>(data) + 1, size - 1}, "fuzz");

    bool keepsOld = !read && (source == LevelSource::Json || source == LevelSource::Xml);
    std::string fault;
    if (!read && engine::log::complaints().empty())
        fault = "a failure that nobody hears of";
    else if (!keepsOld)
        fault = faultOfLevel(source);
    else if (LevelXmlSyntax::cx != 7 || LevelXmlSyntax::cy || !LevelXmlSyntax::bubbleCoinfigDatas.empty() ||
             !LevelXmlSyntax::starScores.empty() || !LevelXmlSyntax::boosterFills.empty())
        fault = "half a level";
    if (fault.empty()) return 0;
    std::fprintf(stderr, "%s\n", fault.c_str());
    std::abort();
}
