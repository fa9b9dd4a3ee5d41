/*
 * Moves a hero forward: into a sect, onto another route, and up the levels of hero and sect.
 * Joining and changing route both end in `TakeRoute`, which rebuilds the loadout, teaches the
 * skills that are due and hands out a fitting weapon. `GainXp` teaches through the same
 * `TeachDueSkills` at each new level. The functions change the `Hero` they are given and do not
 * save it, so they belong inside an `EditHero` call.
 */
#include "server/hero/growth.hpp"

#include <algorithm>
#include <ranges>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "data/progression.hpp"
#include "net/wire/hero_codes.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/skills.hpp"
#include "server/hero/training.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kRoutePrefix = "ROUTE:";
constexpr const char* kNoSuchRoute = "Không có môn phái hoặc nhánh này.";

/// Teaches and slots the skills of the route that are due from level `from` up to the hero's.
void TeachDueSkills(Hero& hero, int from) {
    // A skill already known keeps its level, so going over the same levels again does no harm.
    for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
        const bool due = skill->heroLevel >= from && skill->heroLevel <= hero.level;
        if (due && hero.LevelOf(*skill) == 0) {
            hero.SetLevel(*skill, 1);
            SlotIfRoom(hero, *skill);
        }
    }
}

/// A weapon of another type goes to the bag, and the route's first weapon takes its place.
void ArmForRoute(Hero& hero) {
    if (const OwnedItem* worn = hero.WornIn(kWeaponSlot)) {
        // A weapon that suits the new route stays in hand, with its tier and roll.
        if (hero.KindOf(*worn).family->Fits(hero.OwnSect(), hero.OwnRoute())) {
            return;
        }
        // `WornIn` gives a read-only item, so it is looked up again by id to change it.
        hero.FindItem(worn->id)->worn = false;
    }
    OwnedItem weapon =
        hero.Make(GearKey(hero.realm, hero.OwnSect(), hero.OwnRoute(), kWeaponSlot, kStarterTier));
    weapon.worn = true;
    // Goes straight among the items, not through `Put`: a worn piece takes no room in the bag, so
    // it need not wait for any.
    hero.items.push_back(weapon);
}

void TakeRoute(Hero& hero, const Route& route) {
    // Comes first because the hero's sect and route, which `ArmForRoute` asks for, are derived
    // from this id.
    hero.routeId = route.id;
    hero.loadout = EmptyLoadout();
    // Levels from an earlier stay on this route were never forgotten, so those skills return as
    // they were. They are slotted before any new ones and get the first pick of the slots.
    for (const Skill* skill : SkillsOfRoute(hero.realm, route.id)) {
        if (hero.LevelOf(*skill) > 0) {
            SlotIfRoom(hero, *skill);
        }
    }
    TeachDueSkills(hero, 1);
    ArmForRoute(hero);
}

std::string Join(Hero& hero, std::string_view choice) {
    if (hero.HasSect()) {
        return "Bạn đã gia nhập môn phái rồi.";
    }
    const std::size_t bar = choice.find('|');
    // Without a bar, `bar` is `npos` and `substr` yields the whole choice, which is then the
    // sect's id. The sect's first route is taken in that case.
    const Sect* sect = FindById(AllSects(hero.realm), choice.substr(0, bar));
    if (sect == nullptr) {
        return kNoSuchRoute;
    }
    const Route* route = bar == std::string_view::npos
                             ? &sect->routes.at(0)
                             : FindById(sect->routes, choice.substr(bar + 1));
    if (route == nullptr) {
        return kNoSuchRoute;
    }
    TakeRoute(hero, *route);
    return "";  // a message would hide the client's news of the first skill
}

std::string ChangeRoute(Hero& hero, std::string_view routeId) {
    // Only routes of the hero's own sect are searched, so this can't be used to switch sects.
    const Route* route = hero.HasSect() ? FindById(hero.OwnSect().routes, routeId) : nullptr;
    if (route == nullptr) {
        return kNoSuchRoute;
    }
    if (route->id == hero.routeId) {
        return "Bạn đang theo nhánh này rồi.";
    }
    const OwnedItem* elixir = hero.FindByKey(kRouteChangeKey);
    if (elixir == nullptr) {
        return "Cần 1 Tẩy Tủy Dịch để đổi nhánh. Bảo Các có bán.";
    }
    // Paid only after all the refusals above, so a failed request costs nothing. `elixir` must not
    // be used after this, as the item may be gone.
    hero.SpendOne(elixir->id);
    // `TakeRoute` empties the loadout, so the flags are carried across it. They stay with the slot
    // positions, whatever skills now fill them.
    const std::vector<bool> autoCast = hero.loadout.activeAuto;
    TakeRoute(hero, *route);
    hero.loadout.activeAuto = autoCast;
    return "Đã chuyển sang nhánh " + route->name + ".";
}

/// Null at the top level.
const SectStep* NextSectStep(const Hero& hero) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    // The steps start at level 1, so entry 0 leads from level 1 to 2.
    return hero.sectLevel < rules.TopSectLevel() ? &rules.sectLevels[hero.sectLevel - 1] : nullptr;
}

