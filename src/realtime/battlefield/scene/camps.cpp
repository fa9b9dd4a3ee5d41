/*
 * Dresses one side's camp round three points of the map: a granary and sacks at the store, a
 * warehouse, sacks and a flag at the depot, and a glowing ring at the depot and at the spawn. Camp
 * binds one middle point, so that each piece is placed by offsets from it.
 */
#include "realtime/battlefield/scene/camps.hpp"

#include "realtime/battlefield/scene/props.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwnSpawn{0.125f, 0.325f, 0.5f, 0.5f};
constexpr Color kFoeSpawn{0.5f, 0.16f, 0.11f, 0.5f};
constexpr Color kDepot{0.5f, 0.375f, 0.15f, 0.5f};

class Camp {
public:
    Camp(const MpScene& scene, MpPoint middle) : scene_(scene), middle_(middle) {}

    Vec3 At(float x, float z, float up = 0.0f) const {
        return scene_.G({middle_.x + x, up, middle_.z + z});
    }
    void Building(const char* asset, float height, Vec3 at, float yaw) const {
        MpKit::BfKit(scene_.root, {.path = asset, .height = height, .at = at, .yaw = yaw});
    }
    void Sacks(Vec3 at, float yaw) const {
        MpKit::BfLife(scene_.root, {.asset = "W_SACKS", .height = 0.8f, .at = at, .yaw = yaw});
    }
    void Ring(std::string name, float width, Color color) const {
        constexpr float kHeight = 0.04f;
        MpKit::GlowDisc(
            scene_.root,
            {.name = std::move(name), .width = width, .color = color, .at = At(0, 0, kHeight)});
    }

private:
    const MpScene& scene_;
    MpPoint middle_;
};

}  // namespace

// The team decides the layout and the names of the rings; isOwn decides only the colours of the
// flag and the spawn ring.
void BfCampProps(const MpScene& scene, const BfCamp& camp, int team, bool isOwn) {
    // Mirrors the store between the teams: team 0 has its granary at x - 2.2 with a yaw of 90, the
    // other at x + 2.2 with a yaw of -90. The depot stands alike for both.
    const float outward = team == 0 ? -1.0f : 1.0f;
    const Camp store(scene, camp.bfKho);
    store.Building("W_GRANARY_L8", 3.3f, store.At(2.2f * outward, 2), -90 * outward);
    store.Sacks(store.At(0, -1.2f), 20);

    const Camp depot(scene, camp.bfDepot);
    depot.Building("W_WAREHOUSE_L5", 3.1f, depot.At(0, 2.6f), 180);
    depot.Sacks(depot.At(-1.6f, 0), 0);
    depot.Sacks(depot.At(1.5f, -0.3f), 70);
    AddBfFlag(scene.root, {.at = depot.At(2.8f, 1.2f), .height = 4.2f, .isOwn = isOwn});
    depot.Ring("bfDepotRing" + std::to_string(team), 6.4f, kDepot);

    // Within it the shop sells.
    Camp(scene, camp.bfSpawn)
        .Ring("bfSpawnRing" + std::to_string(team), 12, isOwn ? kOwnSpawn : kFoeSpawn);
}

}  // namespace Orvessa::Keepwright
