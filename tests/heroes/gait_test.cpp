/*
 * Marches deployed heroes at set paces and checks what the walking layers make of their legs, arms
 * and weapons. The tests share one pattern: Launch sets options, Deploy builds a hero under them,
 * March or RunFor lets time pass, and the rig's nodes or layer weights are then read. Launch
 * therefore has to come before the Deploy it is meant to affect. A few tests work below that
 * level, on a hand-built skin, a bare LaggingTurn or a LowCarry ticked by hand. The last two tests
 * expect nothing and keep pictures for a person to compare.
 */
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/gait/weapon_carry.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Metres a second, to the right.
constexpr Vec2 kWalking{1.4f, 0};
constexpr Vec2 kRunning{3.5f, 0};

class Gait : public HeroTest {
protected:
    static std::vector<std::string> EveryCode() {
        // The empty code goes first, so loops over the list also cover the figure that the strips
        // call modular.
        std::vector<std::string> codes{""};
        codes.insert(codes.end(), std::begin(kSectCodes), std::end(kSectCodes));
        return codes;
    }

    /// The part of its portrait that the figure fills.
    static Bitmap CloseUp(Hero hero) {
        Camera::Main()->GetNode()->SetPosition(hero->Rig().Position() + Vec3(0, 1, -10));
        // The picture takes a frame, in which no time may pass.
        Time::SetScale(0);
        const Bitmap whole = Portrait(hero);
        Time::SetScale(1);
        const int side = whole.Width();
        // Only the width is read, so the portrait is taken to be square. At 500 pixels the crop
        // starts at 100 and 83 and is 300 on a side.
        return whole.Cropped({side / 5, side / 6, side * 3 / 5, side * 3 / 5});
    }

    /// The ground speed of the right toes, as a share of the hero's, while they carry its weight.
    static float Slide(Hero hero, Vec2 pace) {
        const HeroRig& rig = hero->Rig();
        // One second of marching lets the gait settle before anything is measured.
        March(hero, pace, 1);
        std::vector<Vec3> path;
        for (int frame = 0; frame < 100; ++frame) {
            March(hero, pace, kFrameSeconds);
            // The figure stays in its room while it walks, so the distance walked is added back. A
            // toe that truly stands on the ground then keeps the same x from frame to frame.
            path.push_back(rig.FindT("RightToeBase")->Position() - rig.RoomGround() +
                           kRight * rig.motion.walkDist);
        }
        // The toes count as planted within 5 mm of their lowest point on the whole path.
        const float planted = std::ranges::min(path, {}, &Vec3::y).y + 0.005f;
        float slid = 0;
        int frames = 0;
        for (int i = 1; i < Count(path); ++i) {
            // Both ends of a step must be planted, which leaves out the frames of touching down
            // and lifting off.
            if (path[i - 1].y < planted && path[i].y < planted) {
                slid += path[i].x - path[i - 1].x;
                ++frames;
            }
        }
        // The pace must run to the right: a zero x would divide by zero, and a negative one would
        // give a negative share that passes any upper limit. With no planted frames the result is
        // 0 / 0, which fails the comparison in the test.
        return std::abs(slid) / (frames * kFrameSeconds * pace.x);
    }

    /// Which way the right hand's weapon points, in the model's axes.
    static Vec3 Shaft(Hero hero) {
        const HeroRig& rig = hero->Rig();
        // Undoing the model's rotation lets one expected direction serve whichever way the hero
        // faces.
        return Inverse(rig.model->Rotation()) * rig.FindT("WEAPON_SPEAR")->Up();
    }
};

TEST_F(Gait, NoHeroSlidesOrLetsGoOfItsWeapon) {
    for (const std::string& code : EveryCode()) {
        const Hero hero = Deploy(code);
        const HeroRig& rig = hero->Rig();
        for (const Vec2 pace : {kWalking, kRunning}) {
            SCOPED_TRACE(fmt::format("{} at {} m/s", code, pace.x));
            // At 1.4 m/s this allows the planted toes to drift by less than 0.07 m/s.
            EXPECT_LT(Slide(hero, pace), 0.05f);
            if (rig.IsSect()) {
                // A crossbow is held by the middle of its stock, and not by its origin.
                const float slack = code == "DMT" ? 0.12f : 0.05f;
                EXPECT_TRUE(IsNear(rig.FindT("WEAPON_SPEAR")->Position(), RightPalm(rig), slack));
                EXPECT_TRUE(IsNear(rig.FindT("WEAPON_LEFT")->Position(), LeftPalm(rig), slack));
            }
        }
        rig.host->DestroyNow();
    }
}

