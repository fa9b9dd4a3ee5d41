// The player's own hero, who lives in the 3D town and walks to where the player taps.
#pragma once

#include "core/periodic.hpp"
#include "home/hero/ground_tap.hpp"
#include "home/hero/hero_body.hpp"
#include "home/hero/stroll.hpp"

namespace Orvessa::Keepwright {

/// There is one at most, and everything may be asked while there is none. Points are in cells.
class ZARN_HomeHero : public Component {
public:
    /// Below the city's root. The last one goes.
    static void Spawn(Handle<Node> city, Vec2 cell);
    static void Despawn();

    /// False when there is no way, or the hero is there already.
    static bool WalkTo(Vec2 cell);
    /// Straight on, over whatever stands there.
    static void TestWalkStraight(Vec2 offset);
    /// The point of the town under one of the screen; nothing without the 3D camera.
    static std::optional<Vec2> ScreenToCell(Vec2 screenPoint);

    static bool Exists() { return static_cast<bool>(_i); }
    static Vec2 Cell() { return _i ? _i->stroll_.pos : Vec2(0.0f); }
    /// In the 2D world.
    static Vec3 Pos2D();
    static bool Idle() { return !_i || _i->stroll_.Arrived(); }
    /// Empty for a hero who has no model.
    static Handle<Node> Tr();

    /// What the hero looks at while standing.
    static inline std::optional<Vec2> FaceCell;
    /// The code of a sect to be dressed as, in place of the player's.
    static inline std::optional<std::string> TestCode;
    // Since the start, for scenarios.
    static inline float Walked = 0;  ///< metres
    static inline int Taps = 0;      ///< that sent the hero off

    /// The city and its camera must be up to date.
    int ExecutionOrder() const override;

private:
    static inline Handle<ZARN_HomeHero> _i;

    static std::string CurCode();
    void Update() override;
    void Build();
    void Rebuild();
    void FollowSect();
    void HandleTap();

    Stroll stroll_;
    GroundTap tap_;
    HeroBody body_;
    std::string builtCode;
    Periodic sectLook_{.seconds = 1};
};

}  // namespace Orvessa::Keepwright
