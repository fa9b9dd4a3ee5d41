/*
 * Opens flat rings of light on the ground. Ring adds a disc and an entry with its final radius;
 * Draw widens and dims it until its life is over, then destroys the disc.
 */
#include "realtime/marks/rings.hpp"

#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFirstWidth = 0.6f;
constexpr float kLife = 0.45f;  // seconds

}  // namespace

void MpRings::Ring(Vec3 at, float radius, Color color) {
    constexpr float kHeight = 0.06f;
    if (lab.scene.root) {
        const Handle<Node> go =
            MpKit::GlowDisc(lab.scene.root, {.name = "skillRing",
                                             .width = kFirstWidth,
                                             .color = color,
                                             .at = lab.scene.G(at + kUp * kHeight)});
        rings_.push_back({.go = go, .c = color, .maxR = radius});
    }
}

void MpRings::Draw(float dt) {
    for (Opening& ring : rings_) {
        ring.t += dt;
        const float share = std::min(ring.t / kLife, 1.0f);
        // The empty handle marks an entry for the erase below, also when its node was gone early.
        if (!ring.go || share >= 1.0f) {
            Destroy(ring.go);
            ring.go = {};
            continue;
        }
        // The root makes it open fast and then slow down. For a radius of 3, the width is 0.6 at
        // first, 3.3 after a quarter of its life, and nearly 6 at the end.
        const float width = std::sqrt(share) * (2 * ring.maxR - kFirstWidth) + kFirstWidth;
        ring.go->SetLocalScale({width, width, 1.0f});
        MpKit::VColor(ring.go, ring.c * (1.0f - share));
    }
    std::erase_if(rings_, [](const Opening& ring) { return !ring.go; });
}

}  // namespace Orvessa::Keepwright
