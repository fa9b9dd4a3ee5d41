/*
 * Tests the general's two appearances: drawn frames when the measures for his model are not there,
 * and the 3D model when they are. The content in force when he is built decides which one he gets.
 * Both are then driven through the same calls for state and one-shots, and checked by frame number
 * or by the bend of bones.
 */
#include "core/files.hpp"
#include "sprites/general/mzr_3d.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum GeneralState;

class General : public SpriteTest {
protected:
    // The tests build the general from different content, so each starts by dropping what the
    // class remembers.
    General() { ZARN_MzrAnim::Forget(); }

    static Handle<ZARN_MzrAnim> Build() {
        const auto general = NodeAt({0, 0})->Add<ZARN_MzrAnim>();
        general->Build(1);
        return general;
    }

    /// The generated files of the general, but for the measures that its model needs.
    static FileSet WithoutMeasures() {
        FileSet files;
        for (const auto& file : std::filesystem::directory_iterator(ContentFolder() / "ZARN")) {
            const std::string name = file.path().filename();
            if (name.starts_with("zarn_mzr") || name == "MZR3D.glb") {
                files["ZARN/" + name] = Files::ReadText(file).value();
            }
        }
        return files;
    }
};

TEST_F(General, FallsBackOnDrawnFramesThatTurnStrideAndRankTheirOneShots) {
    // Has to stand before Build, which picks model or frames by what it finds.
    const TemporaryContent content(WithoutMeasures());
    const auto general = Build();
    const Handle<Node> node = general;
    ASSERT_FALSE(node->Get<ZARN_Mzr3D>() || node->Find("~ZARN_Mzr3D"));
    const Handle<Node> body = node->Find("~ZARN_Pivot/~ZARN_Anim");
    EXPECT_NEAR(body->Get<SpriteRenderer>()->WorldBounds().Size().y, 4.4f, 0.01f);

    // Written in full because plain Walk means the fixture's function that moves a node here.
    general->SetState(GeneralState::Walk);
    Walk(node, {2, 0}, 0.6f);
    EXPECT_EQ(general->Frame(), 3);
    // Walking right is shown by mirroring: x scale is the negative of y scale.
    EXPECT_FLOAT_EQ(body->LocalScale().x, -body->LocalScale().y);

    general->PlayHit();
    general->PlayAttack();
    // An attack does not break off a hit, but a skill does, and neither a hit nor a walk breaks
    // off the skill.
    EXPECT_EQ(general->State(), Hit);
    general->PlaySkill();
    general->PlayHit();
    general->SetState(GeneralState::Walk);
    RunFor(1);
    EXPECT_EQ(general->State(), Skill);
    RunFor(0.2f);
    EXPECT_EQ(general->State(), Idle);
}

TEST_F(General, TheModelSlashesAndWalksAndReturnsToRest) {
    LookAtMeadow(6);
    const auto general = Build();
    const Handle<Node> node = general;
    ASSERT_TRUE(node->Get<ZARN_Mzr3D>());
    const auto bend = [&](const char* bone) {
        // The angle away from no rotation at all, which is the bone's rest.
        return Angle(node->FindDeep(bone)->LocalRotation(), Quat());
    };

    general->PlayHit();
    general->PlaySkill();
    RunFor(0.4f);
    EXPECT_GT(bend("RightArm"), 20);
    KeepPicture(Draw(), "sprites_general");
    RunFor(1);
    EXPECT_LT(bend("RightArm"), 0.1f);

    general->SetState(GeneralState::Walk);
    Walk(node, {2, 0}, 0.6f);
    // Summed, so that it does not matter which leg is swinging.
    EXPECT_GT(bend("LeftLeg") + bend("RightLeg"), 10);
    EXPECT_NEAR(EulerAngles(node->Find("~ZARN_Mzr3D")->LocalRotation()).y, 146, 0.1f);
    RunFor(1);
    // The state is still Walk, but the node has stopped, so the legs come to rest.
    EXPECT_LT(bend("LeftLeg"), 0.1f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
