#include "realtime/battlefield/scene/carts.hpp"

#include "realtime/battlefield/scene/props.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {

/// Loaded with sacks, under its side's flag.
BfCartFigure BfCartFigure::Wheelbarrow(Handle<Node> root, const std::string& name, bool isOwn) {
    constexpr float kHandles = 1.4f;  // where the barrow's origin is, behind its middle
    const Handle<Node> holder = Node::Create(name, root);
    MpKit::BfLife(holder, {.asset = "W_WHEELBARROW", .height = 1.5f, .at = {0, 0, -kHandles}});
    MpKit::BfLife(holder, {.asset = "W_SACKS", .height = 0.75f, .at = {0, 1.1f, 0}});
    AddBfFlag(holder, {.at = {-0.4f, 0, -0.6f}, .height = 2.6f, .isOwn = isOwn});
    return {.holder = holder};
}

BfCartFigure BfCartFigure::KvCartModel(Handle<Node> root, const std::string& name, bool isOwn) {
    BfCartFigure cart{.holder = Node::Create(name, root)};
    const Handle<Node> model = MpKit::BfLife(
        cart.holder, {.asset = "XELUONG",
                      .texture = isOwn ? "ZARN_LIFE/XELUONG_blue" : "ZARN_LIFE/XELUONG_red",
                      .height = 3.2f});
    for (int i = 0; model && i < Count(cart.wheels); ++i) {
        cart.wheels[i] = model->FindDeep("WHEEL_" + std::to_string(i));
    }
    if (cart.wheels[0]) {
        cart.radius = ShownBounds(cart.wheels[0]).value_or(Bounds()).extents.y;
    }
    return cart;
}

void BfCartFigure::Move(const MpScene& scene, Vec3 at, Vec3 facing) {
    holder->SetLocalPosition(scene.G(at));
    holder->SetLocalRotation(LookRotation(facing));
    KvCartWheels();
}

/// By as much as it has rolled.
void BfCartFigure::KvCartWheels() {
    constexpr float kNothing = 0.00001f;
    const float way = glm::distance(holder->Position(), last.value_or(holder->Position()));
    last = holder->Position();
    for (const Handle<Node>& wheel : wheels) {
        if (wheel && radius > kNothing) {
            wheel->SetLocalRotation(Euler(kRadToDeg * way / radius, 0, 0) * wheel->LocalRotation());
        }
    }
}

}  // namespace Orvessa::Keepwright
