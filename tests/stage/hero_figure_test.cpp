/*
 * Checks the order in which the hero's figure is chosen: the one under the battle's hero node
 * comes first, otherwise one that is not a disciple.
 */
#include "stage/hero_figure.hpp"

#include "stage/battle_on_show.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

struct Figure : HeroFigure {
    bool IsSectInstance() const override { return GetNode()->Name() == "Disciple"; }
};

TEST_F(SceneTest, TheHeroIsTheBattlesFigureElseTheFirstThatIsNoDisciple) {
    // Created first, so that taking simply the first figure would fail.
    Node::Create("Disciple")->Add<Figure>();
    EXPECT_FALSE(ZARN_TLSkillFx::Hero());
    const Handle<HeroFigure> atHome = Node::Create("Hero")->Add<Figure>();
    EXPECT_EQ(ZARN_TLSkillFx::Hero(), atHome);

    const Handle<Node> unit = Node::Create("Unit");
    // The figure sits on a child of the unit, so the search has to go below the hero node.
    const Handle<HeroFigure> inBattle = Node::Create("Model", unit)->Add<Figure>();
    Stage::SetHeroNode(unit);
    EXPECT_EQ(ZARN_TLSkillFx::Hero(), inBattle);
}

}  // namespace

}  // namespace Orvessa::Testing
