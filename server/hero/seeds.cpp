#include "server/hero/seeds.hpp"

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/progression.hpp"
#include "server/army/learning.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/hero/bag.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/strongholds.hpp"
#include "server/hero/training.hpp"
#include "server/town/plans.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kFirstRoute = "SECT_01_R1";
constexpr float kHurtShare = 0.3f;
constexpr int kQuestHarvests = 3;
constexpr int kVeteranSilver = 2000;

/// Over two pages, with something for every action of the bag.
constexpr std::string_view kVeteranBag[] = {
    "ITEM_ARMOR_T1",     "ITEM_BOOTS_T1",    "ITEM_HELM_T1",      "ITEM_DAO_T1",
    "ITEM_ARMOR_T2",     "ITEM_DAO_T2",      "ITEM_F_ARMOR_T1",   "ITEM_F_HELM_T1",
    "ITEM_KIEM_T1",      "ITEM_DAO_STARTER", "ITEM_RING_BLUE",    "ITEM_BELT_PURPLE",
    "ITEM_ARMOR_YELLOW", "ITEM_HELM_YELLOW", "ITEM_DAO_YELLOW",   "ITEM_CLOAK_ORANGE",
    "MANUAL_SL_DAO_21",  "MANUAL_SL_DAO_24", "MANUAL_SL_CON_25",  "MANUAL_NM_99",
    kPotionKey,          kRouteChangeKey,    "ITEM_RUONG_VANG",   "ITEM_RUONG_CAM",
    "ITEM_CHAN_TRUYEN",  "ITEM_NGO_DAO",     "ITEM_TINH_THIET_1", "ITEM_TAY_LUYEN_1"};

std::string_view TierForHall(int hallLevel) {
    constexpr std::string_view kTiers[] = {"STARTER", "T1",     "T2",     "T2",    "BLUE",
                                           "PURPLE",  "PURPLE", "YELLOW", "ORANGE"};
    return kTiers[Clamp(hallLevel, 1, static_cast<int>(std::size(kTiers))) - 1];
}

void Join(Hero& hero, std::string_view routeId) {
    static_cast<HeroRecord&>(hero) = {.loadout = EmptyLoadout()};
    ChooseSect(hero, fmt::format("{}|{}", SectOfRoute(hero.realm, routeId).id, routeId));
}

/// New gear of one tier, in the slots that the hall has opened, in place of all belongings.
void DressIn(Hero& hero, std::string_view tier, int hallLevel) {
    hero.items.clear();
    for (const ZarnSlotDef& slot : ItemTablesOf(hero.realm).slots) {
        if (slot.unlockTH <= hallLevel) {
            const std::string key =
                GearKey(hero.realm, hero.OwnSect(), hero.OwnRoute(), slot.id, tier);
            hero.FindItem(hero.Give(key).id)->worn = true;
        }
    }
}

/// A seed that changes the player's hero, who joins the first sect unless it has one.
void AddSeed(Realm& realm, const std::string& name, std::function<void(Hero&)> change) {
    realm.seeds.Add(name, [change = std::move(change)](Realm& seeded) {
        EditHero(seeded, PlantPlayer(seeded), [&](Hero& hero) {
            if (!hero.HasSect()) {
                Join(hero, kFirstRoute);
            }
            change(hero);
        });
    });
}

void MakeVeteran(Hero& hero) {
    hero.realm.seeds.Plant("midgame");
    GrowHero(hero.realm, hero.account, std::string(hero.routeId));
    hero.silver = kVeteranSilver;
    for (const std::string_view key : kVeteranBag) {
        hero.Give(key);
    }
}

/// The martial hall of such a town lacks one level, which its player can pay for.
void LowerMartialHall(Hero& hero) {
    MakeVeteran(hero);
    EditTown(hero.realm, hero.account, [](Town& town) {
        for (TownBuilding& building : town.buildings) {
            building.level -= building.kind == Data::BuildingID::voduong ? 1 : 0;
        }
        town.Grant(town.Capacity());
    });
}

/// A veteran with all of its gear in the bag, but for the sabre of the first day.
void Undress(Hero& hero) {
    MakeVeteran(hero);
    for (const ZarnSlotDef& slot : ItemTablesOf(hero.realm).slots) {
        TakeOff(hero, slot.id);
    }
    Wear(hero, hero.Give("ITEM_DAO_STARTER").id, "vukhi");
}

