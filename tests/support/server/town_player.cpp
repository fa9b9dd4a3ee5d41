/*
 * Plays a town over the real protocol: `Ask` sends a request, and the answer is then decoded field
 * by field, in the order of the packet. Whatever has to bypass the rules is done inside
 * `TestServer::Do`, which hands over the realm. `First`, `Stock` and `DeployAll` begin with a new
 * `Sync`, so they see what changed before. A raid goes through `Find`, `Start`, `DeployAll` and
 * `End` in this order.
 */
#include "tests/support/server/town_player.hpp"

#include <stdexcept>

#include "net/wire/battle.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Testing {
using namespace Keepwright;

using Data::BuildingID;

// The base is built first, so `SignUp` can already talk to the server. The body relies on
// `tables_` in turn, as `Account()` reads it.
TownPlayer::TownPlayer(TestServer& server, std::string_view name)
    : TestClient(server.Port()), server_(server), tables_(SignUp(name)) {
    // Old accounts have names that no new one may have.
    server.Do([&](Server::Realm& realm) { SetName(realm, Account(), name); });
}

const Data::ServerBuilding& TownPlayer::Row(BuildingID kind, int level) const {
    for (const Data::ServerBuilding& row : tables_.serverBuildings) {
        if (row.id == Data::ToString(kind) && row.level == level) {
            return row;
        }
    }
    throw std::runtime_error("no such level of " + Data::ToString(kind));
}

Data::Player TownPlayer::Sync() {
    Packet answer = Ask(RequestsID::SYNC, Device());
    // The player's record is read only after status 1.
    if (answer.ReadInt() != 1) {
        throw std::runtime_error("the sync was refused");
    }
    return ReadRecord<Data::Player>(answer);
}

Data::Building TownPlayer::First(BuildingID kind) {
    for (const Data::Building& building : Sync().buildings) {
        if (building.id == kind) {
            return building;
        }
    }
    throw std::runtime_error("the town has no " + Data::ToString(kind));
}

Server::Goods TownPlayer::Stock() {
    const Data::Player player = Sync();
    Server::Goods stock{.gems = player.gems};
    for (const Data::Building& building : player.buildings) {
        // What still lies in a mine is no stock: 500 gold in a storage and 200 in a mine add up to
        // 500.
        if (building.id != BuildingID::goldmine && building.id != BuildingID::elixirmine) {
            stock.gold += building.goldStorage;
            stock.elixir += building.elixirStorage;
        }
    }
    return stock;
}

void TownPlayer::Arrange(const std::function<void(Server::Town&)>& change) {
    server_.Do([&](Server::Realm& realm) { EditTown(realm, Account(), change); });
}

void TownPlayer::Grow(int hallLevel) {
    server_.Do([&](Server::Realm& realm) { GrowAccount(realm, Account(), hallLevel); });
}

void TownPlayer::GoAway() {
    Sync();  // All that was sent has been served.
    // Each pass supposes that the account is gone, and another follows if it still found a peer.
    // One connection therefore takes two passes at least, the last of which finds none.
    for (bool online = true; online;) {
        server_.Do([&](Server::Realm& realm) {
            online = false;
            for (const auto& [id, peer] : realm.peers.All()) {
                if (peer.signIn.account == Account()) {
                    realm.peers.Dismiss(id);
                    online = true;
                }
            }
        });
    }
}

Raider::Found Raider::ReadFound(Packet answer) {
    Found found;
    // An id below 1 means no opponent, and no record follows it. The three fields after it come in
    // both cases.
    if (answer.ReadLong() >= 1) {
        found.opponent = ReadRecord<Data::OpponentData>(answer);
    }
    found.status = answer.ReadInt();
    found.charged = answer.ReadInt();
    found.matchId = answer.ReadString();
    return found;
}

Raider::Found Raider::Find(std::int64_t excluded) {
    return ReadFound(Ask(RequestsID::BATTLEFIND, excluded));
}

bool Raider::Start(std::int64_t defender, Data::BattleType type, std::string_view matchId) {
    Packet answer = Ask(RequestsID::BATTLESTART, Data::OpponentData{.id = defender}, type, matchId,
                        kNewestBattleRules);
    // The second flag is read only when the first is true.
    return answer.ReadBool() && answer.ReadBool();
}

bool Raider::Start(const Found& found) {
    // Throws when the search found no opponent.
    return Start(found.opponent.value().id, Data::BattleType::normal, found.matchId);
}

void Raider::DeployAll() {
    Data::BattleFrame frame{.frame = 1, .zarnSeq = 1};
    for (const Data::Unit& troop : Sync().units) {
        // Twelve places from x = 16 to 27; the thirteenth troop stands at 16 again.
        const int place = static_cast<int>(frame.units.size() % 12);
        frame.units.push_back({.id = troop.databaseID, .x = 16 + place, .y = 0});
    }
    Send(RequestsID::BATTLEFRAME, frame);
}

Raider::Result Raider::End(std::optional<int> surrenderFrame) {
    Packet answer =
        Ask(RequestsID::BATTLEEND, surrenderFrame.has_value(), surrenderFrame.value_or(1), 1);
    // Braces evaluate their values from left to right, so the reads follow the packet. The order
    // of these lines is part of the format.
    return {
        .stars = answer.ReadInt(),
        .deployed = answer.ReadInt(),
        .loot = {.gold = answer.ReadInt(), .elixir = answer.ReadInt(), .dark = answer.ReadInt()},
        .trophies = answer.ReadInt(),
        .frames = answer.ReadInt(),
        .percentage = answer.ReadInt()};
}

std::vector<Data::BattleReportItem> Raider::Reports() {
    Packet answer = Ask(RequestsID::BATTLEREPORTS);
    answer.ReadInt();
    return ReadRecord<std::vector<Data::BattleReportItem>>(answer);
}

}  // namespace Orvessa::Testing
