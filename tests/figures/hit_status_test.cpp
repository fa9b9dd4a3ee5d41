/*
 * Puts elemental states on troops and buildings and watches what they leave: particles, a tint and
 * a slower pace. A new element takes the place of the old one, and at the end everything returns
 * to what it was. Splash hits are tried on a small town shown as a battle.
 */
#include "figures/hits/hit_status.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/scene/registry.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/figures/troop_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using El = ZARN_HitStatus::El;

class HitStatus : public TroopTest {
protected:
    static int Emitting(Handle<Node> host) { return Count(host->GetAllInTree<ParticleSystem>()); }
};

TEST_F(HitStatus, LastsIsReplacedByAnotherElementAndWearsOff) {
    const Figure figure = Deploy(Data::UnitID::archer);
    const Handle<Renderer> body = figure->BodyRenderers().front();
    // The tint as a share of the material's own red, so 1 means untinted.
    const auto red = [&] {
        return body->Overrides(0).GetColor(kMainColor).r / body->GetMaterial()->MainColor().r;
    };
    ZARN_HitStatus::Apply(figure, El::HOA, 1);
    // The longer time counts: after 2 s the effect is still there, though the first call asked for
    // 1. It does not stack either, as there are three emitters and not six.
    ZARN_HitStatus::Apply(figure, El::HOA, 3);
    RunFor(2);
    EXPECT_EQ(Emitting(figure), 3);

    ZARN_HitStatus::Apply(figure, El::BANG, 1);
    RunFor(0.2f);
    EXPECT_EQ(Emitting(figure), 2);
    EXPECT_EQ(figure->Freeze, 0.35f);
    EXPECT_NEAR(red(), 0.68f, 1e-3f);
    RunFor(0.5f);
    // Halfway back from 0.68 to 1, so the tint fades out and does not jump.
    EXPECT_NEAR(red(), 0.84f, 1e-2f);
    RunFor(2);
    EXPECT_EQ(figure->Freeze, 1);
    EXPECT_EQ(red(), 1);
    EXPECT_FALSE(FindFirst<ParticleSystem>());

    // When its figure falls, the last particles die out in place.
    ZARN_HitStatus::Apply(figure, El::DOC, 3);
    figure->GetNode()->DestroyNow();
    EXPECT_TRUE(FindFirst<ParticleSystem>());
    RunFor(1.6f);
    EXPECT_FALSE(FindFirst<ParticleSystem>());
}

TEST_F(HitStatus, ASplashReachesTheGuardsOfNearBuildings) {
    LaunchWith({"-zarnhitstatusel", "LOI"});
    Stage::BattleShow town;
    // Seen from the first building, the others stand 0.4, 2.0 and 2.1 away; the farthest stays
    // unstruck.
    for (const float x : {0.0f, 0.4f, 2.0f, 2.1f}) {
        const Handle<Node> building = NodeAt({x, 0});
        building->Add<ZARN_GuardSkin>()->ds =
            ZARN_DirSprite::Attach(Node::Create("guard", building), "ORIG_TL_QUORIL");
        town.buildings.push_back({.node = building});
    }
    Stage::ShowBattle(town);
    for (const auto& [splash, struck] : {std::pair(0.0f, 1), {1.5f, 3}}) {
        ZARN_HitStatus::OnHeroHit(town.buildings[0].node, /*skill=*/true, splash);
        // Counts the states in the whole scene. The first building is hit in both rounds but
        // carries one state, so the wider splash adds two.
        EXPECT_EQ(Count(FindAll<ZARN_HitStatus>()), struck);
    }
    EXPECT_TRUE(logs.Has("[HITSTATUS] LOI 4s tren "));
    Stage::CloseBattle();
}

}  // namespace
}  // namespace Orvessa::Testing
