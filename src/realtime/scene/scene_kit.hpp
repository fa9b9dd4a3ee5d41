// What the scenes of rooms are put together from: models, plants, simple shapes and glowing discs.
#pragma once

#include <string>
#include <string_view>

#include "engine/render/mesh_renderer.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class MpScene;

/// Points, heights and widths are in metres of the room, whose scene is below `root`. Everything is
/// on the town's layer. A missing model gives an empty handle.
namespace MpKit {

struct Prop {
    std::string path;       ///< of the model
    std::string texture{};  ///< none, or one that is missing: the model keeps its own materials
    float height = 1.0f;
    Vec3 at{0.0f};
    float yaw = 0.0f;  ///< degrees
};
Handle<Node> Kit(Handle<Node> root, const Prop& prop);

/// A building, a wall or a prop of the town's kit, in the kit's own surface: `path` is its name
/// there, and `texture` is not used.
Handle<Node> BfKit(Handle<Node> root, const Prop& prop);

/// Soldiers and animals have fewer triangles in rooms, where there are many.
inline constexpr OnWhenOne TakesSimpleFigures{"-zarnanilod", true};

/// One of the models of everyday life: animals, carts, sacks, flags.
struct Life {
    std::string asset;
    std::string texture{};
    float height = 1.0f;
    Vec3 at{0.0f};
    float yaw = 0.0f;
    bool lod = false;  ///< the simpler model will do, where there is one
};
Handle<Node> BfLife(Handle<Node> root, const Life& life);

struct Plant {
    std::string_view species;  ///< "W_SHRUB_A"
    Vec3 at{0.0f};
    float height = 1.0f;
    float yaw = 0.0f;
};
Handle<Node> Tree(Handle<Node> root, const Plant& plant);

/// The trees and low plants that the rooms' scenes are planted with.
inline constexpr std::string_view kTrees[] = {
    "W_TREE_PINE_A",   "W_TREE_PINE_B",  "W_TREE_PINE_C",  "W_TREE_WILLOW_A", "W_BAMBOO_A",
    "W_TREE_BANYAN_A", "W_TREE_FLAME_A", "W_TREE_ARECA_A", "W_TREE_BANG_A",   "W_TREE_PINE_D"};
inline constexpr std::string_view kShrubs[] = {"W_SHRUB_A", "W_SHRUB_B"};
inline constexpr std::string_view kReed = "W_REED_A";

/// In metres, of a grown tree.
float HeightOfTree(std::string_view species);

struct Shape {
    std::string name;
    Ref<Mesh> mesh;  ///< one of `Primitives`
    Ref<Material> material;
    Vec3 at{0.0f};
    Vec3 scale{1.0f};
};
Handle<Node> Prim(Handle<Node> root, const Shape& shape);

struct Ground {
    std::string_view name;
    std::string_view texture;
    Vec2 size{1.0f};
    float tile = 1.0f;  ///< metres that the picture covers
    float height = 0.0f;
};
Handle<Node> Plane(Handle<Node> root, const Ground& ground);

enum class GlowShape { Disc, Ring };
/// A material of light, to be tinted by each renderer's colour.
const Ref<Material>& Glow(GlowShape shape);

struct Disc {
    std::string name;
    GlowShape shape = GlowShape::Ring;
    float width = 1.0f;
    Color color = kWhite;
    Vec3 at{0.0f};
};
/// The colours of the rings around the feet of the player's side, and of the other.
constexpr Color kAllyRing{0.15f, 0.5f, 0.9f};
constexpr Color kFoeRing{0.95f, 0.25f, 0.15f};

/// Lies flat.
Handle<Node> GlowDisc(Handle<Node> root, const Disc& disc);
/// Puts a disc on the ground there, and leans it with a slope, so that its rim is not buried.
void LayDisc(const MpScene& scene, Handle<Node> disc, Vec3 at, float radius);

/// Tints everything at and below the node.
void VColor(Handle<Node> node, Color color);
/// Scales it evenly until what shows of it is so high.
void FitHeight(Handle<Node> node, float height);

}  // namespace MpKit

}  // namespace Orvessa::Keepwright
