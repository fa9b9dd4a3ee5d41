/*
 * Works out what a skill does at a level, puts that into words, and lists and takes the price of a
 * step up. CastAt and BonusAt scale the skill's table row; descriptions and client views are built
 * from their results, so the words and the numbers agree. Two wording tables drive the text, one
 * for casts and one for lasting bonuses. Requirements are gathered line by line, then asked
 * through AreMet or Refusal, and Pay comes only after the price was found covered.
 */
#include "server/hero/skills.hpp"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "data/release_table.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/sects.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

// ---- What a skill does at a level

namespace {

using Slot = Data::ZarnHeroSlot;

// Only these effects grow with the level. Durations such as stunSec, and shares such as critPct
// and hastePct, stay as the row has them. A new effect that should grow must be added here.
constexpr float Slot::* kGrowingEffects[] = {&Slot::mult,      &Slot::healPct, &Slot::allyHealPct,
                                             &Slot::shieldPct, &Slot::buffPct, &Slot::dotPct,
                                             &Slot::manaPct};

// Linear, not compounded: with a skillGrowth of 0.1, level 1 gives 1.0 and level 4 gives 1.3.
float StrengthAt(Realm& realm, int level) {
    return 1.0f + HeroRulesOf(realm).skillGrowth * static_cast<float>(level - 1);
}

}  // namespace

void SkillBonus::Add(const SkillBonus& more, float factor) {
    // The list must name each part of the bonus that counts; one left out would be dropped from
    // sums and from BonusAt without an error.
    for (const auto part : {&SkillBonus::attackPct, &SkillBonus::healthPct, &SkillBonus::critPct,
                            &SkillBonus::dodgePct, &SkillBonus::autoHealPct,
                            &SkillBonus::auraDotPct, &SkillBonus::auraRegenPct}) {
        this->*part += more.*part * factor;
    }
}

std::string Skill::ManualKey() const {
    // SKILL_NM_901 becomes MANUAL_NM_901. The key is derived and not stored, so a new id for a
    // skill also changes the key of its manual.
    return Strings::Replace(id, "SKILL_", "MANUAL_");
}

const std::vector<Skill>& AllSkills(Realm& realm) {
    return realm.tables.Get<std::vector<Skill>>("skills");
}

const Skill* FindSkill(Realm& realm, std::string_view id) {
    // Points into the realm's table, or is null for an unknown id, so check it before use when the
    // id comes from outside.
    return FindById(AllSkills(realm), id);
}

std::vector<const Skill*> SkillsOfRoute(Realm& realm, std::string_view routeId) {
    // Pointers into the realm's table, in its order; callers that want the first skill of a route
    // rely on that order.
    std::vector<const Skill*> skills;
    for (const Skill& skill : AllSkills(realm)) {
        if (skill.IsTaughtOn(routeId)) {
            skills.push_back(&skill);
        }
    }
    return skills;
}

Slot CastAt(Realm& realm, const Skill& skill, int level) {
    Slot cast = skill.cast;
    cast.skillId = skill.id;
    cast.name = skill.name;
    cast.iconId = skill.id;
    cast.level = level;
    // The cut is taken from the first level's cooldown: 10 seconds with a cooldownCut of 0.05
    // become 8 at level 5. The cut times the levels above the first must stay below 1, or the
    // cooldown would reach zero.
    cast.cooldown *= 1.0f - HeroRulesOf(realm).cooldownCut * static_cast<float>(level - 1);
    for (const auto effect : kGrowingEffects) {
        // An effect that the skill lacks is 0 and stays 0, which keeps it out of the description.
        cast.*effect *= StrengthAt(realm, level);
    }
    // The hit lands when the figure's clip lets it go, unless its picture strikes later.
    if (const float release = ZarnReleaseTable::Get(skill.id); release > 0.0f) {
        // The skill's own hitTime wins over the clip, and then the caster must stand still.
        // Without a release in the table, neither this nor hitTime applies and the row's cast time
        // stands.
        cast.castTime = skill.hitTime.value_or(release);
        cast.castWhileMoving = cast.castWhileMoving && !skill.hitTime;
    }
    return cast;
}

SkillBonus BonusAt(Realm& realm, const Skill& skill, int level) {
    SkillBonus bonus;
    // Every part listed in Add grows here, while CastAt scales only chosen effects.
    bonus.Add(skill.bonus, StrengthAt(realm, level));
    return bonus;
}

// ---- A skill in words

