// The flashes, rings, cracks and dust of the move timeline, around one hero in the 2D view.
#pragma once

#include "effects/flat/fx_pool.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

inline constexpr Color GOLD{0.79f, 0.64f, 0.36f};
inline constexpr Color BRONZE{0.55f, 0.42f, 0.25f};
inline constexpr Color IVORY{0.93f, 0.89f, 0.81f};
inline constexpr Color DUST{0.62f, 0.55f, 0.43f};

/// Made for the moment. Lengths are in metres of the hero, and each piece ends by itself.
class Pieces {
public:
    explicit Pieces(const HeroRig& rig) : rig_(rig) {}

    // ---- Light over the hero

    void Flash(Vec3 at, float width, Color color, float life) const;
    void SlashMark(Vec3 at, Vec2 direction, float length, float life) const;
    void SlashMarkWide(Vec3 at, Vec2 direction, float length, float life) const;
    /// A speck that flies in from so far.
    void QiMote(Vec3 to, float radius, float life) const;
    void Embers(Vec3 at, int count) const;
    // Called in every frame: these last only a moment longer.
    void GlowAt(Vec3 at, float width, float alpha) const;
    void BladeCharge(Vec3 root, Vec3 tip, float charge) const;

    // ---- Qi that is thrown

    struct Thrown {
        Vec3 from{0};
        Vec3 to{0};
        float seconds = 0;
        float width = 0;
        float sense = 1;  ///< -1 mirrors it
    };
    struct ThrownLayer;
    void Crescent(const Thrown& thrown) const;
    void DaoQi(const Thrown& thrown) const;

    // ---- On the ground

    struct Growth {
        float from = 0;
        float to = 0;
    };
    void Ring(Vec3 at, const Growth& width, Color color, float life) const;
    void Wheel(Vec3 at, float width, float life) const;
    /// Closes around the feet.
    void StanceRing(Vec3 feet, float life, float alpha) const;
    void Crack(Vec3 at, Vec2 direction, Vec2 size, float life) const;
    void CrackStar(Vec3 at, float width, float life) const;
    void GroundGlow(Vec3 at, float width, float alpha, float life) const;
    void GroundScorch(Vec3 from, Vec3 to, float seconds) const;

    // ---- Dust and chips

    void Puff(Vec3 at, float width, float life, float alpha) const;
    void DustKick(Vec3 at, Vec3 back, float life) const;
    void DustRing(Vec3 at, float radius, int count, float life) const;
    void Debris(Vec3 at, int count) const;

private:
    float Metres(float metres) const { return metres * rig_.M; }
    /// So many steps in front of the hero's picture.
    void Show(int steps, StagedLook look) const;
    /// Shows a piece in front of the hero's picture; one of its name starts anew.
    void Refresh(int steps, StagedLook look) const;
    /// Flattened, and among what stands there.
    void ShowOnGround(StagedLook look) const;
    void Slash(int steps, Vec3 at, Vec2 direction, StagedLook look) const;
    void Throw(const ThrownLayer& layer, const Thrown& thrown) const;

    const HeroRig& rig_;
};

/// Skipped when the hero has gone by then, or the battle has closed. At once for no delay.
void Later(const HeroRig& rig, float seconds, std::function<void(const Pieces&)> show);

/// Pieces that show now, and the most there ever were.
int ActiveFx();
inline int PeakFx = 0;

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
