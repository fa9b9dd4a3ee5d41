// A shot in flight in the flat view.
#pragma once

#include "core/signal.hpp"
#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class UI_Projectile;

/// Who fired a projectile, and at what.
struct Shot {
    Handle<UI_Projectile> projectile;
    Handle<Node> shooter;
    Handle<Node> aim;
    Handle<Node> targetGround;
    float speed = 0;         ///< world units a second
    bool fromTower = false;  ///< at a unit; otherwise a unit fired it at a building
    Data::UnitID kind = Data::UnitID::archer;
};

/// Follows its target, straight or on an arc, and destroys its node on arrival.
class UI_Projectile : public Component {
public:
    /// In live battles and in replays.
    static inline Signal<const Shot&> fired;

    /// How high the shots of a kind of building arc.
    static float GetCutveHeight(Data::BuildingID kind);
    static Vec3 CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
    /// The turn about z that points along a direction.
    static Quat LookAtTarget(Vec2 direction);

    /// Without a target it stays where it is. A curve height of 0 flies straight.
    void Initialize(Vec3 start, Handle<Node> target, float speed, float curveHeight = 0);

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<UI_Projectile>(*this);
    }

    bool active = false;
    float time = 0;   ///< of the whole flight, in seconds
    float timer = 0;  ///< flown so far

private:
    void Update() override;

    float _launchHeight = 1;
    Handle<Node> _target;
    Vec3 _lastKnowPosition{0.0f};
    Vec3 _start{0.0f};
};

}  // namespace Orvessa::Keepwright
