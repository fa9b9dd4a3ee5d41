/*
 * Checks how troop figures move: strides, attacks, flinches, sounds, the ram's thrust and what a
 * battle leaves behind. Commands go in through the sprite driver or the figure, the clock is run,
 * and the action slot, the bones and shared statistics are read. Several expectations are moments
 * within a clip, so a changed clip or frame length can move them.
 */
#include "stage/battle_on_show.hpp"
#include "tests/figures/troop_test.hpp"
#include "tests/support/engine/content_files.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using Data::UnitID;

TEST_F(TroopTest, APlantedFootStaysPutAtWalkingAndAtRunningPace) {
    for (const auto& [speed, gait] : {std::pair{1.0f, TroopClip::Walk}, {2.6f, TroopClip::Run}}) {
        const Figure figure = Deploy(UnitID::barbarian);
        const Vec2 velocity(speed * figure->M(), 0);
        Walk(figure, velocity, 1);
        // After a second of walking the blend has settled wholly on one gait.
        EXPECT_EQ(figure->Motion().Poser().Weight(gait), 1);
        EXPECT_NEAR(figure->Motion().Heading().Yaw(), 90, 0.01f);

        // In its room, a planted foot goes back as fast as the unit goes forward.
        const Handle<Node> toe = BoneOf(figure, "LeftToeBase");
        toe->Root()->SetPosition(Vec3(0));
        // Over many strides, so that it does not matter where in one it starts.
        int plantedFrames = 0;
        for (int frame = 0; frame < 250; ++frame) {
            const float before = toe->Position().x;
            Walk(figure, velocity, kFrameSeconds);
            // The toe's own speed plus the unit's. At speed 1 a planted toe moves at -1, which
            // gives 0; a swinging one is far from that. A tenth of the speed is allowed as slip.
            const float slip = (toe->Position().x - before) / kFrameSeconds + speed;
            plantedFrames += std::abs(slip) < 0.1f * speed ? 1 : 0;
        }
        // At least a fifth of the 250 frames must have the foot planted.
        EXPECT_GE(plantedFrames, 50) << speed;
    }
}

TEST_F(TroopTest, FootTroopsStopBeforeTheyStrikeButArchersDoNot) {
    const Figure soldier = Deploy(UnitID::barbarian);
    const TroopAction& action = soldier->Motion().Action();
    Walk(soldier, {1, 0}, 0.5f);
    soldier->driver->PlayOnce("at01");
    // The soldier walks on for 0.8 s, so the attack waits for a halt that comes too late and is
    // dropped.
    Walk(soldier, {1, 0}, 0.8f);
    RunFor(0.5f);
    EXPECT_TRUE(!action.Slot() && troopStats.StopDropped == 1);

    Walk(soldier, {1, 0}, 0.5f);
    // Here the halt comes at once. The attack is put off for a moment, then starts, facing the way
    // given while it waited.
    soldier->driver->PlayOnce("mg01");
    soldier->driver->FaceScreen({0, 1});
    RunFrames();
    EXPECT_FALSE(action.IsAttack());
    RunFor(0.5f);
    EXPECT_TRUE(action.IsAttack() && troopStats.StopDeferred == 1);
    EXPECT_NEAR(soldier->Motion().Heading().Yaw(), 0, 0.01f);
    // Walking off during the stroke cuts it short.
    Walk(soldier, {1, 0}, 0.2f);
    EXPECT_TRUE(!action.Slot() && troopStats.StopCut == 1);

    const Figure archer = Deploy(UnitID::archer);
    Walk(archer, {1, 0}, 0.5f);
    archer->driver->PlayOnce("at01");
    Walk(archer, {1, 0}, 1);
    // The archer shoots while walking. The sound belongs to a moment in the clip, between 1.0 and
    // 1.1 s, and not to its start.
    EXPECT_FALSE(logs.Has("SFX bow_release"));
    Walk(archer, {1, 0}, 0.1f);
    EXPECT_EQ(logs.Count("SFX bow_release"), 1);
}

TEST_F(TroopTest, AttacksAlternateAndHitsNeverInterruptThem) {
    // The second slot is what differs: one kind has two attacks and takes turns, the other repeats
    // its single one.
    for (const auto& [id, second] : {std::pair{UnitID::khienbinh, TroopClip::Attack2},
                                     {UnitID::barbarian, TroopClip::Attack}}) {
        const Figure figure = Deploy(id);
        const TroopAction& action = figure->Motion().Action();
        for (const auto slot : {TroopClip::Attack, second, TroopClip::Attack}) {
            figure->driver->PlayOnce("at01");
            RunFrames();
            // A blow in the middle of an attack must leave the slot as it was.
            figure->Hit();
            EXPECT_EQ(action.Slot(), slot);
            RunFor(1);
        }
        figure->Hit();
        RunFor(0.2f);
        // The second hit does not start the flinch again, and Freeze halves its pace: 0.2 + 0.2 *
        // 0.5 = 0.3 s. A restart would give 0.1.
        figure->Hit();
        figure->Freeze = 0.5f;
        RunFor(0.2f);
        EXPECT_EQ(action.Slot(), TroopClip::Hit);
        EXPECT_NEAR(action.Seconds(), 0.3f, 0.001f);
    }
}