TEST_F(Gait, StridesCoverTheGroundAndNotItsSquashedPicture) {
    const Hero hero = Deploy("TV");
    // The picture halves depth, so y counts double on the ground and each pace covers 2 m in a
    // second: 2 * 1 for the second, and for the third the root of 1.2² + 1.6², which is 2.
    for (const Vec2 pace : {Vec2(2, 0), Vec2(0, -1), Vec2(-1.2f, 0.8f)}) {
        const float before = hero->Rig().motion.walkDist;
        March(hero, pace, 1);
        EXPECT_NEAR(hero->Rig().motion.walkDist - before, 2, 0.05f) << pace.x;
    }
}

TEST_F(Gait, LegsStepUnderAnAttackUnlessItIsADash) {
    const Hero hero = Deploy("TV");
    HeroRig& rig = hero->Rig();
    const Locomotion& layers = *rig.layers.locomotion;
    // In a plain walk the separate legs layer has no weight and the hold has 0.85. The attacks
    // below reverse this: the hold drops to 0, and the legs get full weight unless the attack is a
    // dash.
    March(hero, kWalking, 1);
    EXPECT_EQ(layers.LegsWeight(), 0);
    EXPECT_FLOAT_EQ(layers.HoldWeight(), 0.85f);

    for (const auto& [skill, legs] : {std::pair("TV_46", 1.0f), {"TV_823", 0.0f}}) {
        // The clip is chosen before the action starts, so that the attack plays the skill under
        // test.
        rig.graph.SetAttackClip(rig.clips.sectSkillClips.at(skill));
        rig.action.Start();
        March(hero, kWalking, 0.4f);
        EXPECT_EQ(layers.LegsWeight(), legs) << skill;
        EXPECT_EQ(layers.HoldWeight(), 0);
    }
}

TEST_F(Gait, TheLayersFollowTheCodeAndTheOptions) {
    const struct {
        std::string code;
        std::vector<std::string> options;
        // For the coded heroes whose legs walk, the count is two, plus one for a hold and one for
        // the upper body's run: VD has 2 + 1, TV with both has 2 + 1 + 1. The empty code has its
        // own counts.
        int inputs;
        bool runUpper, hold;
    } cases[] = {{"VD", {}, 3, false, true},
                 {"TY", {}, 2, false, false},  // she walks her own walk
                 {"DM", {}, 2, false, false},
                 {"DMT", {}, 3, false, true},
                 {"TV", {"-zarnrun2h", "MG"}, 4, true, true},
                 {"VD", {"-zarnlegswalk", "0"}, 0, false, false},
                 {"", {}, 5, false, false},
                 {"", {"-zarnlegswalk", "0", "-zarnsk24", "0"}, 2, false, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.code + " " + Strings::Join(c.options, " "));
        Launch(c.options);
        const Hero hero = Deploy(c.code);
        March(hero, kRunning, 0.6f);
        const Locomotion& layers = *hero->Layers().locomotion;
        // A hero without a mixer counts as having no inputs, which is the case for VD with its
        // walking legs turned off.
        EXPECT_EQ(layers.Mixer() ? layers.Mixer()->InputCount() : 0, c.inputs);
        EXPECT_EQ(layers.RunUpperWeight(), c.runUpper ? 1 : 0);
        EXPECT_EQ(layers.HasHold(), c.hold);
    }
}

