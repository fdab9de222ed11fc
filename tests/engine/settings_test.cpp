/*
 * Tests the store for saved values by breaking it in real ways: processes killed in the middle of
 * writing, full disks, read-only folders and damaged files. Values live in memory until commit(),
 * and the store keeps two database files, so that one can stand in for the other. A second road,
 * addFromOutside(), lets another thread add to a number; the sum is seen after
 * takeOverFromOutside() or the next open(). Each test has a folder to itself, and most end by
 * asking the complaint log whether trouble was reported as often as it should be, or not at all.
 */
#include "engine/settings.h"

#include "engine/files.h"
#include "engine/log.h"

#include <gtest/gtest.h>

#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <climits>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <random>
#include <thread>

namespace {

namespace fs = std::filesystem;
using namespace engine;

// Declares the keys the tests use, each with its type and starting value. The # in "key#" stands
// for a number: "key12" is covered by it, but "key12_left" is not, as only "key7_left" is listed.
const settings::Keys stored{{"lowest", 0}, {"zero", 0},  {"yes", false}, {"half", 0.0},    {"whole", 0.0},
                            {"text", ""},  {"", ""},     {"gone", 0},    {"left", 0},      {"right", 0},
                            {"sum", 0},    {"other", 0}, {"before", 0},  {"after", 0},     {"long", ""},
                            {"count", 0},  {"key#", 0},  {"coins", 50},  {"name", "Wren"}, {"key7_left", 7}};
// Declares one key twice on purpose, which counts as a mistake once it is used.
const settings::Keys one{{"shared", 0}}, another{{"shared", 0}};

class Settings : public testing::Test {
protected:
    fs::path folder = fs::path(testing::TempDir()) / ("settings" + std::to_string(::getpid()));
    fs::path first = folder / "settings.db", second = folder / "settings-second.db";

