// The bandits whom the player sees at home, and the hero who awaits them before the village. In
// cells.
#pragma once

#include <vector>

#include "core/periodic.hpp"
#include "data/bandit_state.hpp"
#include "data/building.hpp"
#include "engine/math/vectors.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

struct BanditWay {
    Vec2 start{0.0f};
    Vec2 target{0.0f};
};

/// Where a gang walks in, and where the hero waits for it.
struct GangPlan {
    Vec2 guardCenter{0.0f};  ///< the middle of the village
    Vec2 heroGuard{0.0f};    ///< just outside of it, on the gang's side
    std::vector<BanditWay> ways;
};

/// Whatever the server names that is no side counts as the east.
Data::TownSide SideOf(const ZarnBanditStatus& status);

/// The plan is the same for every showing of one raid. A great gang sends only its first few.
GangPlan PlanGang(const Data::VillageExtent& village, const ZarnBanditStatus& status);

/// The figures of the bandits, who walk out of the forest and wait.
class BanditGang {
public:
    void Spawn(const std::vector<BanditWay>& ways);
    void Clear();
    void StepGang(float seconds) const;

    bool IsShown() const { return static_cast<bool>(root); }
    int Size() const { return Count(gang); }

private:
    struct Bandit {
        Handle<Node> figure;
        Handle<ZARN_DirSprite> driver;
        BanditWay way;
    };

    static void Walk(const Bandit& bandit, float seconds);

    Handle<Node> root;
    std::vector<Bandit> gang;
};

/// Sends the home hero out to meet the gang, and has them look its way.
class HeroGuard {
public:
    void TakePost(const GangPlan& plan);
    /// The hero looks about freely again.
    static void Dismiss();
    void Update();

private:
    void WalkOut();

    Vec2 heroGuard{0.0f};
    Vec2 guardCenter{0.0f};
    Vec2 guardReached{-99.0f};  ///< where the hero was last sent
    Periodic heroGuardT{.seconds = 1.5f};
};

}  // namespace Orvessa::Keepwright
