// The player's own hero, who lives in the 3D town and walks to where the player taps.
#pragma once

#include <optional>
#include <vector>

#include "core/periodic.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/math/vectors.hpp"
#include "heroes/figure/plain_model.hpp"

namespace Orvessa::Keepwright {

/// The player's hero in the town, as they are seen. Wears and wields what their sect does, and
/// keeps hold of the weapon on the way.
class HeroBody {
public:
    /// Shows nobody.
    HeroBody() = default;
    /// The model must exist. `code` is the sect's, and empty for one without a model of its own.
    /// Everything hangs below `hero`.
    HeroBody(Handle<Node> hero, const std::string& path, const std::string& code);

    Handle<Node> Model() const { return model.node; }
    void Step(float metres, float seconds);

private:
    void BuildGraph(const std::string& path, const std::string& code);
    Ref<AnimationClip> WalkFor(const std::string& path, const std::string& code);
    void HoldWeapon(const std::string& code);

    PlainModel model;
    AnimationGraph graph;
    Ref<BlendMixer> mixer;
    Ref<LayerMixer> holdLayer;  ///< null for those who walk with free hands
    Ref<ClipPlayer> cIdle;      ///< null without a clip, as are the others
    Ref<ClipPlayer> cWalk;
    Ref<ClipPlayer> cHold;
    bool maleWalk = false;

    // Both begin anew with their clip, or a step would be lost in them after some days.
    float walkDist = 0;  ///< metres
    float idleT = 0;
    float speedSm = 0;  ///< how much of the walk shows, 0..1
};

/// A walk through the town, wherever its owner is sent. Points are in cells.
struct Stroll {
    static constexpr float MPS = 1.55f;  ///< metres a second

    bool Arrived() const { return pi >= Count(path); }
    /// False for a way that leads no further.
    bool Take(std::vector<Vec2> way);
    /// Gives the metres covered. Who stands turns to `faced`, unless that is close by.
    float Step(float seconds, float metresPerCell, std::optional<Vec2> faced);

    Vec2 pos{0.0f};
    std::vector<Vec2> path{};
    int pi = 0;       ///< the next point of the path
    float yaw = 225;  ///< see `HeadingOf`
};

/// Tells a tap on the town from a drag, a long press, a pinch, or a press on the interface.
class GroundTap {
public:
    /// The screen point of a tap that ends in this frame. Ask in every frame.
    std::optional<Vec2> Read();

private:
    struct Press {
        Vec2 at;
        float time = 0;
    };
    std::optional<Press> down_;
};

/// The hero in the town. There is one at most, and everything may be asked while there is none.
/// Points are in cells.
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
