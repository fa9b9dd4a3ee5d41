/*
 * Adds up a hero's sect level, worn gear and slotted passive skills, and turns the sums into a
 * battle unit and the figures shown to the player. `SourcesAt` gathers the inputs, and
 * `AttackShares` and `HealthShares` split each total into the hero's own part and the part his
 * gear adds. `UnitOf` and `DescribeFighter` both start from these sources, so the numbers shown
 * match those fought with. A hero must have a sect before `UnitOf`, `OwnStrengthAt` or
 * `DescribeFighter` is called.
 */
#include "server/hero/fighter.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "data/elements.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/skills.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr float kAutoHealBelow = 0.35f;
constexpr float kAutoHealSeconds = 30.0f;
constexpr float kAuraCells = 3.0f;
constexpr int kStrengthPerAttack = 5;
constexpr int kHealthPerStrength = 4;

/// Where a hero's numbers come from.
struct Sources {
    // Already depends on both the sect's level and the hero's own level.
    ZarnSectLevel base;
    GearStats gear;
    SkillBonus skills;
    // In slot order: passive, internal, then aura. Points at the realm's skills, so it owns
    // nothing.
    std::vector<const Skill*> passives;

    // Skills raise the sum of base and gear, and that bonus is rounded before the gear's
    // percentage applies to all of it. With base 100, gear 50, skills 10% and gear 20%, the bonus
    // is 15 and the attack is 165 × 1.2 = 198.
    int Attack() const {
        const int bySkills = RoundToInt((base.attack + gear.attack) * (skills.attackPct / 100.0));
        return RoundToInt((base.attack + gear.attack + bySkills) *
                          (1.0 + gear.heroAttackPct / 100.0));
    }
    // Unlike the attack, this rounds once, at the end. With base 1000, gear 200, skills 10% and
    // gear 5%, it is 1200 × 1.1 × 1.05 = 1386.
    int Health() const {
        return RoundToInt((base.health + gear.health) * (1.0 + skills.healthPct / 100.0) *
                          (1.0 + gear.heroHealthPct / 100.0));
    }
    // Drops both the flat and the percentage bonuses of the gear. The passives are left out too,
    // since `Attack` and `Health` read only the summed skill bonus.
    Sources Unarmed() const { return {.base = base, .skills = skills}; }
};

/// The parts of one of a hero's numbers. The base is what he has without his gear, his skills
/// included, so that no change of clothes touches it.
struct Shares {
    int base = 0;
    int gear = 0;
};

// The gear's share is what remains of the total, not a sum of item stats, so both parts always add
// up to the number shown. In the example of `Attack` the hero has 110 of his own and the gear
// counts for 88, its effect on the skill bonus included.
Shares AttackShares(const Sources& sources) {
    const int base = sources.Unarmed().Attack();
    return {base, sources.Attack() - base};
}

Shares HealthShares(const Sources& sources) {
    const int base = sources.Unarmed().Health();
    return {base, sources.Health() - base};
}

// Items in the bag add nothing; only worn ones count.
GearStats WornStats(const Hero& hero) {
    GearStats sum;
    for (const OwnedItem& item : hero.items) {
        if (item.worn) {
            sum.Add(StatsOf(hero.realm, item));
        }
    }
    return sum;
}

// The sect's level is a parameter so that `OwnStrengthAt` can ask about a level not yet reached.
// The hero's level, gear and skills stay as they are.
Sources SourcesAt(const Hero& hero, int sectLevel) {
    Sources sources{.base = BaseStats(hero.realm, hero.OwnSect(), sectLevel, hero.level),
                    .gear = WornStats(hero)};
    const ZarnLoadoutView& loadout = hero.loadout;
    // Active skills are left out because they work by being cast, through `ActiveSlots`, and add
    // nothing to the standing numbers.
    for (const auto* slots : {&loadout.passive, &loadout.internalSlots, &loadout.aura}) {
        for (const std::string& id : *slots) {
            // An empty slot, or an id the realm does not know, is passed over.
            if (const Skill* skill = FindSkill(hero.realm, id)) {
                sources.skills.Add(BonusAt(hero.realm, *skill, hero.LevelOf(*skill)));
                sources.passives.push_back(skill);
            }
        }
    }
    return sources;
}

Sources SourcesOf(const Hero& hero) {
    return SourcesAt(hero, hero.sectLevel);
}

// Each worn piece lends only its own part of its tier's full look, so pieces of different tiers
// can be mixed. A slot with nothing worn keeps the default look.
Look LookOf(const Hero& hero) {
    const auto worn = [&](std::string_view slot) {
        const OwnedItem* item = hero.WornIn(slot);
        return item == nullptr ? Look() : hero.KindOf(*item).tier->FullLook();
    };
    return {.armour = worn(kArmourSlot).armour,
            .helm = worn(kHelmSlot).helm,
            .weapon = worn(kWeaponSlot).weapon};
}

