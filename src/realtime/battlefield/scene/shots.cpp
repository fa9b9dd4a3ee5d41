/*
 * Shows two kinds of battle events as glowing discs: a tower's shot as a flying bolt, and a
 * telegraph as a ring that fills up. The handler connected in Start adds entries to two lists, and
 * Draw moves them on each frame. An entry ends when its node is destroyed, and Draw then removes
 * it in the same pass.
 */
#include "realtime/battlefield/scene/shots.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwnBolt{0.5f, 0.85f, 1.0f};
constexpr Color kFoeBolt{1.0f, 0.55f, 0.25f};

constexpr float kFirstFill = 0.4f;  // metres across

}  // namespace

void MpBfShots::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) {
        constexpr float kRadiusUnits = 10.0f;
        if (!lab.scene.root) {
            return;
        }
        // A shot needs its tower to start from, so it is skipped when `a` names no structure. A
        // telegraph needs only its place and its radius, which comes in tenths of a metre: 35
        // means 3.5 m.
        const Vec3 at = InRoom(event.Place());
        const BfB* tower = lab.Find<MpBattlefield>()->match.StructureOf(event.a);
        if (event.type == BfCodes::BE_SHOT && tower != nullptr) {
            BfBolt(*tower, at);
        } else if (event.type == BfCodes::BE_GTELE) {
            BfTelegraph(at, static_cast<float>(event.value) / kRadiusUnits);
        }
    });
}

void MpBfShots::BfBolt(const BfB& tower, Vec3 to) {
    constexpr float kSight = 30.0f;  // metres
    constexpr float kChest = 1.1f;
    const Vec3 foot = InRoom(tower.place);
    // Without a view point the target stands in for it, so only a shot longer than 30 m is left
    // out.
    if (glm::distance(foot, lab.Find<MpBattlefield>()->ViewPoint().value_or(to)) > kSight) {
        return;
    }
    const Vec3 from = foot + kUp * (tower.kind == BfCodes::BB_HALL ? 4.4f : 3.9f);
    const Handle<Node> disc = MpKit::GlowDisc(
        lab.scene.root, {.name = "bfBolt",
                         .shape = MpKit::GlowShape::Disc,
                         .width = 0.7f,
                         .color = tower.team == lab.link.myTeam ? kOwnBolt : kFoeBolt,
                         .at = lab.scene.G(from)});
    disc->SetLocalRotation(Quat());  // upright
    // Both ends are kept without G, which Move applies to each point on the way.
    bolts.push_back({.go = disc, .from = from, .to = to + kUp * kChest});
}

void MpBfShots::BfTelegraph(Vec3 at, float radius) {
    const auto disc = [&](const char* name, MpKit::GlowShape shape, float width, Color color,
                          float height) {
        return MpKit::GlowDisc(lab.scene.root, {.name = name,
                                                .shape = shape,
                                                .width = width,
                                                .color = color,
                                                .at = lab.scene.G(at + kUp * height)});
    };
    // The ring has its final width from the start. The fill lies 1 cm lower, so that the two do
    // not share a plane.
    teles.push_back(
        {.ring = disc("bfTele", MpKit::GlowShape::Ring, 2 * radius, {1.0f, 0.15f, 0.08f}, 0.07f),
         .fill = disc("bfTeleFill", MpKit::GlowShape::Disc, kFirstFill, {1.0f, 0.25f, 0.1f, 0.6f},
                      0.06f),
         .radius = radius});
}

void MpBfShots::Draw(float dt) {
    std::ranges::for_each(bolts, [&](Bolt& bolt) { Move(bolt, dt); });
    std::ranges::for_each(teles, [&](Telegraph& telegraph) { Fill(telegraph, dt); });
    // This comes after the moving, since Move and Fill leave an empty handle in whatever has
    // ended. Entries whose nodes went with the scene are removed here too.
    std::erase_if(bolts, [](const Bolt& bolt) { return !bolt.go; });
    std::erase_if(teles, [](const Telegraph& telegraph) { return !telegraph.ring; });
}

// A bolt whose node is already gone raises no dust.
void MpBfShots::Move(Bolt& bolt, float dt) const {
    constexpr float kFlight = 0.28f;  // seconds
    bolt.t += dt;
    if (bolt.go && bolt.t < kFlight) {
        bolt.go->SetLocalPosition(lab.scene.G(Lerp(bolt.from, bolt.to, bolt.t / kFlight)));
    } else if (bolt.go) {
        MpFx::Dust(lab, bolt.to, 0.6f);
        Destroy(std::exchange(bolt.go, {}));
    }
}

void MpBfShots::Fill(Telegraph& telegraph, float dt) {
    constexpr float kLife = 1.35f;  // seconds
    constexpr float kFull = 1.2f;
    telegraph.t += dt;
    if (telegraph.t > kLife) {
        Destroy(std::exchange(telegraph.ring, {}));
        Destroy(std::exchange(telegraph.fill, {}));
    } else if (telegraph.fill) {
        // The fill is full at 1.2 s and stays so until 1.35 s. With a radius of 3.5 m it is
        // halfway at 0.6 s, 3.7 m across.
        const float width =
            Lerp(kFirstFill, 2 * telegraph.radius, std::min(telegraph.t / kFull, 1.0f));
        telegraph.fill->SetLocalScale({width, width, 1.0f});
    }
}

}  // namespace Orvessa::Keepwright
