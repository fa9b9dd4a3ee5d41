// The short-lived pieces of light that blows throw off.
#pragma once

#include <vector>

#include "skills/spear/light_brush.hpp"

namespace Orvessa::Keepwright::SpearSect {

enum class K {
    BILL,   ///< faces the camera
    STRK,   ///< a streak that flies along `d`
    RING,   ///< around `d`
    GRING,  ///< on the ground
    GQUAD,  ///< on the ground
    CRACK,  ///< in the ground along `pts`, which soon has its full length
    LANCE,  ///< a blade of light along `d`
    PUFF    ///< drifts along `d`, and rises
};

/// Lengths are in metres. Sizes are half of the whole; those of streaks and lances are lengths.
struct Item {
    K k = K::BILL;
    Vec3 p{0};
    float life = 1;
    float s0 = 1;  ///< its size at birth
    float s1 = 1;  ///< and at its end
    Color c = kWhite;
    Category cat = CAT_OTHER;
    Rect reg = GLOW;  ///< of the atlas

    Vec3 d = kUp;
    float w = 0;        ///< its width, from the middle
    float rot = 0;      ///< degrees; of a ring, the radians that it turns in its life
    float fin = 0.12f;  ///< the share of its life in which it fades in
    float travel = 0;   ///< how far it gets along `d`

    bool alpha = false;   ///< covers the scene in place of adding light
    bool noBias = false;  ///< stays behind what stands before it
    bool dashed = false;
    std::vector<Vec3> pts{};

    float t = 0;  ///< its age

    /// How much of its colour shows after a share `k` of its life.
    static float Env(float k, float fin);
    void EmitItem(LightBrush& brush) const;
};

namespace Items {

void Add(Item item);
void Tick(float seconds);
void Clear();
const std::vector<Item>& All();

}  // namespace Items

// ---- What the spear sect's blows are put together from

/// A random direction within so many degrees of `d`; it strays further sideways than up and down.
Vec3 Cone(Vec3 d, float degrees);

/// Sparks where a spear strikes along `d`. `lod` is 0 for all of them, up to 2 for the fewest.
void ContactBurst(Vec3 at, Vec3 d, float strength, int lod);
/// Adds it as a star, which is turned any way.
void StarFlash(Item star);

// A pool of light and a cloud of dust, on the ground below the point.
void LightPool(Vec3 at, float size, float life, float alpha);
void Dust3(Vec3 at, float width, int count);

}  // namespace Orvessa::Keepwright::SpearSect
