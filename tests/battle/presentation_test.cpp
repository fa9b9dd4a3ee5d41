// The pieces of a raid's presentation, on towns made by hand. The server takes no part.
#include "base/building/building.hpp"
#include "battle/presentation/boss_warnings.hpp"
#include "battle/presentation/hero_hits.hpp"
#include "battle/presentation/reactions.hpp"
#include "battle/presentation/shots.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "effects/flat/fx.hpp"
#include "effects/flat/heal_fx.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/layout_groups.hpp"
#include "figures/hits/hit_mat.hpp"
#include "figures/troops/npc_3d.hpp"
#include "session/slice_client.hpp"
#include "skills/hero_skills.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/presented_raid_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/sim/builders.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::BuildingID;
using Data::UnitID;

// Shows towns made by hand and then either steps the simulation, one step to a frame, or calls the
// reactions directly. The results are read from the scene, the tallies and the log.
class Presentation : public PresentedRaidTest {
protected:
    void SetUp() override {
        PresentedRaidTest::SetUp();
        SignIn();
        Player::instanse->data.units = {{.ready = true}};
    }

    /// The buildings are numbered from 1.
    static void Show(std::vector<Data::Building> town,
                     Data::BattleType type = Data::BattleType::normal) {
        ASSERT_TRUE(Raid().Display({}, Samples::Town(std::move(town)), 7, type));
    }

    static Data::Building Hall() { return Samples::House(BuildingID::townhall, 20, 20, 3, 9000); }

    // Starts from a master's record and changes only what picks the figure, so health and the rest
    // stay those of Samples::Master.
    static Data::Building Guard(int x, int tag, std::string visual, std::string sect = "") {
        Data::Building guard = Samples::Master(x, 20);
        guard.id = BuildingID::guard;
        guard.zarnTag = tag;
        guard.zarnVisual = std::move(visual);
        guard.zarnSect = std::move(sect);
        return guard;
    }

    static Handle<BattleUnit> Put(Data::Unit unit, Int2 cell) {
        // Numbers run from 500 in the order of arrival. They must differ, because the field finds
        // the unit by this number below.
        unit.databaseID = 500 + Count(Raid().Sim()->_units);
        Raid().Sim()->AddUnit(unit, cell.x, cell.y, Raid().field.UnitCallbacks());
        // The unit is looked up after one step and one frame, when the field has had the chance to
        // make it.
        Step();
        return Raid().field.FindUnit(unit.databaseID);
    }

    static Handle<BattleUnit> PutHero(Int2 cell) {
        Data::Unit hero = Samples::Hero({Samples::Skill(0)});
        hero.id = UnitID::chuongmon;
        hero.zarnVisual = "VYP:a11:h11:w7";
        return Put(hero, cell);
    }

    /// Gives the frame that has been run.
    static int Step() {
        Raid().Sim()->ExecuteFrame();
        RunFrames();
        return Raid().Sim()->frameCount;
    }

    static int Marks() { return Count(FindAll<ZARN_FxSprite>()); }

    // A member, so that it already listens when SetUp signs in.
    const LogCapture log;
};

TEST_F(Presentation, GuardsGetTheFigureOfTheirTagVisualAndSect) {
    // Scales of masters are the product of two factors, 1.1 * 1.25 = 1.375. The last two cases
    // fall back to a general's figure, as no model of their sect can be used.
    const struct {
        Data::Building record;
        std::string kind;
        float scale;
        bool walks;
    } cases[] = {
        {Guard(10, 5, ""), "ARCHER", 0.9f, false},
        {Guard(12, 0, "TEMP_TROOP_DAO_01"), "BANDIT", 0.9f, false},
        {Guard(14, 4, "TEMP_TROOP_DAO_01"), "SOLDIER", 0.9f, true},
        {Guard(14, 4, "TEMP_TROOP_ARCHER_01"), "ARCHER", 0.9f, true},
        // A master of a sect that has no model.
        {Guard(16, 3, "VYP:a11:h11:w7", "SECT_99"), "DAITUONG", 1.1f * 1.25f, true},
        // A boss whose model is missing.
        {Guard(18, 3, "VYP:a11:h11:w7", "SECT_TEMP_K"), "DAITUONG", 1.1f * 1.25f, true},
    };
    for (const auto& c : cases) {
        // Building 1 is the case. Building 2 has a visual that nobody knows and must stay without
        // a guard's skin.
        Show({c.record, Guard(30, 0, "NO_SUCH_VISUAL")});
        const Handle<Node> guard = ZARN_SliceBattle::FindBuilding(1);
        const Handle<ZARN_Npc3D> figure = guard->GetInTree<ZARN_Npc3D>();
        ASSERT_TRUE(figure) << c.kind;
        EXPECT_EQ(figure->kind, c.kind);
        EXPECT_FLOAT_EQ(figure->mul, c.scale) << c.kind;
        EXPECT_EQ(guard->Get<ZARN_GuardSkin>()->IsMaster(), c.walks) << c.kind;
        // Only tag 3 makes the master of the battle; tag 4 walks like one but is not taken for
        // him.
        EXPECT_EQ(bool(ZARN_SliceBattle::masterSkin), c.record.zarnTag == 3) << c.kind;
        EXPECT_FALSE(ZARN_SliceBattle::FindBuilding(2)->GetNode()->Get<ZARN_GuardSkin>());
    }
}

