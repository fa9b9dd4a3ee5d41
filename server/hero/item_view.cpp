#include "server/hero/item_view.hpp"

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/find_row.hpp"
#include "server/hero/skill_texts.hpp"
#include "server/hero/training.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::vector<std::string> AffixLines(const GearStats& stats) {
    std::vector<std::string> lines;
    if (stats.critPct > 0) {
        lines.push_back(fmt::format("Chí mạng +{}%", stats.critPct));
    }
    if (stats.dodgePct > 0) {
        lines.push_back(fmt::format("Né tránh +{}%", stats.dodgePct));
    }
    return lines;
}

void DescribeGear(const Hero& hero, const ItemKind& kind, ZarnItem& view) {
    const GearFamily& family = *kind.family;
    const GearStats stats = StatsOf(kind, view.roll);
    view.desc = kind.tier->desc;
    view.slot = family.slot;
    view.slotName = GearSlotOf(hero.realm, family.slot).name;
    view.weaponType = family.weaponType;
    view.compatible = hero.HasSect() && family.Fits(hero.OwnSect(), hero.OwnRoute());
    view.attack = view.statAttack = stats.attack;
    view.health = view.statHealth = stats.health;
    view.affixText = AffixLines(stats);
    view.itemLevel = kind.tier->level;
    view.requiredSectLevel = kind.tier->sectLevel;
    view.levelOk = hero.sectLevel >= kind.tier->sectLevel;
    view.changesLook =
        family.slot == kWeaponSlot || family.slot == kArmourSlot || family.slot == kHelmSlot;
    if (kind.tier->affixes > 0) {
        view.serial = fmt::format("{:06}", view.id);
    }
}

void DescribeManual(const Hero& hero, const Town& town, const Skill& skill, ZarnItem& view) {
    view.kind = "manual";
    view.desc = DescribeSkill(hero.realm, skill, 1);
    view.teachesSkill = skill.id;
    view.teachesName = skill.name;
    view.compatible = skill.IsTaughtOn(hero.routeId);
    view.learnBlockers = StudyBlockers(hero, town, skill);
    view.canLearn = view.learnBlockers.empty();
    if (const int level = hero.LevelOf(skill); level > 0 && view.compatible) {
        view.learnHint = fmt::format("Luyện lên cấp {}.", level + 1);
    }
}

}  // namespace

GearStats StatsOf(const ItemKind& kind, int roll) {
    const double factor = kind.tier->strength * (1.0 + roll / 100.0);
    return {.attack = RoundToInt(kind.family->attack * factor),
            .health = RoundToInt(kind.family->health * factor),
            .critPct = kind.family->critPct * kind.tier->affixes,
            .dodgePct = kind.family->dodgePct * kind.tier->affixes};
}

ZarnItem ItemView(const Hero& hero, const Town& town, const OwnedItem& item) {
    const ItemKind& kind = hero.KindOf(item);
    ZarnItem view{.id = item.id,
                  .key = item.key,
                  .name = kind.name,
                  .equipped = item.worn,
                  .iconId = item.key,
                  .rarity = kind.rarity,
                  .sellPrice = kind.price,
                  .sellable = kind.price > 0,
                  .roll = item.roll};
    if (const Rarity* rarity = Data::FindRow(ItemTablesOf(hero.realm).rarities, kind.rarity)) {
        view.rarityName = rarity->name;
    }
    if (kind.IsGear()) {
        DescribeGear(hero, kind, view);
    } else if (kind.teaches != nullptr) {
        DescribeManual(hero, town, *kind.teaches, view);
    } else {
        view.kind = "material";
        view.desc = kind.supply->desc;
    }
    return view;
}

}  // namespace Orvessa::Keepwright::Server
