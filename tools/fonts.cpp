// Writes the fonts that the game asks for: small text files that list font files, and these, cut down to the characters
// that the texts use.
#include "engine/fonts.h"
#include "tools/maker.h"
#include "tools/shell_word.h"
#include "tools/tables.h"

#include <hb-ot.h>
#include <hb-subset.h>
#include <zlib.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// Fetches the packages that assets/fonts/package.json lists, once, into a folder beside the content.
fs::path fetchPackages(const Folders& folders) {
    fs::path folder = folders.out.parent_path() / "font_packages";
    std::string wanted = readFile(folders.assets / "fonts/package.json");
    fs::path done = folder / "done";
    // The mark holds the package list of the last fetch that worked. Its content is compared, not
    // its age, so any edit of the list fetches again.
    if (fs::exists(done) && readFile(done) == wanted) return folder / "node_modules";
    writeFile(folder / "package.json", wanted);
    std::puts("Fetching the fonts from the npm registry.");
    // Without this the message could stay in the buffer until npm has finished.
    std::fflush(stdout);
    std::string command = "npm install --prefix " + shellWord(folder) +
                          " --ignore-scripts --no-audit --no-fund --no-package-lock --loglevel=error "
                          "--fetch-retries=1 --fetch-timeout=60000 > /dev/null";
    if (std::system(command.c_str()) != 0)
        fail("the fonts cannot be fetched; is there a way to the npm registry? This failed: " + command);
    // Written last: a fetch that failed or was broken off leaves no matching mark, and the next
    // run tries again.
    writeFile(done, wanted);
    return folder / "node_modules";
}

// Reads count bytes, highest first: 01 02 gives 1 * 256 + 2 = 258. The cast keeps bytes from 0x80
// up from turning negative, and at() throws when the file ends too early. More than four bytes do
// not fit into the result.
unsigned bigEndian(const std::string& bytes, std::size_t at, int count) {
    unsigned value = 0;
    for (int i = 0; i < count; ++i)
        value = value << 8 | static_cast<unsigned char>(bytes.at(at + static_cast<unsigned>(i)));
    return value;
}

// The bytes are duplicated, so the caller's string may go away while the blob lives on. The caller
// has to destroy the blob.
hb_blob_t* copied(const char* bytes, std::size_t size) {
    return hb_blob_create(bytes, static_cast<unsigned>(size), HB_MEMORY_MODE_DUPLICATE, nullptr, nullptr);
}

// A web font holds the tables of a font, each compressed by itself.
hb_face_t* openWebFont(const fs::path& file, const std::string& bytes) {
    hb_face_t* face = hb_face_builder_create();
    // A WOFF file begins with a header of 44 bytes, with the number of tables at byte 12. Entries
    // of 20 bytes follow, so the second one starts at 64. Each has the tag, the offset, the packed
    // length and the full length, four bytes apiece.
    unsigned tables = bigEndian(bytes, 12, 2);
    for (std::size_t i = 0; i < tables; ++i) {
        std::size_t entry = 44 + i * 20;
        unsigned offset = bigEndian(bytes, entry + 4, 4), packed = bigEndian(bytes, entry + 8, 4);
        uLongf size = bigEndian(bytes, entry + 12, 4);
        std::string table = bytes.substr(offset, packed);
        // A table that compression would not make smaller is stored as it is, with both lengths
        // equal, and must not be unpacked.
        if (packed < size) {
            std::string full(size, '\0');
            if (uncompress(reinterpret_cast<Bytef*>(full.data()), &size, reinterpret_cast<const Bytef*>(table.data()),
                           packed) != Z_OK)
                fail(file.string() + " is damaged");
            table = std::move(full);
        }
        // The face keeps its own reference to the blob, so ours is given back at once.
        hb_blob_t* blob = copied(table.data(), table.size());
        hb_face_builder_add_table(face, bigEndian(bytes, entry, 4), blob);
        hb_blob_destroy(blob);
    }
    // Put together once, so that what follows reads it like any other font.
    hb_blob_t* whole = hb_face_reference_blob(face);
    // The blob holds the finished bytes by itself, so the builder can go before the new face is
    // made from them.
    hb_face_destroy(face);
    face = hb_face_create(whole, 0);
    hb_blob_destroy(whole);
    return face;
}

// The caller owns the face and has to destroy it. The member picks one font out of a collection; a
// web font has just one, so there it is ignored.
hb_face_t* openFont(const fs::path& file, unsigned member) {
    std::string bytes = readFile(file);
    if (bytes.starts_with("wOFF")) return openWebFont(file, bytes);
    hb_blob_t* blob = copied(bytes.data(), bytes.size());
    hb_face_t* face = hb_face_create(blob, member);
    hb_blob_destroy(blob);
    return face;
}

// HarfBuzz takes the room in size and puts the written length there. A longer notice is cut off,
// and a font without one gives an empty string.
std::string copyrightOf(hb_face_t* face) {
    std::string notice(1000, '\0');
    auto size = static_cast<unsigned>(notice.size());
    hb_ot_name_get_utf8(face, HB_OT_NAME_ID_COPYRIGHT, HB_LANGUAGE_INVALID, &size, notice.data());
    return notice.substr(0, size);
}

// Returns the bytes of a new font file with the glyphs for these characters and without hinting.
// The whole face stays untouched and still belongs to the caller.
std::string keepOnly(const std::set<char32_t>& characters, hb_face_t* whole, const fs::path& file) {
    hb_subset_input_t* input = hb_subset_input_create_or_fail();
    for (char32_t c : characters) hb_set_add(hb_subset_input_unicode_set(input), c);
    hb_subset_input_set_flags(input, HB_SUBSET_FLAGS_NO_HINTING);
    hb_face_t* part = hb_subset_or_fail(whole, input);
    if (!part) fail(file.string() + " is no font that can be cut down");
    hb_blob_t* blob = hb_face_reference_blob(part);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(blob, &size);
    // Copied before the blob is destroyed, since the pointer leads into it.
    std::string made(bytes, size);
    hb_blob_destroy(blob);
    hb_face_destroy(part);
    hb_subset_input_destroy(input);
    return made;
}