TEST_F(Gait, AimedBladesLeadAndPolesLieInBothHands) {
    const Hero sword = Deploy("VD");
    RunFor(0.3f);
    EXPECT_LT(Angle(Shaft(sword), {0.08f, 0.95f, 0.22f}), 1) << "raised while idle";
    March(sword, kWalking, 1);
    // In the model's axes z points ahead, so the blade goes from nearly upright at rest, y 0.95,
    // to leading in the walk, z 0.78.
    EXPECT_LT(Angle(Shaft(sword), {0.22f, 0.55f, 0.78f}), 1);

    const Hero spear = Deploy("TN");
    March(spear, kRunning, 1);
    const HeroRig& rig = spear->Rig();
    // The shaft has to follow the line from the right palm to the left one, within two degrees,
    // which shows that both hands lie on it.
    EXPECT_LT(Angle(rig.FindT("WEAPON_SPEAR")->Up(), LeftPalm(rig) - RightPalm(rig)), 2);

    Launch({"-zarnrungrip", "rev"});
    const Hero trailing = Deploy("CL");
    March(trailing, kRunning, 1);
    // The negative z means that the blade now trails behind the hero.
    EXPECT_LT(Angle(Shaft(trailing), {0.18f, 0.42f, -0.85f}), 1);
}

TEST_F(Gait, AReversedBladeIsTurnedToTheThumbForAnAttack) {
    const Hero hero = Deploy("CLK");
    HeroRig& rig = hero->Rig();
    const Handle<Node> grip = rig.FindT("WEAPON_SPEAR");
    // Turns the blades half round below the grip, so that they leave the fist on the wrong side
    // while the grip node itself is untouched.
    for (const Handle<Node>& blade : grip->Children()) {
        blade->SetLocalRotation(Euler(180, 0, 0));
    }
    rig.action.Start();
    RunFor(0.4f);
    // From the little finger's knuckle to the index finger's, which is the way the thumb's side of
    // the fist faces.
    const Vec3 thumbward =
        rig.FindT("RightHandIndex1")->Position() - rig.FindT("RightHandPinky1")->Position();
    EXPECT_LT(Angle(grip->Child(0)->Up(), thumbward), 10);
    // The turn must not pull the handle out of the hand: 2 cm is all it may move.
    EXPECT_TRUE(IsNear(grip->Position(), RightPalm(rig), 0.02f));
    EXPECT_TRUE(logs.Has("[GRIPFIX] CLK lat kiem"));
}

TEST_F(Gait, AWeaponOnTheBackStaysThereAndFreesTheArm) {
    const Hero hero = Deploy("CL");
    const HeroRig& rig = hero->Rig();
    // No clip has keys for it there.
    const Handle<Node> weapon = rig.FindT("WEAPON_SPEAR");
    weapon->SetParent(rig.FindT("Spine2"));
    // In the spine's space this is slightly up and 0.2 behind, and the last check wants the weapon
    // still behind the model after the march.
    weapon->SetLocalPose({0, 0.1f, -0.2f}, Quat(), Vec3(1));
    March(hero, kWalking, 1);
    EXPECT_EQ(rig.layers.weaponHold->Weapons().front().walking, RunWpn::Walking::OnBack);
    EXPECT_EQ(rig.layers.locomotion->HoldWeight(), 0);
    EXPECT_LT(rig.model->ToLocal(weapon->Position()).z, -0.1f);
}

TEST_F(Gait, AWeaponThatTheOtherHandHoldsWalksInThatHand) {
    const Hero hero = Deploy("CL");
    const HeroRig& rig = hero->Rig();
    const Handle<Node> weapon = rig.FindT("WEAPON_SPEAR");
    // Small, so that the right palm is too far from it to count as holding it.
    weapon->SetParent(rig.FindT("LeftHand"));
    weapon->SetLocalPose(Vec3(0), Quat(), Vec3(0.3f));
    March(hero, kWalking, 1);
    const RunWpn& record = rig.layers.weaponHold->Weapons().front();
    EXPECT_EQ(record.hand, rig.FindT("LeftHand"));
    EXPECT_EQ(record.walking, RunWpn::Walking::InHand);

    // Pushes the weapon out of the hand; a single frame of marching has to bring it back.
    weapon->SetLocalPosition(kUp);
    March(hero, kWalking, kFrameSeconds);
    EXPECT_TRUE(IsNear(weapon->Position(), record.hand->Position(), 0.01f));
}

TEST_F(Gait, WithoutTheIdleSurveyAShaftIsGuessedFromTheWalk) {
    // The option is set for both heroes. TN must still come out along the line of its palms, while
    // CLK shows what the guess rests on.
    Launch({"-zarnrunwpnfix", "0"});
    const Hero spear = Deploy("TN");
    March(spear, kRunning, 1);
    const HeroRig& rig = spear->Rig();
    EXPECT_LT(Angle(rig.FindT("WEAPON_SPEAR")->Up(), LeftPalm(rig) - RightPalm(rig)), 2);

    const Hero sword = Deploy("CLK");
    RunFrames();
    // What points lowest is taken for the blade: here that is the pommel.
    EXPECT_EQ(sword->Layers().weaponHold->Weapons().front().shape.shaft, -kUp);
}

