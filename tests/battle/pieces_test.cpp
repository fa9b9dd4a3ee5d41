// Figures, shots and spell areas, as the field's templates make them.
#include "battle/field/field_templates.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/engine/near.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Works on copies of the field's templates and only runs frames; no battle is shown.
class Pieces : public RaidTest {
protected:
    void SetUp() override {
        RaidTest::SetUp();
        SignIn();
    }

    // Copies the pattern's whole node and finds the same component on the copy, so the shared
    // template stays as it was.
    template <class T>
    static Handle<T> Make(Handle<T> pattern) {
        return pattern->GetNode()->Copy()->template Get<T>();
    }
};

TEST_F(Pieces, AFigureFacesItsGoalAndGlidesThere) {
    const auto figure = Make(FieldTemplates::instance->HeroTemplate(Data::UnitID::kybinh));
    // The longer axis decides, and a tie goes to the vertical: (1, 1) shows the back and (1, -1)
    // the front, but (2, 1) shows the right side.
    const std::pair<Vec3, Handle<Node>> sides[] = {{{0, 1, 0}, figure->back},
                                                   {{1, -1, 0}, figure->front},
                                                   {{1, 1, 0}, figure->back},
                                                   {{2, 1, 0}, figure->right},
                                                   {{-2, 1, 0}, figure->left}};
    for (const auto& [target, side] : sides) {
        figure->SetLookDirection(target);
        // Just one side may be drawn, or two sprites would overlap.
        ASSERT_EQ(figure->GetNode()->GetAllInTree<SpriteRenderer>().size(), 1u);
        EXPECT_TRUE(side->ActiveSelf()) << side->Name();
    }
    figure->positionTarget = {1, 0, 0};
    RunFrames();
    // One frame covers about a third of the way, so the figure eases towards its goal and does not
    // jump.
    EXPECT_NEAR(figure->GetNode()->Position().x, 0.33f, 0.01f);
}

// A distance of 4 at speed 4 takes one second, so 25 frames are half the way. An arc of 1 lifts
// the middle by 1: halfway to (0, 4) the shot is at 2 + 1 = 3. Without distance or speed there is
// no middle, and the shot must be gone after one frame.
TEST_F(Pieces, EveryShotArrivesAndGoes) {
    const struct {
        Vec3 target;
        float speed, arc;
        std::optional<Vec3> halfWay;
    } cases[] = {{{4, 0, 0}, 4, 0, Vec3(2, 0, 0)},
                 {{4, 0, 0}, 4, 1, Vec3(2, 1, 0)},
                 {{0, 4, 0}, 4, 1, Vec3(0, 3, 0)},
                 {{0, 0, 0}, 4, 1, {}},
                 {{4, 0, 0}, 0, 0, {}}};
    for (const auto& c : cases) {
        const Handle<Node> target = Node::Create("Target");
        target->SetPosition(c.target);
        const auto shot = Make(FieldTemplates::instance->Projectile("stone"));
        shot->Initialize(Vec3(0.0f), target, c.speed, c.arc);
        // The target goes right after the launch, so the shot has to finish its flight to where
        // the target was.
        target->Destroy();
        if (c.halfWay) {
            RunFrames(25);
            EXPECT_TRUE(IsNear(shot->GetNode()->Position(), *c.halfWay, 0.01f)) << &c - cases;
            RunFrames(25);
        }
        RunFrames();
        EXPECT_FALSE(shot) << &c - cases;
    }
}

// One effect is initialised twice, so the second spell must not inherit anything from the first.
// Healing brings no strike; lightning brings one, which is gone 1.1 seconds later.
TEST_F(Pieces, ASpellShowsItsOwnAreaAndOnlyLightningStrikes) {
    const auto effect = Make(FieldTemplates::instance->spellEffectTemplate);
    effect->Initialize(Data::SpellID::healing, 5, 3);
    effect->Pulse();
    EXPECT_EQ(effect->GetNode()->GetAllInTree<SpriteRenderer>().size(), 1u);
    EXPECT_TRUE(effect->healingEffect->ActiveInHierarchy());
    EXPECT_FALSE(Node::FindActive("LightningStrike"));

    effect->Initialize(Data::SpellID::lightning, 5, 3);
    effect->Pulse();
    EXPECT_TRUE(Node::FindActive("LightningStrike"));
    RunFor(1.1f);
    EXPECT_FALSE(Node::FindActive("LightningStrike"));
}

}  // namespace
}  // namespace Orvessa::Testing
