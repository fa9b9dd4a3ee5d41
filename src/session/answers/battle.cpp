#include "session/answers/battle.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "data/element_profile.hpp"
#include "engine/text/untagged.hpp"
#include "net/wire/payload.hpp"
#include "session/answers/readers.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"
#include "sim/state/switches.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// Older servers leave out the last fields of some answers.
bool HasInts(const Packet& packet, int count) {
    return packet.UnreadLength() >= count * static_cast<int>(sizeof(std::int32_t));
}

std::optional<Data::OpponentData> ReadOpponent(Packet& packet, std::int64_t target) {
    if (target < 1) {
        return std::nullopt;
    }
    return ReadRecord<Data::OpponentData>(packet);
}

void ReadFind(Packet& packet) {
    constexpr int kNoGold = 3;
    constexpr int kIgnored = 4;

    const std::int64_t target = packet.ReadLong();
    const std::optional<Data::OpponentData> opponent = ReadOpponent(packet, target);
    FindReceipt receipt;
    if (HasInts(packet, 2)) {
        receipt.status = packet.ReadInt();
        receipt.charged = packet.ReadInt();
    }
    if (HasInts(packet, 1)) {
        receipt.matchId = packet.ReadString();
    }

    if (opponent) {
        AdoptBattleRules(opponent->zarnElemProfile, "find");
    }
    findReceipt.Raise(receipt);
    if (receipt.status == kNoGold) {
        Toast("Không đủ Vàng để tìm trận.");
    }
    if (receipt.status == kSuccess || receipt.status == kNoGold) {
        Player::RushSync();
    }
    if (receipt.status != kIgnored) {
        findResponded.Raise(target, opponent);
    }
}

void ReadWarAttack(Packet& packet) {
    const std::int64_t target = packet.ReadLong();
    const std::optional<Data::OpponentData> opponent = ReadOpponent(packet, target);
    if (opponent) {
        AdoptBattleRules(opponent->zarnElemProfile, "war");
    }
    warAttackResponse.Raise(target, opponent);
}

void ReadStart(Packet& packet) {
    const bool matched = packet.ReadBool();
    const bool allowed = packet.ReadBool();
    BattleStart start{.confirmed = matched && allowed};
    if (start.confirmed) {
        start.winTrophies = packet.ReadInt();
        start.loseTrophies = packet.ReadInt();
        start.buildings = ReadRecord<std::vector<Data::BattleStartBuildingData>>(packet);
        start.battleStart = HasInts(packet, 1) ? packet.ReadInt() : 0;
    }
    battleStarted.Raise(start);
}

void ReadEnd(Packet& packet) {
    BattleEnd end{.stars = packet.ReadInt(),
                  .unitsDeployed = packet.ReadInt(),
                  .lootedGold = packet.ReadInt(),
                  .lootedElixir = packet.ReadInt(),
                  .lootedDark = packet.ReadInt(),
                  .trophies = packet.ReadInt(),
                  .frame = packet.ReadInt()};
    if (HasInts(packet, 3)) {
        end.serverPercentage = packet.ReadInt();
        end.serverVictory = packet.ReadInt();
        end.serverBattleType = packet.ReadInt();
    }
    battleEnded.Raise(end);
}

void ReadScout(Packet& packet) {
    if (packet.ReadInt() != kSuccess) {
        return;
    }
    const auto type = static_cast<Data::BattleType>(packet.ReadInt());
    const auto player = ReadRecord<Data::Player>(packet);
    if (!SessionHooks::roomTakesScout(player)) {
        scouted.Raise(player, type);
    }
}

void ReadReports(Packet& packet, Player& session) {
    std::vector<Data::BattleReportItem> reports;
    const int status = packet.ReadInt();
    if (status == Data::kNewReport) {
        session.SetUnreadBattleReports(packet.ReadInt());
        News(Untagged(packet.ReadString()));
        session.RushSyncRequest();
        return;
    }
    if (status == kSuccess) {
        reports = ReadRecord<std::vector<Data::BattleReportItem>>(packet);
    }
    if (!reports.empty()) {
        session.SetUnreadBattleReports(0);
    }
    reportsListed.Raise(reports);
}

void ReadReplay(Packet& packet) {
    if (packet.ReadInt() != kSuccess) {
        return;
    }
    const auto report = ReadRecord<Data::BattleReport>(packet);
    const auto defender = ReadRecord<Data::Player>(packet);
    AdoptBattleRules(report.zarnElemProfile, "replay", report.zarnMoveLock > 0);
    replayReceived.Raise(report, defender);
}

/// Puts the element profile that the server named in force.
void ApplyServer(std::string_view profile, std::string_view context) {
    Data::ZarnElemApplyServer(profile);
    const Data::ElementChoice& active = Data::ActiveElements();
    const std::string& own = active.zarnElemClientFlag;
    const bool overruled =
        !own.empty() && !Strings::EqualsIgnoreCase(own, active.tuning.zarnElemProfile);
    Log::Info("[ZARN_ELEM] profile={} src=server ctx={} boss=x{}{}", active.tuning.zarnElemProfile,
              context, Format::Number(active.tuning.zarnElemBossScale),
              overruled ? " | CO -zarnelem " + own + " BI BO QUA (server thang)" : "");
}

}  // namespace

void AdoptBattleRules(std::string_view elementProfile, std::string_view context, bool moveLock) {
    ApplyServer(elementProfile, context);
    Sim::ProcessSwitches().ZARN_MOVE_LOCK = moveLock;
}

void ReadBattleAnswer(RequestsID id, Packet& packet, Player& session) {
    using enum RequestsID;
    switch (id) {
        case BATTLEFIND:
            return ReadFind(packet);
        case WARATTACK:
            return ReadWarAttack(packet);
        case BATTLESTART:
            return ReadStart(packet);
        case BATTLEEND:
            return ReadEnd(packet);
        case SCOUT:
            return ReadScout(packet);
        case BATTLEREPORTS:
            return ReadReports(packet, session);
        case BATTLEREPORT:
            return ReadReplay(packet);
        default:
            return;
    }
}

}  // namespace Orvessa::Keepwright::Answers
