// How long a player waits for an answer, and a room for its tick, while others load the server.
#include <algorithm>
#include <atomic>
#include <functional>
#include <future>
#include <list>
#include <map>
#include <mutex>

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "core/clock.hpp"
#include "data/initialization_data.hpp"
#include "data/player_text.hpp"
#include "net/wire/framing.hpp"
#include "net/wire/message.hpp"
#include "server/accounts/account.hpp"
#include "server/rooms/arranged.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using namespace std::chrono_literals;

// How long Measure keeps asking, in seconds. With a pause of 20 ms after each answer, that gives
// fewer than 500 questions.
constexpr double kSeconds = 10.0;
constexpr auto kGapBetweenQuestions = 20ms;

/// Many connections on one thread. Sends and hears, and keeps nothing.
class Visitor {
public:
    // The frame callback keeps `this`, so a visitor must stay at the address where it was built.
    // Load holds its visitors in a list, whose elements do not move when more are added.
    Visitor(Tidewire::SocketLoop& loop, int port)
        : link_(Tidewire::ConnectFrameLink(
              loop, {.server = {"127.0.0.1", port}, .timeout = std::chrono::seconds(30)})) {
        link_->Start({.onFrame = [this](Bytes frame) { Hear(Packet(std::move(frame))); },
                      .onEnd = [] {},
                      .onSendError = {}});
    }

    template <class... Fields>
    void Send(RequestsID id, const Fields&... fields) {
        link_->Send(Tidewire::FrameOfMessage(MakeMessage(id, fields...)));
    }

    // Replaces the former hearer of that id. Hear calls hearers while it holds the same mutex, so
    // a hearer must not call On, which would lock it twice. Send takes no lock and may be called
    // from a hearer.
    void On(RequestsID id, std::function<void(Packet&)> hear) {
        const std::scoped_lock lock(mutex_);
        hearers_[id] = std::move(hear);
    }

    /// Makes an account, and gives it.
    AccountId SignUp(const std::string& device) {
        // The hearer is registered before the request leaves; otherwise a quick answer could
        // arrive with nobody to take it. The call then blocks until the answer is in, and relies
        // on one AUTH answer for each call, since a promise can be set only once.
        std::promise<AccountId> account;
        On(RequestsID::AUTH, [&](Packet& answer) {
            // Steps over the integer that stands before the record.
            answer.ReadInt();
            account.set_value(ReadRecord<Data::InitializationData>(answer).accountID);
        });
        Send(RequestsID::AUTH, device, "", Data::EncodeString("Khách"));
        return account.get_future().get();
    }

private:
    // Reads two integers in order, the kind of packet and the request id, and leaves the rest to
    // the hearer. Other kinds, and ids without a hearer, are dropped.
    void Hear(Packet packet) {
        if (static_cast<Packet::ID>(packet.ReadInt()) != Packet::ID::CUSTOM) {
            return;
        }
        const std::scoped_lock lock(mutex_);
        const auto hearer = hearers_.find(static_cast<RequestsID>(packet.ReadInt()));
        if (hearer != hearers_.end()) {
            hearer->second(packet);
        }
    }

    std::mutex mutex_;
    std::map<RequestsID, std::function<void(Packet&)>> hearers_;
    std::shared_ptr<Tidewire::FrameLink> link_;
};

/// A server with visitors, of whom one asks for his town now and then.
class Load {
public:
    explicit Load(const std::vector<std::string>& seeds)
        : server(Testing::TestServer::Setup{.seeds = seeds}) {
        loop_.RunInBackground();
        // Notes how late each tick runs: the time now less the time it was due. Only the greatest
        // delay is kept.
        server.Do([this](Realm& realm) {
            realm.ticker.Add([this](Realm&, const Ticker::Tick& tick) {
                latestTick_ = std::max(latestTick_, TickerMilliseconds() - tick.ms);
            });
        });
    }
    // Stops the loop before the visitors are destroyed, because its callbacks point into them.
    ~Load() { loop_.Stop(); }
    Load(const Load&) = delete;

