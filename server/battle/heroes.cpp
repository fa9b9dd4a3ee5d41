/*
 * Gives the hero his part in battles by adding handlers to the battle events and by answering
 * requests to open a stronghold. Before a fight the army loses the guards who stay at home and
 * gets its carry limit and, outside clan wars, the hero. After a fight the hero's injuries and
 * finds are settled first, because they add to the outcome's rewards, from which the sentence
 * about the battle is then made. That sentence is either kept for the attacker's return or stored
 * in the hero's `lastBattle`, and the next battle clears it.
 */
#include "server/battle/heroes.hpp"

#include <iterator>

#include "core/strings.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/health.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/state.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void NoteLastBattle(Realm& realm, AccountId attacker, std::string_view words) {
    EditHero(realm, attacker, [words](Hero& hero) { hero.lastBattle = words; });
}

/// A clan war is fought without the hero.
void Arm(Realm& realm, AccountId attacker, const Encounter& encounter, Army& army) {
    // Clears the sentence of the battle before, so that `TellOfLostResult` cannot bring it up as
    // the result of this one.
    NoteLastBattle(realm, attacker, "");
    for (const Data::Unit& guard : GarrisonOf(realm, attacker)) {
        std::erase_if(army.troops, [&](const Data::Unit& troop) {
            return troop.databaseID == guard.databaseID;
        });
    }
    // The limit is set for every type of battle, clan wars included, since troops carry loot
    // without the hero too.
    army.carry = CarryLimit(realm, LoadTown(realm, attacker).HallLevel());
    if (encounter.type != Data::BattleType::war) {
        army.hero = HeroUnit(realm, attacker);
        // A guild battle brings the hero with a start health of 0 in place of his own, and
        // `ComeHome` in turn keeps no injuries from it.
        army.heroStartHealth = encounter.isForGuild ? 0 : HeroStartHealth(realm, attacker);
    }
}

int TroopsLost(const Data::BattleReport& report) {
    int lost = 0;
    for (const Data::BattleFrame& frame : report.frames) {
        // Counts the units placed, whether or not they survived. Two frames with 3 and 4 units,
        // one of them the hero, make 6.
        lost += static_cast<int>(
            std::ranges::count_if(frame.units, [](const Data::BattleFrameUnit& placed) {
                return placed.id != Data::zarnHeroDatabaseID;
            }));
    }
    return lost;
}

/// "+2.465 Vàng", "+0 Lương (kho đầy, mất 300 Lương)".
std::vector<std::string> GoodsInWords(const Goods& taken, const Goods& missed) {
    std::vector<std::string> words;
    // The missed part counts too, so a full store still gets its "+0" entry and the note has
    // something to follow.
    if (taken.gold + missed.gold > 0) {
        words.push_back(fmt::format("+{} Vàng", Written(taken.gold)));
    }
    if (taken.elixir + missed.elixir > 0) {
        words.push_back(fmt::format("+{} Lương", Written(taken.elixir)));
    }
    if (!words.empty()) {
        // One note covers both goods and hangs on the last entry. The check matters, as `back()`
        // needs a list that is not empty.
        words.back() += NoteOnMissed(missed);
    }
    return words;
}

/// "Trận vừa rồi: 1 sao, mất 12 lính, +300 Vàng, nhặt được Tinh Thiết 1, Uy Danh +9".
std::string AccountOf(const Outcome& outcome) {
    const int stars = outcome.fight.Field().stars();
    std::vector<std::string> parts{fmt::format("{} sao", stars)};
    if (const int lost = TroopsLost(outcome.fight.Report()); lost > 0) {
        parts.push_back(fmt::format("mất {} lính", lost));
    }
    std::vector<std::string> gains = GoodsInWords(outcome.loot, outcome.missed);
    gains.insert(gains.end(), outcome.rewards.begin(), outcome.rewards.end());
    parts.insert(parts.end(), gains.begin(), gains.end());
    // Lost trophies are no reward: a defeat without gains reads "0 sao, không có thưởng, Uy Danh
    // -5".
    if (gains.empty() && outcome.trophies <= 0) {
        parts.emplace_back("không có thưởng");
    }
    if (outcome.trophies != 0) {
        parts.push_back(fmt::format("Uy Danh {:+}", outcome.trophies));
    }
    parts.insert(parts.end(), outcome.costs.begin(), outcome.costs.end());
    return "Trận vừa rồi: " + Strings::Join(parts, ", ");
}

