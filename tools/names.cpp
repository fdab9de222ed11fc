// The name table, from assets/names.tsv.
#include "game/shell/layout_names.h"
#include "tools/maker.h"

#include <cstdlib>
#include <map>
#include <sstream>

void makeNames(const Folders& folders) {
    std::filesystem::path source = folders.assets / "names.tsv";
    whenChanged(folders, "names", {source}, [&] {
        // One slot of fixed size for each number, and all bytes zero at first: a zero at the start
        // of a slot marks a number without a name. The place of a name follows from its number
        // alone. With the 64 bytes that the message about length implies, number 3 begins at byte
        // 192.
        std::string table(static_cast<std::size_t>(kLayoutNames) * kLayoutNameBytes, '\0');
        std::map<std::string, int> numbers;
        std::istringstream in(readFile(source));
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            std::string place = source.string() + ":" + std::to_string(++number) + ": ";
            if (line.empty() || line[0] == '#') continue;
            char* end = nullptr;
            long id = std::strtol(line.c_str(), &end, 10);
            std::string name = *end == '\t' ? std::string(end + 1) : "";
            if (id < 0 || id >= kLayoutNames || name.empty() || name.find('\t') != name.npos)
                fail(place + "expected: number (0 to 7499), tab, name");
            // The longest name leaves one zero byte in its slot, which ends it. The message about
            // a number that is named twice reads the slot up to that zero.
            if (name.size() >= kLayoutNameBytes) fail(place + "a name has at most 63 bytes");
            char* slot = table.data() + id * kLayoutNameBytes;
            if (*slot) fail(place + std::to_string(id) + " has a name already: " + slot);
            // Two numbers with one name could not be told apart inside a layout.
            if (auto [other, fresh] = numbers.emplace(name, static_cast<int>(id)); !fresh)
                fail(place + "\"" + name + "\" is already the name of " + std::to_string(other->second));
            name.copy(slot, name.size());
        }
        // This must come last, because the check for a taken slot needs plain zeros. Unused bytes
        // are shifted too, and the cast to char keeps the low eight bits, so adding the key back
        // modulo 256 gives each byte again.
        for (char& c : table) c = static_cast<char>(static_cast<unsigned char>(c) - kLayoutNamesKey);
        writeFile(folders.out / kLayoutNamesFile, table);
        return std::vector{folders.out / kLayoutNamesFile};
    });
}
