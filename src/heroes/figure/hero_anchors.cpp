#include "heroes/figure/hero_anchors.hpp"

#include "core/strings.hpp"

namespace Orvessa::Keepwright {

std::optional<HeroAnchors::Halo> HeroAnchors::EfkHeroHalo(std::string_view name,
                                                          float scaleM) const {
    constexpr float kChestHeight = 0.95f * HeroModels::NATIVE_SCALE * 0.55f;
    constexpr float kOffTheGround = 0.02f;
    constexpr float kFootRingScale = 0.62f;
    if (!rig_.IsAlive()) {
        return std::nullopt;
    }
    Vec3 base = rig_.model->Position();
    const bool isSeal = Strings::Contains(name, "_SEAL");
    if (!isSeal && !Strings::Contains(name, "_FOOT")) {
        return Halo{.position = base + kUp * kChestHeight,
                    .rotation = rig_.room.GetCamera()->GetNode()->Rotation(),
                    .scale = scaleM};
    }
    const Handle<Node> left = rig_.Bone("LeftFoot");
    const Handle<Node> right = rig_.Bone("RightFoot");
    if (left && right) {
        const Vec3 between = (left->Position() + right->Position()) / 2.0f;
        base = {between.x, base.y, between.z};
    }
    return Halo{.position = base + kUp * kOffTheGround,
                .rotation = Euler(90, 0, 0),
                .scale = isSeal ? scaleM : scaleM * kFootRingScale};
}

Vec3 HeroAnchors::TipWorldPrev() const {
    return rig_.marks.tipT ? rig_.RoomToWorld(rig_.marks.prevTip) : rig_.Position();
}

Vec3 HeroAnchors::BladeTipWorld() const {
    return rig_.marks.mTip ? InView(rig_.marks.mTip) : TipWorld();
}

Vec3 HeroAnchors::BladeRootWorld() const {
    return rig_.marks.mRoot ? InView(rig_.marks.mRoot) : RootWorld();
}

std::optional<Vec3> HeroAnchors::RightHandWorld() const {
    const Handle<Node> hand = rig_.Bone("RightHand");
    return hand ? std::optional(InView(hand)) : std::nullopt;
}

std::optional<Vec3> HeroAnchors::RightHandW3D() const {
    const Handle<Node> hand = rig_.Bone("RightHand");
    return hand ? rig_.To3DRoom(hand->Position()) : std::nullopt;
}

Vec3 HeroAnchors::InView(Handle<Node> node) const {
    return node ? rig_.RoomToWorld(node->Position()) : rig_.Position();
}

}  // namespace Orvessa::Keepwright