TEST_F(Presentation, HealthBarsStayWithTheirOwnersWhileAnUltimatePushesTheCamera) {
    Show({Hall()});
    LookAt({20, 20});
    const Handle<Building> hall = First(BuildingID::townhall);
    // Runs one frame and gives the distance on the screen between the health bar and the point it
    // belongs to, as the main camera saw them.
    const auto distanceAsDrawn = [&] {
        const Subscriber spy;
        float distance = -1;
        // Measured just before the camera draws. A check between frames could miss a bar that
        // trails the camera by one frame.
        Camera::preCull.Connect(&spy, [&](Camera& camera) {
            if (&camera == &*Camera::Main()) {
                const Vec2 owner = camera.WorldToScreen(Grid().GetEndPosition(hall));
                distance = Distance(owner, Vec2(hall->healthBar->GetNode()->Position()));
            }
        });
        RunFrames();
        return distance;
    };
    EXPECT_NEAR(distanceAsDrawn(), 0, 1);
    // The camera is pushed 4 units to the right. The bar is checked at rest, during the push and
    // after the return.
    ZARN_CinePunch::Punch({.focus = Camera::Main()->GetNode()->Position() + kRight * 4.0f});
    RunFor(0.3f);
    EXPECT_NEAR(distanceAsDrawn(), 0, 1);
    RunFor(2);
    EXPECT_NEAR(distanceAsDrawn(), 0, 1);
}

TEST_F(Presentation, AFallenMasterIsAnnouncedAndLeavesACorpseUntilTheBattleCloses) {
    Data::Building master = Guard(20, 3, "VYP:a11:h11:w7");
    master.health = 50;
    Show({master, Samples::House(BuildingID::townhall, 35, 35)});
    PutHero({18, 20});
    // Ends when the master has fallen. The limit of 400 steps keeps a fight that never ends from
    // hanging the test.
    while (ZARN_SliceBattle::masterSkin && Step() < 400) {
    }
    EXPECT_EQ(ToastLine::instance->toastText->Text(), "CHƯỞNG MÔN PHÒNG THỦ ĐÃ BỊ HẠ");
    EXPECT_GT(ZARN_SliceBattle::tally.masterAttacks, 0);
    EXPECT_GT(ZARN_SliceBattle::tally.unitHits, 0);
    // At least his whole health of 50 must have been shown as numbers.
    EXPECT_GE(ZARN_SliceBattle::tally.heroDamageShown, 50);
    EXPECT_TRUE(log.Has("[HEROHIT] slot0 -> guard 1x1 mep "));
    EXPECT_EQ(FindAll<ZARN_Npc3D>().size(), 2u);

    // Showing the next town clears what the last battle left, the corpse and the tally alike.
    Show({Hall()});
    RunFrames();
    EXPECT_TRUE(FindAll<ZARN_Npc3D>().empty());
    EXPECT_EQ(ZARN_SliceBattle::tally.heroDamageShown, 0);
}

