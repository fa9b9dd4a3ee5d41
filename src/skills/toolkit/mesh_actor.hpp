// A solid thing in an effect: a stone, a sword, a hammer.
#pragma once

#include <optional>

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

}  // namespace Orvessa::Keepwright::Skills
