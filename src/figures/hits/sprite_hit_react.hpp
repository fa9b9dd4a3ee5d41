// Shakes a struck target's sprites along the blow, then lets them recoil with a small squash.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It stays on its target, and is disabled while idle. The target's own node never moves.
class ZarnSpriteHitReact : public Component {
public:
    struct Blow {
        Vec2 dir{0};
        float hold = 0;     ///< seconds of shaking before the recoil
        float amp = 0;      ///< world units of recoil, for a `dir` of length 1
        bool soft = false;  ///< flesh gives way further, and for longer
    };

    /// Starts it anew. An empty target is passed over.
    static void Run(Handle<Node> target, const Blow& blow);

private:
    struct Piece {
        Handle<Node> node;
        Vec3 position;
        Vec3 scale;
    };

    void Update() override;
    void OnDisabled() override { Restore(); }
    void Displace(float share, float squash) const;
    void Restore();

    std::vector<Piece> pieces_;
    Blow blow_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