TEST_F(TroopTest, OnlyThreeSoundsStartTogether) {
    const TroopBody body("SOLDIER", Node::Create("Room"), false);
    const TroopVoice voice("SOLDIER", body);
    for (const char* name : {"a", "b", "c", "d"}) {
        // Four different names in one moment, so it is the number of sounds and not a repeated
        // name that stops the last.
        voice.Sfx(name, 1, "bow_release_01");
    }
    EXPECT_EQ(logs.Count("[NPC3D] SFX"), 3);
    RunFor(0.2f);
    // Time has made room again. Without the substitute sound given above, d is reported as
    // missing.
    voice.Sfx("d", 1);
    EXPECT_TRUE(logs.Has("SFX c OK") && logs.Has("SFX d THIEU"));
}

TEST_F(TroopTest, ARamDrawsBackThenThrustsTowardItsTarget) {
    const Figure ram = Deploy(UnitID::xungxa);
    const Handle<Renderer> cart = ram->BodyRenderers().front();
    const Bounds parked = cart->WorldBounds();
    EXPECT_NEAR(std::max(parked.Size().x, parked.Size().z), 2.4f, 0.02f);
    EXPECT_NEAR(parked.Min().y, ram->WorldPos().y, 0.02f);

    const Handle<Node> model = cart->GetNode()->Parent();
    // The target lies along +x, so the ram first draws back to negative x. It strikes at 0.5 s,
    // with the sound, and is home by 0.9 s.
    ram->VehicleFire({5, 0, 0});
    RunFor(0.34f);
    EXPECT_NEAR(model->LocalPosition().x, -0.22f, 0.02f);
    RunFor(0.16f);
    EXPECT_NEAR(model->LocalPosition().x, 0.38f, 0.02f);
    EXPECT_TRUE(logs.Has("SFX xx_ram_hit_01 OK"));
    RunFor(0.4f);
    // Exactly zero, or the cart would creep away with repeated thrusts.
    EXPECT_EQ(model->LocalPosition(), Vec3(0));
}

TEST_F(TroopTest, BadStridesAndClipsOfNoLengthGiveSoundPoses) {
    const Ref<Model> soldier = TroopLibrary::Load("SOLDIER");
    // Of these entries one counts, walk=2. Zero, negative, doubled and NaN values are passed over,
    // so the run stride stays at 1.9.
    const TemporaryContent content(
        FileSet{{"ZARN_3D/NPC/NPC_ODD_STRIDE.txt", "run=0;walk=2; walk=-1;run=1=2;run=NaN"}});
    TroopAssets odd = TroopLibrary::AssetsOf("ODD");
    EXPECT_TRUE(!odd.model && odd.materials.body && odd.materials.weapon);
    EXPECT_EQ(Vec2(odd.strideRun, odd.strideWalk), Vec2(1.9f, 2 * TroopLibrary::SCALE));

    // A copy, because the clips belong to the shared model and other figures would see the change.
    const auto instant = std::make_shared<AnimationClip>(*soldier->clips.front());
    instant->length = 0;
    odd.clips.fill(instant);
    const Handle<Node> model = soldier->Instantiate();
    TroopPoser poser(odd, model);
    for (const bool isMoving : {false, true}) {
        const TroopGait gait{.isMoving = isMoving, .metres = 1, .metresPerSecond = 2};
        poser.Blend(TroopAction("ODD"), gait, 1);
        poser.Advance(TroopAction("ODD"), gait, 1);
        poser.Evaluate();
        // A clip of no length must not lead to a division by zero that spreads into the bones.
        EXPECT_TRUE(std::isfinite(Length(model->FindDeep("RightHand")->Position())));
    }
}

TEST_F(TroopTest, EveryKindFightsAndFallsAndTheClosedBattleLeavesNothing) {
    const auto fight = [] {
        Stage::ShowBattle({});
        for (const auto& [id, kind] : TroopLibrary::KIND) {
            const Figure figure = Deploy(id);
            // Leaves the lambda alone on failure; the test itself goes on.
            ASSERT_TRUE(figure) << kind;
            figure->driver->PlayOnce("at01");
            RunFor(1.1f);
            const Figure corpse = ZARN_Npc3D::SpawnCorpse(figure);
            EXPECT_EQ(corpse->Motion().Heading().Yaw(), figure->Motion().Heading().Yaw());
            // The corpse is not listed among the living figures.
            EXPECT_EQ(ZARN_Npc3D::All(), std::vector{figure});
            figure->GetNode()->Destroy();
        }
        Stage::CloseBattle();
        RunFrames(2);
    };
    fight();
    EXPECT_FALSE(Node::FindActive("~ZARN_Npc3DRoom") || Node::FindActive("~ZARN_Npc3DCorpse"));
    // The first battle loads what is shared and kept, so the count after it is the measure for the
    // second.
    const int shared = Object::LivingCount();
    fight();
    EXPECT_EQ(Object::LivingCount(), shared);
    EXPECT_FALSE(logs.Has("THIEU") || logs.Has("LOI Tick"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