/// The first stronghold outlasts such a hero for long enough to try every control on it.
void MakeProdigy(Hero& hero) {
    constexpr int kLastSkillsLevel = 10;
    for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
        if (skill->heroLevel <= kLastSkillsLevel) {
            hero.SetLevel(*skill, 1);
            SlotIfRoom(hero, *skill);
        }
    }
    hero.loadout.activeAuto = {true, false, false, false};
}

/// With so few troops, a stronghold outlasts everything that the hero tries on it.
void KeepFewTroops(const Hero& hero) {
    constexpr int kKept = 4;
    int seen = 0;
    for (const Data::Unit& troop : TroopsOf(hero.realm, hero.account)) {
        if (++seen > kKept) {
            TakeTroop(hero.realm, hero.account, troop.databaseID);
        }
    }
}

/// For a prodigy of Nga Mi, who also heals herself: the last skill waits for a slot, the others are
/// cast by themselves, and the bag has two pieces that fit her sect and two that do not.
void SpareLastSkill(Hero& hero) {
    const Skill& selfHealing = *FindSkill(hero.realm, "SKILL_NM_901");
    hero.SetLevel(selfHealing, 1);
    SlotIfRoom(hero, selfHealing);
    KeepFewTroops(hero);
    hero.loadout.active.back().clear();
    hero.loadout.activeAuto.assign(hero.loadout.activeAuto.size(), true);
    for (const char* key : {"ITEM_F_ARMOR_T1", "ITEM_F_HELM_T1", "ITEM_ARMOR_T1", "ITEM_DAO_T1"}) {
        hero.Give(key);
    }
}

/// A prodigy in the yellow set, whose first stronghold still outlasts four casts.
void MakeGilded(Hero& hero) {
    constexpr std::string_view kYellowTier = "YELLOW";
    MakeProdigy(hero);
    DressIn(hero, kYellowTier, hero.HallLevel());
}

void JumbleSlots(Hero& hero) {
    std::vector<std::string>& active = hero.loadout.active;
    std::ranges::reverse(active);
    active.front().clear();
}

/// The first skill lacks one level, and all that this level asks for is at hand.
void PrepareBreakthrough(Hero& hero) {
    hero.realm.seeds.Plant("lategame");
    GrowHero(hero.realm, hero.account, std::string(hero.routeId));
    const auto& steps = HeroRulesOf(hero.realm).skillLevels;
    hero.SetLevel(*SkillsOfRoute(hero.realm, hero.routeId).at(0), static_cast<int>(steps.size()));
    hero.voHoc = steps.back().voHoc;
    for (const std::string& key : steps.back().items) {
        hero.Give(key);
    }
    GrantGoods(hero.realm, hero.account, steps.back().cost);
}

/// Beside the swordsmen of every new account.
struct Recruits {
    int swordsmen = 0;
    int archers = 0;
};
constexpr Recruits kForTwoBattles{.swordsmen = 12, .archers = 6};
constexpr Recruits kForFiveBattles{.swordsmen = 80, .archers = 40};

void Recruit(Realm& realm, AccountId player, const Recruits& recruits) {
    GiveTroops(realm, player, Data::UnitID::barbarian, recruits.swordsmen);
    GiveTroops(realm, player, Data::UnitID::archer, recruits.archers);
}

/// The starter town and no sect, but troops, and the martial hall without which no skill is raised.
void PlantNewcomer(Realm& realm, const Recruits& recruits) {
    constexpr Cell kFreeCell{27, 14};
    const AccountId player = PlantPlayer(realm);
    EditTown(realm, player, [&](Town& town) { town.Add(Data::BuildingID::voduong, 1, kFreeCell); });
    Recruit(realm, player, recruits);
}

/// Goes from one stronghold to the next. The troops win also while the hero is still wounded.
void PlantCampaigner(Realm& realm) {
    constexpr int kTroopLevel = 3;
    PlantNewcomer(realm, {.swordsmen = 200, .archers = 100});
    for (const Data::UnitID kind : {Data::UnitID::barbarian, Data::UnitID::archer}) {
        SetTroopLevel(realm, PlantPlayer(realm), kind, kTroopLevel);
    }
}

