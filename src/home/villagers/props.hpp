// The plain things that people wear, hold and carry.
#pragma once

#include <span>

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/primitives.hpp"

namespace Orvessa::Keepwright {

/// One shape of such a thing, in metres for a person of 1.7 m.
struct Prim {
    const Ref<Mesh>& (*shape)() = &Primitives::Cube;
    Color color = kWhite;
    Vec3 at{0.0f};
    Vec3 size{1.0f};
    Vec3 turn{0.0f};  ///< Euler angles
};

/// Figures are coloured for a stronger light than buildings get.
inline constexpr Color kFigureLight{1.4f, 1.4f, 1.4f};

inline constexpr Color kPropWood{0.42f, 0.30f, 0.18f};
inline constexpr Color kPropIron{0.35f, 0.36f, 0.38f};

/// All the shapes as one mesh, coloured in its vertices.
Ref<Mesh> Joined(std::string name, std::span<const Prim> parts);

/// The town's surface in a colour. Everyone shares them.
Ref<Material> PropMaterial(Color tint = kWhite);

/// Shows a mesh below a bone. `metre` is the length of a metre of the mesh, however the bone is
/// scaled.
Handle<Node> AddProp(std::string name, Handle<Node> parent, float metre, Ref<Mesh> mesh,
                     Ref<Material> material = PropMaterial());

/// A copy of the model below `ZARN_LIFE/`, for the caller to paint; empty when it is missing.
Handle<Node> LifeModel(std::string_view name, Handle<Node> parent);

}  // namespace Orvessa::Keepwright
