// The answers about battles. A screen claims one by connecting to it. Where one brings a town to
// fight, its element profile and the move lock have been applied by then.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/signal.hpp"
#include "data/battle_report.hpp"

namespace Orvessa::Keepwright::Answers {

struct FindReceipt {
    int status = 0;   ///< a `FindStatus`; 0 from a server that sends none
    int charged = 0;  ///< gold
    std::string matchId;
};
/// `BATTLEFIND`: always the receipt; then, unless its status is `Ignored`, the target and its town.
inline Signal<const FindReceipt&> findReceipt;
inline Signal<std::int64_t, const std::optional<Data::OpponentData>&> findResponded;
/// `WARATTACK`: the target and its town.
inline Signal<std::int64_t, const std::optional<Data::OpponentData>&> warAttackResponse;

struct BattleStart {
    bool confirmed = false;
    int winTrophies = 0;
    int loseTrophies = 0;
    std::optional<std::vector<Data::BattleStartBuildingData>> buildings{};
    int battleStart = 0;  ///< for the hero's injury display; 0 when refused
    int moveLock = 1;     ///< the rules, as `Data::BattleReport::zarnMoveLock` names them
    /// Which battle was refused, as its start named it. Older servers do not tell.
    std::optional<Data::BattleType> refusedType{};
    std::string refusedMatchId{};
};
/// `BATTLESTART`.
inline Signal<const BattleStart&> battleStarted;

struct BattleEnd {
    int stars = 0;
    int unitsDeployed = 0;
    int lootedGold = 0;
    int lootedElixir = 0;
    int lootedDark = 0;
    int trophies = 0;
    int frame = 0;
    int serverPercentage = -1;  ///< these three keep their defaults when the server omits them
    int serverVictory = -1;
    int serverBattleType = 0;
};
/// `BATTLEEND`.
inline Signal<const BattleEnd&> battleEnded;

struct CommandAck {
    int sequence = 0;
    int slot = 0;
    int reason = 0;
    int cooldownMilliseconds = 0;
    int serverFrame = 0;
};
/// `CMDACK`: once for each verdict on a hero's command.
inline Signal<const CommandAck&> commandAcknowledged;

/// `SCOUT`, when it succeeded and no room took it.
inline Signal<const Data::Player&, Data::BattleType> scouted;
/// `BATTLEREPORTS`: empty when it failed.
inline Signal<const std::vector<Data::BattleReportItem>&> reportsListed;
/// `BATTLEREPORT`, when it succeeded: the battle and the defender's town.
inline Signal<const Data::BattleReport&, const Data::Player&> replayReceived;

}  // namespace Orvessa::Keepwright::Answers
