/*
 * Checks what the stage knows of the battle on show, from the lookup of its nodes to the moment it
 * closes. Showing a second battle closes the first implicitly, and listeners can still read the
 * old one then.
 */
#include "stage/battle_on_show.hpp"

#include "stage/runner.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright {
namespace {

using BattleOnShow = Testing::SceneTest;

TEST_F(BattleOnShow, IsStillReadableWhileItClosesAndLeavesNothingToTheNext) {
    const std::shared_ptr<Battle> battle =
        Samples::StartBattle({Samples::House(Data::BuildingID::townhall, 20, 20)});
    const Handle<Node> hall = Node::Create("Hall");
    const Handle<Node> hero = Node::Create("Hero");
    Stage::ShowBattle({.battle = battle, .buildings = {{.id = 7, .index = 0, .node = hall}}});
    EXPECT_EQ(Stage::HeroUnit(), nullptr);

    battle->AddUnit(Samples::Troop(), 1, 1);
    battle->AddUnit(Samples::Hero({Samples::Skill(0)}), 2, 2);
    // The battle takes a step before the hero's index is read from it.
    battle->ExecuteFrame();
    Stage::AddUnit({.id = 9, .index = battle->ZarnHeroIndex(), .node = hero});
    Stage::SetHeroNode(hero);
    ASSERT_NE(Stage::HeroUnit(), nullptr);
    EXPECT_TRUE(Stage::HeroUnit()->ZarnHasSlots());
    EXPECT_EQ(Stage::UnitNode(9), hero);
    EXPECT_EQ(Stage::BuildingNode(7), hall);
    // Units and buildings have separate ids: 7 is a building and finds no unit.
    EXPECT_FALSE(Stage::UnitNode(7));

    const Subscriber listener;
    std::vector<std::shared_ptr<Battle>> closed;
    // Reads the battle during the signal, so the list holds what listeners see, not what is left
    // afterwards.
    Stage::battleClosed.Connect(&listener, [&] { closed.push_back(Stage::LiveBattle()); });
    Stage::ShowBattle({.battle = std::make_shared<Battle>(), .isReplay = true});
    EXPECT_FALSE(Stage::UnitNode(9) || Stage::BuildingNodeAt(0) || Stage::HeroNode());

    bool outlivedTheBattle = false;
    ZARN_TLSkillFx::Runner::After(0.1f, [&] { outlivedTheBattle = true; });
    Stage::CloseBattle();
    Stage::CloseBattle();
    // The second entry is null as that battle was shown as a replay. The repeated close adds no
    // third.
    EXPECT_EQ(closed, (std::vector<std::shared_ptr<Battle>>{battle, nullptr}));
    RunFor(0.2f);
    // The action was due after 0.1 s, but closing the battle cancelled it.
    EXPECT_FALSE(outlivedTheBattle);
}

}  // namespace
}  // namespace Orvessa::Keepwright
