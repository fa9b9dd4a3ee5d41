// keepwright-server: the development server. See docs/server.md.
#include <cstdio>
#include <cstdlib>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/log_limit.hpp"
#include "server/frame/game_server.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kExitBadUsage = 2;

void Serve(Options options) {
    // On Linux this link names the running program, so the tables are found from any working
    // directory: /srv/game/bin/server leads to /srv/game/server-tables. If the link cannot be
    // read, this throws and Main reports it.
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    options.tables = program.parent_path().parent_path() / "server-tables";
    // With the bots and their market: a world without others is no game.
    options.seeds.insert(options.seeds.end(), {"clans", "stalls"});
    Clock::SetRate(options.clockRate);

    GameServer server(options, AllTopics());
    server.Loop().StopOnSignals();
    Log::Info("listening on 127.0.0.1:{}", server.Port());
    Log::LimitLines(600);
    server.Loop().Run();
    Log::Info("stopped");
}

// Turns exceptions into exit codes. The invalid_argument handler has to stand first: it is a
// std::exception too, and the general handler would take it without printing the usage.
int Main(const std::vector<std::string>& words) {
    try {
        Serve(ParseOptions(words));
        return EXIT_SUCCESS;
    } catch (const std::invalid_argument& error) {
        fmt::print(stderr, "{}\n{}\n", error.what(), kUsage);
        return kExitBadUsage;
    } catch (const std::exception& error) {
        fmt::print(stderr, "keepwright-server: {}\n", error.what());
        return EXIT_FAILURE;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server

int main(int count, char** words) {
    // Leaves out the program's own name: with a count of 3, Main gets two words.
    return Orvessa::Keepwright::Server::Main({words + 1, words + count});
}
