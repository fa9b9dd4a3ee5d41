// What people wear and hold by their trade.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "engine/render/assets/model.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

// ---- The plain things that people wear, hold and carry

/// One shape of such a thing, in metres for a person of 1.7 m.
struct Prim {
    const Ref<Mesh>& (*shape)() = &Primitives::Cube;
    Color color = kWhite;
    Vec3 at{0.0f};
    Vec3 size{1.0f};
    Vec3 turn{0.0f};  ///< Euler angles
};

/// The tint of a figure's surface: colours in the vertices are meant for a stronger light than
/// buildings get.
Color FigureLight(const Model& figure);

/// All the shapes as one mesh, coloured in its vertices.
Ref<Mesh> Joined(std::string name, std::span<const Prim> parts);

/// The town's surface in a colour. Everyone shares them.
Ref<Material> PropMaterial(Color tint = kWhite);

/// Gives each material of the model the town's surface, in its own colour times `light`.
void PaintAsProp(Handle<Node> model, Color light);

/// Shows a mesh below a bone. `metre` is the length of a metre of the mesh, however the bone is
/// scaled.
Handle<Node> AddProp(std::string name, Handle<Node> parent, float metre, Ref<Mesh> mesh,
                     Ref<Material> material = PropMaterial());

/// A copy of the model below `ZARN_LIFE/`, for the caller to paint; empty when it is missing.
Handle<Node> LifeModel(std::string_view name, Handle<Node> parent);

/// The bones that things hang from; any may be missing.
struct CivBones {
    static CivBones Of(Handle<Node> model);

    /// Gives a farmer the leaf hat, a smith the apron, and whoever works a tool, which it returns.
    /// All are as large for a tall person as for a short one.
    Handle<Node> Dress(const std::string& kind, Handle<Node> model) const;

    Handle<Node> head{};
    Handle<Node> spine{};  ///< between the shoulders
    Handle<Node> handL{};
    Handle<Node> handR{};
    /// Where the right hand holds a tool: along its y, the edge toward z. Without one, the hand.
    Handle<Node> grip{};
};

/// What people carry from their work. A shoulder pole with two baskets, a sheaf, a lump of ore, or
/// a barrow that is pushed ahead.
class CarriedLoad {
public:
    /// Below the bearer's model. `height` is the bearer's, in metres.
    CarriedLoad(const std::string& kind, Handle<Node> bearer, float height);

    bool IsShown() const { return node_->ActiveSelf(); }
    void SetShown(bool shown) { node_->SetActive(shown); }
    /// Keeps it on the bearer's shoulders, or turns the barrow's wheels.
    void Hold(Handle<Node> spine);

private:
    bool TakeBarrow();
    void TakeBurden(const std::string& kind);
    void RollWheels();

    Handle<Node> bearer_;
    float height_;
    Handle<Node> node_{};
    std::optional<Vec3> fromSpine_{};     ///< to the bearer's right, up and ahead; not a barrow
    std::vector<Handle<Node>> wheels_{};  ///< of a barrow
    Vec3 lastPosition_{0.0f};
};

}  // namespace Orvessa::Keepwright
