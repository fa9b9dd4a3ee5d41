/*
 * Ties the hero's rules to the rest of the realm. A request goes from the router to a handler made
 * by `Handling`, where a small adapter reads the packet and calls the rule inside `EditHero`, and
 * the whole state goes back as the answer. The tower's events change the hero through `EditHero`
 * too, and then push the state. `IdleExperience` is shared between the two sides: tower rewards
 * add to it, and `DescribeHero` reads it.
 */
#include <map>
#include <ranges>

#include <fmt/format.h>

#include "data/progression.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/router.hpp"
#include "server/hero/bag.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/state.hpp"
#include "server/hero/strongholds.hpp"
#include "server/hero/training.hpp"
#include "server/topics.hpp"
#include "server/tower.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A damaged table stops the start.
void ReadTables(Realm& realm) {
    // The results are dropped. The lookups are made for their own sake, so that a fault shows now
    // and not in some player's request.
    ItemKindOf(realm, kPotionKey);
    for (const Stronghold& stronghold : AllStrongholds(realm)) {
        OpponentOf(realm, stronghold);
    }
}

// ---- Requests of the hero screens

/// Reads the rest of a request, changes the hero, and gives the answer's message.
using Action = std::string (*)(Hero&, Packet&);

enum class Needs { Sect, Nothing };

/// Every action, also a refused one, is answered by the whole state.
Router::Handler Handling(Action action, Needs needs = Needs::Sect) {
    // Captured by value, for the router keeps the handler long after this call has returned.
    return [action, needs](Request& request) {
        // Stands as the refusal unless the action runs and replaces it.
        std::string message = "Hãy gia nhập một môn phái trước.";
        EditHero(request.realm, request.account, [&](Hero& hero) {
            if (needs == Needs::Nothing || hero.HasSect()) {
                // The packet is read only in here, so a refused request leaves the rest of it
                // unread.
                message = action(hero, request.packet);
            }
        });
        // Comes after the edit, so that the state in the answer already shows what was stored.
        AnswerWithState(request, message);
    };
}

// The rule is a template argument and not a captured value, so each instance is a plain function
// and fits the pointer type `Action`.
template <auto Rule>
std::string ByText(Hero& hero, Packet& packet) {
    return Rule(hero, packet.ReadString());
}

template <auto Rule>
std::string ByKindAndCount(Hero& hero, Packet& packet) {
    // The names are bound by position, so they depend on the order of the fields in
    // `TroopsRequest`.
    const auto [kind, count] = ReadLayout<TroopsRequest>(packet);
    return Rule(hero, kind, count);
}

std::string OnEquip(Hero& hero, Packet& packet) {
    const auto [item, slot] = ReadLayout<EquipRequest>(packet);
    return Wear(hero, item, slot);
}

std::string OnSectUp(Hero& hero, Packet&) {
    return RaiseSect(hero);
}

std::string OnLearn(Hero& hero, Packet& packet) {
    return StudyManual(hero, packet.ReadLong());
}

std::string OnLoadout(Hero& hero, Packet& packet) {
    return ChangeLoadout(hero, ReadLayout<LoadoutChange>(packet));
}

std::string OnBag(Hero& hero, Packet& packet) {
    return HandleBag(hero, ReadLayout<BagOrder>(packet));
}

void RouteHeroRequests(Router& router) {
    // Changes nothing, so it needs neither an edit nor a sect.
    router.On(RequestsID::STATE, [](Request& request) { AnswerWithState(request); });
    router.On(RequestsID::EQUIP, Handling(OnEquip));
    router.On(RequestsID::UNEQUIP, Handling(ByText<TakeOff>));
    router.On(RequestsID::SECTUP, Handling(OnSectUp));
    // With the default, a hero without a sect would be refused the very request that gives him
    // one.
    router.On(RequestsID::SECTCHOOSE, Handling(ByText<ChooseSect>, Needs::Nothing));
    router.On(RequestsID::SKILLUP, Handling(ByText<RaiseSkill>));
    router.On(RequestsID::LEARN, Handling(OnLearn));
    router.On(RequestsID::MANUALBUY, Handling(ByText<BuyManual>));
    // Orders to troops are open to a player who has no sect yet, as is the next request.
    router.On(RequestsID::GARRISON, Handling(ByKindAndCount<SetGarrison>, Needs::Nothing));
    router.On(RequestsID::FORMATION, Handling(ByKindAndCount<SetFormation>, Needs::Nothing));
    router.On(RequestsID::LOADOUT, Handling(OnLoadout));
    router.On(RequestsID::INV, Handling(OnBag));
}

// ---- The hero's part of the state

/// What heroes have won by idling, which no battle's report may count as its own.
struct IdleExperience {
    std::map<AccountId, int> won;
};