    void SetUp() override {
        log::forgetComplaints();
        // Comes before open(), which finds its files through it.
        files::setDataFolder(folder);
        settings::open();
    }
    void TearDown() override {
        settings::close();
        fs::remove_all(folder);
    }
    void reopen() {
        settings::close();
        settings::open();
    }
    // Runs it in a process of its own, which kills itself after the work, or is killed when `until` returns.
    template <class Work>
    void inKilledProcess(Work work, std::function<void()> until = {}) {
        // An open SQLite connection must not be carried over a fork, so the store is closed here
        // and each process opens its own.
        settings::close();
        pid_t child = ::fork();
        if (child == 0) {
            settings::open();
            // Expectations that fail in here are counted only in the child, so the parent has to
            // judge by what is found on the disk.
            work();
            ::raise(SIGKILL);
        }
        if (until) {
            until();
            ::kill(child, SIGKILL);
        }
        int status = 0;
        ::waitpid(child, &status, 0);
        // A child that ended in another way, such as by _exit(1) after a failed commit, has not
        // tested what it should.
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
        // Opens what the killed process left behind, without any tidy end to its work.
        settings::open();
    }
};

TEST_F(Settings, KeepEveryKindOfValueAndTellAbsentFromZero) {
    // The length is given because the text holds a zero byte, where a plain literal would end: a,
    // zero, two bytes of ü, line break and quote make 6.
    const std::string text("a\0ü\n'", 6);
    settings::setInt("lowest", INT_MIN);
    settings::setInt("zero", 0);
    settings::setBool("yes", true);
    settings::setDouble("half", -0.5);
    // A whole number held as a double has to come back as a double.
    settings::setDouble("whole", 3.0);
    settings::setString("text", text);
    settings::setString("", "no name");
    settings::setInt("gone", 1);
    settings::remove("gone");
    // The first round reads what is in memory; reopen() then runs between the rounds, so the
    // second reads what went to disk.
    for (int round = 0; round < 2; ++round, reopen()) {
        EXPECT_EQ(settings::getInt("lowest", 5), INT_MIN);
        EXPECT_TRUE(settings::has("zero"));
        EXPECT_EQ(settings::getInt("zero", 5), 0);
        EXPECT_TRUE(settings::getBool("yes"));
        EXPECT_EQ(settings::getDouble("half"), -0.5);
        EXPECT_EQ(settings::getDouble("whole"), 3.0);
        EXPECT_EQ(settings::getString("text"), text);
        EXPECT_EQ(settings::getString(""), "no name");
        EXPECT_FALSE(settings::has("gone"));
        EXPECT_EQ(settings::getInt("gone", 5), 5);
        // A value of another type counts as absent for this question, so the fallback is returned.
        EXPECT_EQ(settings::getInt("text", 5), 5);
    }
    EXPECT_TRUE(log::complaints().empty());
}

TEST_F(Settings, AKeyIsDeclaredWithItsTypeAndWhatANewPlayerHas) {
    EXPECT_EQ(settings::getInt("coins"), 50);
    // A fallback given in the call goes before the declared starting value while the key has not
    // been set.
    EXPECT_EQ(settings::getInt("coins", 3), 3);
    EXPECT_EQ(settings::getString("name"), "Wren");
    EXPECT_EQ(settings::getInt("key7_left"), 7);
    settings::setInt("key12", 1);
    EXPECT_TRUE(log::complaints().empty());
#ifndef NDEBUG  // others say nothing
    // Four mistakes, one complaint each: the wrong type, a key no pattern covers, a misspelt key
    // and one that is declared twice.
    settings::setInt("name", 1);
    settings::setInt("key12_left", 1);
    settings::getInt("cions");
    settings::getInt("shared");
    EXPECT_EQ(log::complaints().size(), 4u);
#endif
}

TEST_F(Settings, AKillLosesNothingThatWasCommittedAndNeverHalvesACommit) {
    settings::setInt("left", 1000);
    settings::setInt("right", 0);
    std::mt19937 random(7);
    int moved = 0;
    for (int round = 0; round < 30; ++round) {
        // committed starts at the old total, because the child may be killed before it reports
        // anything.
        int at[2], committed = moved;
        ASSERT_EQ(::pipe(at), 0);
        auto commits = [&] {
            // Each step moves one from left to right, so the sum stays 1000 in each commit. A
            // commit that was saved by halves would break the sum.
            for (int step = settings::getInt("right") + 1;; ++step) {
                settings::setInt("left", 1000 - step);
                settings::setInt("right", step);
                // The step goes into the pipe only after its commit has succeeded, so each number
                // read from there is one that must survive.
                if (!settings::commit() || ::write(at[1], &step, sizeof step) < 0) ::_exit(1);
            }
        };
        inKilledProcess(commits, [&] {
            // Waits for up to nine commits and then for up to two milliseconds, so the kill falls
            // on varying points of the work. The seed is fixed, but the timing is not.
            for (auto i = random() % 10; i > 0; --i) ASSERT_EQ(::read(at[0], &committed, sizeof committed), 4);
            ::usleep(static_cast<useconds_t>(random() % 2000));
        });
        ::close(at[1]);
        // Reads on to the last number reported. With the parent's writing end closed and the child
        // dead, read() returns 0 at the end instead of waiting for ever.
        while (::read(at[0], &committed, sizeof committed) > 0) {
        }
        ::close(at[0]);
        moved = settings::getInt("right");
        ASSERT_EQ(settings::getInt("left") + moved, 1000);
        ASSERT_GE(moved, committed);
        // One more than was reported is allowed, since the kill may fall between a commit and its
        // report.
        ASSERT_LE(moved, committed + 1);
    }
    // Shows that the children did get work done, as the checks above would also hold if nothing
    // had moved.
    EXPECT_GT(moved, 100);
    EXPECT_TRUE(log::complaints().empty()) << log::complaints().front();
}

TEST_F(Settings, WhatThePhoneAddsIsCountedExactlyOnce) {
    settings::setInt("sum", 5);
    settings::commit();
    // Called on another thread, as the platform would do it; the number the game sees stays 5
    // until the game itself takes the addition over.
    std::thread([] { EXPECT_TRUE(settings::addFromOutside("sum", 2)); }).join();
    EXPECT_EQ(settings::getInt("sum"), 5);
    settings::takeOverFromOutside();
    EXPECT_EQ(settings::getInt("sum"), 7);
    reopen();
    EXPECT_EQ(settings::getInt("sum"), 7);

    // Killed before it was taken over, after that, and after the commit.
    inKilledProcess([] { settings::addFromOutside("sum", 1); });
    EXPECT_EQ(settings::getInt("sum"), 8);
    inKilledProcess([] { settings::addFromOutside("sum", 1), settings::takeOverFromOutside(); });
    EXPECT_EQ(settings::getInt("sum"), 9);
    // The first addition went in with the commit and must not be added again, while the second is
    // still waiting: 9 + 1 + 1 = 11.
    inKilledProcess([] {
        settings::addFromOutside("sum", 1), settings::takeOverFromOutside(), settings::commit();
        settings::addFromOutside("sum", 1);
    });
    EXPECT_EQ(settings::getInt("sum"), 11);
    // Not taken over yet when another value is committed, in a store that was closed and opened again.
    inKilledProcess([] {
        settings::addFromOutside("sum", 1);
        settings::setInt("other", 1);
        settings::commit();
    });
    EXPECT_EQ(settings::getInt("sum"), 12);
    settings::setInt("sum", 11);

    settings::close();
    EXPECT_TRUE(settings::addFromOutside("sum", 1));  // before the game has started
    settings::open();
    EXPECT_EQ(settings::getInt("sum"), 12);

    settings::close();
    files::setDataFolder({});
    EXPECT_FALSE(settings::addFromOutside("sum", 0));  // nowhere to keep it yet
    // False says that it is not on disk, but the amount is held in memory, and the next open()
    // with a folder adds it: 12 + 1 = 13.
    EXPECT_FALSE(settings::addFromOutside("sum", 1));
    files::setDataFolder(folder);
    settings::open();
    EXPECT_EQ(settings::getInt("sum"), 13);

    std::thread phone([] {
        for (int i = 0; i < 50; ++i) settings::addFromOutside("sum", 1);
    });
    for (int i = 0; i < 500; ++i) {
        settings::takeOverFromOutside();
        // Reading and setting again cannot lose an addition, because those enter the number only
        // in takeOverFromOutside(), on this same thread.
        settings::setInt("sum", settings::getInt("sum") + 1);
        settings::commit();
    }
    phone.join();
    // Picks up what came after the last round, once the other thread is done: 13 + 50 + 500 = 563.
    settings::takeOverFromOutside();
    EXPECT_EQ(settings::getInt("sum"), 563);
}

TEST_F(Settings, AFullDiskKeepsTheChangesInMemory) {
    settings::setInt("before", 1);
    ASSERT_TRUE(settings::commit());
    ::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    ::getrlimit(RLIMIT_FSIZE, &limit);
    // Files may now grow to one byte. Only the soft limit is lowered, since a process without
    // privileges could not raise the hard one again. SIGXFSZ is ignored above, as it would end the
    // process instead of letting the write fail.
    const rlimit full{1, limit.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &full);
    settings::setInt("after", 2);
    settings::setString("long", std::string(100000, 'x'));
    EXPECT_FALSE(settings::commit());
    // Tries again so that the count below shows a lasting failure being reported only once.
    EXPECT_FALSE(settings::commit());
    EXPECT_FALSE(settings::addFromOutside("after", 1));
    // A refused addition is normally kept in memory, but this one asks to be forgotten. So "after"
    // becomes 2 + 1 = 3 and not 8.
    EXPECT_FALSE(settings::addFromOutside("after", 5, settings::Refused::Forgotten));
    EXPECT_EQ(log::complaints().size(), 1u);
    settings::takeOverFromOutside();
    EXPECT_EQ(settings::getInt("after"), 3);
    ::setrlimit(RLIMIT_FSIZE, &limit);
    // The changes are still held after the failures, so this one commit writes them all.
    EXPECT_TRUE(settings::commit());
    reopen();
    EXPECT_EQ(settings::getInt("before"), 1);
    EXPECT_EQ(settings::getInt("after"), 3);
    EXPECT_EQ(settings::getString("long").size(), 100000u);
}

// SQLite's files on a disk where they can grow by so many bytes and no more. What is there can be written over.
class FullDisk {
public:
    // Starts as a copy of the real file system layer, so only opening and writing have to be
    // replaced. The second argument of the registration makes it the default: databases opened
    // from then on go through it.
    explicit FullDisk(long free) : disk_(*real()) {
        room = free;
        disk_.zName = "full";
        // SQLite takes plain function pointers, so the lambdas capture nothing, and room and write
        // have to be static. One FullDisk at a time is all that this allows.
        disk_.xOpen = [](sqlite3_vfs*, const char* name, sqlite3_file* file, int flags, int* given) {
            const int result = real()->xOpen(real(), name, file, flags, given);
            if (result != SQLITE_OK) return result;
            static std::map<const sqlite3_io_methods*, sqlite3_io_methods> changed;
            // The real table of methods is shared by other files and not to be written to, so a
            // changed copy is made once for each table. Entries of a map do not move, and the
            // files can keep pointing at them.
            sqlite3_io_methods& methods = changed.try_emplace(file->pMethods, *file->pMethods).first->second;
            write = file->pMethods->xWrite;
            methods.xWrite = [](sqlite3_file* to, const void* data, int size, sqlite3_int64 at) {
                sqlite3_int64 whole = 0;
                to->pMethods->xFileSize(to, &whole);
                // Only growth costs room. In a file of 8192 bytes, writing 4096 at 4096 costs
                // nothing; writing them at 8192 costs 4096.
                const long more = std::max(0L, static_cast<long>(at + size - whole));
                // Refused before anything is written, with the code SQLite knows for a full disk.
                if (more > room) return SQLITE_FULL;
                room -= more;
                return write(to, data, size, at);
            };
            file->pMethods = &methods;
            return result;
        };
        sqlite3_vfs_register(&disk_, 1);
    }
    // Connections opened through this layer must be closed by now, since SQLite would go on using
    // its address.
    ~FullDisk() { sqlite3_vfs_unregister(&disk_); }
    // SQLite keeps the address of disk_, so a copy would not be the registered one.
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    static sqlite3_vfs* real() { return sqlite3_vfs_find("unix"); }
    static inline std::atomic<long> room;  // one of the two files may write on a thread of its own
    static inline decltype(sqlite3_io_methods::xWrite) write;
    sqlite3_vfs disk_;
};

// He has played for a moment or for days, starts the game again, and gets things that he never had.
TEST_F(Settings, AFullDiskTakesAllThatAPlayerWins) {
    int count = 0;
    auto play = [&](int steps) {
        for (; steps > 0; --steps) {
            settings::setInt("count", ++count);
            // Every fifth step brings a key that was not there before, so the data really grows
            // and does not just change in place.
            settings::setInt("key" + std::to_string(count / 5), count);
            ASSERT_TRUE(settings::commit()) << count;
            // Each fiftieth step also adds one to "sum" by the other road, which gives count / 50
            // in the end.
            if (count % 50) continue;
            ASSERT_TRUE(settings::addFromOutside("sum", 1)) << count;
            settings::takeOverFromOutside();
        }
    };
    for (int before : {5, 500}) {
        settings::close();
        fs::remove_all(folder);
        settings::open();
        count = 0;
        play(before);
        settings::close();
        {
            // With no room at all, everything has to fit into space the files already take up,
            // after a short game as well as a long one.
            const FullDisk disk(0);
            // Closing belongs to the loop step, so it also happens after the last round, before
            // disk goes out of scope. The second start has to read what the first one wrote.
            for (int start = 0; start < 2; ++start, settings::close()) {
                settings::open();
                play(400);
            }
        }
        settings::open();
        // Two starts of 400 steps each were played on the full disk, and the store is now read
        // through the usual file layer.
        EXPECT_EQ(settings::getInt("count"), before + 800);
        EXPECT_EQ(settings::getInt("key" + std::to_string(count / 5)), count);
        EXPECT_EQ(settings::getInt("sum"), count / 50);
    }
    EXPECT_TRUE(log::complaints().empty());
}

// Nearly full phones have no room for a log that is a hundred times larger than what it is about.
TEST_F(Settings, TheirLogsStaySmall) {
    for (int i = 0; i < 2000; ++i) {
        settings::setInt("count", i);
        ASSERT_TRUE(settings::commit());
    }
    std::uintmax_t size = 0;
    // Measured while the store is open, because SQLite normally deletes a log on the last close.
    // Without being folded in and reused, 2000 commits of at least one page of 4096 bytes would
    // come to over 8 MB.
    for (const fs::path& file : {first, second}) size += fs::file_size(file.string() + "-wal");
    EXPECT_LT(size, 450'000u);
}

TEST_F(Settings, AnOlderFileBesideANewerLogIsNoMixture) {
    auto setAll = [](int value) {
        for (int i = 0; i < 300; ++i) settings::setInt("key" + std::to_string(i), value);
        settings::commit();
    };
    setAll(1);
    // Closed before copying, so that the copy is whole by itself and needs no log.
    settings::close();
    const fs::path older = folder / "older";
    fs::copy_file(first, older);
    inKilledProcess([&] {
        setAll(2);
        // Many small commits to one key, so that the log no longer tells of the other keys. Used
        // with the older file it would give key7 = 49 beside values of 1.
        for (int i = 0; i < 50; ++i) settings::setInt("key7", i), settings::commit();  // soon all that the log holds
        ::usleep(100'000), settings::commit();  // one may still have folded in its log: the next step brings it up
        // Done while the store is open and just before the kill, so that the newer log stays
        // beside the older file.
        fs::copy_file(older, first, fs::copy_options::overwrite_existing);
    });
    // Both values come from the second file, which knows all of it: 49 from the last commit and 2
    // from before.
    EXPECT_EQ(settings::getInt("key7"), 49);
    EXPECT_EQ(settings::getInt("key299"), 2);
    EXPECT_EQ(log::complaints().size(), 1u);

    // Where nothing else is left, it is better than a new game.
    settings::close();
    fs::copy_file(older, first, fs::copy_options::overwrite_existing);
    fs::remove(second);
    settings::open();
    EXPECT_EQ(settings::getInt("key299"), 1);
}

TEST_F(Settings, ASavedGameThatCannotBeWrittenIsReadAllTheSame) {
    // Space, #, ? and %41 mean something in a file name given as a URI, so the store must pass
    // such a path on unharmed.
    const fs::path kept = folder.string() + "-kept #1? 100%41";
    auto keep = [&] {
        fs::copy(folder, kept);
        // Files first and the folder last: once the folder is closed to writing, nothing more
        // could be copied into it.
        for (const auto& file : fs::directory_iterator(kept)) fs::permissions(file, fs::perms(0444));
        fs::permissions(kept, fs::perms(0555));
    };
    auto expectKept = [&](int value) {
        settings::close();
        files::setDataFolder(kept);
        const uid_t user = ::geteuid();
        // Permissions do not hold root back, so the test gives up that user for a while if it has
        // it.
        ASSERT_EQ(::seteuid(user == 0 ? 65534 : user), 0);  // root may write anywhere
        settings::open();
        EXPECT_EQ(settings::getInt("left"), value);
        settings::setInt("left", 9);
        // Reading works, but the new value cannot be kept, and commit() has to say so.
        EXPECT_FALSE(settings::commit());
        settings::close();
        // Back to the first user before the folder is opened for writing again, which it must be
        // before its files can be deleted.
        ASSERT_EQ(::seteuid(user), 0);
        EXPECT_FALSE(log::complaints().empty());
        fs::permissions(kept, fs::perms(0755));
        fs::remove_all(kept);
        files::setDataFolder(folder);
        settings::open();
    };
    settings::setInt("left", 1);
    settings::close();
    keep();
    expectKept(1);
    // The copy is made while the store is open, when the value 2 may still be in the log alone, so
    // the log has to be read without writing beside it.
    inKilledProcess([&] { settings::setInt("left", 2), settings::commit(), keep(); });  // only its log knows
    expectKept(2);
}

// Every way to damage one of the two files loses nothing; it is complained about and healed.
TEST_F(Settings, ADamagedFileIsSetAsideAndTheOtherCopyUsed) {
    using Damage = void (*)(const fs::path&);
    // The order is used further down: entries 5 and 6 are the ones that leave most of a file
    // readable.
    const std::pair<const char*, Damage> damages[] = {
        {"empty", [](const fs::path& file) { fs::resize_file(file, 0); }},
        {"cut in a page", [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) - 1000); }},
        {"cut to a page", [](const fs::path& file) { fs::resize_file(file, 4096); }},
        {"another kind of file", [](const fs::path& file) { std::ofstream(file) << std::string(9000, 'x'); }},
        {"missing", [](const fs::path& file) { fs::remove(file); }},
        {"one flipped bit in a value",
         [](const fs::path& file) {
             std::string content = files::readAt(file).value();
             std::size_t at = content.find("treasure");
             ASSERT_NE(at, std::string::npos);
             // Turns the "a" of "treasure" into another character. The database stays well formed
             // for SQLite, so only a check on the content itself can notice it.
             content[at + 3] ^= 1;
             std::ofstream(file, std::ios::binary) << content;
         }},
        {"a page of zeros",
         [](const fs::path& file) {
             std::string content = files::readAt(file).value();
             // Rounds down to the start of the page that holds the word. Exactly as many bytes are
             // put back as are taken out, so the size of the file gives nothing away.
             const std::size_t page = content.rfind("count") / 4096;  // that of the first keys
             std::ofstream(file, std::ios::binary) << content.replace(page * 4096, 4096, 4096, '\0');
         }},
    };
    int count = 0;
    for (const auto& [name, damage] : damages) {
        // Each file is damaged in turn, so neither may be the only one that counts.
        for (const fs::path& file : {first, second}) {
            SCOPED_TRACE(std::string(name) + " " + file.filename().string());
            for (int i = 0; i < 300; ++i) settings::setInt("key" + std::to_string(i), i);
            settings::setString("text", "my treasure");
            // Differs in each round, so values left over from an earlier round would be found out.
            settings::setInt("count", ++count);
            settings::close();
            damage(file);
            log::forgetComplaints();
            settings::open();
            EXPECT_EQ(log::complaints().size(), 1u);
            // The second look comes after a reopen. As the number of complaints is still 1
            // afterwards, the damaged file has been made good and not just passed over.
            for (int i = 0; i < 2; ++i, reopen()) {
                EXPECT_EQ(settings::getInt("count"), count);
                EXPECT_EQ(settings::getInt("key299"), 299);
                EXPECT_EQ(settings::getString("text"), "my treasure");
            }
            EXPECT_EQ(log::complaints().size(), 1u);
        }
    }
    EXPECT_TRUE(fs::exists(first.string() + ".damaged"));

    // Both at once: what can still be read stays.
    settings::close();
    // The same value is broken in both files, so no good copy of it is left. The store must drop
    // it rather than hand out the wrong text, and keep the other keys.
    for (const fs::path& file : {first, second}) damages[5].second(file);
    settings::open();
    EXPECT_EQ(settings::getInt("key299"), 299);
    EXPECT_FALSE(settings::has("text"));

    // One of them holds nearly all, whatever has become of the other one. On a full disk it waits for better days.
    for (const auto& [name, damage] : damages) {
        // Each damage meets each of the two mild ones, both ways round. The keys have to come from
        // the file that is mildly hurt, whichever that is.
        for (int nearlyWhole : {5, 6}) {
            for (bool swapped : {false, true}) {
                SCOPED_TRACE(std::string(name) + " and " + damages[nearlyWhole].first + (swapped ? ", swapped" : ""));
                for (int i = 0; i < 300; ++i) settings::setInt("key" + std::to_string(i), i);
                settings::setString("text", "my treasure");
                settings::setInt("count", 1);
                settings::close();
                damages[nearlyWhole].second(swapped ? second : first);
                damage(swapped ? first : second);
                {
                    // The first opening cannot make the files grow, so what is readable must be
                    // served without a full repair. The second one, after the disk has room again,
                    // must not have lost it.
                    const FullDisk disk(0);
                    settings::open();
                    EXPECT_EQ(settings::getInt("key299"), 299);
                    // Closed inside the block, while the file layer it was opened with is still
                    // registered.
                    settings::close();
                }
                settings::open();
                EXPECT_EQ(settings::getInt("key299"), 299);
            }
        }
    }
}

}  // namespace
