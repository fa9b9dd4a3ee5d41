/*
 * Turns battle packets into signals for the screens. RouteBattleAnswers ties each request id to a
 * reader, which takes the fields off the packet in wire order, fills a record and raises it. The
 * find, war and replay readers call AdoptBattleRules before they raise the town, because a
 * listener may start the simulation at once. Reading consumes the packet, so the order of the
 * reads is part of the protocol.
 */
#include "session/answers/battle.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "data/elements.hpp"
#include "net/wire/battle.hpp"
#include "session/answers/readers.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "sim/state/switches.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// Older servers leave out the last fields of some answers.
bool HasInts(const Packet& packet, int count) {
    // Only looks at the unread length and consumes nothing. A count of 2 asks for 8 unread bytes.
    return packet.UnreadLength() >= count * static_cast<int>(sizeof(std::int32_t));
}

void ReadFind(Packet& packet) {
    const auto [target, opponent] = ReadLayout<TargetAnswer>(packet);
    FindReceipt receipt;
    // Status and charge are read as a pair or not at all; without them the receipt keeps its
    // zeros.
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
    // The receipt goes out before the target, so a listener already knows the charge and the match
    // id when the town arrives.
    findReceipt.Raise(receipt);
    const auto status = static_cast<FindStatus>(receipt.status);
    if (status == FindStatus::NoGold) {
        Toast("Không đủ Vàng để tìm trận.");
    }
    // Both outcomes concern the player's gold, so a sync is asked for at once.
    if (status == FindStatus::Found || status == FindStatus::NoGold) {
        Player::RushSync();
    }
    if (status != FindStatus::Ignored) {
        findResponded.Raise(target, opponent);
    }
}

void ReadWarAttack(Packet& packet) {
    const auto [target, opponent] = ReadLayout<TargetAnswer>(packet);
    if (opponent) {
        AdoptBattleRules(opponent->zarnElemProfile, "war");
    }
    warAttackResponse.Raise(target, opponent);
}

void ReadStart(Packet& packet) {
    const bool matched = packet.ReadBool();
    const bool allowed = packet.ReadBool();
    // Both flags must be true. A start that is matched but not allowed takes the refusal branch
    // below.
    BattleStart start{.confirmed = matched && allowed};
    if (start.confirmed) {
        start.winTrophies = packet.ReadInt();
        start.loseTrophies = packet.ReadInt();
        start.buildings = ReadRecord<std::vector<Data::BattleStartBuildingData>>(packet);
        start.battleStart = HasInts(packet, 1) ? packet.ReadInt() : 0;
        // The last two fields are optional one by one. With 4 bytes left after the buildings,
        // battleStart is read and moveLock falls back to 1, the lock being on.
        start.moveLock = HasInts(packet, 1) ? packet.ReadInt() : 1;
    } else if (HasInts(packet, 1)) {
        start.refusedType = static_cast<Data::BattleType>(packet.ReadInt());
        start.refusedMatchId = packet.ReadString();
    }
    battleStarted.Raise(start);
}

void ReadEnd(Packet& packet) {
    // Braced initializers run from left to right, so the order of these members is the order on
    // the wire. Moving one would swap values without an error.
    BattleEnd end{.stars = packet.ReadInt(),
                  .unitsDeployed = packet.ReadInt(),
                  .lootedGold = packet.ReadInt(),
                  .lootedElixir = packet.ReadInt(),
                  .lootedDark = packet.ReadInt(),
                  .trophies = packet.ReadInt(),
                  .frame = packet.ReadInt()};
    // All three or none: with only 8 bytes left, the defaults -1, -1 and 0 stay.
    if (HasInts(packet, 3)) {
        end.serverPercentage = packet.ReadInt();
        end.serverVictory = packet.ReadInt();
        end.serverBattleType = packet.ReadInt();
    }
    battleEnded.Raise(end);
}

void ReadScout(Packet& packet) {
    if (ReadField<PlainStatus>(packet) != PlainStatus::Done) {
        return;
    }
    const auto type = static_cast<Data::BattleType>(packet.ReadInt());
    const auto player = ReadRecord<Data::Player>(packet);
    if (!SessionHooks::roomTakesScout(player)) {
        scouted.Raise(player, type);
    }
}

void ReadReports(Packet& packet) {
    std::vector<Data::BattleReportItem> reports;
    if (ReadField<PlainStatus>(packet) == PlainStatus::Done) {
        reports = ReadRecord<std::vector<Data::BattleReportItem>>(packet);
    }
    // A failed answer also gives an empty list. It is still raised, so that a waiting screen hears
    // of it, but the unread count is left alone.
    if (!reports.empty()) {
        Player::instanse->SetUnreadBattleReports(0);
    }
    reportsListed.Raise(reports);
}

void ReadReplay(Packet& packet) {
    if (ReadField<PlainStatus>(packet) != PlainStatus::Done) {
        return;
    }
    const auto report = ReadRecord<Data::BattleReport>(packet);
    const auto defender = ReadRecord<Data::Player>(packet);
    // A replay must run under the rules of its recording, so the lock comes from the report: 0
    // turns it off, 1 turns it on.
    AdoptBattleRules(report.zarnElemProfile, "replay", report.zarnMoveLock > 0);
    replayReceived.Raise(report, defender);
}

/// Puts the element profile that the server named in force.
void ApplyServer(std::string_view profile, std::string_view context) {
    Data::ZarnElemApplyServer(profile);
    const Data::ElementChoice& active = Data::ActiveElements();
    const std::string& own = active.zarnElemClientFlag;
    // A client flag counts as overruled when it is set and differs from the active profile in more
    // than letter case. This affects only the log line.
    const bool overruled =
        !own.empty() && !Strings::EqualsIgnoreCase(own, active.tuning.zarnElemProfile);
    Log::Info("[ZARN_ELEM] profile={} src=server ctx={} boss=x{}{}", active.tuning.zarnElemProfile,
              context, Format::Number(active.tuning.zarnElemBossScale),
              overruled ? " | CO -zarnelem " + own + " BI BO QUA (server thang)" : "");
}

}  // namespace

void AdoptBattleRules(std::string_view elementProfile, std::string_view context, bool moveLock) {
    ApplyServer(elementProfile, context);
    // Written on each call, so a replay without the lock does not leave it off for the next
    // battle: the find, war and stronghold answers pass the default, true.
    Sim::ProcessSwitches().ZARN_MOVE_LOCK = moveLock;
}

void RouteBattleAnswers() {
    using enum RequestsID;
    using AnswerRouter::On;
    On(BATTLEFIND, ReadFind);
    On(WARATTACK, ReadWarAttack);
    On(BATTLESTART, ReadStart);
    On(BATTLEEND, ReadEnd);
    On(SCOUT, ReadScout);
    On(BATTLEREPORTS, ReadReports);
    On(BATTLEREPORT, ReadReplay);
}

}  // namespace Orvessa::Keepwright::Answers
