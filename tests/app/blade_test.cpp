// The heroes' blades in a raid of the whole game, in the default profile.
#include <gmock/gmock.h>

#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/scene/registry.hpp"
#include "figures/hits/hit_mat.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/blade/cast_walk.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/figure/char_3d.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
using namespace Testing;
namespace {

// Tests the hero's normal attacks on buildings. Engage brings the hero to a standing swing, Watch
// then runs the game with the view held on the hero, and the tests compare counters read before
// and after a swing.
class BladeInARaid : public HeroControl {
protected:
    static HeroRig& Rig() { return ZARN_Char3D::Hero()->Rig(); }

    /// The hero walks up to a building by itself, with normal attacks only, and is looked at.
    void Engage() {
        TakeTheField();
        Click(Hud().view.toggleRt);
        FightUntil([] { return Rig().action.Plays() && !Hero().moving; });
        View().ZarnSetZoom(5);
    }

    /// Keeps the hero in the middle of the screen until the condition holds.
    [[nodiscard]] static bool Watch(const std::function<bool()>& condition) {
        return RunUntil(
            [&] {
                View()._root->SetPosition(Rig().Position());
                return condition();
            },
            30);
    }

    /// Around the hero, in each frame of its next attack from that time on.
    static void KeepStrip(std::string_view name, float from, int count) {
        constexpr int kSide = 400;
        // Catching the attack before 0.1 makes sure that the next wait ends in this same attack,
        // not late in an earlier one. A forward x beyond 0.6 either way means that the hero is
        // seen mostly from the side.
        ASSERT_TRUE(Watch([] {
            const HeroAction& action = Rig().action;
            const bool inProfile = std::abs(Rig().model->Forward().x) > 0.6f;
            return inProfile && action.Plays() && action.atkT < 0.1f;
        }));
        ASSERT_TRUE(Watch([from] { return Rig().action.atkT >= from; }));
        std::vector<Bitmap> pictures;
        for (int i = 0; i < count; ++i) {
            const Bitmap screen = Draw();
            const Int2 feet(Camera::Main()->WorldToScreen(Rig().Position()));
            pictures.push_back(
                screen.Cropped({feet.x - kSide / 2, feet.y - kSide / 4, kSide, kSide}));
            RunFrames();
        }
        KeepPicture(Strip(pictures, 4), name);
    }

    static int DamageNumbers() {
        using Numbers = ZARN_DamageFeedback;
        return Numbers::CntSmall + Numbers::CntNormal + Numbers::CntHeavy + Numbers::CntCrit;
    }

