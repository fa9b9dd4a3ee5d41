// Arrows and numbers in a raid.
#include "effects/numbers/damage_feedback.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/registry.hpp"
#include "figures/hits/hit_status.hpp"
#include "figures/troops/npc_3d.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "tests/support/battle/presented_raid_test.hpp"
#include "tests/support/services/untranslated.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Announces shots as the game does and gives the test their flat sprite. A sprite that has been
// turned off means that an arrow took its place.
class FeedbackInRaids : public Testing::PresentedRaidTest {
protected:
    /// A flat shot from the origin, which takes about half a second.
    static Handle<Renderer> Fire(std::string name, Shot shot) {
        const Handle<Node> node = Node::Create(std::move(name));
        shot.projectile = node->Add<UI_Projectile>();
        shot.speed = 4;
        shot.projectile->Initialize(Vec3(0), shot.aim, shot.speed);
        const Handle<Renderer> sprite = node->Add<SpriteRenderer>();
        // Raised last, because those who listen turn off the sprite and need it to be there.
        UI_Projectile::fired.Raise(shot);
        return sprite;
    }
};

TEST_F(FeedbackInRaids, ArrowsTakeThePlaceOfFlatOnesFollowTheirTargetAndStickInBuildings) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/3);
    Search();
    const Handle<Node> target = Node::Create("target");
    target->SetPosition({2, 0, 0});
    // A stone stays flat, and so does the arrow of a thuatsi. The other two are replaced: capital
    // letters in the name do not matter, nor does it matter whether a tower shoots.
    EXPECT_TRUE(Fire("Shot_stone", {.aim = target})->Enabled());
    EXPECT_TRUE(Fire("Shot_arrow", {.aim = target, .kind = Data::UnitID::thuatsi})->Enabled());
    EXPECT_FALSE(Fire("Shot_Arrow", {.aim = target})->Enabled());
    EXPECT_FALSE(Fire("Shot_arrow", {.aim = target, .fromTower = true})->Enabled());

    RunFor(0.2f);
    // Moved in mid-flight, 0.2 seconds into about half a second. The arrows have to turn to the
    // new place, where the tip is looked for below.
    target->SetPosition({2, 1, 0});
    RunFor(1);
    // Two arrows were made, one of them a tower's. Both hit, one stuck, and one shot was passed
    // over.
    EXPECT_EQ(ZARN_Arrow3D::Line(), "[ARROW3D] made 2 (thap 1) impacts 2 stuck 1 skipped 1");
    ASSERT_EQ(ZARN_Arrow3D::Live().size(), 1u);
    const Vec3 tip = ZARN_Arrow3D::Live().front()->GetNode()->Position();
    EXPECT_LT(Length(Vec2(ZARN_World3D::To2D({tip.x, 0, tip.z}) - target->Position())), 0.3f);
    // A stuck arrow goes after a while, too.
    RunFor(1.3f);
    EXPECT_TRUE(ZARN_Arrow3D::Live().empty());

    constexpr Int2 kLanding{8, 14};
    LookAt(kLanding, 6);
    RunFor(1);
    Deploy(Data::UnitID::archer, kLanding, 6);
    // Waits for both kinds at once, arrows that stick and one still in the air, so that the
    // picture shows them and closing has both to clear.
    FightUntil([] {
        return ZARN_Arrow3D::Stuck > 6 &&
               std::ranges::any_of(ZARN_Arrow3D::Live(), &ArrowFlight::InFlight);
    });
    LookAt(kLanding + Int2(4, 0), 3);
    Photograph("arrows");

    Stage::RaidHooks::surrender();
    Stage::RaidHooks::closeBattle();
    RunFrames();
    EXPECT_TRUE(ZARN_Arrow3D::Live().empty());
}

TEST_F(FeedbackInRaids, TheHerosBlowsShowNumbers) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/3);
    ZARN_SliceClient::ChooseSect("SECT_03");
    // The choice goes through the server, and the hero is there only once it has answered. A
    // search begun earlier could set out without him.
    Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
    Search();
    constexpr Int2 kLanding{10, 14};
    LookAt(kLanding, 6);
    RunFor(1);
    for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
        // One row for each card, by its place in the bar, so that the troops do not land on one
        // spot.
        Deploy(card, kLanding + Int2(0, card->GetNode()->SiblingIndex() - 4));
    }
    const auto shown = [] {
        return ZARN_DamageFeedback::CntNormal + ZARN_DamageFeedback::CntHeavy;
    };
    FightUntil([&] { return shown() > 1; });

    int element = 0;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        // Goes through the seven elements in turn; the eighth figure gets the first again.
        ZARN_HitStatus::Apply(figure, static_cast<ZARN_HitStatus::El>(element++ % 7), 9);
    }
    const int before = shown();
    // Waits for one more number, so that the picture shows numbers together with the elements.
    FightUntil([&] { return shown() > before; });
    LookAt(kLanding + 3, 4);
    ZARN_DamageFeedback::Reflect(Stage::HeroNode()->Position(), 12);
    Photograph("raid_numbers");
    EXPECT_GT(ZARN_FloatText::Live, 1);
    // Compared with an empty list so that a failure prints the texts themselves.
    EXPECT_EQ(Testing::UntranslatedTexts(), std::vector<std::string>());
    // The presentation must have taken all elemental hits off the simulation's list, or they would
    // pile up there.
    EXPECT_TRUE(Stage::RunningBattle()->zarnElemHits.empty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