/// A rich town of hall 2, whose hero has just joined.
void SettleFrontier(Hero& hero) {
    constexpr int kHall = 2;
    EditTown(hero.realm, hero.account, [](Town& town) {
        LayOutGrownTown(town, kHall);
        town.Grant(town.Capacity());
    });
    Recruit(hero.realm, hero.account, kForFiveBattles);
}

/// A hero of hall 3 who wears nothing, with a piece in the bag for each slot, opened or not.
void FillWardrobe(Hero& hero) {
    constexpr int kHall = 3;
    GrowAccount(hero.realm, hero.account, kHall);
    GrowHero(hero.realm, hero.account, std::string(hero.routeId));
    hero.items.clear();
    for (const ZarnSlotDef& slot : ItemTablesOf(hero.realm).slots) {
        hero.Give(
            GearKey(hero.realm, hero.OwnSect(), hero.OwnRoute(), slot.id, TierForHall(kHall)));
    }
}

/// The hero has yet to find out that skills are learned.
void ForgetSkills(Hero& hero) {
    hero.skills.clear();
    hero.loadout = EmptyLoadout();
}

/// Nothing there trains the hero, or posts a garrison.
void RemoveSchools(Hero& hero) {
    using enum Data::BuildingID;
    EditTown(hero.realm, hero.account, [](Town& town) {
        std::erase_if(town.buildings, [](const TownBuilding& building) {
            return building.kind == voduong || building.kind == tangkinh || building.kind == donthu;
        });
    });
}

}  // namespace

void GrowHero(Realm& realm, AccountId account, std::string_view routeId) {
    EditHero(realm, account, [&](Hero& hero) {
        const HeroRules& rules = HeroRulesOf(realm);
        const int hall = hero.HallLevel();
        Join(hero, routeId);
        while (hero.level < Data::ZarnHeroCap(hall)) {
            GainXp(hero, rules.XpToPass(hero.level));
        }
        hero.sectLevel += static_cast<int>(std::ranges::count_if(
            rules.sectLevels, [hall](const SectStep& step) { return step.hall < hall; }));
        for (const Stronghold& stronghold : AllStrongholds(realm)) {
            hero.strongholdWins.push_back(stronghold.sectLevel < hero.sectLevel ? 1 : 0);
        }
        hero.newbieTaskDone = true;
        DressIn(hero, TierForHall(hall), hall);
    });
}

void AddHeroSeeds(Realm& realm) {
    realm.seeds.Add("newcomer", [](Realm& seeded) { PlantNewcomer(seeded, kForTwoBattles); });
    realm.seeds.Add("campaigner", PlantCampaigner);
    realm.seeds.Add("robbers", [](Realm&) {}, Seeds::Of::World);
    AddSeed(realm, "sect", [](Hero&) {});
    for (const Sect& sect : AllSects(realm)) {
        for (const Route& route : sect.routes) {
            AddSeed(realm, route.id, [&route](Hero& hero) { Join(hero, route.id); });
        }
    }
    AddSeed(realm, "veteran", MakeVeteran);
    AddSeed(realm, "undressed", Undress);
    AddSeed(realm, "upgradable", LowerMartialHall);
    AddSeed(realm, "prodigy", MakeProdigy);
    AddSeed(realm, "spareskill", SpareLastSkill);
    AddSeed(realm, "gilded", MakeGilded);
    AddSeed(realm, "frontier", SettleFrontier);
    AddSeed(realm, "wardrobe", FillWardrobe);
    AddSeed(realm, "unskilled", ForgetSkills);
    AddSeed(realm, "unschooled", RemoveSchools);
    AddSeed(realm, "jumbled", JumbleSlots);
    AddSeed(realm, "eager", [](Hero& hero) { hero.loadout.activeAuto[1] = true; });
    AddSeed(realm, "drilled", [](Hero& hero) { hero.isDrilled = true; });
    AddSeed(realm, "breakthrough", PrepareBreakthrough);
    AddSeed(realm, "harvested", [](Hero& hero) {
        for (int harvest = 0; harvest < kQuestHarvests; ++harvest) {
            CountDeed(hero.realm, hero.account, Deed::COLLECT);
        }
    });
    AddSeed(realm, "hurt", [](Hero& hero) {
        Injure(hero, kHurtShare);
        hero.Give(kPotionKey);
    });
    AddSeed(realm, "knockedout", [](Hero& hero) {
        Injure(hero, 0.0f);
        hero.Give(kPotionKey);
    });
}

}  // namespace Orvessa::Keepwright::Server
