// Flat shapes that are laid over the particle effects of skills in the 2D view. Lengths are in
// cells, and each shape ends by itself.
#pragma once

#include "effects/flat/fx_pool.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

namespace KitSprites {

// The pictures of those shapes. All are white, to be tinted, and one unit wide.

Ref<Sprite> Ring();
Ref<Sprite> Dot();
/// Air that is thrust to the right, and spreads. It is placed by its left end.
Ref<Sprite> Wedge();
/// A ring with a bright core and twelve rays.
Ref<Sprite> Sun();
/// Brightest at its right end, by which it is placed.
Ref<Sprite> Line();

// ---- To paint more of them

/// Painted once a name. The formula gives the opacity at a point, -1..1 on both axes.
Ref<Sprite> Painted(std::string_view name, Int2 pixels, float (*alphaAt)(Vec2 at),
                    Vec2 pivot = Vec2(0.5f));
/// 1 at 0, and 1/e at that width.
float Bell(float x, float width);

}  // namespace KitSprites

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