namespace {

/// The words for one number of a record. The number takes the place of "#".
template <class Record>
struct Wording {
    float Record::* number;
    std::string_view words;
    std::string_view pattern = "0";
    bool isShared = false;  ///< with the troops near the caster, if the skill reaches any
};

// The order here is the order in the text. A row without "#", such as cleanse, is a mere yes or
// no: its number only has to be above 0. Damage is missing because DamageWords builds it from
// several fields.
constexpr Wording<Slot> kCastWordings[] = {
    {&Slot::healPct, "Hồi máu #%"},
    {&Slot::allyHealPct, "Hồi máu đồng đội #%"},
    {&Slot::shieldPct, "Khiên hộ thể #%"},
    {&Slot::buffPct, "Tăng công #%", "0", true},
    {&Slot::hastePct, "Tốc độ đánh +#%"},
    {&Slot::moveBuffPct, "Tốc độ chạy +#% khi đánh nhà, cứ điểm", "0", true},
    {&Slot::manaPct, "Hồi nội lực #%"},
    {&Slot::cleanse, "Giải khống chế"},
    {&Slot::reviveSec, "Thoát chết trong # giây", "0.#"},
    {&Slot::evadeSec, "Né mọi đòn # giây", "0.#"},
    {&Slot::alahanSec, "Phản đòn # giây", "0.#"},
    {&Slot::dashCells, "Lướt tới # ô"},
    {&Slot::critPct, "Chí mạng #%"},
    {&Slot::dotPct, "Sát thương mỗi giây #%"},
    {&Slot::stunSec, "Gây choáng # giây", "0.#"},
    {&Slot::rootSec, "Trói chân # giây", "0.#"},
    {&Slot::slowSec, "Làm chậm # giây", "0.#"},
    {&Slot::weakenPct, "Làm suy yếu #%"},
};

constexpr Wording<SkillBonus> kBonusWordings[] = {
    {&SkillBonus::attackPct, "Công +#%", "0.#"},
    {&SkillBonus::healthPct, "Máu +#%", "0.#"},
    {&SkillBonus::critPct, "Chí mạng +#%", "0.#"},
    {&SkillBonus::dodgePct, "Né tránh +#%", "0.#"},
    {&SkillBonus::autoHealPct, "Khi nguy cấp tự hồi máu #%", "0.#"},
    {&SkillBonus::auraDotPct, "Sát thương mỗi giây #%", "0.#"},
    {&SkillBonus::auraRegenPct, "Hồi máu đồng đội #%/giây", "0.0#"},
};

template <class Record, std::size_t kCount>
void AddWords(std::vector<std::string>& parts, const Record& record,
              const Wording<Record> (&wordings)[kCount], bool reachesTroops = false) {
    for (const auto& [number, words, pattern, isShared] : wordings) {
        // Zero means that the record has no such effect. A healPct of 20 gives "Hồi máu 20%"; the
        // note on troops needs both a shared row and a skill that reaches them.
        if (record.*number > 0.0f) {
            parts.push_back(Strings::Replace(words, "#", Format::Number(record.*number, pattern)) +
                            (isShared && reachesTroops ? " (cả quân quanh mình)" : ""));
        }
    }
}

std::string DamageWords(const Slot& cast) {
    constexpr float kPercent = 100.0f;
    // The multiplier is a factor, so 1.5 is shown as 150%. With a hitCount of 3 and 2 extra hits
    // the text is "Sát thương 150% × 3 + 2 đòn phụ".
    std::string words = "Sát thương " + Format::Number(cast.mult * kPercent, "0") + "%";
    if (cast.hitCount > 1) {
        words += " × " + std::to_string(cast.hitCount);
    }
    if (cast.extraHits > 0) {
        words += " + " + std::to_string(cast.extraHits) + " đòn phụ";
    }
    return words;
}

ZarnSkillLevel LevelView(Realm& realm, const Skill& skill, int level) {
    const Slot cast = CastAt(realm, skill, level);
    // The steps start with level 2, at index 0. Level 1 has no step, so an empty one gives it
    // costs of 0.
    const SkillStep step = level > 1 ? HeroRulesOf(realm).skillLevels.at(level - 2) : SkillStep();
    return {.level = level,
            .cooldown = skill.kind == SkillKind::ACTIVE ? cast.cooldown : 0.0f,
            .damageMult = cast.mult,
            .splash = cast.radius,
            .costGold = step.cost.gold,
            .costElixir = step.cost.elixir,
            .costVoHoc = step.voHoc,
            .attackPct = BonusAt(realm, skill, level).attackPct,
            .desc = DescribeSkill(realm, skill, level)};
}

/// Fills in the sect, and the route and weapon of a skill that only one route teaches.
void NameSchool(Realm& realm, const Skill& skill, ZarnSkillDef& view) {
    for (const Sect& sect : AllSects(realm)) {
        // The prefix finds the sect for both kinds of school. The exact match below fails for a
        // school that is a whole sect, which leaves route and weapon unset.
        if (skill.school.starts_with(sect.id)) {
            view.sectId = sect.id;
        }
        for (const Route& route : sect.routes) {
            if (route.id == skill.school) {
                view.routeId = route.id;
                view.requiredWeapon = route.weaponType;
            }
        }
    }
}

}  // namespace

