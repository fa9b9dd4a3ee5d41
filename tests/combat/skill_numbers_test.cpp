/*
 * Checks which casts offer a damage number to whoever holds the numbers. A recording holder is put
 * in place, three casts are shown by hand, and the recorded skill names are compared.
 */
#include "combat/presentation/cast_presenter.hpp"
#include "effects/numbers/number_holders.hpp"
#include "tests/combat/controls_test.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

using namespace Data::ZarnTarget;

TEST_F(HeroControlsTest, EveryHarmfulCastThatHitsOffersItsNumberOnce) {
    Start({TARGET_ENEMY, SELF});
    controls.link.sim->zarnLastDmg = 40;
    std::vector<std::string> offered;
    NumberHolders::Set(NumberHolders::Place::Spear, {.offer = [&](const HeroNumber& number) {
                           EXPECT_TRUE(number.isSkill);
                           offered.push_back(number.skillId);
                           return true;
                       }});
    // The presenter is called directly, so no cast has to pass through the battle and the hit
    // count is free to choose.
    FixedSkillShow numbers(controls.link);
    const auto land = [&](int slot, int hits) {
        HeroCast cast{.slot = slot, .skill = Hero().unit.zarnSlots[slot]};
        cast.skill.skillId = fmt::format("SKILL_{}", slot);
        numbers.ShowDamage(cast, hits);
    };
    land(0, 1);
    land(0, 0);
    land(1, 1);
    EXPECT_EQ(offered, std::vector<std::string>{"SKILL_0"});
    // Empties the shared place again, because the recorder refers to a local of this test.
    NumberHolders::Set(NumberHolders::Place::Spear, {});
}

}  // namespace
}  // namespace Orvessa::Keepwright::Combat
