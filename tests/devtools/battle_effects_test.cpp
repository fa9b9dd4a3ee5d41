/*
 * Tests the developer switches that play new effects in a battle: a blade in place of a hero's
 * skill, a reflection of attacks on the hero, and a demo on a building. Each test turns its switch
 * on with LaunchWith, calls the hooks by hand, lets time run, and then reads counters and log
 * lines. The fixture supplies a battle with two buildings and a hero on the stage.
 */
#include "devtools/vfx_battle_dev.hpp"
#include "engine/scene/registry.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "tests/support/effects/duel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

struct BattleEffects : DuelTest {
    // The base has made the caster and the initializers below have placed both buildings before
    // this body runs, so the stage gets finished nodes. The house is listed first, which settles
    // the tie in the demo test.
    BattleEffects() {
        Stage::ShowBattle({.battle = {}, .buildings = {{.node = house}, {.node = barn}}});
        Stage::SetHeroNode(caster->GetNode());
    }
    ~BattleEffects() override { Stage::CloseBattle(); }

    static Handle<Node> Place(std::string name, Vec3 at) {
        const Handle<Node> node = Node::Create(std::move(name));
        node->SetPosition(at);
        return node;
    }

    // As far from the hero, to either side.
    const Handle<Node> house = Place("House", caster->Feet() + kRight);
    const Handle<Node> barn = Place("Barn", caster->Feet() - kRight);
};

TEST_F(BattleEffects, ABladeReplacesTheSkillAndTheAuraComesOnceABattle) {
    const HeroHit hit{.target = house, .slot = 2};
    // Without the switch the hook returns false and plays nothing, so this call is missing from
    // the count of plays below.
    EXPECT_FALSE(ZARN_VfxBattleDev::HeroSkill(hit));

    LaunchWith({"-zarnvfxdev"});
    for (int battle = 0; battle < 2; ++battle) {
        ZARN_VfxBattleDev::OnBattleStart();
        EXPECT_TRUE(ZARN_VfxBattleDev::HeroSkill(hit));
        EXPECT_TRUE(ZARN_VfxBattleDev::HeroSkill({.at = {1, 0, 0}, .slot = 1}));
    }
    RunFor(0.2f);
    EXPECT_GT(Playing("PROJECTILE_BLADE_ENERGY"), 0);
    EXPECT_EQ(Playing("STATUS_REFLECT"), 1);
    // Two battles with two skills each make 4; the aura is not counted. The prewarming is logged
    // once although two battles start.
    EXPECT_EQ(ZARN_VfxBattleDev::plays, 4);
    EXPECT_EQ(logs.Count("[ZARN_VFXDEV] PREWARM "), 1);
    EXPECT_EQ(logs.Count("chieu slot2 -> VFX_THIENTRUC_BLADE_01 | muc tieu House | t="), 2);
    EXPECT_EQ(logs.Count("chieu slot1 -> VFX_THIENTRUC_BLADE_01 | muc tieu - | t="), 2);

    Stage::SetHeroNode({});
    EXPECT_FALSE(ZARN_VfxBattleDev::HeroSkill(hit));
}

TEST_F(BattleEffects, ReflectsAnAttackUnlessItHasJustDone) {
    LaunchWith({"-zarnvfxdev"});
    // The attacks come at about 0, 0.5 and 1.3 seconds. The second follows the first too closely
    // to be reflected, which leaves two.
    for (const float pause : {0.5f, 0.8f, 1.0f}) {
        ZARN_VfxBattleDev::OnHeroAttacked(house);
        RunFor(pause);
    }
    EXPECT_EQ(ZARN_VfxBattleDev::reflects, 2);

    // This puts the next attack about 2 seconds after the last reflection, so the pause cannot be
    // what stops it; the lost target is.
    RunFor(1);
    ZARN_VfxBattleDev::OnHeroAttacked(house);
    house->DestroyNow();  // before the shot has come
    RunFor(1);
    EXPECT_EQ(ZARN_VfxBattleDev::reflects, 2);
    EXPECT_GT(logs.Count("[ZARN_VFXDEV] PERF fps="), 0);
}

TEST_F(BattleEffects, TheDemoPlaysAtTheFirstOfTheNearestBuildings) {
    const auto play = [&](std::vector<std::string> options) {
        LaunchWith(std::move(options));
        ZARN_VfxDemo::Ensure(caster);
        RunFor(7);
        return logs.Count("[ZARN_VFXDEMO] VFX_ICE_SWORD_01 -> House");
    };
    Stage::SetShowing(Stage::View::Battle, true);
    EXPECT_EQ(play({"-zarnvfxdemo", "VFX_ICE_SWORD_01"}), 0) << "players see it";
    // The same view that kept the demo silent now allows it, because -zarnslice is given too. The
    // log count runs on over the test, so hiding the battle must leave it at 3.
    const int shown = play({"-zarnslice", "-zarnvfxdemo", "VFX_ICE_SWORD_01"});
    EXPECT_EQ(shown, 3);

    Stage::SetShowing(Stage::View::Battle, false);
    RunFor(7);
    EXPECT_EQ(logs.Count("[ZARN_VFXDEMO]"), shown);
}

}  // namespace
}  // namespace Orvessa::Testing
