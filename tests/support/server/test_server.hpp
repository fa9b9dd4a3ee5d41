// The development server inside the test's own process.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/frame/game_server.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Testing {

/// Every topic, on a free port and a thread of its own, with a temporary database.
class TestServer {
public:
    struct Setup {
        std::vector<std::string> seeds;
        /// Installed after the real topics: the test's own handlers, listeners and seeds.
        Keepwright::Server::Topic extraTopic;
        /// False leaves the real topics out, so that `extraTopic` may script any answer.
        bool realTopics = true;
        /// One of `SavedTownsFolder`, to start from a copy of it.
        std::filesystem::path savedTowns;
    };

    TestServer() : TestServer(Setup{}) {}
    explicit TestServer(Setup setup);

    int Port() const { return options_.port; }
    const std::filesystem::path& DatabaseFile() const { return options_.database; }

    /// Runs `work` in a transaction on the server's thread, waits for it, and passes on its
    /// exception.
    void Do(const std::function<void(Keepwright::Server::Realm&)>& work);

    /// Moves the server's calendar ahead, and no other clock.
    void SkipSeconds(double seconds);

    /// Frees the port and the database.
    void Stop() { server_.reset(); }
    /// Drops every connection, and starts again on the same port and database.
    void Restart();

private:
    TemporaryFolder folder_;
    Keepwright::Server::Options options_;
    std::vector<Keepwright::Server::Topic> topics_;
    std::unique_ptr<Keepwright::Server::GameServer> server_;
};

/// The code that the server of this database mailed last; empty when there is none.
std::string LastMailedCode(const std::filesystem::path& database);

}  // namespace Orvessa::Testing