TEST_F(Presentation, SiegeShotsLandWithTheirHitAndStandStillWithTheSimulation) {
    for (const UnitID kind : {UnitID::siegecatapult, UnitID::siegeballista}) {
        Show({Hall()});
        Data::Unit engine = Samples::Troop(kind);
        // Fixed here so that the length of the flight does not hang on the troop's own values.
        engine.attackRange = 8;
        engine.rangedSpeed = 5;
        engine.attackSpeed = 4;
        Put(engine, {14, 21});
        while (ZARN_Siege::Shots(kind) == 0 && Step() < 400) {
        }
        const Handle<ZARN_SiegeShot> shot = ZARN_SiegeShot::last;
        ASSERT_TRUE(shot);
        EXPECT_TRUE(FindAll<UI_Projectile>().empty());
        EXPECT_EQ(shot->height > 1, kind == UnitID::siegecatapult);
        // Three seconds of frames without a step of the simulation. A shot that flew by game time
        // would land here.
        RunFor(3);
        EXPECT_EQ(ZARN_Siege::Impacts(kind), 0);

        int hitIn = 0;
        int landedIn = 0;
        // Each value is moved on until its event has happened. If the health falls in frame 12,
        // the last change was made in frame 11 and leaves 12. Hit and landing may differ by one
        // frame.
        for (int frame = 1; frame < 60; ++frame) {
            Step();
            hitIn = Raid().Sim()->_buildings[0].health == 9000 ? frame + 1 : hitIn;
            landedIn = shot ? frame + 1 : landedIn;
        }
        EXPECT_NEAR(landedIn, hitIn, 1);
        EXPECT_EQ(ZARN_Siege::Impacts(kind), 1);
    }
}

// The blow is aimed at wall 1, five cells off, but the troop stands beside wall 2, and the blow is
// drawn there.
TEST_F(Presentation, BlowsAreDrawnOnlyWithinReachAndAtTheNearestWall) {
    Show({Samples::Wall(20, 25), Samples::Wall(20, 20), Hall()});
    const Handle<BattleUnit> troop = Put(Samples::Troop(UnitID::barbarian), {19, 19});
    EXPECT_EQ(UnitReactions::AttackVisualPoint(*troop, *ZARN_SliceBattle::FindBuilding(1)),
              CellCenter(*ZARN_SliceBattle::FindBuilding(2)));

    // Reports a blow at a point so many cells to the right and gives all attack clips requested so
    // far, not just this one's.
    const auto strike = [&](float cells) {
        UnitReactions::OnUnitAttack(
            troop, troop->GetNode()->Position() + kRight * cells * Grid().cellSize);
        return troop->GetNode()->GetInTree<ZARN_DirSprite>()->RequestCount;
    };
    // Four cells are out of reach and request nothing; three are within it, so the count goes from
    // 0 to 1.
    EXPECT_EQ(strike(4), 0);
    EXPECT_EQ(strike(3), 1);
    // With the two above, 47 blows are reported, but the log stops at 40 lines.
    for (int blow = 0; blow < 45; ++blow) {
        strike(1);
    }
    EXPECT_EQ(log.Count("[ATKDIST] barbarian"), 40);
}

TEST_F(Presentation, EveryHealHasItsNumberButRingsAndCastsKeepTheirPace) {
    Show({Hall()});
    const std::int64_t patient = Put(Samples::Troop(UnitID::barbarian), {10, 10})->_id;
    // Only the healer closest to the patient should cast, so one stands in the next cell and one
    // far off.
    const Handle<Node> farther = Put(Samples::Troop(UnitID::ysu), {3, 3});
    const Handle<Node> nearer = Put(Samples::Troop(UnitID::ysu), {10, 11});
    // The first amount rounds to nothing and gets no number, which leaves three. The heals are
    // 0.45 seconds apart, too close for a ring and a cast each, so there are two of both.
    for (const float amount : {0.4f, 0.5f, 9.0f, 9.0f}) {
        UnitReactions::OnUnitHealed(patient, amount);
        RunFor(0.45f);
    }
    EXPECT_EQ(ZARN_DamageFeedback::CntHeal, 3);
    EXPECT_EQ(ZarnHealFx::N, 2);
    EXPECT_EQ(nearer->GetInTree<ZARN_DirSprite>()->RequestCount, 2);
    EXPECT_EQ(farther->GetInTree<ZARN_DirSprite>()->RequestCount, 0);
}