// Shared by the preview and by `RaiseSect`, so what the player is shown is what is enforced.
Requirements RequirementsOf(const SectStep& step, const Hero& hero, const Town& town) {
    Requirements requirements;
    requirements.AddLevel("Nhà Chính", step.hall, town.HallLevel());
    requirements.AddLevel("Nhân vật", step.heroLevel, hero.level);
    requirements.AddPrice(town, step.cost);
    return requirements;
}

void DescribeNextSectLevel(const SectStep& step, const Hero& hero, const Town& town,
                           ZarnState& state) {
    const ZarnSectLevel now = OwnStrengthAt(hero, hero.sectLevel);
    const ZarnSectLevel next = OwnStrengthAt(hero, hero.sectLevel + 1);
    const Requirements requirements = RequirementsOf(step, hero, town);
    state.nextLevelDesc = fmt::format("Máu gốc: {} → {}\nCông gốc: {} → {}", Written(now.health),
                                      Written(next.health), now.attack, next.attack);
    state.sectUpGold = step.cost.gold;
    state.sectUpElixir = step.cost.elixir;
    state.sectUpRequirements = requirements.lines;
    state.canSectUp = requirements.AreMet();
}

}  // namespace

std::string ChooseSect(Hero& hero, std::string_view choice) {
    return choice.starts_with(kRoutePrefix) ? ChangeRoute(hero, choice.substr(kRoutePrefix.size()))
                                            : Join(hero, choice);
}

void GainXp(Hero& hero, int xp) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    const int cap = Data::ZarnHeroCap(hero.HallLevel());
    hero.xp += xp;
    // Loops because one gain can pass several levels. At level 3 with 90 points, and with 100 and
    // 150 needed for the next two, a gain of 200 leads to level 5 with 40 left over.
    while (hero.level < cap && hero.xp >= rules.XpToPass(hero.level)) {
        hero.xp -= rules.XpToPass(hero.level);
        hero.voHoc += rules.voHocPerLevel;
        // The level rises before the call, so the range covers just the new level.
        TeachDueSkills(hero, ++hero.level);
    }
    // At the cap the bar stops one point short of passing. Had the cap been 4 in the example
    // above, 190 would be cut to 149.
    hero.xp = std::min(hero.xp, rules.XpToPass(hero.level) - 1);
}

// Mirrors `GainXp` and has to change with it. With the numbers used there and a cap of 4, the room
// is 100 - 90 + 149 = 159, which fills the bar exactly.
int RoomForXp(const Hero& hero) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    // A hero above the cap his hall allows is measured from his own level.
    const int highest = std::max(hero.level, Data::ZarnHeroCap(hero.HallLevel()));
    int room = -hero.xp;
    for (int level = hero.level; level < highest; ++level) {
        room += rules.XpToPass(level);
    }
    if (highest < Data::ZARN_HERO_CAP.back()) {
        room += rules.XpToPass(highest) - 1;
    }
    // Points already held at the last level would make the sum negative.
    return std::max(0, room);
}

std::vector<std::string> GrowthSince(const Hero& before) {
    const Hero hero = LoadHero(before.realm, before.account);
    std::vector<std::string> words;
    if (hero.level > before.level) {
        words.push_back(fmt::format("nhân vật lên cấp {}", hero.level));
    }
    std::vector<std::string> skills;
    // `SetLevel` appends a newly learned skill, so the new ones lie past the old count.
    for (const KnownSkill& learned : hero.skills | std::views::drop(before.skills.size())) {
        skills.push_back(FindSkill(hero.realm, learned.id)->name);
    }
    if (!skills.empty()) {
        words.push_back("lĩnh hội " + Strings::Join(skills, ", "));
    }
    return words;
}

std::string RaiseSect(Hero& hero) {
    const SectStep* step = NextSectStep(hero);
    if (step == nullptr) {
        return "Môn phái đã đạt cấp tối đa.";
    }
    const Requirements requirements =
        RequirementsOf(*step, hero, LoadTown(hero.realm, hero.account));
    if (!requirements.AreMet()) {
        return requirements.Refusal();
    }
    // The price is taken after the last test and before the level rises. `step` belongs to the
    // realm's rules, so it stays valid.
    Pay(hero.realm, hero.account, step->cost);
    ++hero.sectLevel;
    return std::string(HeroCodes::SECTUP_OK);
}

void DescribeGrowth(const Hero& hero, const Town& town, ZarnState& state) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    state.sectChosen = true;
    state.sectId = hero.OwnSect().id;
    state.sectName = hero.OwnSect().name;
    state.routeId = hero.routeId;
    state.weaponType = hero.OwnRoute().weaponType;
    state.sectLevel = hero.sectLevel;
    state.characterTitle = hero.sectLevel < rules.TopSectLevel() ? "Đệ Tử" : "Chưởng Môn";
    // At the top level there is no next step, and the fields about it keep their defaults.
    if (const SectStep* step = NextSectStep(hero)) {
        DescribeNextSectLevel(*step, hero, town, state);
    }
}

}  // namespace Orvessa::Keepwright::Server
