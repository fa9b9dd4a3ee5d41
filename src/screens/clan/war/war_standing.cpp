/*
 * Turns the raw records of a clan war into what the screens show: a member's standing, the outcome
 * and its colour, and ready texts for stars, team size and time. The functions keep no state and
 * work only from their arguments.
 */
#include "screens/clan/war/war_standing.hpp"

#include "data/constants.hpp"
#include "screens/parts/prompts.hpp"

namespace Orvessa::Keepwright {

bool IsComplete(const Data::ClanWarData& war) {
    // Both clans are tested before their wars are read. An id below 1 counts as no war.
    return war.clan1 && war.clan2 && war.clan1->war.id >= 1 && war.clan2->war.id >= 1;
}

// `own` must be the war of the member's clan and `foe` that of the opponent: attacks made are
// counted in the first, attacks suffered in the second.
MemberStanding StandingOf(std::int64_t memberID, const Data::ClanWar& own,
                          const Data::ClanWar& foe) {
    MemberStanding standing;
    standing.attacksDone =
        static_cast<int>(std::ranges::count(own.attacks, memberID, &Data::ClanWarAttack::attacker));
    for (const Data::ClanWarAttack& attack : foe.attacks) {
        if (attack.defender == memberID) {
            // A first attack worth 0 stars yields 0 and not an empty value. Attacks of 1, 3 and 2
            // stars yield 3.
            standing.starsLost = std::max(standing.starsLost.value_or(0), attack.stars);
        }
    }
    return standing;
}

WarOutcome OutcomeFor(std::int64_t clanID, const Data::ClanWarData& war) {
    if (war.winnerID < 1) {
        return WarOutcome::Draw;
    }
    return war.winnerID == clanID ? WarOutcome::Victory : WarOutcome::Defeat;
}

std::string NameOf(WarOutcome outcome) {
    // The order must follow WarOutcome, whose value is the index.
    constexpr std::array<Wording, 3> kNames{
        {{"Draw", "مساوی"}, {"Victory", "پیروزی"}, {"Defeat", "شکست"}}};
    return Localized(kNames.at(static_cast<std::size_t>(outcome)));
}

Color ColorOf(WarOutcome outcome, Color draw) {
    const std::array colors{draw, Color{.g = 1}, Color{.r = 1}};
    return colors.at(static_cast<std::size_t>(outcome));
}

std::string StarsText(const Data::ClanWarData& war) {
    return fmt::format("{} - {}", war.clan1Stars, war.clan2Stars);
}

std::string SizeText(int members) {
    return fmt::format("{0} VS {0}", members);
}

TimeSpan TimeLeft(const Data::ClanWar& war, DateTime now) {
    // Both limits count from the start of the war, so the battle's includes the preparation hours.
    // The result turns negative once the limit has passed.
    const int hours = war.stage == WarStage::kPreparation
                          ? Data::clanWarPrepHours
                          : Data::clanWarPrepHours + Data::clanWarBattleHours;
    return TimeSpan{hours * TimeSpan::kTicksPerHour} - (now - war.start);
}

std::string ClockText(TimeSpan span) {
    return fmt::format("{:02}:{:02}:{:02}", span.Hours(), span.Minutes(), span.Seconds());
}

}  // namespace Orvessa::Keepwright
