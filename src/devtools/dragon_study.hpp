#pragma once

#include <array>
#include <deque>

#include "engine/math/vectors.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// Where a dragon's head has been lately, which its body follows.
class DragonTrail {
public:
    void Add(Vec3 head);
    /// To the right at first.
    Vec3 HeadDirection() const;

    /// Finds points ever farther behind the head.
    class Walk {
    public:
        explicit Walk(const DragonTrail& trail) : hist(trail.hist) {}
        /// The oldest point when the way is shorter than that.
        Vec3 Behind(float distance);
        /// From just before the place that was reached towards `from`.
        Vec3 Onward(Vec3 from) const;

    private:
        const std::deque<Vec3>& hist;
        std::size_t j = 0;  ///< the last point passed
        float covered_ = 0;
    };

private:
    std::deque<Vec3> hist;  ///< newest first
};

/// What lies to the left of a direction in the 2D view; zero for no direction.
inline Vec3 LeftOf(Vec3 direction) {
    const Vec2 ahead = Normalized(Vec2(direction));
    return {-ahead.y, ahead.x, 0};
}

/// The way of a dragon's head from a hero to a target, all in the 2D view.
struct DragonPath {
    struct Head {
        Vec3 at{0};
        float alpha = 1;
    };

    Vec3 hero{0};
    Vec3 blade{0};  ///< its tip
    Vec3 target{0};
    float M = 1;  ///< the figure's world units for each metre

    /// It winds up around the hero, draws back, and dives. `share` of the way runs 0..1.
    Head CoilAndDive(float share) const;
    /// It leaps from the blade.
    Head LeapFromBlade(float share) const;

private:
    Vec3 Up(float metres) const { return kUp * (metres * M); }
};

/// A dragon of flat pictures, which flies from a hero to a point and strikes it. No skill of the
/// game plays it: it is there to be filmed and judged.
class ZARN_DragonStudy : public Component {
public:
    static constexpr int NSEG = 11;  ///< parts of the body

    /// In mode 1 it winds up around the hero first, and in any other it leaps from the blade; in
    /// mode 2 it grows meanwhile. It ends by itself, or with the hero.
    static Handle<ZARN_DragonStudy> Play(Handle<ZARN_Char3D> hero, int mode, Vec3 target);
    static inline int Plays = 0;
    static inline int Strikes = 0;  ///< how many dragons have reached their target

    ZARN_DragonStudy(Handle<ZARN_Char3D> hero, int mode, Vec3 target);

private:
    /// A bright picture over a dark glow, which sets it off from the ground.
    struct Part {
        Handle<SpriteRenderer> light;
        Handle<SpriteRenderer> under;
    };
    struct Placing {
        Vec3 at{0};
        float angle = 0;  ///< degrees
        float size = 1;   ///< the width, in world units
        float alpha = 1;
        bool flip = false;
        float squash = 1;
    };

    void OnCreated() override;
    void Update() override;

    Handle<SpriteRenderer> SR(const Ref<Sprite>& sprite, int order, bool under);
    static void Place(SpriteRenderer& renderer, const Placing& placing);

    DragonPath::Head HeadPos(float share) const;
    /// World units, by which all its parts are measured.
    float SizeAt(float share) const;
    void PlaceHead(const DragonPath::Head& head, float size);
    /// Gives where the last part lies.
    Vec3 PlaceBody(const DragonPath::Head& head, float size, DragonTrail::Walk& walk);
    void PlaceTail(Vec3 bodyEnd, float size, float alpha, const DragonTrail::Walk& walk);
    void OnHit() const;

    const Handle<ZARN_Char3D> c;
    const int mode;
    const Vec3 target;

    DragonTrail trail_;
    std::array<Part, NSEG> segs;
    Part hd;
    Part tl;
    float t = 0;
    bool hitDone = false;
};

}  // namespace Orvessa::Keepwright
