/*
 * Checks the damage factor between elements and the choice of the tuning profile behind it. The
 * factor tests call the multiplier functions with explicit tunings and need no setup. The profile
 * test works on the process-wide choice instead, filling it from environment, options and server
 * in turn and resetting it between stages.
 */
#include "data/elements.hpp"

#include <cstdlib>

#include <gtest/gtest.h>

#include "data/install.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

// The tables pass these as plain ints; 6 and -1 lie outside on purpose and must give a neutral
// factor of 1.
enum Element { kNone, kMetal, kWood, kWater, kFire, kEarth };

TEST(Elements, RelationPowerAndResistanceSetTheFactor) {
    const struct {
        int attacker;
        float power;
        int defender, resisted;
        float resistance, factor;
    } cases[] = {{kMetal, 0, kWood, kNone, 0, 1.2f},
                 {kMetal, 1, kWood, kNone, 0, 1.25f},
                 {kMetal, -1, kWood, kNone, 0, 1.2f},
                 {kWood, 1, kMetal, kNone, 0, 0.8f},
                 {kWood, 0, kMetal, kWood, 1, 0.75f},
                 {kMetal, 0.03f, kWood, kMetal, 0.5f, 1.13f},
                 {kMetal, 0, kWater, kMetal, 0.3f, 0.9f},
                 {kNone, 0, kNone, kNone, 0.3f, 1},
                 {6, 0, kWood, kNone, 0, 1},
                 {kFire, 0, -1, kNone, 0, 1}};
    // Power adds to the relation and resistance subtracts: 1.2 + 0.03 - 0.1 = 1.13, where a
    // resistance of 0.5 counts as just 0.1. Negative power is ignored, and power does not lift an
    // unfavourable 0.8. In these cases the factor stays between 0.75 and 1.25.
    for (const auto& c : cases) {
        EXPECT_FLOAT_EQ(
            ZarnElementMultiplier(c.attacker, c.power, c.defender, c.resisted, c.resistance, {}),
            c.factor)
            << "case " << &c - cases;
    }
}

TEST(Elements, AProfileWeighsEachSourceOfDamage) {
    const std::pair<const char*, float> cases[] = {{"", 1.09f},
                                                   {"Hit", 1.09f},
                                                   {"U:chuongmon:skill_splash", 1.18f},
                                                   {"U:x:hit", 1.18f},
                                                   {"U:skill:dot", 1.075f}};
    // Profile b shrinks the plain bonus of 0.2 by kind of hit: 0.09 for normal ones, 0.18 for
    // skills, 0.075 for damage over time. A bare "Hit" is normal, but "U:x:hit" counts as a skill.
    for (const auto& [source, factor] : cases) {
        EXPECT_FLOAT_EQ(ZarnElementMultiplierW(kMetal, 0, kWood, kNone, 0, ZarnHitKindOf(source),
                                               false, ElementTuningNamed("b")),
                        factor)
            << source;
    }
    EXPECT_FLOAT_EQ(ZarnElementMultiplierW(kMetal, 1, kWood, kNone, 0, ZarnHitKind::Skill, true,
                                           ElementTuningNamed("C")),
                    1.25f);
    // Profile names are matched without regard to case and stored in capitals.
    EXPECT_EQ(ElementTuningNamed("baseline").zarnElemProfile, "BASELINE");
}

TEST(Elements, TheWeaponOnlyEverHelps) {
    const auto blended = [](int attacker, int weapon, int defender) {
        return ZarnElementMultiplierWW(attacker, weapon, 0.8f, 0, defender, kNone, 0,
                                       ZarnHitKind::Normal, false, {});
    };
    EXPECT_FLOAT_EQ(blended(kMetal, kWood, kEarth), 1.1f);
    // Water already has 1.2 against fire, and the metal weapon does not pull it down; in the next
    // case, having no weapon leaves 0.8 as it is.
    EXPECT_FLOAT_EQ(blended(kWater, kMetal, kFire), 1.2f);
    EXPECT_FLOAT_EQ(blended(kWood, kNone, kMetal), 0.8f);
}

TEST(ElementProfile, TheServerBeatsTheLastOptionWhichBeatsTheEnvironment) {
    ElementChoice& choice = ActiveElements();
    // Reads through the reference, so each call sees the choice as it is at that moment.
    const auto chosen = [&] {
        return std::string(choice.tuning.zarnElemProfile) + " " + choice.zarnElemProfileSrc;
    };
    setenv("ZARN_ELEM_PROFILE", "b", 1);
    choice = {};
    ZarnElemProfileFromEnv();
    EXPECT_EQ(chosen(), "B env");

    choice = {};
    // The last -zarnelem has no value after it and is ignored, so C stays the last option given.
    // The environment still says b and must lose.
    InstallData({"keepwright", "-zarnelem", "A", "-zarnelem", "C", "-zarnelem"});
    ZarnElemProfileFromEnv();
    EXPECT_EQ(chosen(), "C env");
    EXPECT_EQ(choice.zarnElemClientFlag, "C");

    // An empty name from the server means BASELINE and still outranks both the option and the
    // environment.
    ZarnElemApplyServer("");
    ZarnElemProfileFromEnv();
    EXPECT_EQ(chosen(), "BASELINE server");
    unsetenv("ZARN_ELEM_PROFILE");
    // Puts the shared choice back so that later tests start from the defaults.
    choice = {};
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
