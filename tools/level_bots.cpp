#include "tools/level_bots.h"

#include "game/shell/game_config.h"
#include "tools/maker.h"

#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>
#include <vector>

namespace {

using Counter = std::atomic<std::size_t>;

// Deals out the jobs to all processes: some take ten times as long as others.
Counter& sharedCounter() {
    void* shared = ::mmap(nullptr, sizeof(Counter), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) fail("no memory to share");
    return *new (shared) Counter(0);
}

// Those that this process may use, so that taskset can leave some to others.
int usableCores() {
    cpu_set_t cores;
    return ::sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
}

}  // namespace

// The game has one stage for each process, so each core gets a process of its own.
std::string onAllCores(const std::filesystem::path& content, std::size_t count,
                       const std::function<std::string(std::size_t)>& job) {
    Counter& next = sharedCounter();
    std::vector<FILE*> results;
    std::vector<pid_t> players;
    for (int core = usableCores(); core > 0; --core) {
        results.push_back(std::tmpfile());
        if (!results.back()) fail("no room for results");
        players.push_back(::fork());
        if (players.back() != 0) continue;
        {
            const host::BotGround ground(content);
            for (std::size_t i = next++; i < count; i = next++) std::fputs(job(i).c_str(), results.back());
        }
        std::fflush(results.back());
        std::_Exit(0);
    }
    std::string rows;
    for (std::size_t core = 0; core < players.size(); ++core) {
        int status = 0;
        if (::waitpid(players[core], &status, 0) < 0 || status != 0) fail("a player fell over");
        FILE* result = results[core];
        std::rewind(result);
        for (char part[4096]; std::fgets(part, sizeof part, result);) rows += part;
        std::fclose(result);
    }
    ::munmap(&next, sizeof next);
    return rows;
}

host::BotPast afterLoss(const host::BotPast& before) {
    const int harder = GameDoorPlan::get(EGameConfig::DifficultyAddPercent);
    return {.losses = before.losses + (harder <= 0), .harder = harder};
}
