/*
 * Turns a pairing of elements into a damage factor around 1. The relation of the two gives a
 * signed bonus, which is clamped, weighted by the kind of hit and the boss, clamped again, and
 * last blended with the weapon's element. Each factor function builds on the one before and takes
 * its tuning as an argument; the client's active tuning sits in one shared choice that the profile
 * functions change.
 */
#include "data/elements.hpp"

#include <algorithm>
#include <cctype>
#include <cstdlib>

namespace Orvessa::Keepwright::Data {
namespace {

constexpr ElementTuning kLetteredProfiles[] = {
    {.zarnElemProfile = "A", .zarnElemAdv = 0.1f, .zarnElemDis = 0.08f},
    {.zarnElemProfile = "B",
     .zarnElemAdv = 0.15f,
     .zarnElemDis = 0.12f,
     .zarnElemNormalW = 0.6f,
     .zarnElemSkillW = 1.2f,
     .zarnElemDotW = 0.5f,
     .zarnElemBossScale = ZARN_ELEM_B_BOSS},
    {.zarnElemProfile = "C",
     .zarnElemAdv = 0.2f,
     .zarnElemDis = 0.15f,
     .zarnElemNormalW = 0.5f,
     .zarnElemSkillW = 1.25f,
     .zarnElemDotW = 0.5f},
};

constexpr float kLargestWeaponShare = 0.5f;

bool IsElement(int id) {
    // Id 0 is no element. Both bounds matter, since the id then indexes the table.
    return id >= 1 && id < std::ssize(ZARN_KHAC);
}

float FactorFor(float deviation, const ElementTuning& tuning) {
    return 1.0f + std::clamp(deviation, -tuning.zarnElemTotalCap, tuning.zarnElemTotalCap);
}

}  // namespace

ElementTuning ElementTuningNamed(std::string_view name) {
    const int letter = name.size() == 1 ? std::toupper(static_cast<unsigned char>(name[0])) : 0;
    for (const ElementTuning& profile : kLetteredProfiles) {
        if (profile.zarnElemProfile[0] == letter) {
            return profile;
        }
    }
    return {};
}

ElementChoice& ActiveElements() {
    // Built on the first call, so it is ready even for code that runs during static
    // initialisation.
    static ElementChoice choice;
    return choice;
}

void ZarnElemProfile(std::string_view name) {
    ActiveElements().tuning = ElementTuningNamed(name);
}

void ZarnElemProfileFromEnv() {
    ElementChoice& choice = ActiveElements();
    if (choice.zarnElemEnvDone) {
        return;
    }
    // Set before the reading, so a run that finds no name counts too. The command line must be
    // filled in before the first call.
    choice.zarnElemEnvDone = true;

    const char* variable = std::getenv("ZARN_ELEM_PROFILE");
    std::string name = variable != nullptr ? variable : "";
    for (std::size_t index = 0; index + 1 < choice.commandLine.size(); ++index) {
        if (choice.commandLine[index] == "-zarnelem") {
            name = choice.commandLine[index + 1];
            choice.zarnElemClientFlag = name;
        }
    }
    if (!name.empty()) {
        ZarnElemProfile(name);
        choice.zarnElemProfileSrc = "env";
    }
}

void ZarnElemApplyServer(std::string_view name) {
    ZarnElemProfileFromEnv();
    ZarnElemProfile(name);
    ActiveElements().zarnElemProfileSrc = "server";
}

int ZarnElementRelation(int attacker, int defender) {
    if (!IsElement(attacker) || !IsElement(defender)) {
        return 0;
    }
    if (ZARN_KHAC[attacker] == defender) {
        return 1;
    }
    // The same table read from the other side: 1 overcomes 2, so attacker 2 against defender 1
    // gives -1.
    return ZARN_KHAC[defender] == attacker ? -1 : 0;
}

float ZarnElementMultiplier(int atkElem, float atkPower, int defElem, int defResistElem,
                            float defResistPct, const ElementTuning& tuning) {
    const int relation = ZarnElementRelation(atkElem, defElem);
    float bonus = 0.0f;
    if (relation > 0) {
        // Negative power counts as 0, and power matters only with the advantage: in the baseline
        // 0.2 plus at most 0.05.
        bonus = tuning.zarnElemAdv + std::min(std::max(0.0f, atkPower), tuning.zarnElemPowerCap);
    } else if (relation < 0) {
        bonus = -tuning.zarnElemDis;
    }
    // Resistance works without any relation between the elements, so a neutral hit can drop to 0.9
    // in the baseline. The test for 1 keeps a hit without an element from matching a resistance of
    // 0.
    if (atkElem >= 1 && atkElem == defResistElem) {
        bonus -= std::min(std::max(0.0f, defResistPct), tuning.zarnElemResistCap);
    }
    return FactorFor(bonus, tuning);
}

float ZarnElemKindW(ZarnHitKind kind, const ElementTuning& tuning) {
    switch (kind) {
        case ZarnHitKind::Skill:
            return tuning.zarnElemSkillW;
        case ZarnHitKind::Dot:
            return tuning.zarnElemDotW;
        default:
            return tuning.zarnElemNormalW;
    }
}

float ZarnElementMultiplierW(int atkElem, float atkPower, int defElem, int defResistElem,
                             float defResistPct, ZarnHitKind kind, bool boss,
                             const ElementTuning& tuning) {
    const float plain =
        ZarnElementMultiplier(atkElem, atkPower, defElem, defResistElem, defResistPct, tuning);
    const float bossScale = boss ? tuning.zarnElemBossScale : 1.0f;
    // Only the deviation from 1 is weighted, so a neutral hit stays at 1. Weights can push it past
    // the cap again, hence the second clamp: in profile C a skill at 1.25 gives 0.25 * 1.25 =
    // 0.3125, cut back to 1.25.
    return FactorFor(((plain - 1.0f) * ZarnElemKindW(kind, tuning)) * bossScale, tuning);
}

float ZarnElementMultiplierWW(int atkElem, int weaponElem, float ratio, float atkPower, int defElem,
                              int defResistElem, float defResistPct, ZarnHitKind kind, bool boss,
                              const ElementTuning& tuning) {
    const auto factorOf = [&](int element) {
        return ZarnElementMultiplierW(element, atkPower, defElem, defResistElem, defResistPct, kind,
                                      boss, tuning);
    };
    const float own = factorOf(atkElem);
    if (weaponElem == atkElem || weaponElem < 1 || ratio <= 0.0f) {
        return own;
    }
    const float weapon = factorOf(weaponElem);
    // A weapon's element never makes a hit weaker; the attacker's own factor is the floor.
    if (weapon <= own) {
        return own;
    }
    // The weapon counts for half at most: own 1.0, weapon 1.2 and a ratio of 0.8 give 1.1.
    const float share = std::min(ratio, kLargestWeaponShare);
    return (1.0f - share) * own + share * weapon;
}

ZarnHitKind ZarnHitKindOf(std::string_view source) {
    const auto has = [source](std::string_view tag) {
        return source.find(tag) != std::string_view::npos;
    };
    // Tested first, so a tag that holds both ":dot" and ":skill" counts as damage over time.
    if (has(":dot")) {
        return ZarnHitKind::Dot;
    }
    return has(":skill") || has(":hit") ? ZarnHitKind::Skill : ZarnHitKind::Normal;
}

}  // namespace Orvessa::Keepwright::Data