    Visitor& Add() {
        Visitor& visitor = visitors_.emplace_back(loop_, server.Port());
        // The size already counts the new visitor, so the devices are named device1, device2 and
        // so on, and each signs up for an account of its own.
        accounts.push_back(visitor.SignUp(fmt::format("device{}", visitors_.size())));
        return visitor;
    }

    void Repeat(std::chrono::milliseconds gap, std::function<void()> action) {
        loop_.Repeat(gap, std::move(action));
    }

    /// Lets the idle player ask for a while.
    void Measure(benchmark::State& state) {
        // The idle player joins only now, so the server may already be under load while he signs
        // up. His questions go out one at a time, each after the answer to the last.
        Visitor& idle = Add();
        std::vector<double> waits;
        // Forgets the delays from the set-up, so that the counter covers the measured time alone.
        server.Do([this](Realm&) { latestTick_ = 0; });
        const double end = Clock::MachineSeconds() + kSeconds;
        while (Clock::MachineSeconds() < end) {
            // Each question needs a new promise. The hearer refers to it, so the wait below must
            // end before the promise goes out of scope.
            std::promise<void> answered;
            idle.On(RequestsID::SYNC, [&](Packet&) { answered.set_value(); });
            const double asked = Clock::MachineSeconds();
            idle.Send(RequestsID::SYNC, "device");
            answered.get_future().wait();
            waits.push_back((Clock::MachineSeconds() - asked) * 1000.0);
            std::this_thread::sleep_for(kGapBetweenQuestions);
        }
        std::ranges::sort(waits);
        // The median, or the upper of the two middle values for an even number: with 4 waits it is
        // the third smallest. One question is asked at least, so the list is not empty.
        state.counters["answer_ms"] = waits.at(waits.size() / 2);
        state.counters["worst_answer_ms"] = waits.back();
        server.Do([&](Realm&) { state.counters["worst_tick_ms"] = latestTick_; });
    }

    Testing::TestServer server;
    std::vector<AccountId> accounts;

private:
    Tidewire::SocketLoop loop_;
    std::list<Visitor> visitors_;
    std::int64_t latestTick_ = 0;  ///< milliseconds after it was due
};

/// As many towns as an old server has.
void AddTowns(Realm& realm) {
    // The limit ends the recursion after 9,400 rows, which gives ids 100001 to 109400. Each new
    // town copies level, xp, shield and record from one existing town, so at least one must be
    // there already; joined with an empty selection, the insert would add none.
    realm.db.RunScript(R"(
        CREATE TEMP TABLE numbers AS
            WITH RECURSIVE counted (i) AS (SELECT 100001 UNION ALL SELECT i + 1 FROM counted LIMIT 9400)
            SELECT i FROM counted;
        INSERT INTO accounts (id, name, lower_name, device_digest)
            SELECT i, 'Cư Dân ' || i, 'cư dân ' || i, i FROM numbers;
        INSERT INTO towns SELECT i, 1 + i % 8, level, xp, i % 1000, shield_end, record
            FROM numbers, (SELECT * FROM towns LIMIT 1);
        DROP TABLE numbers;)");
}

// The id is that of the answer to listen for, which may differ from the request: a ROOM_JOIN is
// answered by ROOM_JOINED.
struct Dear {
    RequestsID id;
    std::function<void(Visitor&, int number)> send;
};

const std::map<std::string, Dear> kDearRequests = {
    {"login",
     {RequestsID::ACCOUNT,
      [](Visitor& visitor, int number) {
          // The number picks one of 40 phone names in turn, so later logins come from names
          // already used.
          visitor.Send(RequestsID::ACCOUNT, AccountOperation::LOGIN, "hero_99", "matkhau123", "",
                       fmt::format("phone{}", number % 40));
      }}},
    {"war",
     {RequestsID::ROOM_JOINED,
      [](Visitor& visitor, int number) {
          // Each number makes another key, so no two of these requests name the same room.
          visitor.Send(RequestsID::ROOM_JOIN, "world", "", fmt::format("w{}@kv", number), "|||", "",
                       0);
      }}},
    {"search",
     {RequestsID::BATTLEFIND,
      [](Visitor& visitor, int) { visitor.Send(RequestsID::BATTLEFIND, std::int64_t{0}); }}},
    {"ranking",
     {RequestsID::PLAYERSRANK,
      [](Visitor& visitor, int) { visitor.Send(RequestsID::PLAYERSRANK, 300); }}},
};

