#include "server/battle/heroes.hpp"

#include <iterator>
#include <map>

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/health.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/state.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A clan war is fought without the hero.
void Arm(Realm& realm, AccountId attacker, const Encounter& encounter, Army& army) {
    for (const Data::Unit& guard : GarrisonOf(realm, attacker)) {
        std::erase_if(army.troops, [&](const Data::Unit& troop) {
            return troop.databaseID == guard.databaseID;
        });
    }
    army.carry = CarryLimit(realm, LoadTown(realm, attacker).HallLevel());
    if (encounter.type != Data::BattleType::war) {
        army.hero = HeroUnit(realm, attacker);
        army.heroStartHealth = encounter.isForGuild ? 0 : HeroStartHealth(realm, attacker);
    }
}

int TroopsLost(const Data::BattleReport& report) {
    int lost = 0;
    for (const Data::BattleFrame& frame : report.frames) {
        lost += static_cast<int>(
            std::ranges::count_if(frame.units, [](const Data::BattleFrameUnit& placed) {
                return placed.id != Data::zarnHeroDatabaseID;
            }));
    }
    return lost;
}

std::vector<std::string> GoodsInWords(int gold, int elixir) {
    std::vector<std::string> words;
    if (gold > 0) {
        words.push_back(fmt::format("+{} Vàng", Written(gold)));
    }
    if (elixir > 0) {
        words.push_back(fmt::format("+{} Lương", Written(elixir)));
    }
    return words;
}

/// "Trận bỏ dở: 1 sao, mất 12 lính, +300 Vàng, Uy Danh +9".
std::string AccountOf(const Outcome& outcome) {
    const int stars = outcome.fight.Field().stars();
    std::vector<std::string> parts{fmt::format("{} sao", stars)};
    if (const int lost = TroopsLost(outcome.fight.Report()); lost > 0) {
        parts.push_back(fmt::format("mất {} lính", lost));
    }
    std::vector<std::string> gains = GoodsInWords(outcome.loot.gold, outcome.loot.elixir);
    gains.insert(gains.end(), outcome.rewards.begin(), outcome.rewards.end());
    parts.insert(parts.end(), gains.begin(), gains.end());
    if (gains.empty() && outcome.trophies <= 0) {
        parts.emplace_back("không có thưởng");
    }
    if (outcome.trophies != 0) {
        parts.push_back(fmt::format("Uy Danh {:+}", outcome.trophies));
    }
    parts.insert(parts.end(), outcome.costs.begin(), outcome.costs.end());
    return "Trận bỏ dở: " + Strings::Join(parts, ", ");
}

/// By attacker, of his last battle: what was sent to him, and over which connection.
struct SentResults {
    struct Result {
        int peer = 0;
        double time = 0;  ///< in seconds
        std::string account;
    };
    std::map<AccountId, Result> last;

    /// Whoever plays on after a lost connection has asked for it by then.
    void ForgetOld() {
        constexpr double kKept = 3600;
        std::erase_if(last, [oldest = Clock::Seconds() - kKept](const auto& entry) {
            return entry.second.time < oldest;
        });
    }
};

void TellWhoeverLeft(Realm& realm, const Outcome& outcome) {
    auto& results = realm.State<SentResults>();
    results.ForgetOld();
    results.last.erase(outcome.attacker);
    const bool hasOnlyLooked = outcome.fight.Report().frames.empty() && outcome.costs.empty();
    if (hasOnlyLooked) {
        return;
    }
    if (outcome.wasLeft) {
        KeepForReturn(realm, outcome.attacker, AccountOf(outcome));
    } else {
        results.last[outcome.attacker] = {outcome.peer, Clock::Seconds(), AccountOf(outcome)};
    }
}

/// Whoever asks over a new connection has lost the result with the old one. A battle that still
/// runs there is told of once that has ended.
void TellOfLostResult(Realm& realm, AccountId attacker, int peer) {
    auto& last = realm.State<SentResults>().last;
    const auto sent = last.find(attacker);
    if (sent != last.end() && sent->second.peer != peer && !realm.isFighting(attacker)) {
        KeepForReturn(realm, attacker, sent->second.account);
        last.erase(sent);
    }
}

void ComeHome(Realm& realm, const Outcome& outcome) {
    const Battle& field = outcome.fight.Field();
    if (outcome.fight.Report().type == Data::BattleType::normal && !outcome.isForGuild) {
        KeepInjuries(realm, outcome.attacker, field);
        const std::vector<Receipt> found = RewardRaid(realm, outcome.attacker, field.stars());
        if (found.empty()) {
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
    if (const auto special = openers.find(id); special != openers.end()) {
        return special->second(request);
    }
    if (const auto opponent = StrongholdFor(request.realm, request.account, id)) {
        const auto settle = [id](Realm& realm, Outcome& outcome) {
            const ZarnBattleResult result =
                SettleStronghold(realm, outcome.attacker, id, outcome.fight.Field());
            outcome.rewards = GoodsInWords(result.rewardGold, result.rewardElixir);
            std::ranges::move(RewardsInWords(result.rewardSilver, result.items),
                              std::back_inserter(outcome.rewards));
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
    OpenStronghold(request);
}

}  // namespace

void InstallHeroBattles(Realm& realm) {
    BattleEvents& events = realm.State<BattleEvents>();
    events.defending.Add(AddDefenders);
    events.arming.Add(Arm);
    events.fought.Add(ComeHome);
    events.fought.Add(TellWhoeverLeft);
    events.askedAgain.Add(TellOfLostResult);
    realm.router.On(RequestsID::PVEOPEN, HandleStronghold);
}

}  // namespace Orvessa::Keepwright::Server