// The result has as many entries as the loadout and keeps their positions. A slot that holds no
// known skill stays as a blank entry instead of being dropped, so the later ones do not shift.
std::vector<Data::ZarnHeroSlot> ActiveSlots(const Hero& hero) {
    std::vector<Data::ZarnHeroSlot> slots(hero.loadout.active.size());
    const bool armed = hero.WornIn(kWeaponSlot) != nullptr;
    for (std::size_t index = 0; armed && index < slots.size(); ++index) {
        if (const Skill* skill = FindSkill(hero.realm, hero.loadout.active[index])) {
            slots[index] = CastAt(hero.realm, *skill, hero.LevelOf(*skill));
            // The automatic flag belongs to the slot's position, not to the skill. `at` throws if
            // the loadout has fewer flags than slots.
            slots[index].autoCast = hero.loadout.activeAuto.at(index);
        }
    }
    return slots;
}

/// Only a drilled hero gets the built-in skill's cooldown, and strikes it beside the slot's.
void DescribeFirstSkill(const Hero& hero, Data::Unit& unit) {
    // A blank first slot, as for a hero without a weapon, leaves the built-in skill's fields at
    // their defaults.
    if (!unit.zarnSlots.empty() && !unit.zarnSlots.front().skillId.empty()) {
        const Data::ZarnHeroSlot& skill = unit.zarnSlots.front();
        unit.zarnSkillLevel = skill.level;
        unit.zarnSkillMult = skill.mult;
        unit.zarnSkillSplash = skill.radius;
        unit.zarnSkillCooldown = hero.isDrilled ? skill.cooldown : 0;
    }
}

void AddPassives(const Sources& sources, Data::Unit& unit) {
    for (const Skill* skill : sources.passives) {
        unit.zarnPassiveIds.push_back(skill->id);
    }
    unit.zarnAutoHealPct = sources.skills.autoHealPct;
    // The threshold and the wait are the same for all heroes; only the amount healed comes from
    // the skills.
    unit.zarnAutoHealBelow = kAutoHealBelow;
    unit.zarnAutoHealCd = kAutoHealSeconds;
    unit.zarnAuraDotPct = sources.skills.auraDotPct;
    unit.zarnAuraRegenPct = sources.skills.auraRegenPct;
    // The radius is set only when an aura does something, whether it hurts or heals.
    if (unit.zarnAuraDotPct > 0.0f || unit.zarnAuraRegenPct > 0.0f) {
        unit.zarnAuraRadius = kAuraCells;
    }
}

// `ZARN_KHAC` gives the element that this one overcomes, and `OvercomerOf` searches the same table
// backwards for the one to fear.
std::string ElementText(int element) {
    return fmt::format("Hệ {} · khắc chế {} · e ngại {}", Data::ZARN_ELEM_NAME.at(element),
                       Data::ZARN_ELEM_NAME.at(Data::ZARN_KHAC.at(element)),
                       Data::ZARN_ELEM_NAME.at(OvercomerOf(element)));
}

/// In the group that `StatLines` ends with.
void AddElementLines(const Data::Unit& unit, std::vector<ZarnStatLine>& lines) {
    const auto name = [](int element) { return std::string(Data::ZARN_ELEM_NAME.at(element)); };
    // Zero means that no worn weapon is fine enough to carry an element, as `AddGearElement`
    // leaves it.
    if (unit.zarnWeaponElem > 0) {
        lines.push_back({"Tổng quát", "Hệ vũ khí", name(unit.zarnWeaponElem),
                         std::string(EffectOfWeapon(unit.zarnWeaponElem))});
    }
    // The resistance is a fraction, unlike the critical and dodge chances: 0.25 is shown as 25%.
    if (unit.zarnResistElem > 0) {
        lines.push_back({"Tổng quát", "Kháng hệ " + name(unit.zarnResistElem),
                         Format::Number(unit.zarnResistPct * 100, "0.##") + "%"});
    }
}

// The values come from the finished unit, and the sources serve only to split attack and health.
// Both must be of the same hero at the same moment, or the parts would not add up to the value
// beside them.
std::vector<ZarnStatLine> StatLines(const Data::Unit& unit, const Sources& sources) {
    const auto number = [](auto value, std::string_view after = "") {
        return Format::Number(value, "#,0.##") + std::string(after);
    };
    const auto parts = [](const Shares& shares) {
        return fmt::format("{} gốc + {} trang bị", Written(shares.base), Written(shares.gear));
    };
    // A range of zero marks a hero who fights hand to hand; he gets a word in place of a number,
    // and no note about rooms.
    const bool isRanged = unit.attackRange > 0;
    const char* attack = "Tấn công";
    const char* defence = "Phòng thủ";
    const char* force = "Nội lực";
    const char* other = "Tổng quát";
    return {
        {attack, "Công", number(unit.damage), parts(AttackShares(sources))},
        {attack, "Nhịp đánh", number(unit.attackSpeed, " giây")},
        {attack, "Tầm đánh", isRanged ? number(unit.attackRange, " ô") : "cận chiến",
         isRanged ? std::string(kReachInRooms) : ""},
        {attack, "Chí mạng", number(unit.zarnCritPct, "%")},
        {attack, "Sát thương chí mạng", "×" + number(unit.zarnCritMul)},
        {defence, "Máu", number(unit.health), parts(HealthShares(sources))},
        {defence, "Né tránh", number(unit.zarnDodgePct, "%")},
        {defence, "Tốc độ chạy", number(unit.moveSpeed, " ô/giây")},
        {force, "Nội lực tối đa", number(unit.zarnResourceMax)},
        {force, "Hồi nội lực", number(unit.zarnResourceRegen, "/giây")},
        {other, "Ngũ hành", std::string(Data::ZARN_ELEM_NAME.at(unit.zarnElement))},
        {other, "Sức tướng", number(StrengthOf(unit))},
    };
}

}  // namespace

