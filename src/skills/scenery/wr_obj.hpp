// What blows have done to one building or tree, and how that shows.
#pragma once

#include "engine/math/bounds.hpp"
#include "engine/math/vectors.hpp"
#include "engine/render/renderer.hpp"
#include "world3d/city/site.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// What stands there.
enum class SceneryKind { Stone, Wood, Tree };

/// Each level runs from 0 to 1, and fades by itself.
struct WrLevels {
    /// A blow of that weight.
    void WrApplyElement(WorldImpact::El element, float weight, SceneryKind kind);
    /// Fire would raise steam.
    bool IsDamp() const { return frost > 0.1f || wet > 0.2f; }
    /// The building's damage keeps so many cracks open.
    void CrackAtLeast(float level);
    /// True when a drop falls from melting frost.
    bool Fade(float seconds);

    /// As the town's shaders take them: frost, poison, wetness or (below 0) dust, and cracks.
    Vec4 React() const { return {frost, poison, dust > wet ? -dust : wet, crack}; }

    float scorch = 0;
    float frost = 0;
    float poison = 0;
    float wet = 0;
    float crack = 0;
    float dust = 0;

    float frostHold = 0;  ///< seconds until the frost begins to melt
    float tHit = 0;       ///< seconds since the last blow
    float crackHp = 0;    ///< what damage keeps open

private:
    bool Melt(float seconds);
};

/// Leans away from blows, and swings back.
class TreeBend {
public:
    void Push(Vec3 velocity) { bendV += velocity; }
    void Swing(float seconds);
    bool IsStill() const;
    /// Turns a tree whose parent is turned by `parent`.
    Quat Lean(const Quat& parent) const;

private:
    Vec3 bend{0};   ///< the way it leans; its length is in degrees
    Vec3 bendV{0};  ///< a second
};

/// A building or tree that has been struck.
struct WrObj {
    WrObj(Handle<Node> node, SceneryKind material);

    /// Lets its marks fade and its tree swing. True when a drop falls from it.
    bool Tick(float seconds);
    /// Shows its levels, unless it does so already.
    void WrWrite();
    /// As it was before the first blow.
    void Restore() const;

    Handle<Node> go;
    SceneryKind mat;
    WrLevels levels{};
    TreeBend bend{};
    float debrisT = 0;  ///< seconds until the next piece falls off a ruinous building

private:
    struct Look {
        bool operator==(const Look&) const = default;
        float burn = 0;
        Vec4 react{0};
    };

    void ShowOnWalls(const Look& look) const;
    void ShowOnLeaves() const;

    std::vector<Handle<Renderer>> lit_{};
    std::vector<Handle<Renderer>> leaf_{};
    Color leaf0_ = kWhite;  ///< the material's own
    Quat baseRot_;
    Look written_{};
};

SceneryKind WrMaterial(const Site& site);
/// Around what it shows in the world; a cube of one metre without any.
Bounds WrBounds(Handle<Node> node);

}  // namespace Orvessa::Keepwright::Skills