void DescribeHero(const Town& town, ZarnState& state) {
    Realm& realm = town.realm;
    const HeroRules& rules = HeroRulesOf(realm);
    // A copy, so describing cannot change what is stored.
    const Hero hero = LoadHero(realm, town.account);
    state.guildCreateSilver = rules.guildSilver;
    state.heroName = NameOf(realm, town.account);
    state.heroLevel = hero.level;
    state.heroXp = hero.xp;
    state.heroXpNeed = rules.XpToPass(hero.level);
    state.heroCap = Data::ZarnHeroCap(town.HallLevel());
    state.sectMaxLevel = rules.TopSectLevel();
    state.voHoc = hero.voHoc;
    // For an account that has won nothing yet, `[]` enters a 0, and that is what the state shows.
    state.idleXp = realm.State<IdleExperience>().won[town.account];
    state.newbieTttDone = hero.newbieTaskDone;
    state.newbieTttKills = rules.newbieKills;
    for (const Sect& sect : AllSects(realm)) {
        state.sects.push_back(SectView(realm, sect));
    }
    DescribeBag(hero, town, state);
    DescribeMuster(hero, town, state);
    // `OwnSect` and `OwnRoute` throw before a sect is chosen. Until then these parts of the state
    // keep their defaults.
    if (hero.HasSect()) {
        DescribeGrowth(hero, town, state);
        DescribeFighter(hero, state);
        DescribeTraining(hero, town, state);
        DescribeStrongholds(hero, state);
    }
}

// ---- What other topics bring about

/// A visit to the merchant does not outlast its session.
void LeaveMerchant(Realm& realm, AccountId account, Initialization&) {
    // Cleared at the next sign-in, so it holds however the last session ended.
    EditHero(realm, account, [](Hero& hero) { hero.shopOpen = false; });
}

/// The client knows the limits that these buildings set from the state.
constexpr auto kAnnounceLimits = [](Realm& realm, AccountId account, Data::BuildingID kind,
                                    auto... /*level*/) {
    using enum Data::BuildingID;
    if (kind == townhall || kind == donthu || kind == voduong || kind == tangkinh) {
        PushState(realm, account);
    }
};

void ServeTower(TowerEvents& tower) {
    tower.weighing.Add([](Realm& realm, AccountId account, Climber& climber) {
        // Without a sect the climber is left as the tower handed it in.
        if (const Hero hero = LoadHero(realm, account); hero.HasSect()) {
            climber = {.exists = true,
                       .strength = StrengthOf(UnitOf(hero)),
                       .knockedOut = HealthOf(hero).IsKnockedOut()};
        }
    });
    tower.rewarding.Add([](Realm& realm, AccountId account, IdleReward& reward) {
        EditHero(realm, account, [&](Hero& hero) {
            // Cut before it is granted, and written back to the tower's own reward: 500 points
            // with room for 120 become 120 in the grant, in the total below and for the tower.
            reward.xp = std::min(reward.xp, RoomForXp(hero));
            // Taken before the grant, to tell afterwards what it has brought.
            const int level = hero.level;
            const std::size_t known = hero.skills.size();
            GrantReward(hero, {.silver = reward.silver, .xp = reward.xp});
            if (hero.level > level) {
                reward.news.push_back(fmt::format("Nhân vật lên cấp {}.", hero.level));
            }
            // Counts on new skills being appended: with 3 known before and 5 now, the last 2 are
            // announced. Reordering the list during a grant would announce the wrong ones.
            for (const KnownSkill& learned : hero.skills | std::views::drop(known)) {
                reward.news.push_back(
                    fmt::format("Lĩnh hội {}.", FindSkill(realm, learned.id)->name));
            }
        });
        // After the edit, which may have cut the amount, and before the push, whose state shows
        // this total.
        realm.State<IdleExperience>().won[account] += reward.xp;
        PushState(realm, account);
    });
    tower.defeated.Add([](Realm& realm, AccountId account, bool wasIdling) {
        EditHero(realm, account, [](Hero& hero) { Injure(hero, 0.0f); });
        // The wound is stored by now, so either message carries a state that shows it.
        if (wasIdling) {
            TellWithState(realm, account, "Tướng bị hạ gục trong tháp, phải DƯỠNG THƯƠNG.");
        } else {
            PushState(realm, account);  // he has seen it happen
        }
    });
    tower.left.Add(TellWithState);
}

}  // namespace

void InstallHero(Realm& realm) {
    // Comes first, so that a damaged table stops the start before anything of the hero is
    // registered.
    ReadTables(realm);
    AddHeroSchema(realm);
    RouteHeroRequests(realm.router);
    InstallDailyQuests(realm);
    AddHeroSeeds(realm);

    realm.State<StateEvents>().describing.Add(DescribeHero);
    realm.State<AccountEvents>().signingIn.Add(LeaveMerchant);
    // One generic lambda serves both events, since its trailing pack takes whatever arguments
    // follow the building.
    realm.State<TownEvents>().built.Add(kAnnounceLimits);
    realm.State<TownEvents>().upgraded.Add(kAnnounceLimits);
    ServeTower(realm.State<TowerEvents>());
}

}  // namespace Orvessa::Keepwright::Server