    // This is a state that outlasts the blow, not an event: wait for false first, or a previous
    // cut is taken for a new one.
    static bool AnyBuildingJustCut() {
        return std::ranges::any_of(Stage::Buildings(), [](const Stage::BattlePiece& building) {
            return BuildingContact::RecentBladeContact(building.id);
        });
    }
};

TEST_F(BladeInARaid, ASectsBladeTrailsAndCutsIntoABuildingOnceInAnAttack) {
    route = "SECT_11_R1";
    Engage();
    KeepStrip("blade_raid_sect", 0.28f, 8);

    ASSERT_TRUE(Watch([] { return !AnyBuildingJustCut(); }));
    const int contacts = bladeStats.RndContacts;
    const int effects = ZARN_HitMat::Spawned;
    ASSERT_TRUE(Watch(AnyBuildingJustCut));
    const Handle<MeshRenderer> ribbon = Node::FindActive("~RND01_TRAIL")->Get<MeshRenderer>();
    EXPECT_TRUE(ribbon->IsVisible());
    // Ten samples leave nine gaps; nine times five rows and the closing one make 46, with two
    // vertices in each row, 92 in all.
    EXPECT_EQ(ribbon->mesh->VertexCount(), 2 * 46) << "between ten samples, five rows each";
    EXPECT_GT(ZARN_HitMat::Spawned, effects);
    RunFor(0.3f);
    EXPECT_EQ(bladeStats.RndContacts, contacts + 1);

    // The skill is staged by hand: its clip, the start of the action and a walking speed have to
    // be in place before the count is called, which then logs the walk.
    Rig().graph.SetAttackClip(Rig().clips.sectSkillClips.begin()->second);
    Rig().action.Start();
    Rig().motion.LocoMps = 1;
    RndCastWalkCount(Rig());
    EXPECT_TRUE(logs.Has("[CWDIAG]")) << "it walks in a skill's wind-up";

    Stage::RaidHooks::closeBattle();
    RunFrames(3);
    EXPECT_FALSE(ribbon);
}

TEST_F(BladeInARaid, TheModularHerosNumberAppearsAsItsBladeLandsWithTrailAndDebris) {
    Engage();
    const int contacts = SliceLayer::SlVisualContacts;
    KeepStrip("blade_raid_modular", 0.34f, 12);
    EXPECT_GT(SliceLayer::SlVisualContacts, contacts);

    SliceLayer& slice = *Rig().layers.slice;
    for (int swing = 0; swing < 4; ++swing) {
        ASSERT_TRUE(Watch([] { return Rig().action.Plays() && Rig().action.atkT < 0.1f; }));
        const int numbers = DamageNumbers();
        const int landed = SliceLayer::SlVisualContacts;
        ASSERT_TRUE(Watch([numbers] { return DamageNumbers() > numbers; }));
        // Exactly one more contact at the moment the number shows: with none the number would be
        // early, with two it would be late.
        EXPECT_EQ(SliceLayer::SlVisualContacts, landed + 1) << swing;
        EXPECT_NEAR(Rig().action.atkT, slice.Events().slHits.at(0).contact, 0.1f) << swing;
        EXPECT_GT(slice.Trail().VertexCount(), 0) << swing;
        EXPECT_GT(slice.Debris().slChips->ParticleCount() + Rig().layers.mxContact->SparkCount(), 0)
            << swing;
    }
}

// Follows one throw of a skill from the key to the hit. WalkUpToABuilding leaves a target and the
// ready slot, and CastAt uses both.
class HeroCrescent : public HeroControl {
protected:
    void AwaitCrescent() {
        slot = SlotWith(Data::ZarnTarget::LINE);
        ASSERT_TRUE(Hud().controls.casts.Sk24Slot(slot));
        FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
    }

