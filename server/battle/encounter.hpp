// A battle from its offer to its settlement: what raids, wars and strongholds have in common.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/record.hpp"
#include "server/battle/fight.hpp"
#include "server/frame/realm.hpp"
#include "server/frame/request.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/battle.json.
struct BattleRules {
    std::string elementProfile;
    int offerSeconds = 0;   ///< from showing a town to the latest start
    int battleSeconds = 0;  ///< until a battle counts as abandoned; a slow device takes long
    /// By how much a player's fights may be ahead of the clock, before his next one has to wait.
    int mostSecondsAhead = 0;
    int revengeHours = 0;
    int reportsListed = 0;
    int xpPerStar = 0;
};
RECORD(BattleRules, elementProfile, offerSeconds, battleSeconds, mostSecondsAhead, revengeHours,
       reportsListed, xpPerStar);

inline const BattleRules& BattleRulesOf(Realm& realm) {
    return realm.tables.Get<BattleRules>("battle");
}

/// What a battle came to. The kind of battle fills in the gains.
struct Outcome {
    AccountId attacker = 0;
    std::int64_t defender = 0;
    const Fight& fight;
    DateTime began;  ///< by the calendar
    Goods loot;      ///< once it is settled, what the attacker's stores have taken
    Goods missed;    ///< and what they had no room for
    /// What else it has brought him, for whoever left: "+30 Bạc", "Chiến Công 45".
    std::vector<std::string> rewards;
    /// What it has cost him beside his troops: "Quân Lệnh còn 1/2".
    std::vector<std::string> costs;
    int trophies = 0;  ///< the attacker's change
    int defenderTrophies = 0;
    bool isForGuild = false;  ///< as the `Encounter` said
    bool wasLeft = false;     ///< the attacker has gone, and reads no result

    /// Nobody was sent in. Whoever only looked loses nothing, and the defender hears nothing of it.
    bool HasOnlyLooked() const { return fight.Report().frames.empty(); }
};

/// For a refusal without a better reason.
constexpr std::string_view kTooLateToAttack = "Trận này không còn đánh được.";

/// A town that a player has been shown, and may attack once.
struct Encounter {
    std::int64_t defender = 0;  ///< an account, or minus the number of a stronghold
    Data::BattleType type = Data::BattleType::normal;
    std::vector<Data::Building> buildings;  ///< in town cells, as the client got them
    std::string elementProfile;
    std::string matchId;
    int winTrophies = 0;
    int loseTrophies = 0;
    /// Fought for the clan, in its war or against its boss: it is no raid, and the hero enters it
    /// at full strength and leaves it unhurt.
    bool isForGuild = false;
    /// Why it may not begin any more, in words for the attacker; empty while it may. Asked at the
    /// start, and again when a raid's first troops come after others could have taken the town.
    /// Without it, it always may.
    std::function<std::string(Realm&)> whyNot;
    /// Pays and takes what this kind of battle is about. The troops are already spent.
    std::function<void(Realm&, Outcome&)> settle;

    bool IsRaid() const { return type == Data::BattleType::normal && !isForGuild; }
};

/// Found at `realm.State<BattleEvents>()`.
struct BattleEvents {
    /// A town is about to be shown to an attacker: add those who defend it in person.
    Listeners<Realm&, AccountId, std::vector<Data::Building>&> defending;
    /// The army holds every ready troop and spell: add the hero, and take out who stays at home.
    Listeners<Realm&, AccountId, const Encounter&, Army&> arming;
    /// After `Encounter::settle`, for every kind of battle. A listener may add to the rewards.
    Listeners<Realm&, Outcome&> fought;
    /// The attacker asks for the result of his last battle, which has not come.
    Listeners<Realm&, AccountId> askedAgain;
};

/// What a `Fight` starts from.
Data::BattleReport BlankReport(AccountId attacker, const Encounter& encounter);

/// Settles the battle that the player left running, if any.
void SettleLeftBattle(Realm& realm, AccountId attacker);

/// Replaces the player's last offer, and settles the battle that the player left running.
void OfferBattle(Realm& realm, AccountId attacker, Encounter encounter);

/// Both cells of each building become its war cell, and those without one are left out. A town
/// whose hall has none stands as it does at home, or it could not be beaten.
void TakeWarLayout(std::vector<Data::Building>& buildings);

/// Another player's town with its defenders, as answers carry it. A war takes the war layout.
Data::OpponentData OpponentFor(Realm& realm, AccountId defender, Data::BattleType type);

bool IsUnderAttack(Realm& realm, AccountId defender);
/// The same, but for attackers who only watch: a friend would shield the town so.
bool IsBeingRaided(Realm& realm, AccountId defender);
/// A player has just been shown the town, and may attack it.
bool IsOffered(Realm& realm, AccountId defender);

/// Answers the start, the frames and the end, and settles what a player abandons.
void InstallEncounters(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
