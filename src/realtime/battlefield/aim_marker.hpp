// Marks the enemy at whom the player of a battlefield or of a war points.
#pragma once

#include <optional>

#include "engine/ui/image.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// Crossed swords on the screen and a red ring on the ground, for whoever is aimed at.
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

/// Marks whom a tap on the battlefield would lock.
class MpAimMarker : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A scenario wants to see it: with nothing aimed at, it stands over the own hero.
    static inline bool BfAimTestOn = false;

private:
    void RefreshHud() override;

    std::optional<AimMark::Aim> FindAim();
    std::optional<AimMark::Aim> BfCodePos(int code) const;
    /// The code of what a finger has touched last.
    int Touched();
    bool IsOnControls(Vec2 point) const;

    AimMark mark_{lab};
    int bfAimFlashCode = MpTargetCode::kNone;  ///< touched last, and until when it stays aimed at
    float bfAimFlashT = 0.0f;                  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
