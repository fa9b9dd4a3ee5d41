// Flat shapes that are laid over the particle effects of skills in the 2D view. Lengths are in
// cells, and each shape ends by itself.
#pragma once

#include "effects/flat/fx_pool.hpp"

namespace Orvessa::Keepwright {

class ZARN_SkillFxKit {
public:
    /// Grows quickly, and then slows.
    struct RingLook {
        Color color{};
        float from = 0;
        float to = 0;  ///< both are radii
        float seconds = 0;
        float squash = 0.55f;  ///< its height over its width
        bool glows = true;
    };
    static void Ring(Vec3 at, const RingLook& look);

    struct CloudLook {
        Color color{};
        int count = 0;
        float spread = 0;
        float seconds = 0;
    };
    /// Rolls outward along the ground.
    static void Dust(Vec3 at, const CloudLook& look);
    /// Glows, and rises.
    static void Puff(Vec3 at, const CloudLook& look);

    struct ConeLook {
        Color color{};
        float width = 0;
        float seconds = 0;
        int ripples = 0;  ///< rings on its way
    };
    /// A thrust of air that opens on its way.
    static void Cone(Vec3 from, Vec3 to, const ConeLook& look);

    struct EmblemLook {
        Color color{};
        float size = 0;
        float seconds = 0;
        float squash = 0.6f;
    };
    /// A sun with rays, which turns.
    static void Emblem(Vec3 at, const EmblemLook& look);

    /// A line of light behind something that flies.
    class Streak {
    public:
        explicit Streak(Color color, float size = 1);
        void Update(Vec3 head, Vec2 direction) const;
        void End() const;

    private:
        Handle<SpriteRenderer> line_;
    };

private:
    static LooseSprites& Host();
    static Steps ConeCo(Vec3 from, Vec3 way, ConeLook look);
    static Steps FadeKill(Handle<SpriteRenderer> line, float seconds);

    static inline Handle<LooseSprites> host;
};

}  // namespace Orvessa::Keepwright