void TellWhoeverLeft(Realm& realm, const Outcome& outcome) {
    if (outcome.HasOnlyLooked()) {
        return;
    }
    // Whoever left hears of it on his return. For the others it waits in `lastBattle`, where
    // `TellOfLostResult` finds it if the result did not arrive.
    if (outcome.wasLeft) {
        KeepForReturn(realm, outcome.attacker, AccountOf(outcome));
    } else {
        NoteLastBattle(realm, outcome.attacker, AccountOf(outcome));
    }
}

/// A battle that still runs over a lost connection is told of once that has ended.
void TellOfLostResult(Realm& realm, AccountId attacker) {
    if (const std::string words = LoadHero(realm, attacker).lastBattle; !words.empty()) {
        KeepForReturn(realm, attacker, words);
        // Emptied once it is handed on, so that asking again does not tell it twice.
        NoteLastBattle(realm, attacker, "");
    }
}

void ComeHome(Realm& realm, Outcome& outcome) {
    const Battle& field = outcome.fight.Field();
    if (outcome.fight.Report().type == Data::BattleType::normal && !outcome.isForGuild) {
        KeepInjuries(realm, outcome.attacker, field);
        // Taken before `RewardRaid`, so that `GrowthSince` has the earlier hero to measure the
        // gains from.
        const Hero before = LoadHero(realm, outcome.attacker);
        const std::vector<Receipt> found = RewardRaid(realm, outcome.attacker, field.stars());
        if (!found.empty()) {
            outcome.rewards.push_back("nhặt được " +
                                      Strings::Join(NamesAndPlaces(realm, found), ", "));
        }
        std::ranges::move(GrowthSince(before), std::back_inserter(outcome.rewards));
        // Whoever left reads of his finds in the sentence kept for him, so here he gets the bare
        // state.
        if (found.empty() || outcome.wasLeft) {
            PushState(realm, outcome.attacker);
        } else {
            TellWithState(
                realm, outcome.attacker,
                fmt::format("Nhặt được: {}.{}", Strings::Join(NamesOf(realm, found), ", "),
                            NoteOnWaiting(realm, found)));
        }
    }
}

void HandleStronghold(Request& request) {
    const int id = request.packet.ReadInt(false);
    const auto& openers = request.realm.State<SpecialStages>().openers;
    // Special stages come first, and their own handler then answers the whole request.
    if (const auto special = openers.find(id); special != openers.end()) {
        return special->second(request);
    }
    if (const auto opponent = StrongholdFor(request.realm, request.account, id)) {
        // Runs when the battle is over, long after this request, so it holds a copy of the id and
        // no reference to the request.
        const auto settle = [id](Realm& realm, Outcome& outcome) {
            const Hero before = LoadHero(realm, outcome.attacker);
            const ZarnBattleResult result =
                SettleStronghold(realm, outcome.attacker, id, outcome.fight.Field());
            // This assignment replaces the list, so it has to come before the two steps that
            // append to it.
            outcome.rewards =
                GoodsInWords({.gold = result.rewardGold, .elixir = result.rewardElixir},
                             {.gold = result.lostGold, .elixir = result.lostElixir});
            std::ranges::move(RewardsInWords(result.rewardSilver, result.items),
                              std::back_inserter(outcome.rewards));
            std::ranges::move(GrowthSince(before), std::back_inserter(outcome.rewards));
            if (!outcome.wasLeft) {
                realm.peers.Push(outcome.attacker, MakeMessage(RequestsID::PVERESULT, result));
            }
            PushState(realm, outcome.attacker);
        };
        OfferBattle(request.realm, request.account,
                    {.defender = opponent->id,
                     .type = Data::BattleType::quest,
                     .buildings = opponent->buildings.value(),
                     .elementProfile = opponent->zarnElemProfile,
                     .settle = settle});
    }
    // Reached with or without an offered battle; a special stage has returned before.
    OpenStronghold(request);
}

}  // namespace

void InstallHeroBattles(Realm& realm) {
    BattleEvents& events = realm.State<BattleEvents>();
    events.defending.Add(AddDefenders);
    events.arming.Add(Arm);
    // `ComeHome` is added before `TellWhoeverLeft`, which puts the rewards it collects into words.
    events.fought.Add(ComeHome);
    events.fought.Add(TellWhoeverLeft);
    events.askedAgain.Add(TellOfLostResult);
    realm.router.On(RequestsID::PVEOPEN, HandleStronghold);
}

}  // namespace Orvessa::Keepwright::Server