std::string DescribeSkill(Realm& realm, const Skill& skill, int level) {
    const Slot cast = CastAt(realm, skill, level);
    std::vector<std::string> parts;
    // Passive skills have no damage line even if their row carries a multiplier.
    if (skill.kind == SkillKind::ACTIVE && Strikes(cast)) {
        parts.push_back(DamageWords(cast));
    }
    AddWords(parts, cast, kCastWordings, cast.allyRadius > 0.0f);
    AddWords(parts, BonusAt(realm, skill, level), kBonusWordings);
    return Strings::Join(parts, " · ");
}

std::string DescribeStep(Realm& realm, const Skill& skill, int level) {
    const std::string words = DescribeSkill(realm, skill, level);
    // An active skill may read the same at both levels, because its effects do not grow or the
    // growth is lost in rounding. Then the cooldown is what the player gains, so that is told
    // instead. Level must be at least 2, as the level below is read too.
    if (skill.kind != SkillKind::ACTIVE || words != DescribeSkill(realm, skill, level - 1)) {
        return words;
    }
    const auto cooldown = [&](int at) {
        return Format::Number(CastAt(realm, skill, at).cooldown, "0.#");
    };
    return fmt::format("Hồi chiêu {} giây (hiện {})", cooldown(level), cooldown(level - 1));
}

ZarnSkillDef SkillView(Realm& realm, const Skill& skill) {
    // At level 1 the scaling is 1, so these are the plain figures of the row, but with the cast
    // time that CastAt settles.
    const Slot cast = CastAt(realm, skill, 1);
    ZarnSkillDef view{.id = skill.id,
                      .name = skill.name,
                      .iconId = cast.iconId,
                      .type = skill.kind == SkillKind::ACTIVE ? "active" : "passive",
                      .manualKey = skill.ManualKey(),
                      .skillClass = Data::ToString(skill.kind),
                      .targetMode = cast.targetMode,
                      .castRange = cast.castRange,
                      .radius = cast.radius,
                      .lineLength = cast.lineLength,
                      .lineWidth = cast.lineWidth,
                      .healPct = cast.healPct,
                      .castTime = cast.castTime,
                      .castWhileMoving = cast.castWhileMoving,
                      .cost = cast.cost,
                      .vfxProfile = cast.vfxProfile,
                      .slowSec = cast.slowSec,
                      .buffPct = cast.buffPct,
                      .buffSec = cast.buffSec,
                      .allyRadius = cast.allyRadius,
                      .autoHealPct = skill.bonus.autoHealPct};
    NameSchool(realm, skill, view);
    for (int level = 1; level <= HeroRulesOf(realm).TopSkillLevel(); ++level) {
        // Index 0 holds level 1.
        view.levels.push_back(LevelView(realm, skill, level));
    }
    return view;
}

// ---- What the next level takes

void Requirements::AddLevel(std::string_view what, int needed, int held) {
    // Holding exactly the needed level is enough.
    lines.push_back({.text = fmt::format("{} cấp {}", what, needed), .met = held >= needed});
}

void Requirements::AddPrice(const Town& town, const Goods& price) {
    for (const auto& [currency, name] :
         {std::pair(&Goods::gold, "Vàng"), std::pair(&Goods::elixir, "Lương")}) {
        // A currency that costs nothing gets no line. Whether a line is met is settled now, from
        // the stock at this moment, so spending between this and Pay would make it stale.
        if (price.*currency > 0) {
            lines.push_back({.text = Written(price.*currency) + " " + name,
                             .met = town.stock.*currency >= price.*currency});
        }
    }
}

bool Requirements::AreMet() const {
    // True for an empty list: a step without conditions is open.
    return std::ranges::all_of(lines, &ZarnRequirement::met);
}

std::string Requirements::Refusal() const {
    // The first in the order of adding, so that order decides which lack the player reads about.
    const auto unmet = std::ranges::find(lines, false, &ZarnRequirement::met);
    return unmet == lines.end() ? "" : "Chưa đủ điều kiện: " + unmet->text;
}

void Pay(Realm& realm, AccountId account, const Goods& price) {
    if (!SpendGoods(realm, account, price)) {
        // By now the price was checked, so a failure is a mistake in the calling code and not a
        // refusal to show the player.
        throw std::logic_error("a price that was found covered could not be paid");
    }
}

}  // namespace Orvessa::Keepwright::Server
