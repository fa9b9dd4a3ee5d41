/*
 * Replays one golden skill effect at intervals during a battle, with no cast behind it. When a
 * battle is shown and the period option is above zero, a node is created with a component on it.
 * On its updates the component finds the hero, waits for the next due time, aims at another unit
 * and plays the effect through the skill bench. The node is destroyed when the battle closes, so
 * each battle starts with a fresh timer.
 */
#include "skills/thieu_lam/slam_demo.hpp"

#include <algorithm>

#include "engine/scene/component.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/thieu_lam/effects.hpp"
#include "skills/thieu_lam/golden_kit.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// In seconds; 0 plays none.
constexpr NumberOption Period{"-zarntlslamdemo"};

/// The nearest other unit on the field, or a point beside the hero.
Vec3 TargetOf(Vec3 hero) {
    // The list is not filtered for the hero, so a unit this close is taken for the hero. Another
    // unit on the very same spot is skipped too.
    constexpr float kItself = 0.1f;
    std::optional<Vec3> nearest;
    for (const Stage::BattlePiece& unit : Stage::Units()) {
        if (!unit.node || !unit.node->ActiveInHierarchy()) {
            continue;
        }
        const Vec3 at = unit.node->Position();
        const float distance = Distance(at, hero);
        if (distance > kItself && (!nearest || distance < Distance(*nearest, hero))) {
            nearest = at;
        }
    }
    return nearest.value_or(hero + Vec3(1.2f, 0.4f, 0));
}

/// It lasts for one battle.
class SlamDemo : public Component {
    void Update() override {
        if (const Handle<Node> hero = Stage::HeroNode()) {
            SlamDemoTick(hero);
        }
    }

    void SlamDemoTick(Handle<Node> hero) {
        constexpr float kFirst = 6;
        // Negative means nothing is planned yet. If the hero is first found at 10 s, the first
        // effect is due at 16 s.
        if (slamDemoT < 0) {
            slamDemoT = Time::Now() + kFirst;
        }
        if (Time::Now() < slamDemoT) {
            return;
        }
        // The next time is set before the aim and the switches are checked, so a failed try waits
        // a whole period instead of being repeated on the next update.
        slamDemoT = Time::Now() + Period();
        const auto aim = Aim::Of(
            {.hero = hero->Get<ZARN_Char3D>(), .to2 = TargetOf(hero->Position()), .target = {}});
        if (aim && TlWowOn() && ZARN_SkillBench::On()) {
            ++ZARN_SkillBench::counts.TlWowCasts;
            ZARN_SkillBench::Play(*aim, TlwArhatSlam3());
        }
    }

    float slamDemoT = -1;  ///< when the next one comes, in game time
};

}  // namespace

void InstallSlamDemo() {
    Stage::battleShown.Connect([] {
        if (Period() > 0) {
            const Handle<Node> node = Node::Create("~ZARN_SlamDemo");
            node->Add<SlamDemo>();
            Stage::battleClosed.Connect(node.Get(), [node] { node->Destroy(); });
        }
    });
}

}  // namespace Orvessa::Keepwright::Skills
