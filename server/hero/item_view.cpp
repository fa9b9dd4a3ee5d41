/*
 * Works out what a piece of gear is worth and turns an owned item into the view that a player
 * sees. `ItemView` fills in what all items share, then hands over to the part for gear or for
 * manuals, or finishes a material itself. The numbers of gear come from `StatsOf` and its lines
 * from `LinesOf`, and the view splits the total into the piece's own share and that of the lines.
 * Fit, look, element and hints are judged against the hero passed in, so one item can read
 * differently to two players. `AddGearElement` brings the elements of worn gear to a unit by the
 * same rule that the view words.
 */
#include "server/hero/item_view.hpp"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/elements.hpp"
#include "data/item_rules.hpp"
#include "data/progression.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/skills.hpp"
#include "server/hero/training.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Gives each line twice: as `id:value`, joined by semicolons in `affix`, and in words in
// `affixText`.
void DescribeLines(Realm& realm, const std::vector<AffixLine>& lines, ZarnItem& view) {
    std::vector<std::string> codes;
    for (const AffixLine& line : lines) {
        const Affix& affix = AffixOf(realm, line.id);
        codes.push_back(fmt::format("{}:{}", line.id, line.value));
        view.affixText.push_back(fmt::format("{} +{}{}", affix.name, line.value, affix.unit));
    }
    view.affix = Strings::Join(codes, ";");
}

// A line whose id is not in the table adds to no stat here, though `DescribeLines` still shows it.
void AddLine(const AffixLine& line, GearStats& stats) {
    const struct {
        std::string_view affix;
        int GearStats::* stat;
    } kinds[] = {{kCritAffix, &GearStats::critPct},
                 {kDodgeAffix, &GearStats::dodgePct},
                 {kAttackAffix, &GearStats::attack},
                 {kHealthAffix, &GearStats::health}};
    for (const auto& kind : kinds) {
        if (kind.affix == line.id) {
            stats.*kind.stat += line.value;
        }
    }
}

/// Adds what a piece is fine enough for to its view, as the last of its lines. Friends who pass it
/// on see another element, and so are told why.
void DescribeElement(const Hero& hero, const ItemKind& kind, ZarnItem& view) {
    if (!hero.HasSect()) {
        return;
    }
    const auto add = [&view](int element, std::string line) {
        view.affix += fmt::format(";ELEM:{}", element);
        view.affixText.push_back(std::move(line));
    };
    const int own = hero.OwnSect().element;
    // A weapon strikes with the wearer's own element, while armour guards against the one that
    // overcomes it.
    const int feared = OvercomerOf(own);
    if (kind.family->slot == kWeaponSlot && kind.tier->element.blow > 0) {
        add(own, fmt::format("Hệ phụ {} ({}), theo hệ người mang", Data::ZARN_ELEM_NAME.at(own),
                             EffectOfWeapon(own)));
    }
    if (kind.family->slot == kArmourSlot && kind.tier->element.resistance > 0) {
        add(feared,
            fmt::format("Hệ phụ kháng {}, theo hệ người mang", Data::ZARN_ELEM_NAME.at(feared)));
    }
}

// An empty slot gives a default element, which spares the callers a null check.
TierElement Worn(const Hero& hero, std::string_view slot) {
    const OwnedItem* item = hero.WornIn(slot);
    return item == nullptr ? TierElement() : hero.KindOf(*item).tier->element;
}

/// The row that the hero's figure shows for a piece, or for none: then a starter's weapon.
int LookWith(const Hero& hero, std::string_view slot, const OwnedItem* item) {
    const bool isWeapon = slot == kWeaponSlot;
    const GearTier& starter = TierOf(hero.realm, kStarterTier);
    // A bare hand still shows a weapon, so putting on one with the starter's look changes nothing
    // to see.
    if (item == nullptr) {
        return isWeapon ? starter.weaponLook : 0;
    }
    const GearTier& tier = *hero.KindOf(*item).tier;
    return isWeapon ? tier.weaponLook : tier.armourLook;
}

/// Against what the hero wears now. A piece that is worn is compared with none.
bool ChangesLook(const Hero& hero, std::string_view slot, const OwnedItem& item) {
    // A sect's own figure has no helms of its own.
    const bool showsHelm = hero.HasSect() && hero.OwnRoute().model.empty();
    const bool isSeen =
        slot == kWeaponSlot || slot == kArmourSlot || (slot == kHelmSlot && showsHelm);
    const OwnedItem* worn = hero.WornIn(slot);
    // Told by id, for two pieces of the same kind share their key.
    const bool isWorn = worn != nullptr && worn->id == item.id;
    // For a worn piece this answers whether taking it off would change the figure.
    return isSeen && LookWith(hero, slot, &item) != LookWith(hero, slot, isWorn ? nullptr : worn);
}