TEST_F(Presentation, WhatIsDamagedShowsItsMaterialOnceAtATime) {
    // The count of spawned effects is shared between tests, and the check below needs it to start
    // afresh.
    ZARN_HitMat::Forget();
    Show({Hall(), Samples::House(BuildingID::cannon, 10, 20, 3, 500)});
    // Building 1 is damaged again while its first effect still shows, so the third call adds
    // nothing. The hall, the cannon and the troop make 3.
    for (const std::int64_t id : {1, 2, 1}) {
        BuildingReactions::OnBuildingDamaged(ZARN_SliceBattle::FindBuilding(id));
    }
    UnitReactions::OnUnitDamaged(Put(Samples::Troop(UnitID::barbarian), {3, 3})->_id);
    EXPECT_EQ(ZARN_HitMat::Spawned, 3);
    EXPECT_TRUE(Node::FindActive("~ZARN_HitMat_WOOD"));
    EXPECT_TRUE(Node::FindActive("~ZARN_HitMat_FLESH"));
    // Ties the metal to the cannon by its place, so the wood must be the hall's.
    EXPECT_LT(Distance(Node::FindActive("~ZARN_HitMat_METAL")->Position(),
                       CellCenter(*ZARN_SliceBattle::FindBuilding(2))),
              1.2f * ZARN_HitMat::C());
}

// The first hit has no layer to take it, so its effect and its number come at once. For the
// second, a layer claims the drawing and a holder keeps the number.
TEST_F(Presentation, AHerosSkillIsDrawnHereUnlessALayerTakesIt) {
    Show({Hall()});
    PutHero({15, 20});
    HeroHits::OnHeroHit(0, 1, 120, /*slot=*/2, /*splash=*/0);
    EXPECT_EQ(ZARN_SliceBattle::totals.heroSkill2Shown, 1);
    EXPECT_TRUE(Node::FindActive("~ZARN_Fx_TEMP_FX_DAO_01_impact"));
    EXPECT_EQ(ZARN_FloatText::Live, 1);

    std::function<void()> held;
    HeroSkills::takeHit.Fill([](const HeroHit&) { return SkillLayer::Timeline; });
    // The holder stores the call that shows the number and answers whether it takes it, here for
    // skills only.
    NumberHolders::Set(NumberHolders::Place::MoveTimeline, {.offer = [&](const HeroNumber& number) {
                           held = number.show;
                           return number.isSkill;
                       }});
    HeroHits::OnHeroHit(0, 1, 120, /*slot=*/1, /*splash=*/0);
    // Still the one effect and the one number of the first hit. The second number appears only
    // when the holder lets it go.
    EXPECT_EQ(ZARN_SliceBattle::tally.fxPlayed, 1);
    EXPECT_EQ(ZARN_FloatText::Live, 1);
    held();
    EXPECT_EQ(ZARN_FloatText::Live, 2);
}

TEST_F(Presentation, BossesMarkTheGroundBeforeTheyStrike) {
    const struct {
        int kind;
        float length;
        // How many bolts one cast has; each is reported by a call of its own.
        int calls;
        int marks;  ///< rings and art
    } cases[] = {{2, 2, 1, 5 + 1}, {2, 5, 1, 8 + 1}, {3, 0, 3, 3 * 3}, {4, 0, 1, 3}};
    for (const auto& c : cases) {
        Data::Building boss = Guard(20, 3, "VYP:a11:h11:w7");
        boss.zarnSlamKind = c.kind;
        boss.zarnSlamLen = c.length;
        boss.zarnSlamWidth = 2;
        boss.zarnSlamInner = 1;
        Show({boss}, Data::BattleType::quest);
        LookAt({20, 20}, 3.6f);
        // Lets the marks and numbers of the previous case fade, so that they are not counted here.
        RunFor(2);
        // Reports all bolts of one moment, four cells apart, and takes a picture while the marks
        // are up.
        const auto cast = [&](int phase, std::string_view moment) {
            for (int bolt = 0; bolt < c.calls; ++bolt) {
                BossWarnings::OnUlt(1, 18, 20 + 4.0f * bolt, 22.5f, 22.5f, 1.5f, phase, bolt);
            }
            RunFor(0.2f);
            Photograph(fmt::format("show_ultimate_{}_{}", c.kind, moment));
        };
        // The totals run on through all cases, so only the difference counts. Warning, strike and
        // all three bolts together make one ultimate.
        const int shown = ZARN_SliceBattle::totals.ultShown;
        cast(Sim::SlamPhase::kWindUp, "warning");
        EXPECT_EQ(Marks(), c.marks) << c.kind;
        // The warning has to clear by itself, without a strike to end it.
        RunFor(1.5f);
        EXPECT_EQ(Marks(), 0) << c.kind;
        cast(Sim::SlamPhase::kStrike, "strike");
        EXPECT_EQ(ZARN_SliceBattle::totals.ultShown, shown + 1);
        EXPECT_EQ(ZARN_SliceBattle::totals.ultLanded, shown + 1);
    }

    RunFor(2);
    BossWarnings::OnSlam(1, 20, 22, 2.5f, 1.5f, Sim::SlamPhase::kWindUp);
    BossWarnings::OnCan(500, 1, /*broke=*/true);
    // There is no building 99, so this must add nothing to the marks and numbers counted below.
    BossWarnings::OnUlt(/*a boss that is gone*/ 99, 0, 0, 0, 0, 1, Sim::SlamPhase::kWindUp, 0);
    RunFor(0.3f);
    Photograph("show_slam");
    EXPECT_EQ(Marks(), 2);
    EXPECT_EQ(ZARN_FloatText::Live, 2);

    // At ten frames a second, each with a step of the battle, the blow comes later, too.
    for (int frame = 0; frame < 20; ++frame) {
        // RunFrames adds its own frame, so each turn lasts 0.1 seconds. The 20 turns make 2
        // seconds of game time but only 20 steps, and the marks must still wait for the blow.
        Clock::Advance(0.1 - kFrameSeconds);
        RunFrames();
        Stage::RunningBattle()->ExecuteFrame();
    }
    EXPECT_EQ(Marks(), 2);
}

