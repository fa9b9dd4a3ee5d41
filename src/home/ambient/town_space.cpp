/*
 * Turns cells into places in the built town, makes nodes and particle systems there, and measures
 * and classifies buildings. Positions go through the current city's root, so Root must not be
 * empty when At is called. Emit builds on Place, and RendBounds on the recursive Enclose.
 */
#include "home/ambient/town_space.hpp"

#include "core/strings.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

void Enclose(const Node& node, std::optional<Bounds>& box) {
    // Hidden nodes are left out along with their children.
    if (!node.ActiveSelf()) {
        return;
    }
    for (const Handle<Renderer>& renderer : node.GetAll<Renderer>()) {
        const Bounds part = renderer->WorldBounds();
        // Starts the box from the first renderer; starting from a zero box would pull in the
        // origin.
        box = box.value_or(part);
        box->Encapsulate(part);
    }
    for (const Handle<Node>& child : node.Children()) {
        if (!child->Name().starts_with("~")) {
            Enclose(*child, box);
        }
    }
}

}  // namespace

namespace TownSpace {

Handle<Node> Root() {
    return ZARN_W3DCity::Current().cityRoot;
}

Vec3 At(Vec2 cell, float height) {
    // PointOf gives a point local to the root, so it is taken to the world before the height is
    // added straight up.
    return Root()->ToWorld(ZARN_W3DCity::Current().PointOf(cell)) + kUp * height;
}

float Length(float cells) {
    return cells * ZARN_W3DCity::MPC();
}

Handle<Node> Place(std::string name, Handle<Node> parent, Vec3 at) {
    const Handle<Node> node = AddWorldNode(std::move(name), parent);
    // Set after parenting and in world space, so the parent's own offset does not matter.
    node->SetPosition(at);
    return node;
}

Handle<ParticleSystem> Emit(std::string name, Handle<Node> parent, Vec3 at,
                            const ParticleEffect& effect, const Ref<Material>& material) {
    const auto particles =
        Place(std::move(name), parent, at)->Add<ParticleSystem>(effect, material);
    particles->Play();
    return particles;
}

}  // namespace TownSpace

std::optional<Bounds> RendBounds(Handle<Node> model) {
    std::optional<Bounds> box;
    Enclose(*model, box);
    return box;
}

bool IsOfType(const Site& site, std::initializer_list<std::string_view> parts) {
    return std::ranges::any_of(
        parts, [&](std::string_view part) { return Strings::Contains(site.type, part); });
}

}  // namespace Orvessa::Keepwright
