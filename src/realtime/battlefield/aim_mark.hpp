// Crossed swords on the screen and a red ring on the ground, for whoever is aimed at.
#pragma once

#include <optional>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

class AimMark {
public:
    explicit AimMark(const ZARN_MpLab& lab) : lab_(lab) {}

    /// Where the swords are, beside the pointer.
    static constexpr Vec2 kBesidePointer{26, -24};

    struct Aim {
        Vec3 at{0.0f};
        float radius = 0.0f;       ///< of the ring
        std::optional<Vec2> icon;  ///< on the screen; nothing: over the target
        float iconHeight = 2.4f;   ///< metres above it
    };
    /// In each frame; nothing hides it. The room's scene must stand.
    void Show(const std::optional<Aim>& aim);

private:
    void KvAimEnsure();

    const ZARN_MpLab& lab_;
    Handle<Image> kvAimIcon;
    Handle<Node> kvAimRing;
};

}  // namespace Orvessa::Keepwright
