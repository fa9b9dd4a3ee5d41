// What flies off buildings and trees.
#pragma once

#include "engine/math/bounds.hpp"
#include "engine/render/renderer.hpp"
#include "skills/scenery/wr_levels.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright::Skills {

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

/// Chips, dust and the blow's element, where a building is hit.
void WrMaterialBurst(const WrObj& object, const WorldImpact& impact, float weight, Vec3 at);
/// Leaves, or embers for fire. `outward` is the way in which the tree is pushed.
void ShedLeaves(WorldImpact::El element, Vec3 crown, Vec3 outward, float weight);
/// Fire has met ice or water.
void WrSteam(const WrObj& object);
/// A drop falls from melting frost.
void WrDrip(const WrObj& object);
/// A piece falls off a ruinous building.
void WrDebrisFall(const WrObj& object);

}  // namespace Orvessa::Keepwright::Skills