TEST_F(Gait, AWeaponInsideTheSkinIsMeasuredByItsOwnVerticesAndWithoutItsTassel) {
    const Handle<Node> model = Node::Create("Model");
    const Handle<Node> weapon = Node::Create("WEAPON_SPEAR", model);
    weapon->SetLocalPose(kUp, Quat(), Vec3(2));
    // The weapon has no mesh yet, so there is nothing to measure and the result is empty.
    EXPECT_FALSE(MeasureWeapon(*model, weapon, kUp));

    const BoneWeights onWeapon{.bones = {1}};
    // A weight of 0.4 is less than half, so this vertex must not count as part of the weapon; at x
    // 9 it would stretch the length far beyond 1.2.
    const BoneWeights barelyOnIt{.bones = {1}, .weights = {0.4f, 0.3f, 0.3f, 0}};
    const auto skin = Node::Create("Skin", model)->Add<SkinnedMeshRenderer>();
    skin->bones = {model, weapon};
    skin->mesh = std::make_shared<Mesh>(
        MeshData{.positions = {{0, 1, 0.2f}, {0, 1, -1}, {0, 9, 0}, {9, 1, 0}},
                 .skin = {onWeapon, onWeapon, {}, barelyOnIt},
                 .bindPoses = {Mat4(1), glm::inverse(weapon->WorldMatrix())}});
    // A separate mesh below the weapon, which the measured length must leave out.
    Node::Create("WEAPON_TASSEL", weapon)->Add<MeshRenderer>()->mesh = Primitives::Cube();

    const WeaponShape shape = MeasureWeapon(*model, weapon, {0.1f, 1, 0}).value();
    // The two vertices that count lie at z 0.2 and -1, so the shaft points to the farther end and
    // the length is 0.2 + 1. The weapon's scale of 2 does not double it, because the bind pose is
    // the inverse of the weapon's world matrix.
    EXPECT_EQ(shape.shaft, -kForward);
    EXPECT_TRUE(IsNear(shape.grip, Vec3(0)));
    EXPECT_NEAR(shape.len, 1.2f, 1e-4f);
}

TEST_F(Gait, TheWalkingArmPlaysTheGuardOrOneOfItsFrames) {
    const auto handWith = [](std::vector<std::string> options) {
        // Full weight for the arm layer, so that the hand can be compared with the guard clip
        // alone and not with a blend.
        options.insert(options.end(), {"-zarnwalkarmw", "1"});
        Launch(options);
        const Hero hero = Deploy();
        March(hero, kWalking, 1);
        const HeroRig& rig = hero->Rig();
        // Measured from the chest, the hand's place does not depend on how the body moves in the
        // walk.
        return std::pair(rig.FindT("Spine2")->ToLocal(rig.FindT("RightHand")->Position()), hero);
    };
    // Frame 0 lets the guard play on, so after a second of marching it is at GuardTime(1). Any
    // other number holds one frame, counted from 1: (13 - 1) / 24 = 0.5.
    const std::pair<const char*, float> cases[] = {{"0", HeroGraph::GuardTime(1)}, {"13", 0.5f}};
    for (const auto& [frame, time] : cases) {
        const auto [hand, hero] = handWith({"-zarnwalkarm", "guard", "-zarnwalkarmf", frame});
        const HeroRig& rig = hero->Rig();
        // Poses the same rig straight from the clip. This overwrites the walking pose, so the hand
        // had to be read before it.
        AnimationGraph(rig.model).Sample(rig.clips.coreClips.front(), time);
        EXPECT_TRUE(
            IsNear(rig.FindT("Spine2")->ToLocal(rig.FindT("RightHand")->Position()), hand, 0.01f))
            << frame;
    }
    EXPECT_EQ(handWith({"-zarnwalkarm", "off"}).second->Layers().locomotion->WalkArmWeight(), 0);
}