    /// Leaves the hero standing near it with the crescent ready. The building outlasts any blow.
    Sim::Building& WalkUpToABuilding() {
        TakeTheField();
        // A destroyed building counts as 999 away, so it is not picked while another stands
        // nearer.
        const auto gap = [](const Sim::Building& building) {
            const Vec2 centre = Combat::ToVec(building.worldCenterPosition);
            return building.health > 0 ? Distance(centre, Combat::ToVec(Hero().position)) : 999;
        };
        auto& buildings = Raid().Sim()->_buildings;
        // Searches anew at each call, since the hero walks and buildings fall. The result is
        // pinned in enemy only after the walk, and its health is changed after that.
        const auto nearest = [&] { return std::ranges::min_element(buildings, {}, gap); };
        Hud().controls.link.send({.type = Data::ZarnCmdType::kControlMode, .slot = 0});
        FightUntil([&] { return gap(*nearest()) < 4.5f; });
        Sim::Building& enemy = *nearest();
        enemy.health = 1e6f;
        Hud().controls.link.send({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
        AwaitCrescent();
        RunFor(1.5f);
        LookAt(Int2(Combat::ToVec(Hero().position)), 5);
        return enemy;
    }

    /// Until the simulation has landed it, which is before the wave leaves.
    void CastAt(const Sim::Building& enemy) {
        const Combat::HeroSkillShow& skills = Hud().castPresenter.heroSkills;
        const Combat::CommandCounters& counters = Hud().controls.casts.counters;
        // Read before the key press, since the last wait looks for a rise above it. The waits
        // follow the cast in order: sent, acknowledged, then its hit list confirmed.
        const int confirmed = skills.sk24HitLists;
        MoveMouse(Combat::BattleToScreen(Combat::ToVec(enemy.worldCenterPosition)));
        PressKey();
        EXPECT_TRUE(RootsTheHero()) << "it winds up before any answer";
        FightUntil([&] { return counters.castsSent > 0; });
        Await([&] { return counters.acksOk > 0; });
        FightUntil([&] { return skills.sk24HitLists > confirmed; });
    }

    void PressKey() const {
        // Digit1 belongs to slot 0, so slot 2 is thrown with Digit3.
        SetKey(Key::Digit1 + slot, true);
        SetKey(Key::Digit1 + slot, false);
    }

    static bool RootsTheHero() { return Hud().controls.link.motion().Sk24MoveLocked; }

    int slot = 0;
};

TEST_F(HeroCrescent, AKeyThrowsItAndItsNumberWaitsForTheWave) {
    const LogCapture log;
    CastAt(WalkUpToABuilding());
    const int impacts = CrescentStats::Sk24Impacts;
    EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::IsEmpty());
    Photograph("crescent_raid_0");
    // Each frame before the impact must be free of numbers. The check precedes the frame's run, so
    // the loop ends with the impact frame unchecked, and the expectation after it demands a number
    // there. A hundred frames bound the wait.
    for (int frame = 0; frame < 100 && CrescentStats::Sk24Impacts == impacts; ++frame) {
        EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::IsEmpty());
        RunFrames();
    }
    EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::Not(testing::IsEmpty()));
    Photograph("crescent_raid_1");
    RunFor(0.15f);
    Photograph("crescent_raid_2");
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(HeroCrescent, AKillingOneShowsItsNumberWhereTheBuildingStood) {
    Sim::Building& enemy = WalkUpToABuilding();
    // This replaces the huge health given after the walk, so that one hit kills.
    enemy.health = 1;
    const int hits = Hud().castPresenter.heroSkills.sk24HitTargets;
    CastAt(enemy);
    ASSERT_LE(enemy.health, 0);
    const int targets = Count(Raid().Sim()->zarnLastHits);
    EXPECT_EQ(Hud().castPresenter.heroSkills.sk24HitTargets, hits + targets);
    // One number for each target that the simulation hit, so two targets need two numbers,
    // although the building is already destroyed.
    EXPECT_TRUE(RunUntil([&] { return Count(FindAll<ZARN_FloatText>()) == targets; }, 1.5f));
    Photograph("crescent_raid_kill");
}

TEST_F(HeroCrescent, ARefusalEndsTheWindUpAndPressesOnTheWayAreMerged) {
    TakeTheField();
    AwaitCrescent();
    Combat::CastChannel& casts = Hud().controls.casts;
    std::vector<Data::ZarnCmd> withheld;
    // Commands now stay in withheld and are numbered 900, 901 and so on, the count being taken
    // before the insertion. The previous sender is kept to be put back.
    const auto send = std::exchange(Hud().controls.link.send, [&](Data::ZarnCmd command) {
        command.seq = 900 + Count(withheld);
        return withheld.emplace_back(command).seq;
    });
    PressKey();
    PressKey();
    ASSERT_EQ(Count(withheld), 1);
    EXPECT_EQ(casts.sk24Coalesced, 1);
    casts.OnCmdsSent(1, withheld);
    // The wait shows that the lock holds for as long as the command is sent but not answered.
    RunFor(0.3f);
    EXPECT_TRUE(RootsTheHero());

    // The refusal carries 900, the sequence of the withheld command. The lock goes at once, while
    // the figure's skill gets 0.3 seconds to end.
    casts.OnServerAck({.sequence = 900, .slot = slot, .reason = Battle::ZARN_REJ_CONTROLLED});
    EXPECT_FALSE(RootsTheHero());
    RunFor(0.3f);
    EXPECT_FALSE(ZARN_Char3D::Hero()->Rig().action.Sk24Active());
    // The function in place captures withheld by reference, so it may not stay beyond this test.
    Hud().controls.link.send = send;
}

}  // namespace

}  // namespace Orvessa::Keepwright