// Builds the record in two steps: the initializer sets what stands alone, then the helpers add
// what depends on fields already set.
Data::Unit UnitOf(const Hero& hero) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    const Sect& sect = hero.OwnSect();
    const Sources sources = SourcesOf(hero);
    Data::Unit unit{.id = Data::UnitID::chuongmon,
                    .level = hero.level,
                    .databaseID = Data::zarnHeroDatabaseID,
                    .trained = true,
                    .ready = true,
                    .health = sources.Health(),
                    .moveSpeed = rules.moveSpeed,
                    .attackSpeed = sect.attackSpeed,
                    .attackRange = sect.attackRange,
                    .damage = static_cast<float>(sources.Attack()),
                    .rangedSpeed = sect.shotSpeed,
                    .priority = Data::TargetPriority::all,
                    .zarnVisual = VisualOf(sect, LookOf(hero)),
                    .zarnSect = sect.id,
                    .zarnElement = sect.element,
                    .zarnCritPct = sources.gear.critPct + RoundToInt(sources.skills.critPct),
                    .zarnDodgePct = sources.gear.dodgePct + RoundToInt(sources.skills.dodgePct),
                    .zarnSlots = ActiveSlots(hero),
                    .zarnResourceMax = rules.innerForce,
                    .zarnResourceRegen = rules.innerForceRegen,
                    .zarnBasicVfx = sect.shotProfile,
                    .zarnRoute = hero.routeId};
    // Reads `zarnSlots`, so it has to follow the initializer.
    DescribeFirstSkill(hero, unit);
    AddPassives(sources, unit);
    // Reads `zarnElement` to choose the elements of weapon and armour, so this too has to come
    // after it is set.
    AddGearElement(hero, unit);
    return unit;
}

// `DescribeNextSectLevel` calls this for the present level and the next to show what a rise would
// bring.
ZarnSectLevel OwnStrengthAt(const Hero& hero, int sectLevel) {
    const Sources sources = SourcesAt(hero, sectLevel);
    return {.level = sectLevel,
            .health = HealthShares(sources).base,
            .attack = AttackShares(sources).base};
}

// Attack is weighted far above health, and the health part is cut down to a whole number. With 198
// damage and 1386 health, that is 990 + 346 = 1336.
int StrengthOf(const Data::Unit& unit) {
    return RoundToInt(unit.damage) * kStrengthPerAttack + unit.health / kHealthPerStrength;
}

void DescribeFighter(const Hero& hero, ZarnState& state) {
    const Sources sources = SourcesOf(hero);
    // The reference points into `state`, so `state.hero` must not be replaced while the lines
    // below read from it.
    const Data::Unit& unit = state.hero.emplace(UnitOf(hero));
    state.heroVisual = unit.zarnVisual;
    const Shares attack = AttackShares(sources);
    const Shares health = HealthShares(sources);
    state.heroBaseAttack = attack.base;
    state.heroWeaponAttack = attack.gear;
    state.heroBaseHealth = health.base;
    state.heroArmorHealth = health.gear;
    state.heroElement = unit.zarnElement;
    state.heroElementName = Data::ZARN_ELEM_NAME.at(unit.zarnElement);
    state.heroElemText = ElementText(unit.zarnElement);
    state.heroStats = StatLines(unit, sources);
    // Has to follow the assignment of `heroStats`, which would wipe out these lines.
    AddElementLines(unit, state.heroStats);
    // These are appended, so `state` is expected to arrive without passives.
    for (const Skill* skill : sources.passives) {
        state.passives.push_back({.id = skill->id,
                                  .name = skill->name,
                                  .desc = DescribeSkill(hero.realm, *skill, hero.LevelOf(*skill))});
    }

    // The unit is always at full health; the present injuries travel in these separate fields.
    const HeroHealth condition = HealthOf(hero);
    state.heroHpPct = condition.share;
    state.heroKoSec = condition.knockedOutSeconds;
    state.heroFullSec = condition.secondsToFull;
}

}  // namespace Orvessa::Keepwright::Server
