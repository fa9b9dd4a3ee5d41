/*
 * Hosts a game server on a background loop within the test's process. The options and topics are
 * kept, so that Restart can build the next server from them. Do reaches the realm by posting work
 * to that loop and waiting for it.
 */
#include "tests/support/server/test_server.hpp"

#include <future>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "data/serialize.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/topics.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

void Unpack(const std::filesystem::path& packed, const std::filesystem::path& database) {
    const std::string content = Data::Decompress(Files::Read(packed).value());
    if (!Files::WriteText(database, content)) {
        throw std::runtime_error("cannot write " + database.string());
    }
}

}  // namespace

TestServer::TestServer(Setup setup)
    : options_{.port = 0,
               .database = folder_ / "server.db",
               .tables = KEEPWRIGHT_SERVER_TABLES,
               .seeds = setup.seeds} {
    // The database has to be in place before the server is made.
    if (!setup.savedTowns.empty()) {
        Unpack(setup.savedTowns, options_.database);
    }
    if (setup.realTopics) {
        topics_ = Server::AllTopics();
    }
    if (setup.extraTopic) {
        topics_.push_back(setup.extraTopic);
    }
    Restart();
}

void TestServer::Do(const std::function<void(Server::Realm&)>& work) {
    Server::Realm& realm = server_->TheRealm();
    // A packaged task cannot be copied, but the lambda that shares it can. It also stores an
    // exception of the work, which get() throws again in the test.
    const auto task =
        std::make_shared<std::packaged_task<void()>>([&] { realm.Transact([&] { work(realm); }); });
    std::future<void> done = task->get_future();
    server_->Loop().Post([task] { (*task)(); });
    done.get();
}

void TestServer::SkipSeconds(double seconds) {
    Do([&](Server::Realm& realm) { realm.clock.Skip(seconds); });
}

void TestServer::Restart() {
    // Otherwise the new server would be made while the old one still held the port and database.
    Stop();
    server_ = std::make_unique<Server::GameServer>(options_, topics_);
    // The first start asks for port 0, which lets the system choose; later ones reuse its choice.
    options_.port = server_->Port();
    server_->Loop().RunInBackground();
}

std::string LastMailedCode(const std::filesystem::path& database) {
    const auto words = Strings::Words(Files::ReadText(Server::MailFileOf(database)).value_or(""));
    return words.empty() ? "" : words.back();
}

}  // namespace Orvessa::Testing
