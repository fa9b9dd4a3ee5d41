// A guild war from its pairing to its verdict.
#pragma once

#include "server/guildwar/teams.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

/// By the clock alone. `Over` lasts until the last attacks have been settled.
enum class WarStage { Gathering, Scouting, Combat, Over };

struct GuildWar {
    std::int64_t id = 0;
    WarStage stage = WarStage::Gathering;
    TimeSpan left;  ///< of the stage
    GuildTeam us;
    GuildTeam them;  ///< without posts once its clan is gone
};

/// Seen from this clan; nothing while it has no rival.
std::optional<GuildWar> GuildWarOf(Realm& realm, ClanId clan);

/// One attack, as the log keeps it.
struct GuildHit {
    ClanId clan = 0;  ///< the attacker's
    AccountId attacker = 0;
    AccountId defender = 0;
    DateTime time;
    int merit = 0;
    int percentage = 0;
    bool tookHall = false;
};

/// The latest first.
std::vector<GuildHit> HitsOf(Realm& realm, std::int64_t war);
/// The best attack on each base counts.
int MeritOfSide(const std::vector<GuildHit>& hits, ClanId clan);

/// Found at `realm.State<GuildWarEvents>()`.
struct GuildWarEvents {
    /// The time is up, and what has been earned by now is counted next.
    Listeners<Realm&, const GuildWar&> concluding;
};

void DeclareGuildWar(Realm& realm, const GuildTeam& one, const GuildTeam& other);

/// What an attack that went like this earns.
GuildHit Assess(Realm& realm, const Battle& field);
/// Spends one of the attacker's orders, and counts him as having taken part.
void RecordHit(Realm& realm, const GuildWar& war, const GuildHit& hit);

/// Ends each war whose time is up and in which nobody fights any more.
void ConcludeDueGuildWars(Realm& realm);
void ConcludeGuildWar(Realm& realm, const GuildWar& war);

/// "Trận trước: THẮNG ..."; empty before the first war.
std::string LastWarOf(Realm& realm, ClanId clan);
/// Since the last war; nothing before the first.
std::optional<TimeSpan> RestSinceWar(Realm& realm, ClanId clan);

void InstallGuildWars(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