TEST_F(Gait, HidingAWeaponSparesTheOtherHandAndWhatWasHiddenBefore) {
    const Hero hero = Deploy("TYD");
    const HeroRig& rig = hero->Rig();
    const auto shows = [&](const char* name) {
        return rig.FindT(name)->Get<Renderer>()->Enabled();
    };
    // Hidden beforehand by the test; when the hiding ends, this part must not be switched on with
    // the rest.
    rig.FindT("WEAPON_SPEAR_TOP_L")->Get<Renderer>()->SetEnabled(false);
    // Hides the left weapon from 0.1 s on for 0.2 s, so the checks at 0, 0.2 and 0.4 s fall
    // before, inside and after it.
    rig.layers.weaponHold->HideWeapon(/*right=*/false, 0.1f, 0.2f);
    EXPECT_TRUE(shows("WEAPON_SPEAR_LOW_L"));
    RunFor(0.2f);
    EXPECT_FALSE(shows("WEAPON_SPEAR_LOW_L"));
    EXPECT_TRUE(shows("WEAPON_SPEAR_LOW"));
    RunFor(0.2f);
    EXPECT_TRUE(shows("WEAPON_SPEAR_LOW_L"));
    EXPECT_FALSE(shows("WEAPON_SPEAR_TOP_L"));
}

TEST_F(Gait, TheSabreLagsInAWalkButNotAtRest) {
    Launch({"-zarnlocolog", "1"});
    // The log is shared, so it is emptied before the hero is built to make the exact line count at
    // the end hold.
    LocoLog().Clear();
    const Hero hero = Deploy();
    const WeaponSpring& spring = *hero->Layers().weaponSpring;
    float most = 0;
    for (int frame = 0; frame < 50; ++frame) {
        // Turning round after 25 frames gives the sabre a sudden change to lag behind.
        March(hero, frame < 25 ? kWalking : -kWalking, kFrameSeconds);
        most = std::max(most, spring.InertiaLagDeg());
    }
    EXPECT_NEAR(most, 6 * 0.85f, 0.05f);
    RunFor(1);
    EXPECT_EQ(spring.InertiaLagDeg(), 0);
    // An exact comparison: at rest the pivot has to be back at its base, with no remainder left to
    // build up.
    EXPECT_EQ(hero->Rig().marks.wPivot->LocalRotation(), hero->Rig().marks.wPivotBase);
    EXPECT_EQ(std::ranges::count(LocoLog().Text(), '\n'), 101);
}

TEST_F(Gait, AHeavySabreLagsFullyInASwingAndLessInATurn) {
    for (const auto& [mode, fullLag] : {std::pair("1", 7.0f), {"2", 14.0f}}) {
        Launch({"-zarn3dinertia", mode});
        const Hero hero = Deploy();
        const auto mostLagAt = [&](Vec2 pace) {
            float most = 0;
            for (int frame = 0; frame < 40; ++frame) {
                March(hero, pace, kFrameSeconds);
                most = std::max(most, hero->Layers().weaponSpring->InertiaLagDeg());
            }
            return most;
        };
        RunFrames(2);
        hero->Rig().driver->PlayOnce("at01");
        EXPECT_NEAR(mostLagAt(Vec2(0)), fullLag, 0.05f);
        // Lets the swing end and the lag die down, so that the next maximum comes from the turn
        // alone.
        RunFor(1.5f);
        // Turning gives 0.4 of the full lag: 2.8 degrees in the first mode and 5.6 in the second.
        EXPECT_NEAR(mostLagAt(-kRunning), 0.4f * fullLag, 0.05f);
    }
}

TEST(LaggingTurn, SettlesAtAnyFrameRate) {
    // At 7.2 hertz one swing lasts about 0.14 s, so the longest step spans more than three of
    // them. A plain step-by-step integration would blow up there.
    for (const float seconds : {0.001f, 0.05f, 0.5f}) {
        LaggingTurn turn{Quat()};
        for (float time = 0; time < 3; time += seconds) {
            // The target is far more than 7 degrees away, so the lag has to be cut to its limit
            // from the first step on.
            turn.Follow(Euler(0, 170, 20), {.maxLag = 7, .hertz = 7.2f, .damping = 0.6f}, seconds);
            ASSERT_LE(turn.Lag(), 7.01f);
        }
        EXPECT_LT(turn.Lag(), 0.01f) << seconds;
    }
}

