/*
 * Plays a particle effect, dust, or the scenery's answer at a point of the room. Efk works only
 * outside the town's scene and React only in it, so a caller may call both for one blow and gets
 * at most one; Dust plays in either.
 */
#include "realtime/effects/play.hpp"

#include "realtime/entities/sects.hpp"
#include "realtime/mp_lab.hpp"
#include "skills/particles/particle_files.hpp"
#include "stage/room.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::MpFx {

void Efk(const ZARN_MpLab& lab, const std::string& name, Vec3 at, float scale) {
    if (!ZARN_MpLab::World && lab.scene.cam) {
        ZARN_EfkLab::Play("NC/" + name, {.at = lab.scene.WP(at),
                                         .rotation = lab.scene.cam->GetNode()->Rotation(),
                                         .scale = Vec3(scale)});
    }
}

void Dust(const ZARN_MpLab& lab, Vec3 at, float width) {
    ZARN_W3DFx::Dust(lab.scene.WP(at), width * lab.scene.U());
}

void React(const ZARN_MpLab& lab, const Blow& blow) {
    constexpr float kNoWay = 0.01f;
    if (!ZARN_MpLab::World || !lab.scene.root || Stage::room.isWar) {
        return;
    }
    const Vec3 at = lab.scene.WP(blow.at);
    const Vec3 way = at - lab.scene.WP(blow.from);
    // Height is dropped before the length is measured. A way of (3, -3, 4) becomes (3, 0, 4), with
    // the length 5, and gives the direction (0.6, 0, 0.8).
    const Vec3 level(way.x, 0.0f, way.z);
    ZARN_WorldReact::Impact({.element = ElOf(blow.sect),
                             .force = blow.force,
                             .position = at,
                             .direction = Length(level) < kNoWay ? kForward : Normalized(level),
                             .radius = blow.radius * lab.scene.U(),
                             .source = blow.source});
}

}  // namespace Orvessa::Keepwright::MpFx
