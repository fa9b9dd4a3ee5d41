// How the sprites of a struck target react: they warm up, flare, shake and recoil.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A warm tint, which fades back. It stays on its target, and is disabled while idle.
class HitFlash : public Component {
public:
    /// Starts it anew. An empty target is passed over.
    static void Run(Handle<Node> target);

private:
    struct Tinted {
        Handle<SpriteRenderer> sprite;
        Color ownColor;
    };

    void Update() override;
    void Restore();

    std::vector<Tinted> tinted_;
    float age_ = 0;
};

/// Flares an additive copy of the sprites over them. It stays on its target, and is disabled while
/// idle.
class ZarnSpriteAddFlash : public Component {
public:
    static constexpr float LIFE = 0.09f;
    static constexpr float PEAK = 0.55f;  ///< the brightness at its start

    /// Starts it anew; without the additive shader, a `HitFlash`. An empty target is passed over.
    static void Run(Handle<Node> target);

    static inline int Runs = 0;

private:
    struct Flare {
        Handle<SpriteRenderer> source;
        Handle<SpriteRenderer> copy;
    };

    /// Late, so that it copies the frames that animation has just set.
    void LateUpdate() override;
    void OnDisabled() override { Clear(); }
    void Clear();

    std::vector<Flare> flares_;
    float age_ = 0;
};

/// Shakes the sprites along the blow, then lets them recoil with a small squash. It stays on its
/// target, and is disabled while idle. The target's own node never moves.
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
