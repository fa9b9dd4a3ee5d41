// What is read from a war's record, for its map and its history.
#pragma once

#include "data/clan_war.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// Values of `Data::ClanWar::stage`.
namespace WarStage {
inline constexpr int kOver = 0;
inline constexpr int kPreparation = 1;
inline constexpr int kBattle = 2;
}  // namespace WarStage

/// Both clans are there, each with its war.
bool IsComplete(const Data::ClanWarData& war);

struct MemberStanding {
    int attacksDone = 0;
    std::optional<int> starsLost;  ///< to the best attack on the member's town, if there was one
};

MemberStanding StandingOf(std::int64_t memberID, const Data::ClanWar& own,
                          const Data::ClanWar& foe);

enum class WarOutcome { Draw, Victory, Defeat };

WarOutcome OutcomeFor(std::int64_t clanID, const Data::ClanWarData& war);
std::string NameOf(WarOutcome outcome);
/// Green, red, or `draw`.
Color ColorOf(WarOutcome outcome, Color draw);

/// "12 - 9".
std::string StarsText(const Data::ClanWarData& war);
/// "5 VS 5".
std::string SizeText(int members);

/// Until the end of the war's present stage.
TimeSpan TimeLeft(const Data::ClanWar& war, DateTime now);
/// "07:05:09". Whole days are dropped.
std::string ClockText(TimeSpan span);

}  // namespace Orvessa::Keepwright
