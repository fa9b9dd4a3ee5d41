/*
 * Builds and moves the supply carts, and draws the sacks of the match. A cart is a holder node
 * with a model below it: building turns and centres the model in the holder, and from then on Move
 * shifts only the holder and rolls the wheels by the distance it covered. The sacks come from a
 * pool of nodes that is matched to the list of the match in each frame.
 */
#include "realtime/battlefield/scene/carts.hpp"

#include "engine/math/directions.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands a model in the middle of its holder, wherever its own origin is.
void Centre(Handle<Node> model) {
    if (const std::optional<Bounds> box = ShownBounds(model)) {
        const Vec3 foot{box->center.x, box->Min().y, box->center.z};
        // Shifts the model by the way from its foot, the middle of the underside of its bounds, to
        // its holder. A foot at (1, 0, 2) under a holder at (5, 0, 5) moves it by (4, 0, 3).
        model->SetPosition(model->Position() + model->Parent()->Position() - foot);
    }
}

}  // namespace

/// Loaded with sacks, under its side's flag.
BfCartFigure BfCartFigure::Wheelbarrow(Handle<Node> root, const std::string& name, bool isOwn) {
    const Handle<Node> holder = Node::Create(name, root);
    if (const auto barrow = MpKit::BfLife(holder, {.asset = "W_WHEELBARROW", .height = 1.5f})) {
        Centre(barrow);
    }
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
    if (!model) {
        // The empty holder has to go first, because the wheelbarrow makes its own under the same
        // name and root.
        Destroy(cart.holder);
        return Wheelbarrow(root, name, isOwn);
    }
    for (int i = 0; i < Count(cart.wheels); ++i) {
        cart.wheels[i] = model->FindDeep("WHEEL_" + std::to_string(i));
    }
    // Turning comes before centring: a turn about the model's own origin can carry its foot away
    // from the holder again.
    cart.LookAhead(model);
    Centre(model);
    if (cart.wheels[0]) {
        // Half the height of the first wheel's bounds. Without that wheel the radius stays 0, and
        // KvCartWheels turns nothing.
        cart.radius = ShownBounds(cart.wheels[0]).value_or(Bounds()).extents.y;
    }
    return cart;
}

/// Two wheels are in front, so they tell which way the model looks.
void BfCartFigure::LookAhead(Handle<Node> model) const {
    // Both axles are needed to tell a direction, so one missing wheel leaves the model as it was
    // loaded.
    if (std::ranges::count(wheels, Handle<Node>()) > 0) {
        return;
    }
    const auto axle = [this](int wheel) {
        return holder->ToLocal(
            Lerp(wheels[wheel]->Position(), wheels[wheel + 1]->Position(), 0.5f));
    };
    // Points from the middle of wheels 2 and 3 to the middle of wheels 0 and 1. Applying the
    // inverse of its rotation lays that way along the holder's forward axis, which Move then
    // points along the facing.
    const Vec3 way = Level(axle(0) - axle(2));
    if (HasDirection(way)) {
        model->SetLocalRotation(Inverse(LookRotation(way)) * model->LocalRotation());
    }
}

void BfCartFigure::Move(const MpScene& scene, Vec3 at, Vec3 facing, float dt) {
    constexpr float kTurn = 120.0f;  // degrees a second
    const Quat way = LookRotation(facing);
    // Must be read before KvCartWheels fills last. A new cart looks along its facing at once; an
    // older one turns by at most 120 degrees a second, which is 2 degrees in a frame of 1/60
    // second.
    const bool isNew = !last;
    holder->SetLocalPosition(scene.G(at));
    holder->SetLocalRotation(isNew ? way : RotateTowards(holder->LocalRotation(), way, kTurn * dt));
    KvCartWheels();
}

/// Turns the wheels by as much as the cart has rolled.
void BfCartFigure::KvCartWheels() {
    constexpr float kNothing = 0.00001f;
    // The first call has no last place and measures zero, so the wheels do not spin when the cart
    // appears.
    const float way = glm::distance(holder->Position(), last.value_or(holder->Position()));
    last = holder->Position();
    if (way <= kNothing || radius <= kNothing) {
        return;
    }
    // The angle in radians is way over radius: 0.25 units on a radius of 0.5 give half a radian,
    // about 29 degrees.
    const Quat turn = AngleAxis(kRadToDeg * way / radius, holder->Right());
    for (const Handle<Node>& wheel : wheels) {
        if (wheel) {
            // A wheel's origin need not be its hub.
            const Vec3 hub = ShownBounds(wheel).value_or(Bounds{wheel->Position()}).center;
            wheel->SetPosition(hub + turn * (wheel->Position() - hub));
            wheel->SetRotation(turn * wheel->Rotation());
        }
    }
}

// ---- Sacks

void MpBfSacks::Draw(float dt) {
    constexpr float kTurn = 50.0f;  // degrees a second
    if (!lab.scene.root) {
        return;
    }
    // Sacks go with the room's scene, when that is built anew.
    std::erase_if(bfSackPool, [](Handle<Node> sack) { return !sack; });
    const std::vector<BfSack>& sacks = lab.Find<MpBattlefield>()->match.bfSacks;
    while (bfSackPool.size() < sacks.size()) {
        bfSackPool.push_back(NewSack());
    }
    // A node belongs to a place in the list, not to a certain sack: number i shows bfSacks[i].
    // Nodes past the end of the list are hidden and serve again when it grows.
    for (std::size_t i = 0; i < bfSackPool.size(); ++i) {
        const Handle<Node> sack = bfSackPool[i];
        sack->SetActive(i < sacks.size());
        if (i < sacks.size()) {
            sack->SetLocalPosition(lab.scene.G(PlaceOf(sacks[i])));
            sack->SetLocalRotation(Euler(0, kTurn * dt, 0) * sack->LocalRotation());
        }
    }
}

Handle<Node> MpBfSacks::NewSack() const {
    const Handle<Node> sack = Node::Create("bfSack", lab.scene.root);
    MpKit::BfLife(sack, {.asset = "W_SACKS", .height = 0.7f});
    MpKit::GlowDisc(sack,
                    {.name = "ring", .width = 1.6f, .color = {1, 0.78f, 0.3f}, .at = kUp * 0.05f});
    return sack;
}

Vec3 MpBfSacks::PlaceOf(const BfSack& sack) const {
    constexpr float kOverHead = 2.1f;
    const Ent* carrier = lab.entities.Find(sack.carrier);
    // When the entities hold no such carrier, the sack is drawn at its own place.
    return carrier != nullptr ? carrier->vis + kUp * kOverHead : InRoom(sack.Place());
}

}  // namespace Orvessa::Keepwright
