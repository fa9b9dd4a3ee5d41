// The heroes' blades in a raid of the whole game, in the default profile.
#include "effects/numbers/damage_feedback.hpp"
#include "figures/hits/hit_mat.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/blade/cast_walk.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

// Checks what the blade does to buildings by counters read around a swing. Each test starts with
// Engage, after which the hero fights on by itself while Watch waits.
class BladeInARaid : public HeroControl {
protected:
    static HeroRig& Rig() { return ZARN_Char3D::Hero()->Rig(); }

    /// The hero walks up to a building by itself, with normal attacks only, and is looked at.
    void Engage() {
        TakeTheField();
        Click(Hud().view.toggleRt);
        // Both must hold at the same check, so a swing that starts while the hero is still walking
        // does not end the wait.
        FightUntil([] { return Rig().action.Plays() && !Hero().moving; });
        View().ZarnSetZoom(5);
    }

    /// Keeps the hero in the middle of the screen until the condition holds.
    [[nodiscard]] static bool Watch(const std::function<bool()>& condition) {
        // The view is set again at each check, before the condition is asked, because the hero may
        // move meanwhile. A condition that is not met in time gives false, which callers have to
        // assert.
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
        ASSERT_TRUE(Watch([] {
            const HeroAction& action = Rig().action;
            const bool inProfile = std::abs(Rig().model->Forward().x) > 0.6f;
            return inProfile && action.Plays() && action.atkT < 0.1f;
        }));
        // Still the attack caught above, as that wait ended before 0.1.
        ASSERT_TRUE(Watch([from] { return Rig().action.atkT >= from; }));
        std::vector<Bitmap> pictures;
        for (int i = 0; i < count; ++i) {
            const Bitmap screen = Draw();
            // With the feet at (960, 540) the crop starts at (760, 440): the hero is centred
            // across and stands a quarter of the side from the edge with the smaller y.
            const Int2 feet(Camera::Main()->WorldToScreen(Rig().Position()));
            pictures.push_back(
                screen.Cropped({feet.x - kSide / 2, feet.y - kSide / 4, kSide, kSide}));
            RunFrames();
        }
        KeepPicture(Strip(pictures, 4), name);
    }

    // Sums the four sizes, so a new number is noticed whichever of them it has.
    static int DamageNumbers() {
        using Numbers = ZARN_DamageFeedback;
        return Numbers::CntSmall + Numbers::CntNormal + Numbers::CntHeavy + Numbers::CntCrit;
    }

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

    // Cuts made during the strip must have lapsed before the two counters are read, so that these
    // hold the values just before the next cut.
    ASSERT_TRUE(Watch([] { return !AnyBuildingJustCut(); }));
    const int contacts = bladeStats.RndContacts;
    const int effects = ZARN_HitMat::Spawned;
    ASSERT_TRUE(Watch(AnyBuildingJustCut));
    const Handle<MeshRenderer> ribbon = Node::FindActive("~RND01_TRAIL")->Get<MeshRenderer>();
    EXPECT_TRUE(ribbon->IsVisible());
    EXPECT_EQ(ribbon->mesh->VertexCount(), 2 * 46) << "between ten samples, five rows each";
    EXPECT_GT(ZARN_HitMat::Spawned, effects);
    // A blade that touched the building again in the same swing would raise the count further
    // within this time.
    RunFor(0.3f);
    EXPECT_EQ(bladeStats.RndContacts, contacts + 1);

    Rig().graph.SetAttackClip(Rig().clips.sectSkillClips.begin()->second);
    Rig().action.Start();
    Rig().motion.LocoMps = 1;
    RndCastWalkCount(Rig());
    EXPECT_TRUE(logs.Has("[CWDIAG]")) << "it walks in a skill's wind-up";

    Stage::RaidHooks::closeBattle();
    RunFrames(3);
    // The handle tests false once its renderer is destroyed, so the trail must not outlive the
    // battle.
    EXPECT_FALSE(ribbon);
}

TEST_F(BladeInARaid, TheModularHerosNumberAppearsAsItsBladeLandsWithTrailAndDebris) {
    Engage();
    const int contacts = SliceLayer::SlVisualContacts;
    KeepStrip("blade_raid_modular", 0.34f, 12);
    EXPECT_GT(SliceLayer::SlVisualContacts, contacts);

    SliceLayer& slice = *Rig().layers.slice;
    for (int swing = 0; swing < 4; ++swing) {
        // Starting from a fresh swing keeps a number from the previous one out of the two counts
        // below.
        ASSERT_TRUE(Watch([] { return Rig().action.Plays() && Rig().action.atkT < 0.1f; }));
        const int numbers = DamageNumbers();
        const int landed = SliceLayer::SlVisualContacts;
        ASSERT_TRUE(Watch([numbers] { return DamageNumbers() > numbers; }));
        EXPECT_EQ(SliceLayer::SlVisualContacts, landed + 1) << swing;
        // The action's time must be near that of the first hit event; for a contact at 0.4, about
        // 0.3 to 0.5 passes.
        EXPECT_NEAR(Rig().action.atkT, slice.Events().slHits.at(0).contact, 0.1f) << swing;
        EXPECT_GT(slice.Trail().VertexCount(), 0) << swing;
        EXPECT_GT(slice.Debris().slChips->ParticleCount() + Rig().layers.mxContact->SparkCount(), 0)
            << swing;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