void DescribeGear(const Hero& hero, const OwnedItem& item, ZarnItem& view) {
    const ItemKind& kind = hero.KindOf(item);
    const GearFamily& family = *kind.family;
    const GearStats stats = StatsOf(hero.realm, item);
    view.desc = kind.tier->desc;
    view.slot = family.slot;
    view.slotName = GearSlotOf(hero.realm, family.slot).name;
    view.weaponType = family.weaponType;
    view.compatible = Suits(hero, kind);
    // `StatsOf` adds the lines unscaled and after rounding, so subtracting them gives back the
    // piece's own share exactly. Of 120 attack with 15 from lines, `attack` shows 105 and
    // `statAttack` 120.
    GearStats ofLines;
    for (const AffixLine& line : LinesOf(kind, item)) {
        AddLine(line, ofLines);
    }
    view.attack = stats.attack - ofLines.attack;
    view.health = stats.health - ofLines.health;
    view.statAttack = stats.attack;
    view.statHealth = stats.health;
    // `DescribeLines` sets `affix` and `DescribeElement` appends to it, so they must run in this
    // order.
    DescribeLines(hero.realm, LinesOf(kind, item), view);
    DescribeElement(hero, kind, view);
    view.itemLevel = kind.tier->level;
    view.requiredSectLevel = kind.tier->sectLevel;
    view.levelOk = hero.sectLevel >= kind.tier->sectLevel;
    view.changesLook = ChangesLook(hero, family.slot, item);
}

/// "Thiếu Lâm", or "Thiếu Lâm · Đao Pháp" for one route alone.
std::string SchoolName(Realm& realm, const Skill& skill) {
    // A skill's school is the id of either a whole sect or a single route, so both are tried.
    for (const Sect& sect : AllSects(realm)) {
        if (skill.school == sect.id) {
            return sect.name;
        }
        if (const Route* route = FindById(sect.routes, skill.school)) {
            return sect.name + " · " + route->name;
        }
    }
    return "";
}

void DescribeManual(const Hero& hero, const Town& town, const OwnedItem& item, ZarnItem& view) {
    // Only for a kind that teaches: `ItemView` has checked the pointer before it calls this.
    const Skill& skill = *hero.KindOf(item).teaches;
    view.kind = "manual";
    view.slotName = SchoolName(hero.realm, skill);
    view.teachesSkill = skill.id;
    view.teachesName = skill.name;
    view.compatible = Suits(hero, hero.KindOf(item));
    view.learnBlockers = StudyBlockers(hero, town, item);
    view.canLearn = view.learnBlockers.empty();
    const int level = hero.LevelOf(skill);
    // Whether the manual can raise a skill that the hero already has. The last entry of the table
    // serves as the top level.
    const bool trainsOn =
        level > 0 && view.compatible && level < Data::ZARN_SKILL_BY_VODUONG.back();
    // At level 3 this tells of the step to 4. Otherwise it tells of the skill as it stands, and of
    // level 1 for one not learned, whose level counts as 0.
    view.desc = trainsOn ? DescribeStep(hero.realm, skill, level + 1)
                         : DescribeSkill(hero.realm, skill, std::max(level, 1));
    if (level == 0 && view.compatible) {
        view.desc = fmt::format("Tự mở ở cấp nhân vật {}. {}", skill.heroLevel, view.desc);
    }
    if (trainsOn) {
        view.learnHint = DescribeStudy(hero, item);
    }
}

}  // namespace

// A field that joins the struct must be added here as well, or sums will lose it.
void GearStats::Add(const GearStats& more) {
    attack += more.attack;
    health += more.health;
    critPct += more.critPct;
    dodgePct += more.dodgePct;
    heroAttackPct += more.heroAttackPct;
    heroHealthPct += more.heroHealthPct;
}

// Until the forge has changed a piece, its lines follow from its kind: a tier with 2 affixes gives
// the family's line twice. The parentheses matter, for they ask for that many copies of one line.
std::vector<AffixLine> LinesOf(const ItemKind& kind, const OwnedItem& item) {
    return item.lines.empty() ? std::vector(kind.tier->affixes, kind.family->line) : item.lines;
}

GearStats StatsOf(Realm& realm, const OwnedItem& item) {
    const ItemKind& kind = ItemKindOf(realm, item.key);
    GearStats stats;
    // Tier and luck multiply: a strength of 2 with a roll of 10 gives 2.2. If the enhancement then
    // adds 20 percent, the factor is 2.64, and a family attack of 50 becomes 132.
    double factor = kind.tier->strength * (1.0 + item.roll / 100.0);
    if (item.plus > 0) {
        // The first entry belongs to +1, hence the subtraction. A piece at +0 has no entry and
        // must not get here, and `at` throws for a plus beyond the table.
        factor *= 1.0 + ItemTablesOf(realm).plusPct.at(item.plus - 1) / 100.0;
        const double heroPct = kHeroPercentByPlus.at(item.plus - 1);
        const bool isWeapon = kind.family->slot == kWeaponSlot;
        // Enhancing a weapon raises the hero's attack by a percentage, and enhancing other gear
        // raises the health, by a share of that percentage.
        stats.heroAttackPct = isWeapon ? heroPct : 0.0;
        stats.heroHealthPct = isWeapon ? 0.0 : heroPct / kWeaponShareOfOtherGear;
    }
    stats.attack = RoundToInt(kind.family->attack * factor);
    stats.health = RoundToInt(kind.family->health * factor);
    // Added after rounding, so neither luck nor enhancement scales them. `DescribeGear` relies on
    // this.
    for (const AffixLine& line : LinesOf(kind, item)) {
        AddLine(line, stats);
    }
    return stats;
}