TEST_F(Presentation, TheBarFitsEveryArmyAndFitsNeverCompound) {
    // The bar's top at the first sight of each army size. The size 2 comes first and last, so a
    // fit that built on the one before would show as a difference.
    std::map<int, float> topOf;
    for (const int kinds : {2, 8, 9, 15, 2}) {
        std::vector<Data::Unit>& army = Player::instanse->data.units;
        army.clear();
        for (const auto& [kind, visual] : ZARN_TempArt::TROOP_VISUAL) {
            // Takes the first kinds of the table until the army is large enough, so each card has
            // a visual.
            if (Count(army) < kinds) {
                army.push_back({.id = kind, .ready = true});
            }
        }
        Show({Hall()});
        RunFor(0.7f);
        const Stage::DeployBarExtent& bar = Stage::deployBar;
        const Handle<Node> grid = Raid().bar.battleItemsGrid;
        // The last card is in the lowest row, so its lower edge is that of the whole bar.
        const float bottom = grid->Child(kinds - 1)->Get<LayoutRect>()->WorldRect().y;
        // Eight cards still fit in one row; the ninth brings the grid with two.
        EXPECT_EQ(bool(grid->Get<GridLayout>()), kinds >= 9) << kinds;
        EXPECT_LE(grid->LocalScale().x, 1.3f) << kinds;
        // The bar may reach 748.8 pixels to the right and be 194.4 pixels high, with half a pixel
        // for rounding.
        EXPECT_LE(bar.BarR, 0.585f * 1280 + 0.5f) << kinds;
        EXPECT_LE(bar.BarTop - bottom, 0.27f * 720 + 0.5f) << kinds;
        EXPECT_GT(Showing("InfoPanel/ButtonClose")->Get<LayoutRect>()->WorldRect().y, bar.BarTop);
        // try_emplace keeps the value already there, so a repeated size is compared with its first
        // fit.
        EXPECT_NEAR(topOf.try_emplace(kinds, bar.BarTop).first->second, bar.BarTop, 0.01f);
    }
    EXPECT_EQ(logs.Count("[ZARN] hang o quan -> 2 hang"), 2) << "once for each long bar";
}

// Each type of battle is shown and closed once with the stronghold flag set. The state's version
// may rise by one only after the quest, but the flag has to be down after both.
TEST_F(Presentation, OnlyLeavingAStrongholdAsksForTheHerosState) {
    for (const auto type : {Data::BattleType::normal, Data::BattleType::quest}) {
        const int states = ZARN_SliceClient::stateVersion;
        ZARN_SliceClient::inPve = true;
        Show({Hall()}, type);
        Raid().Close();
        AwaitSync();
        EXPECT_EQ(ZARN_SliceClient::stateVersion - states, type == Data::BattleType::quest ? 1 : 0);
        EXPECT_FALSE(ZARN_SliceBattle::IsPve());
    }
}

}  // namespace
}  // namespace Orvessa::Testing
