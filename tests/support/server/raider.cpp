/*
 * Plays the attacking side of a battle, one request at a time. An attack goes through Find, Start
 * with what was found, DeployAll and End. DeployAll sends its frame without waiting for an answer
 * to it.
 */
#include "tests/support/server/raider.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

Raider::Found Raider::ReadFound(Packet answer) {
    Found found;
    // Below 1 no opponent record follows, so the next number is already the status.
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
    Packet answer = Ask(RequestsID::BATTLESTART, Data::OpponentData{.id = defender}, type, matchId);
    return answer.ReadBool() && answer.ReadBool();
}

bool Raider::Start(const Found& found) {
    // Throws when the search found no opponent.
    return Start(found.opponent.value().id, Data::BattleType::normal, found.matchId);
}

void Raider::DeployAll() {
    Data::BattleFrame frame{.frame = 1, .zarnSeq = 1};
    for (const Data::Unit& troop : Sync().units) {
        // Places repeat after twelve troops: the 13th has 12 % 12 = 0 and stands at x 16 again.
        const int place = static_cast<int>(frame.units.size() % 12);
        frame.units.push_back({.id = troop.databaseID, .x = 16 + place, .y = 0});
    }
    Send(RequestsID::BATTLEFRAME, frame);
}

Raider::Result Raider::End(std::optional<int> surrenderFrame) {
    Packet answer =
        Ask(RequestsID::BATTLEEND, surrenderFrame.has_value(), surrenderFrame.value_or(1), 1);
    // Braces evaluate their values from left to right, so these lines must keep the order of the
    // packet's fields.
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
