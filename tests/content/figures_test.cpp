// The figures as the game gets them: loaded from their files and played by the engine.

#include <gtest/gtest.h>

#include "content/generator/troops/catalogue.hpp"
#include "core/numbers.hpp"
#include "data/kinds.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/render/light.hpp"
#include "engine/render/model.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Keepwright {
namespace {

namespace Figures = Content::Models::Figures;

constexpr float kFrame = 1.0f / 24;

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
    constexpr float kToeOnGround = 0.0155f;
    const int steps = RoundToInt(clip->length / kFrame);
    AnimationGraph graph(figure);
    for (const char* name : {"LeftToeBase", "RightToeBase"}) {
        const Handle<Node> toe = figure->FindDeep(name);
        int planted = 0;
        Vec3 before(0, 1, 0);
        for (int step = 0; step <= steps; ++step) {
            graph.Sample(clip, clip->length * step / steps);
            const Vec3 now = toe->Position() + Vec3(0, 0, stride * step / steps);
            EXPECT_GT(now.y, 0.01f) << clip->Name() << " " << name << " " << step;
            if (std::max(before.y, now.y) < kToeOnGround) {
                EXPECT_LT(glm::distance(before, now), 0.004f)
                    << clip->Name() << " " << name << " " << step;
                ++planted;
            }
            before = now;
        }
        EXPECT_GE(planted, 2) << clip->Name() << " " << name;
    }
}

class FiguresTest : public Testing::PixelTest {
protected:
    FiguresTest() : PixelTest(1280, 400) { Resources::SetFolder(Testing::ContentFolder()); }
};

TEST_F(FiguresTest, TheRigHasTheBonesThatTheGameFindsByName) {
    const Handle<Node> figure = Show("ZARN_3D/NPC/NPC_SOLDIER");
    const std::string chest = "Hips/Spine/Spine1/Spine2/";
    EXPECT_NEAR(figure->Find(chest + "Neck/Head/HeadTop_End")->Position().y, 1.04f, 1e-4f);
    for (const std::string side : {"Left", "Right"}) {
        const Handle<Node> finger = figure->Find(
            chest + fmt::format("{0}Shoulder/{0}Arm/{0}ForeArm/{0}Hand/{0}HandMiddle1", side));
        const Handle<Node> toe =
            figure->Find(fmt::format("Hips/{0}UpLeg/{0}Leg/{0}Foot/{0}ToeBase/{0}Toe_End", side));
        EXPECT_EQ(finger->Position().x > 0, side == "Right");
        EXPECT_GT(toe->Position().z, 0);
    }
    EXPECT_GT(figure->FindDeep("RightHandIndex1")->Position().z,
              figure->FindDeep("RightHandPinky1")->Position().z);
}

TEST_F(FiguresTest, TroopsKeepTheirBudgetAndEveryUnitHasAPortrait) {
    for (const Figures::Troop& troop : Figures::Troops()) {
        EXPECT_LT(troop.figure.Posed("IDLE", 0).TriangleCount(), 800) << troop.kind;
    }
    for (const Data::UnitID unit : Data::EnumValues<Data::UnitID>()) {
        EXPECT_TRUE(Resources::Load<Sprite>("Icons/unit_" + Data::ToString(unit)))
            << Data::ToString(unit);
    }
}

TEST_F(FiguresTest, TroopsFeetDoNotSlide) {
    for (const Figures::Troop& troop : Figures::Troops()) {
        if (troop.figure.skeleton.size() != Figures::kHumanoidBones) {
            continue;
        }
        SCOPED_TRACE(troop.kind);
        const std::string path = "ZARN_3D/NPC/NPC_" + troop.kind;
        EXPECT_EQ(Resources::Load<TextAsset>(path + "_STRIDE")->text, "run=1.2;walk=0.8");
        const Handle<Node> figure = Show(path);
        ExpectPlantedFeet(figure, ClipOf(path, "RUN"), 1.2f);
        ExpectPlantedFeet(figure, ClipOf(path, "WALK"), 0.8f);
        for (const char* name : {"IDLE", "ATTACK", "HIT"}) {
            ExpectPlantedFeet(figure, ClipOf(path, name), 0);
        }
    }
}

TEST_F(FiguresTest, TheEngineBendsASkinAsTheStudioDoes) {
    const std::vector<Figures::Troop> troops = Figures::Troops();
    for (int i = 0; i < Count(troops); ++i) {
        const Figures::Clip* attack = troops[i].figure.FindClip("ATTACK");
        const std::string path = "ZARN_3D/NPC/NPC_" + troops[i].kind;
        const Handle<Node> figure = Show(path);
        if (attack) {
            AnimationGraph(figure).Sample(ClipOf(path, "ATTACK"), attack->timing.strike);
            const Vec3 hand = attack->at(attack->timing.strike)[Figures::RightHand].at;
            EXPECT_LT(glm::distance(figure->FindDeep("RightHand")->Position(), hand), 1e-3f)
                << path;
        }
        figure->SetLocalPose({70 + i % 8 * 160, 220 - i / 8 * 200, 300},
                             glm::angleAxis(glm::radians(125.0f), kUp), Vec3(120));
    }
    AddPixelCamera();
    Node::Create("Sun")->Add<Light>();
    const Bitmap picture = Draw();
    Testing::KeepPicture(picture, "troops_striking");
    EXPECT_LT(Testing::CountPixels(picture, {0, 0, 0, 1}), 1280 * 400 - 60'000);
}

}  // namespace
}  // namespace Orvessa::Keepwright
