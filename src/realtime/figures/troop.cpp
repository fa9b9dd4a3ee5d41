/*
 * Builds, moves and removes one soldier, whose figure and sprite hang on a single host node.
 * BuildTroop must come before MoveTroop, which uses the handles unchecked.
 */
#include "realtime/figures/troop.hpp"

#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// While it exists, figures are built with fewer triangles.
class SimpleTroops {
public:
    SimpleTroops() { ZARN_Npc3D::ForceLod1 = MpKit::TakesSimpleFigures(); }
    ~SimpleTroops() { ZARN_Npc3D::ForceLod1 = false; }
    SimpleTroops(const SimpleTroops&) = delete;
};

}  // namespace

void MpTroop::BuildTroop(const MpScene& scene, Vec3 at, const Look& look) {
    host = Node::Create(look.name);
    host->SetPosition(scene.P2(at));
    drv = Node::Create("drv", host)->Add<ZARN_DirSprite>();
    drv->SetEnabled(false);
    // Needs a name: a temporary would end at once and reset the shared flag before AttachKind
    // reads it.
    const SimpleTroops simple;
    n3 = ZARN_Npc3D::AttachKind(host, drv, look.kind, look.scale);
    if (n3) {
        n3->side = look.side;
    }
}

void MpTroop::MoveTroop(const MpScene& scene, Vec3 at, Vec3 facing) const {
    const Vec3 place = scene.P2(at);
    host->SetPosition(place);
    // The facing is projected as the difference of two places, so it fits the view's own axes.
    drv->FaceScreen(Vec2(scene.P2(at + facing) - place));
}

void MpTroop::Strike() const {
    if (drv) {
        drv->PlayOnce("at01");
    }
}

void MpTroop::RemoveTroop(bool died) {
    if (n3) {
        if (died) {
            // The body is made first, while the figure still exists.
            ZARN_Npc3D::SpawnCorpse(n3);
        }
        n3->Hide();
    }
    Destroy(host);
    host = {};
    n3 = {};
    drv = {};
}

Vec3 MpTroop::FacingOf(int yaw) {
    constexpr float kHalfTurn = 128.0f;
    // For 64 the angle is a quarter turn, which gives +x.
    const float angle = static_cast<float>(yaw) * kPi / kHalfTurn;
    return {std::sin(angle), 0.0f, std::cos(angle)};
}

}  // namespace Orvessa::Keepwright
