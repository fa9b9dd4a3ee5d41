/*
 * Checks that nodes and delayed actions tied to a fight go when it closes, even if another fight
 * is shown within the same frame. The test runs once without and once with such a replacement.
 * Three nodes tell the cases apart: Flame from during the fight, Burst from a shot freed after the
 * close, and Spark from after the possible replacement.
 */
#include "stage/fight_end.hpp"

#include "engine/frame.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/runner.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

/// Leaves a burst behind when it is freed, as a shot does.
class Shot : public Component {
    void OnDestroyed() override { Stage::EndWithFight(Node::Create("Burst")); }
};

class FightEnd : public SceneTest {
protected:
    /// Runs a frame in which that happens.
    static void InAFrame(const std::function<void()>& act) {
        // Lives for this one frame, so the action is not repeated in later ones.
        const Subscriber once;
        Frame::receiving.Connect(&once, act);
        RunFrames(1);
    }
};

TEST_F(FightEnd, TakesAllThatTheFightLeavesButNothingOfTheOneThatReplacesIt) {
    const Handle<Node> town = Node::Create("Town");
    for (const bool isReplaced : {false, true}) {
        SCOPED_TRACE(isReplaced);
        Stage::ShowBattle({});
        Stage::EndWithFight(Node::Create("Flame", town));
        const Handle<Node> shot = Node::Create("Shot");
        shot->Add<Shot>();
        bool hasActed = false;
        ZARN_TLSkillFx::Runner::After(0.1f, [&] { hasActed = true; });
        RunFrames(2);
        EXPECT_TRUE(Node::FindActive("Town/Flame"));

        InAFrame([&] {
            Stage::CloseBattle();
            // Comes after the close, so that the burst it leaves belongs to a fight already over.
            shot->Destroy();
            if (isReplaced) {
                Stage::ShowBattle({});
            }
            // With no new fight on show there is nothing for the spark to belong to and it goes at
            // once; otherwise it is the new fight's and stays.
            Stage::EndWithFight(Node::Create("Spark"));
        });
        EXPECT_FALSE(Node::FindActive("Town/Flame"));
        EXPECT_FALSE(Node::FindActive("Burst"));
        EXPECT_EQ(bool(Node::FindActive("Spark")), isReplaced);
        RunFor(0.2f);
        // The new fight must not inherit the old one's pending action.
        EXPECT_FALSE(hasActed);
        InAFrame(&Stage::CloseBattle);
        EXPECT_FALSE(Node::FindActive("Spark"));
    }
}

}  // namespace
}  // namespace Orvessa::Testing