/// Forty others keep four requests each under way.
void flood(benchmark::State& state, const std::string& name) {
    constexpr int kOthers = 40;
    constexpr int kUnderWay = 4;
    const Dear& dear = kDearRequests.at(name);
    for (auto _ : state) {
        // Counted by this thread for the first requests and by the hearers for the later ones,
        // hence atomic. It is declared before `load`, as is `others`, so it outlives the loop
        // whose callbacks refer to it.
        std::atomic<int> number = 0;
        std::vector<Visitor*> others;
        Load load({"player", "bots"});
        load.server.Do(AddTowns);
        for (int i = 0; i < kOthers; ++i) {
            others.push_back(&load.Add());
        }
        load.server.Do([&](Realm& realm) {
            // Holds the forty others only; the idle player signs up later, in Measure.
            for (const AccountId account : load.accounts) {
                EditTown(realm, account, [](Town& town) { town.stock.gold = 1'000'000; });
            }
        });
        for (Visitor* other : others) {
            // Each answer sends the next request, which keeps the number under way steady at 40 *
            // 4 = 160 however slow the server is. The hearers must be in place before the first
            // requests go out.
            other->On(dear.id, [&, other](Packet&) { dear.send(*other, ++number); });
        }
        for (int i = 0; i < kOthers * kUnderWay; ++i) {
            // Goes round the visitors four times: requests 0, 40, 80 and 120 are all sent by the
            // first.
            dear.send(*others.at(i % kOthers), ++number);
        }
        load.Measure(state);
        // Every request after the first 160 was set off by an answer, so 1,000 sent means 840
        // answered.
        state.counters["served"] = number - kOthers * kUnderWay;
    }
}

/// Ten official wars with twenty people in each, who run about.
void wars(benchmark::State& state) {
    constexpr int kWars = 10;
    constexpr int kPlayers = 20;
    for (auto _ : state) {
        // Declared before `load`, because the repeated action below refers to it until the loop
        // stops.
        std::vector<Visitor*> players;
        Load load({"player", "bots"});
        for (int war = 0; war < kWars; ++war) {
            RoomTeams teams;
            for (int i = 0; i < kPlayers; ++i) {
                players.push_back(&load.Add());
                // Alternates the teams, which puts ten players on each side.
                teams[load.accounts.back()] = i % 2;
            }
            std::string key;
            load.server.Do([&](Realm& realm) {
                key = realm.State<ArrangedMatches>().Arrange(realm, "kv", teams, true);
            });
            for (int i = 0; i < kPlayers; ++i) {
                // Counts back from the end of the list, so it reaches just the twenty who were
                // added for this war.
                players.at(players.size() - 1 - i)
                    ->Send(RequestsID::ROOM_JOIN, "world", "", key, "|||", "", 0);
            }
        }
        // About 30 inputs a second from each of 200 players, or some 6,000 messages a second. All
        // players share one sequence number for each round.
        load.Repeat(33ms, [&players, number = 0]() mutable {
            ++number;
            for (Visitor* player : players) {
                player->Send(RequestsID::ROOM_INPUT, number, std::uint8_t{90}, std::uint8_t{90},
                             std::uint8_t{0});
            }
        });
        load.Measure(state);
    }
}

// One iteration each, since a pass sets its counters anew and takes at least the ten seconds of
// Measure.
BENCHMARK_CAPTURE(flood, login, "login")->Name("server/flood_login")->Iterations(1);
BENCHMARK_CAPTURE(flood, war, "war")->Name("server/flood_war")->Iterations(1);
BENCHMARK_CAPTURE(flood, search, "search")->Name("server/flood_search")->Iterations(1);
BENCHMARK_CAPTURE(flood, ranking, "ranking")->Name("server/flood_ranking")->Iterations(1);
BENCHMARK(wars)->Name("server/wars")->Iterations(1);

}  // namespace
}  // namespace Orvessa::Keepwright::Server
