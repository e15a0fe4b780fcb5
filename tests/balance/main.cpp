/*
 * Forks one process per hardware thread, deals the evenings out among them and collects the
 * results as raw structs through a single pipe. The parent sorts them by kind of player, waits for
 * the workers to end and prints one row of means for each kind. It succeeds only if each kind has
 * its full number of evenings, so a worker that broke off shows in the exit code.
 */
#include "engine/Files.h"
#include "engine/Log.h"
#include "tests/support/Evening.h"
#include <iostream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace bingo;

// Shows how the game's balance treats five kinds of players. The results are the mean of several evenings for each.
namespace {

const Habits Players[]{
    {.name = "careful, 1 card"},
    {.name = "normal, 2 cards", .cards = 2, .delay = 1.5, .overlooks = 0.05},
    {.name = "eager, 4 cards", .cards = 4, .delay = 1.5, .overlooks = 0.05},
    {.name = "slow and forgetful, 1 card", .delay = 3, .overlooks = 0.25, .usesHelp = false},
    {.name = "slow and forgetful, 2 cards", .cards = 2, .delay = 3, .overlooks = 0.25, .usesHelp = false},
};

// The header and the rows share this format, so both have to pass thirteen values in the same
// order.
constexpr auto Row = "{:<28}{:>9}{:>7}{:>12}{:>27}{:>8}{:>12}{:>9}{:>7}{:>7}{:>10}{:>11}{:>9}\n";

// Travels through the pipe as plain bytes, so it may hold no pointers or strings. The workers
// share the pipe, and only writes of at most PIPE_BUF bytes are sure not to mix.
struct Played { std::size_t player; EveningResult result; };

// Each worker is a process of its own, because the game is a singleton.
void Work(int worker, int workers, int evenings, int results)
{
    Log::SetLeast(LogLevel::Warning); // the owl logs each of its decisions
    Files::Path memory = "/dev/shm"; // in memory, because saving to a disk is slow
    // The process number gives each worker a folder of its own, so that their saved games don't
    // meet.
    Files::SetDataFolder((Files::Exists(memory) ? memory : std::filesystem::temp_directory_path()) / fmt::format("night-fair-balance-{}", getpid()));
    // Each worker takes every workers-th number, which spreads all kinds evenly. The number 7
    // stands for player 7 % 5 = 2 and passes 7 / 5 + 1 = 2 to Play, so every kind plays the same
    // series 1, 2, 3 and so on.
    for(int i = worker; i < int(std::size(Players)) * evenings; i += workers) {
        Played played{std::size_t(i) % std::size(Players), {}};
        played.result = New<Evening>(Players[played.player])->Play(std::uint64_t(i) / std::size(Players) + 1);
        if(write(results, &played, sizeof played) != sizeof played) return;
    }
    world.Close();
    std::filesystem::remove_all(Files::DataFolder());
}

void Print(const std::string& name, const std::vector<EveningResult>& all)
{
    // Divides by the number of evenings, so the caller must not pass an empty list.
    auto mean = [&](auto valueOf, int digits = 0) {
        double sum = 0;
        for(auto& evening : all) sum += double(valueOf(evening));
        return fmt::format("{:.{}f}", sum / double(all.size()), digits);
    };
    // Averages the percentages of the evenings, not the sums: 1 of 4 rounds and 6 of 8 give (25 +
    // 75) / 2 = 50 %, not 58 %.
    auto share = [&](int EveningResult::*field) { return mean([&](auto& evening) { return 100. * evening.*field / evening.rounds; }) + " %"; };
    auto number = [&](auto EveningResult::*field, int digits = 0) { return mean([&](auto& evening) { return evening.*field; }, digits); };
    auto chips = [&](int third) { return mean([&](auto& evening) { return evening.chips[third]; }); };
    fmt::print(Row, name, share(&EveningResult::withoutBingo), share(&EveningResult::withFirstPlace), number(&EveningResult::firstWon, 1),
        fmt::format("{} / {} / {}", chips(0), chips(1), chips(2)), number(&EveningResult::fewestChips), share(&EveningResult::free),
        number(&EveningResult::coins), number(&EveningResult::level, 1), number(&EveningResult::rooms, 1),
        number(&EveningResult::stickers, 1), number(&EveningResult::fullSets, 1), number(&EveningResult::minutes));
}

}

int main(int count, char** words)
{
    int evenings = count > 1 ? std::atoi(words[1]) : 16, workers = int(std::thread::hardware_concurrency());
    if(evenings < 1) {
        std::cerr << "balance [EVENINGS of each player]\n";
        return 2;
    }
    int results[2];
    if(pipe(results)) return 1;
    for(int worker = 0; worker < workers; ++worker)
        if(!fork()) {
            close(results[0]);
            try { Work(worker, workers, evenings, results[1]); }
            catch(const std::exception& failure) { std::cerr << failure.what() << "\n"; }
            // Leaves without the destructors and buffers that were inherited from the parent. The
            // code is 0 even after a failure, because the parent counts results instead.
            _exit(0);
        }
    // The read below ends only when no process holds the writing end any more, so the parent has
    // to give up its own.
    close(results[1]);
    std::vector<EveningResult> all[std::size(Players)];
    // Reads before it waits: a worker blocks on a full pipe and would never end if nobody emptied
    // it.
    for(Played played; read(results[0], &played, sizeof played) == sizeof played;) all[played.player].push_back(played.result);
    while(wait(nullptr) > 0) {}

    fmt::print(Row, "", "no bingo", "first", "won of 1, 2", "chips after 1/3, 2/3, all", "fewest", "free cards", "coins", "level", "rooms",
        "stickers", "full sets", "minutes");
    bool isWhole = true;
    for(std::size_t i = 0; i < std::size(Players); ++i) {
        if(!all[i].empty()) Print(Players[i].name, all[i]);
        isWhole &= int(all[i].size()) == evenings;
    }
    return isWhole ? 0 : 1;
}
