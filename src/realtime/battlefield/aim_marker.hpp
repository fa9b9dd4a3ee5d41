// Crossed swords over the enemy at whom the player points, and a red ring under it.
#pragma once

#include <optional>

#include "engine/ui/image.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpAimMarker : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A scenario wants to see it: with nothing aimed at, it stands over the own hero.
    static inline bool BfAimTestOn = false;

private:
    void RefreshHud() override;
    void BfAimTick();

    struct Aim {
        Vec3 at{0.0f};
        float radius = 0.0f;       ///< of the ring
        std::optional<Vec2> icon;  ///< on the screen; nothing: over the target
    };
    std::optional<Aim> FindAim();
    std::optional<Aim> BfCodePos(int code) const;
    /// The code of what a finger has touched last.
    int Touched();
    bool IsOnControls(Vec2 point) const;

    void KvAimEnsure();
    void Show(const Aim& aim) const;

    Handle<Image> kvAimIcon;
    Handle<Node> kvAimRing;
    int bfAimFlashCode = MpTargetCode::kNone;  ///< touched last, and until when it stays aimed at
    float bfAimFlashT = 0.0f;                  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
