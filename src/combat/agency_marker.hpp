// The rings on the ground that show the player's orders.
#pragma once

#include <memory>

#include "core/even_walk.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

class ZARN_AgencyMarker : public Component {
public:
    /// Green, where the hero was sent. It shrinks away.
    static void Goal(Vec3 at);
    // Red on the building to attack, and gold on the locked one. Each goes when that falls.
    static void Target(const std::shared_ptr<Battle>& sim, int building);
    static void Lock(const std::shared_ptr<Battle>& sim, int building);
    /// Call it every frame: the ring hides soon after the last call.
    static void HeroRing(Vec3 at, bool manual);

    static void ClearTarget();
    static void ClearLock();
    static void Clear();

private:
    enum class Kind { Goal, Building, Hero };

    struct Look {
        std::string name = "~AgencyMarker";
        Kind kind = Kind::Building;
        Color color = kWhite;
        float size = 1;   ///< on a building, times its own
        float pulse = 0;  ///< radians a second
        int order = 28000;
    };

    static Handle<ZARN_AgencyMarker> Make(Vec3 at, const Look& look);
    static Handle<ZARN_AgencyMarker> Bind(const std::shared_ptr<Battle>& sim, int building,
                                          Look look);

    void Update() override;
    void Resize(float size);
    void FadeAway();
    void FollowBuilding();

    static inline Handle<ZARN_AgencyMarker> target_;
    static inline Handle<ZARN_AgencyMarker> lock_;
    static inline Handle<ZARN_AgencyMarker> hero_;

    Look look_;
    Handle<SpriteRenderer> ring_;
    float age_ = 0;
    EvenWalk<Vec3> walk_;
    std::weak_ptr<Battle> sim_;
    int building_ = -1;
};

}  // namespace Orvessa::Keepwright
