// The figures as the game gets them: loaded from their files and played by the engine.

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "content/generator/heroes/modular.hpp"
#include "content/generator/heroes/sects.hpp"
#include "content/generator/troops/catalogue.hpp"
#include "core/files.hpp"
#include "core/numbers.hpp"
#include "data/kinds.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Keepwright {
namespace {

namespace Figures = Content::Models::Figures;

constexpr const char* kModular = "ZARN_3D/SHAOLIN_MODULAR";
// Turns the modular figure's units into metres; dividing by it goes the other way, so a stride of
// 3.103 metres is about 1.813 units.
constexpr float kMetresPerUnit = 1.7115386f;
// Clips are stepped at 24 frames a second, about 0.0417 seconds each.
constexpr float kFrame = 1.0f / 24;

// Throws rather than returning null, so a missing clip ends the test with the path and name in its
// message.
Ref<AnimationClip> ClipOf(const std::string& path, const std::string& name) {
    for (const Ref<AnimationClip>& clip : Resources::LoadAll<AnimationClip>(path)) {
        if (clip->Name() == name) {
            return clip;
        }
    }
    throw std::runtime_error(path + " has no clip " + name);
}

Handle<Node> Show(const std::string& path) {
    const Ref<Model> model = Resources::Load<Model>(path);
    return model ? model->Instantiate() : throw std::runtime_error(path + " is missing");
}

/// Between two frames with a foot on the ground, it moves back exactly as the figure goes on.
void ExpectPlantedFeet(const Handle<Node>& figure, const Ref<AnimationClip>& clip, float stride) {
    // The same loop demands that a toe stays above 0.01, so a planted toe lies in the narrow band
    // between 0.01 and 0.0155.
    constexpr float kToeOnGround = 0.0155f;
    // Rounding to whole steps and then dividing the length by them makes the last sample fall
    // exactly on the clip's end. A clip of one second gives 24 steps and 25 samples.
    const int steps = RoundToInt(clip->length / kFrame);
    AnimationGraph graph(figure);
    for (const char* name : {"LeftToeBase", "RightToeBase"}) {
        const Handle<Node> toe = figure->FindDeep(name);
        int planted = 0;
        // Starts well above the ground limit, so the first sample, which has no predecessor, can't
        // count as planted.
        Vec3 before(0, 1, 0);
        for (int step = 0; step <= steps; ++step) {
            graph.Sample(clip, clip->length * step / steps);
            // The clip plays on the spot, so the figure's own travel is added here. With a stride
            // of 0.96 over 16 steps the figure goes on 0.06 a step, and a planted toe must move
            // back by 0.06 in the clip to stay still in this sum.
            const Vec3 now = toe->Position() + Vec3(0, 0, stride * step / steps);
            EXPECT_GT(now.y, 0.01f) << clip->Name() << " " << name << " " << step;
            // Takes the higher of the two samples, so a step in which the foot lands or lifts off
            // is left out.
            if (std::max(before.y, now.y) < kToeOnGround) {
                EXPECT_LT(glm::distance(before, now), 0.004f)
                    << clip->Name() << " " << name << " " << step;
                ++planted;
            }
            before = now;
        }
        // Without this, a clip whose toe never came near the ground would pass with no sliding
        // check made.
        EXPECT_GE(planted, 2) << clip->Name() << " " << name;
    }
}

/// Whether a point lies well inside the trunk or the head.
bool IsInBody(const Figures::Posture& posture, Vec3 point) {
    // Subtracts the bone's place and then undoes its rotation, which leaves the point in the
    // bone's own axes, where the body shapes below are simple.
    const auto inFrameOf = [&](int bone) {
        return glm::inverse(posture[bone].rotation) * (point - posture[bone].at);
    };
    // Tests an upright elliptic cylinder around the bone: 0.07 up and down, 0.1 to the sides and
    // 0.07 front to back. A point at (0.05, 0, 0.035) scales to (0.5, 0.5), whose length of 0.71
    // is below 1, so it is inside.
    const auto isInTrunk = [&](int bone) {
        const Vec3 at = inFrameOf(bone);
        return std::abs(at.y) < 0.07f && glm::length(Vec2(at.x / 0.1f, at.z / 0.07f)) < 1;
    };
    // The head is a ball of radius 0.11 centred 0.11 above its bone, so the ball's lowest point is
    // the bone itself.
    return isInTrunk(Figures::Hips) || isInTrunk(Figures::Spine1) || isInTrunk(Figures::Spine2) ||
           glm::distance(inFrameOf(Figures::Head), Vec3(0, 0.11f, 0)) < 0.11f;
}

/// The first moment at which the right hand's weapon is in its bearer or in the ground.
std::optional<float> FirstFoul(const Figures::Figure& figure, const Figures::Clip& clip) {
    // Only the extent along y is used: the weapon is tested as a line of points 0.04 apart,
    // without its thickness.
    const auto weapon = figure.rightWeapon.Bounds();
    for (float time = 0; time < clip.timing.length; time += kFrame) {
        const Figures::Posture posture = clip.at(time);
        // Read from right to left: the grip places the weapon in the hand, then the hand's matrix
        // places it in the figure.
        const Mat4 grip = posture[Figures::RightHand].Matrix() * Figures::kGrip.Matrix();
        for (float along = weapon.low.y; along < weapon.high.y; along += 0.04f) {
            const Vec3 point(grip * Vec4(0, along, 0, 1));
            // The ground is at height 0, and a point may sink 0.02 into it before it counts.
            if (point.y < -0.02f || IsInBody(posture, point)) {
                return time;
            }
        }
    }
    return std::nullopt;
}

// Sets the resource folder before a test body loads anything. The size of 1280 by 400 is also what
// the grid and the pixel count of the drawing test are worked out for.
class FiguresTest : public Testing::PixelTest {
protected:
    FiguresTest() : PixelTest(1280, 400) { Resources::SetFolder(Testing::ContentFolder()); }
};

TEST_F(FiguresTest, TheRigHasTheBonesThatTheGameFindsByName) {
    const Handle<Node> figure = Show("ZARN_3D/NPC/NPC_SOLDIER");
    // Finding by full path checks the chain of parents too, which a deep search by name alone
    // would not.
    const std::string chest = "Hips/Spine/Spine1/Spine2/";
    EXPECT_NEAR(figure->Find(chest + "Neck/Head/HeadTop_End")->Position().y, 0.768f, 1e-4f);
    for (const std::string side : {"Left", "Right"}) {
        const Handle<Node> finger = figure->Find(
            chest + fmt::format("{0}Shoulder/{0}Arm/{0}ForeArm/{0}Hand/{0}HandMiddle1", side));
        const Handle<Node> toe =
            figure->Find(fmt::format("Hips/{0}UpLeg/{0}Leg/{0}Foot/{0}ToeBase/{0}Toe_End", side));
        // Compares two truths, so one line covers both sides: the right finger must have a
        // positive x and the left must not.
        EXPECT_EQ(finger->Position().x > 0, side == "Right");
        EXPECT_GT(toe->Position().z, 0);
    }
    // The index finger ahead of the little finger fixes the roll of the hand, which the positions
    // above leave open.
    EXPECT_GT(figure->FindDeep("RightHandIndex1")->Position().z,
              figure->FindDeep("RightHandPinky1")->Position().z);
}

TEST_F(FiguresTest, TroopsKeepTheirBudgetAndEveryUnitHasAPortrait) {
    for (const Figures::Troop& troop : Figures::Troops()) {
        EXPECT_LT(troop.figure.Posed("IDLE", 0).TriangleCount(), 800) << troop.kind;
    }
    // Goes through the enum rather than the troops, so a new unit without an icon fails here.
    for (const Data::UnitID unit : Data::EnumValues<Data::UnitID>()) {
        EXPECT_TRUE(Resources::Load<Sprite>("Icons/unit_" + Data::ToString(unit)))
            << Data::ToString(unit);
    }
}

TEST_F(FiguresTest, TroopsFeetDoNotSlide) {
    for (const Figures::Troop& troop : Figures::Troops()) {
        // The feet check looks up toe bones by name, so figures with another number of bones are
        // passed over.
        if (troop.figure.skeleton.size() != Figures::kHumanoidBones) {
            continue;
        }
        SCOPED_TRACE(troop.kind);
        const std::string path = "ZARN_3D/NPC/NPC_" + troop.kind;
        // The strides in this text are the ones passed to the checks below; a change to either
        // number must be made in both places.
        EXPECT_EQ(Resources::Load<TextAsset>(path + "_STRIDE")->text,
                  "run=0.96;walk=0.64;height=1.156");
        const Handle<Node> figure = Show(path);
        ExpectPlantedFeet(figure, ClipOf(path, "RUN"), 0.96f);
        ExpectPlantedFeet(figure, ClipOf(path, "WALK"), 0.64f);
        // These clips stay on the spot, so with a stride of 0 a planted toe must hardly move at
        // all.
        for (const char* name : {"IDLE", "ATTACK", "HIT"}) {
            ExpectPlantedFeet(figure, ClipOf(path, name), 0);
        }
    }
}

TEST_F(FiguresTest, TheEnginePosesAndDrawsEveryTroopAsItWasKeyed) {
    const std::vector<Figures::Troop> troops = Figures::Troops();
    for (int i = 0; i < Count(troops); ++i) {
        const Figures::Figure keyed = troops[i].OnTheField();
        const Figures::Clip* attack = keyed.FindClip("ATTACK");
        const std::string path = "ZARN_3D/NPC/NPC_" + troops[i].kind;
        const Handle<Node> figure = Show(path);
        // A troop without an attack is still drawn, in the pose it was loaded with.
        if (attack) {
            // Compares two routes to the same moment: the loaded clip as the engine samples it,
            // and the keyed clip evaluated directly. This must come before the figure is placed
            // for the picture, because the keyed hand is in the figure's own space.
            AnimationGraph(figure).Sample(ClipOf(path, "ATTACK"), attack->timing.strike);
            const Vec3 hand = attack->at(attack->timing.strike)[Figures::RightHand].at;
            EXPECT_LT(glm::distance(figure->FindDeep("RightHand")->Position(), hand), 1e-3f)
                << path;
        }
        // Lays the troops out eight to a row, relying on integer division before the
        // multiplication. Troop 9 lands in column 1 of row 1, at x = 70 + 160 = 230 and y = 220 -
        // 200 = 20.
        figure->SetLocalPose({70 + i % 8 * 160, 220 - i / 8 * 200, 300},
                             glm::angleAxis(glm::radians(125.0f), kUp), Vec3(120));
    }
    AddPixelCamera();
    Node::Create("Sun")->Add<Light>();
    const Bitmap picture = Draw();
    Testing::KeepPicture(picture, "troops_striking");
    // Of 512,000 pixels fewer than 452,000 may be black, so more than 60,000 must show something
    // else.
    EXPECT_LT(Testing::CountPixels(picture, {0, 0, 0, 1}), 1280 * 400 - 60'000);
}

TEST_F(FiguresTest, EverySectHasItsTiersWithinBudgetAndKeepsItsFeet) {
    const std::vector<Figures::Sect> sects = Figures::Sects();
    // Pins the number of sects, which also keeps the loop from passing on an empty list.
    EXPECT_EQ(sects.size(), 23u);
    for (const Figures::Sect& sect : sects) {
        SCOPED_TRACE(sect.code);
        for (const Figures::Tier& tier : Figures::Tiers()) {
            EXPECT_LT(SectFigure(sect, tier).Posed("IDLE", 0).TriangleCount(), 3000) << tier.name;
        }
        const std::string path = "ZARN_3D/SECT/SECT_" + sect.code + "_LOW";
        const Handle<Node> figure = Show(path);
        EXPECT_TRUE(figure->Find<MeshRenderer>("SECT_" + sect.code + "_TOP_MESH_LOD2"));
        // A sect that borrows must have no renderers under its spear node; the others must have
        // exactly five.
        EXPECT_EQ(figure->FindDeep("WEAPON_SPEAR")->GetAllInTree<MeshRenderer>().size(),
                  sect.borrows ? 0u : 5u);
        for (const Ref<AnimationClip>& clip : Resources::LoadAll<AnimationClip>(path)) {
            EXPECT_FALSE(clip->Name().ends_with("RUN")) << "it would replace the shared run";
            // Only the walk carries the figure forward; other clips are held to a stride of 0.
            ExpectPlantedFeet(figure, clip, clip->Name() == "WALK" ? sect.walkStride : 0);
        }
    }
}

TEST(Figures, NoWeaponPassesThroughItsBearerOrTheGround) {
    std::map<std::string, Figures::Figure> figures{{"modular", Figures::ModularFigure()}};
    for (const Figures::Sect& sect : Figures::Sects()) {
        // Takes the last tier alone to stand for the sect in this check.
        figures[sect.code] = SectFigure(sect, Figures::Tiers().back());
    }
    for (const Figures::Troop& troop : Figures::Troops()) {
        figures[troop.kind] = troop.figure;
    }
    for (const auto& [name, figure] : figures) {
        for (const Figures::Clip& clip : figure.clips) {
            // Comparing with an empty optional lets a failure print the time of the first foul.
            EXPECT_EQ(FirstFoul(figure, clip), std::nullopt) << name << " " << clip.name;
        }
    }
}

TEST_F(FiguresTest, SharedGaitsCoverTheStrideOfTheirFiles) {
    const Handle<Node> figure = Show("ZARN_3D/SECT/SECT_VD_LOW");
    // The first entry is written as a pair to fix the list's type. File and clip names differ: the
    // file RUN2H holds a clip called RUN.
    for (const auto& [file, clip] :
         {std::pair{"RUN", "RUN"}, {"RUN2H", "RUN"}, {"WALK_M", "WALK"}}) {
        const std::string path = std::string("ZARN_3D/SECT/SECT_") + file;
        const std::string text = Resources::Load<TextAsset>(path + "_STRIDE")->text;
        // Reads the number after the first equals sign and stops where it ends, so
        // "run=0.96;walk=0.64" would give 0.96.
        ExpectPlantedFeet(figure, ClipOf(path, clip), std::stof(text.substr(text.find('=') + 1)));
    }
    const Handle<Node> monk = Show(kModular);
    // The monk's strides are in metres, while the check works in figure units: 2.7162118 /
    // 1.7115386 is about 1.587.
    ExpectPlantedFeet(monk, ClipOf(kModular, "WALK"), 2.7162118f / kMetresPerUnit);
    ExpectPlantedFeet(monk, ClipOf(kModular, "RUN"), 3.103f / kMetresPerUnit);
}

TEST_F(FiguresTest, EverySkillThatASectCastsHasAClip) {
    const nlohmann::json skills =
        nlohmann::json::parse(*Files::ReadText(Testing::ServerTablesFolder() / "skills.json"));
    for (const Figures::Sect& sect : Figures::Sects()) {
        const Figures::Figure figure = SectFigure(sect);
        for (const nlohmann::json& skill : skills) {
            // Cuts the six characters of the prefix without checking them, so "SKILL_AB_CUT"
            // becomes "AB_CUT" and needs the clip "SK_AB_CUT".
            const std::string key = skill.at("id").get<std::string>().substr(std::strlen("SKILL_"));
            // Asks whether the key is there first, because at() throws on a missing one.
            const bool cast = skill.contains("cast") && skill.at("cast").contains("targetMode");
            // The added underscore keeps a prefix "AB" from claiming the skills of "ABC".
            if (cast && key.starts_with(sect.lineage.skillPrefix + "_")) {
                EXPECT_TRUE(figure.FindClip("SK_" + key)) << sect.code << " " << key;
            }
        }
    }
}

TEST_F(FiguresTest, TheGreatSabrePassesChestHighAtFrame17) {
    const Handle<Node> monk = Show(kModular);
    // The second clip comes from a file of its own but is played on the modular monk, so it has to
    // suit his bones.
    for (const Ref<AnimationClip>& clip :
         {ClipOf(kModular, "ATTACK_C"), ClipOf("ZARN_3D/QUORIL_NATIVE_MXDOWN", "MXDOWN")}) {
        // Frame 1 is at time 0, so frame 17 is 16 steps later, at about 0.667 seconds.
        AnimationGraph(monk).Sample(clip, 16 * kFrame);
        const Vec3 blade = monk->FindDeep("MARK_MID")->Position() * kMetresPerUnit;
        EXPECT_NEAR(blade.y, 1.5f, 0.3f);
        EXPECT_NEAR(blade.z, 1, 0.2f);
        EXPECT_NEAR(monk->FindDeep("MARK_TIP")->Position().y * kMetresPerUnit, 1.5f, 0.3f);
        EXPECT_GE(clip->length, 30.4f * kFrame);
        ExpectPlantedFeet(monk, clip, 0);
    }
}

TEST_F(FiguresTest, TheMonksAppearanceNamesHisPartsAndAllOfThemFitTheBudget) {
    const nlohmann::json appearance = nlohmann::json::parse(
        Resources::Load<TextAsset>("ZARN_3D/MODULAR/SHAOLIN_MODULAR_APPEARANCE")->text);
    const Handle<Node> monk = Show(kModular);
    // Counts only the first name in the list, and expects that node to carry a mesh renderer.
    const auto triangles = [&](const nlohmann::json& shown) {
        return monk->FindDeep(shown.at(0).get<std::string>())
            ->Get<MeshRenderer>()
            ->mesh->TriangleCount();
    };
    // Builds the worst case: the part that is always shown plus the heaviest row of each slot, as
    // if one row per slot were worn. With 1000 always and slots of {300, 500} and {200, 100}, the
    // sum is 1700.
    int heaviest = triangles(appearance.at("always"));
    std::vector<std::string> rows;
    for (const nlohmann::json& slot : appearance.at("slots")) {
        int most = 0;
        for (const nlohmann::json& row : slot.at("rows")) {
            most = std::max(most, triangles(row.at("show")));
            rows.push_back(fmt::format("{}={}->{}", slot.at("slot").get<std::string>(),
                                       row.at("row").get<int>(),
                                       row.at("asset").get<std::string>()));
        }
        heaviest += most;
    }
    EXPECT_LT(heaviest, 3000);
    // Compares order as well as content, so a row added or moved in the appearance file must be
    // changed here too.
    EXPECT_EQ(rows, (std::vector<std::string>{
                        "armor=11->EQ-BODY-011", "armor=12->EQ-BODY-012", "armor=13->EQ-BODY-013",
                        "armor=14->EQ-BODY-014", "armor=15->EQ-BODY-015", "armor=16->EQ-BODY-016",
                        "helm=11->EQ-HEAD-011", "helm=12->EQ-HEAD-012", "helm=13->EQ-HEAD-013",
                        "helm=14->EQ-HEAD-014", "helm=15->EQ-HEAD-015", "helm=16->EQ-HEAD-016",
                        "weapon=7->EQ-WPN-007", "weapon=8->EQ-WPN-008", "weapon=10->EQ-WPN-010",
                        "weapon=11->EQ-WPN-T01"}));
}

}  // namespace
}  // namespace Orvessa::Keepwright