TEST_F(Gait, TheOldestFamilyStandsUprightAndCarriesItsSabreLow) {
    const Hero hero = Deploy();
    HeroRig& rig = hero->Rig();
    March(hero, kRunning, 1);
    EXPECT_EQ(rig.layers.lowCarry->CarryW(), 0);
    const float lean = Angle(rig.FindT("Head")->Position() - rig.FindT("Hips")->Position(), kUp);

    // The carry is made and ticked by hand with no frame in between, so it corrects the same pose
    // whose lean was just measured.
    Launch({"-zarn3dnative", ""});
    LowCarry carry(rig);
    carry.Tick();
    EXPECT_LT(carry.UprightLean(), lean / 2);
    EXPECT_GT(carry.BladeDownDeg(), 10);
    EXPECT_NEAR(carry.TipHeightM(), 0.05f, 0.06f);

    const float length = rig.clips.Len(HeroSlot::ATTACK);
    // The weight is half gone at 0.1 s, zero at 0.5 s and half back 0.175 s before the clip ends.
    // Setting the attack time directly avoids playing the clip.
    for (const auto& [time, weight] : {std::pair(0.1f, 0.5f), {0.5f, 0}, {length - 0.175f, 0.5f}}) {
        rig.action.atkT = time;
        carry.Tick();
        EXPECT_NEAR(carry.CarryW(), weight, 1e-3f) << time;
    }
}

TEST_F(Gait, AWeaponVariantIsCarriedByTheAxesOfTheSabreItWasModelledAfter) {
    // Declared first, so it outlives the hero that uses the copied model.
    const BorrowedContent content;
    content.CopyModel("ZARN_3D/SECT/SECT_DT_LOW.glb", "ZARN_3D/QUORIL_TL_3D_M2_FB.glb",
                      {{"WEAPON_SPEAR_LOW_DTB", "WEAPON_DAI_DAO"}});
    const Hero hero = Deploy();
    const int nodes = Count(Node::Roots());
    Launch({"-zarn3dnative", "", "-zarn3dwpn", "v2"});
    const LowCarry carry(hero->Rig());
    EXPECT_TRUE(logs.Has("dao: truc luoi " + Format::Vector(kForward))) << "a fist points ahead";
    // Reading the axes must not leave another root node in the scene.
    EXPECT_EQ(Count(Node::Roots()), nodes);
}

TEST_F(Gait, FrameStrips) {
    LookAtMeadow(4.5f);
    for (const std::string code : {"", "VD", "TV", "TYD"}) {
        const Hero hero = Deploy(code);
        const HeroClips& clips = hero->Rig().clips;
        std::vector<Bitmap> frames;
        // Two steps of each gait.
        const float walk = (code.empty() ? 0.5f : 1) * clips.WalkStride / kWalking.x;
        // Each strip holds 3 * 8 = 24 pictures. A gait's time is its stride over the pace, and the
        // run divides by the positive speed although it goes to the left.
        for (const auto& [pace, seconds] : {std::pair(Vec2(0), 2.0f),
                                            {kWalking, walk},
                                            {-kRunning, clips.RunStride / kRunning.x}}) {
            March(hero, pace, 0.8f);
            for (int frame = 0; frame < 8; ++frame) {
                March(hero, pace, seconds / 8);
                frames.push_back(CloseUp(hero));
            }
        }
        KeepPicture(Strip(frames), "gait_" + (code.empty() ? "modular" : code));
        hero->GetNode()->DestroyNow();
    }
}

TEST_F(Gait, LineUps) {
    LookAtMeadow(4.5f);
    std::array<std::vector<Bitmap>, 3> lines;
    for (const std::string& code : EveryCode()) {
        const Hero hero = Deploy(code);
        // The paces are in the same order as the names below, since the index alone ties a line to
        // its name.
        for (int i = 0; const Vec2 pace : {Vec2(0), kWalking, kRunning}) {
            March(hero, pace, 0.9f);
            lines[i++].push_back(CloseUp(hero));
        }
        hero->GetNode()->DestroyNow();
    }
    for (int i = 0; const char* name : {"gait_all_idle", "gait_all_walk", "gait_all_run"}) {
        KeepPicture(Strip(lines[i++]), name);
    }
}

}  // namespace
}  // namespace Orvessa::Testing
