// A solid thing in an effect: a stone, a sword, a hammer, a crystal of ice.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/render/mesh_renderer.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// A mesh that actors share.
struct MeshDef {
    /// The model `name` of "ZARN_BENCH/", "ZARN_VK/" or "ZARN_VFX3D/"; null when there is none,
    /// logged once.
    static const MeshDef* LoadMesh(const std::string& name);

    Ref<Mesh> mesh{};
    Ref<Texture> tex{};
    float size = 1;  ///< its longest side, in metres
    Quat bas{};      ///< how it lies in its model
};

struct MeshPlace {
    Vec3 at{0};
    float size = 1;  ///< of its longest side, in metres
    Quat rot{};
    bool feet = false;  ///< `at` is the middle of its underside, and not its own middle
    Vec3 squash{1};
};

/// Hidden until it is placed. Without a model it does nothing.
class MA {
public:
    MA() = default;
    MA(const MeshDef& def, Handle<MeshRenderer> renderer) : d(&def), mr(renderer) {}

    explicit operator bool() const { return static_cast<bool>(mr); }

    void Place(const MeshPlace& place) const;
    void Hide() const;
    /// Of its mesh; nothing while it is hidden.
    std::optional<Vec3> Middle() const;
    /// Its colour, and how much of it there is. Cheap: actors that differ only in this are drawn
    /// together.
    void Tint(Color color) const;
    void Fade(float alpha) const;
    /// A property of its shader.
    void Set(PropertyId property, float value) const;
    void Set(PropertyId property, Color value) const;

private:
    const MeshDef* d = nullptr;
    Handle<MeshRenderer> mr;
};

/// `shader` is one of "ZARN_World3D/".
MA MakeMA(Seq& fx, const std::string& name, std::string_view shader = "ZARN_W3DFxLit");
MA MakeMA(Seq& fx, const MeshDef& def, std::string_view shader = "ZARN_W3DFxLit");
/// On a node of the caller's.
MA MakeMA(Handle<Node> node, const MeshDef& def, std::string_view shader);

// ---- Things in facets: ice and stones

/// Three corners for each triangle. None is shared, so that each facet catches the light by itself.
struct Facets {
    std::vector<Vec3> corners{};
    std::vector<Vec2> uvs{};  ///< for each corner the place of its colour
};

/// A ball with lumps, each a cell of a grid that has `cells` of them on the ball's radius.
/// `place` gives a point of its surface from the direction and from the size of the lump there.
std::vector<Vec3> CutBall(Random& random, float cells, Roll lump,
                          const std::function<Vec3(Vec3 outward, float lump)>& place);

/// From the foot of the picture to its top, of which `middleAt` and `tipAt` are shares.
struct IceColors {
    Color foot;
    Color middle;
    Color tip;
    float middleAt = 0.5f;
    float tipAt = 1;
    bool isGrained = false;  ///< its columns differ a little
};

MeshDef MakeIceDef(const std::string& name, Facets facets, const IceColors& colors);
MA MakeIce(Seq& fx, const MeshDef& ice);

// ---- Stones that a blow throws up

/// A brown stone for many actors.
const MeshDef& RockDef();

/// A stone of `RockDef`, lit from behind. Tint it to tell it apart: then all are still drawn
/// together.
MA MakeRock(Seq& fx);

/// A thing that is thrown. It flies, tumbles, comes to rest and fades.
struct Rock {
    MA a;
    Vec3 p{0};  ///< where it sets out
    Vec3 v{0};
    Vec3 w{0};  ///< degrees a second
    float sz = 0;
};

/// Throws stones, which then move by themselves.
void ThrowRocks(Seq& fx, std::vector<Rock> rocks);
/// Throws stones all around. `power` scales both their speed and their size.
void SpawnRocks(Seq& fx, Vec3 at, int count, float power);

}  // namespace Orvessa::Keepwright::Skills