// An id of 0 has no serial. Others are padded to six digits, so 42 reads "000042", and a longer id
// is shown whole.
std::string SerialOf(std::int64_t itemId) {
    return itemId == 0 ? "" : fmt::format("{:06}", itemId);
}

bool Suits(const Hero& hero, const ItemKind& kind) {
    if (kind.IsGear()) {
        // The sect is checked first, because `OwnSect` and `OwnRoute` throw without one.
        return hero.HasSect() && kind.family->Fits(hero.OwnSect(), hero.OwnRoute());
    }
    // What is neither gear nor a manual suits everybody.
    return kind.teaches == nullptr || kind.teaches->IsTaughtOn(hero.routeId);
}

ZarnItem ItemView(const Hero& hero, const Town& town, const OwnedItem& item) {
    const ItemKind& kind = hero.KindOf(item);
    // The price is that of the whole pile: 3 pieces at 20 show 60. Only gear is marked as
    // sellable, and `washed` means that the piece carries lines of its own instead of its kind's.
    ZarnItem view{.id = item.id,
                  .key = item.key,
                  .name = ItemName(hero.realm, item),
                  .equipped = item.worn,
                  .iconId = item.key,
                  .rarity = kind.rarity,
                  .sellPrice = kind.price * item.stack,
                  .sellable = kind.IsGear() && kind.price > 0,
                  .plus = item.plus,
                  .stack = item.stack,
                  .serial = SerialOf(item.id),
                  .roll = item.roll,
                  .washed = !item.lines.empty()};
    if (const Rarity* rarity = FindById(ItemTablesOf(hero.realm).rarities, kind.rarity)) {
        view.rarityName = rarity->name;
    }
    // The last branch counts on a kind that is neither gear nor a manual having a `supply`.
    if (kind.IsGear()) {
        DescribeGear(hero, item, view);
    } else if (kind.teaches != nullptr) {
        DescribeManual(hero, town, item, view);
    } else {
        view.kind = "material";
        view.desc = kind.supply->desc;
        view.itemLevel = std::max(1, ForgeStoneLevel(item.key));
    }
    return view;
}

ZarnItem ItemView(const Hero& hero, const Town& town, const Receipt& receipt) {
    // The cast picks the overload for a plain item. Without it this function would call itself
    // without end.
    ZarnItem view = ItemView(hero, town, static_cast<const OwnedItem&>(receipt));
    view.dropNote = receipt.waits ? "Đang chờ chỗ trong túi" : "";
    return view;
}

// The unit's own element must be set before this, since both parts derive from it. A slot whose
// gear has no such power leaves the unit's fields alone.
void AddGearElement(const Hero& hero, Data::Unit& unit) {
    if (const TierElement weapon = Worn(hero, kWeaponSlot); weapon.blow > 0) {
        unit.zarnWeaponElem = unit.zarnElement;
        unit.zarnWeaponFx = weapon.blow;
        unit.zarnElemPower = weapon.power;
    }
    if (const TierElement armour = Worn(hero, kArmourSlot); armour.resistance > 0) {
        unit.zarnResistElem = OvercomerOf(unit.zarnElement);
        unit.zarnResistPct = armour.resistance;
    }
}

// The entries are in the order of the element numbers that also index `ZARN_ELEM_NAME`. A number
// outside 0 to 5 throws.
std::string_view EffectOfWeapon(int element) {
    constexpr std::array<std::string_view, 6> kEffects = {"",
                                                          "đòn nặng hơn",
                                                          "hạ độc mục tiêu",
                                                          "làm chậm mục tiêu",
                                                          "thiêu đốt mục tiêu",
                                                          "làm choáng mục tiêu"};
    return kEffects.at(element);
}

// Reads the table backwards: entry i holds the element that i overcomes, so the place where an
// element is found is its overcomer. If entry 2 holds 5, the answer for 5 is 2. An element that is
// not in the table gives the table's size.
int OvercomerOf(int element) {
    return static_cast<int>(std::ranges::find(Data::ZARN_KHAC, element) - Data::ZARN_KHAC.begin());
}

}  // namespace Orvessa::Keepwright::Server