std::set<char32_t> usedCharacters(const std::vector<fs::path>& texts) {
    std::set<char32_t> used;
    auto add = [&](char32_t from, char32_t to) {
        for (char32_t c = from; c <= to; ++c) used.insert(c);
    };
    add(0x20, 0x17f);  // what may come from elsewhere: Latin, Greek, Cyrillic, signs
    add(0x384, 0x3ce);
    add(0x400, 0x45f);
    add(0x2010, 0x2026);
    for (const fs::path& file : texts) {
        auto text = engine::decode(readFile(file));
        if (!text) fail(file.string() + " is no UTF-8");
        // Tabs, line ends and other control characters lie below 0x20 and need no glyph.
        for (char32_t c : *text)
            if (c >= 0x20) used.insert(c);
    }
    // Both scripts have the same distances: for 0xe33 this adds 0xe32 and 0xe4d, for 0xeb3 it adds
    // 0xeb2 and 0xecd. Without them the parts would be missing from the cut font although no text
    // names them.
    for (char32_t am : {0xe33, 0xeb3})  // Thai and Lao: drawn as a ring and the letter before
        if (used.contains(am)) used.insert({am - 1, am + 0x1a});
    return used;
}

}  // namespace

void makeFonts(const Folders& folders) {
    fs::path source = folders.assets / "fonts";
    if (!fs::is_directory(source)) return;
    std::vector<fs::path> texts = filesBelow(folders.assets / "texts", {".tsv"});
    std::vector<fs::path> inputs = texts;
    // The tables and the package list shape the result as much as the texts do, so they count as
    // inputs too.
    for (const char* name : {"faces.tsv", "fonts.tsv", "package.json"}) inputs.push_back(source / name);

    whenChanged(folders, "fonts", inputs, [&] {
        Table faces = readTable(source / "faces.tsv"), fonts = readTable(source / "fonts.tsv");
        fs::path packages = fetchPackages(folders);
        std::set<char32_t> used = usedCharacters(texts);
        // Both lists have their full size before the parallel part. Each job writes only the
        // element of its own row, so no lock is needed.
        std::vector<fs::path> made(faces.rows.size());
        std::vector<std::string> notices(faces.rows.size());
        std::size_t name = faces.column("face"), from = faces.column("source"), member = faces.column("member"),
                    scale = faces.column("scale"), bolder = faces.column("bolder");
        auto nameOf = [&](std::size_t i) { return "scroll/" + faces.rows[i].cells[name] + ".ttf"; };
        inParallel(faces.rows.size(), [&](std::size_t i) {
            const auto& cells = faces.rows[i].cells;
            fs::path file = packages / cells[from];  // a whole path stays as it is
            if (!fs::exists(file)) fail(file.string() + " is missing; which package has it stands in docs/texts.md");
            hb_face_t* whole = openFont(file, static_cast<unsigned>(std::atoi(cells[member].c_str())));
            made[i] = folders.out / nameOf(i);
            writeFile(made[i], keepOnly(used, whole, file));
            notices[i] = copyrightOf(whole);
            // Given back only after the cutting and the notice, which both read from it.
            hb_face_destroy(whole);
        });

        // All have the same licence. It wants to go with each copy, below the names of those who made them.
        std::string names, licence = readFile(packages / "@fontsource/baloo-2/LICENSE");
        // The set drops notices that several faces share and sorts the rest, so the text does not
        // depend on the order of the rows.
        for (const std::string& notice : std::set(notices.begin(), notices.end())) names += notice + "\n";
        made.push_back(folders.out / "scroll/licence.txt");
        // Everything before the first empty line of the licence is left out, and the collected
        // names stand there instead. The text must have such a line, or substr throws.
        writeFile(made.back(), names + licence.substr(licence.find("\n\n")));

        for (const auto& row : fonts.rows) {
            // The faces by row number, in the order in which they are listed in the file. A face
            // named twice keeps its first place.
            std::vector<std::size_t> order;
            auto add = [&](std::size_t i) {
                if (std::find(order.begin(), order.end(), i) == order.end()) order.push_back(i);
            };
            std::istringstream first(row.cells[fonts.column("faces")]);
            for (std::string wanted; first >> wanted;) {
                std::size_t i = 0;
                while (i < faces.rows.size() && faces.rows[i].cells[name] != wanted) ++i;
                if (i == faces.rows.size())
                    fail(fonts.file.string() + ":" + std::to_string(row.line) + ": there is no face " + wanted);
                add(i);
            }
            // The faces that were not named follow as a fallback. With faces A, B, C, D and a row
            // that wants "C A", the order is C, A, B, D.
            for (std::size_t i = 0; i < faces.rows.size(); ++i) add(i);
            // The first line holds ascent and descent, then each face has a line with its path,
            // scale and bolder value.
            std::string chain = "fonts " + row.cells[fonts.column("ascent")] + " " + row.cells[fonts.column("descent")];
            for (std::size_t i : order)
                chain += "\n" + nameOf(i) + " " + faces.rows[i].cells[scale] + " " + faces.rows[i].cells[bolder];
            made.push_back(folders.out / row.cells[fonts.column("font")]);
            writeFile(made.back(), chain + "\n");
        }
        return made;
    });
}
