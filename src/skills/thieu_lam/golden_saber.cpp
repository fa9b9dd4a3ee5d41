// A golden saber beside the hero: it flies along a line, or chops down on the target.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// With `TlK` at 1 this is 3, so Chop places the saber at 3 and Thrust at 0.85 * 3 = 2.55.
float SaberSize() {
    return 3 * TlK();
}

/// How the blade lies in its mesh.
struct BladeAxes {
    Vec3 sabTip = kUp;
    Vec3 sabEdge = kRight;
};

/// Across a part of the blade.
struct Band {
    void Include(float width) {
        low = std::min(low, width);
        high = std::max(high, width);
        sum += width;
        ++count;
    }
    // A band without corners counts as 0 wide; otherwise `high - low` would be a huge negative
    // number.
    float Width() const { return count > 0 ? high - low : 0; }
    /// Where most of its corners are, from its middle.
    float Lean() const { return count > 0 ? sum / count - (high + low) / 2 : 0; }

    // The two start at opposite extremes, so the first corner sets both. `lowest()` is needed
    // because `min()` is a tiny positive number, which would beat negative widths.
    float low = std::numeric_limits<float>::max();
    float high = std::numeric_limits<float>::lowest();
    float sum = 0;
    int count = 0;
};

Vec3 Axis(int axis, bool isPositive) {
    Vec3 unit(0);
    unit[axis] = isPositive ? 1 : -1;
    return unit;
}

/// The blade widens towards its tip, and its back has more corners than its edge.
BladeAxes Measure(const Mesh& blade) {
    const Vec3 size = blade.LocalBounds().Size();
    // The longest side is the blade's length; when sides are equal, the earlier axis wins. The
    // wider of the other two runs from edge to back.
    const int along = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    const int first = along == 0 ? 1 : 0;
    const int second = along == 2 ? 1 : 2;
    const int across = size[first] >= size[second] ? first : second;

    Band low;
    Band high;
    const float foot = blade.LocalBounds().Min()[along];
    for (const Vec3 corner : blade.Data().positions) {
        // `kNoLength` keeps a mesh without length from dividing by zero.
        const float share = (corner[along] - foot) / std::max(size[along], kNoLength);
        // The two bands mirror each other about the middle, so they can be compared fairly. The
        // ends and the middle are left out.
        if (share > 0.28f && share < 0.42f) {
            low.Include(corner[across]);
        } else if (share > 0.58f && share < 0.72f) {
            high.Include(corner[across]);
        }
    }
    const bool pointsUp = low.Width() <= high.Width();
    const Band& wide = pointsUp ? high : low;
    // Lean is the average less the midpoint. Corners at -1, 0.8 and 1 average 0.27 about a
    // midpoint of 0, so the back is on the positive side and the edge faces the negative one.
    const BladeAxes axes{Axis(along, pointsUp), Axis(across, wide.Lean() <= 0)};
    Log::Info("[TLWOW] TL_SABER truc dai {} mui {} luoi {} (rong dau cao {} dau thap {})", along,
              Format::Vector(axes.sabTip), Format::Vector(axes.sabEdge),
              Format::Number(high.Width(), "0.000"), Format::Number(low.Width(), "0.000"));
    return axes;
}

/// Turns the saber so that its blade points along `tip`, with the edge on that side.
Quat SaberRot(Vec3 tip, Vec3 edge) {
    const MeshDef* saber = MeshDef::LoadMesh("TL_SABER");
    if (saber == nullptr) {
        return {};
    }
    // Being static, the axes are measured once, at the first call that finds the mesh. Later calls
    // don't walk its corners again.
    static const BladeAxes axes = Measure(*saber->mesh);
    // `model` is how the blade already lies. Its inverse undoes that before the wanted direction
    // is applied, so the order of the product matters.
    const Quat model = LookRotation(saber->bas * axes.sabTip, saber->bas * axes.sabEdge);
    return LookRotation(tip, edge) * glm::inverse(model);
}

// The first step makes the saber, and each step places it anew from `fx.t`: it waits until 0.3,
// flies until 0.7 and has faded by 1.05.
struct Thrust {
    MA saber{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            Log::Info("[TLWOW] saber mode 1 frame {}", Time::FrameCount());
            saber = TlMA(fx, "TL_SABER");
        }
        // The longer of the two, so that the flight doesn't end short of `aim.g`.
        const float reach = std::max(fx.aim.Metres(), Distance(fx.aim.from, fx.aim.g));
        const float flown = Clamp01((fx.t - 0.3f) / 0.4f);
        // A shallow arc: height 1 at both ends and 1.25 halfway, at 0.5 seconds.
        const float height = 1 + 0.25f * std::sin(kPi * flown);
        saber.Place({.at = Gd(fx.aim.from, 0) + fx.aim.dir * (flown * reach) + kUp * height,
                     .size = 0.85f * SaberSize(),
                     .rot = SaberRot(fx.aim.dir, -kUp)});
        saber.Fade(Clamp01(fx.t / 0.3f) * Clamp01(1 - (fx.t - 0.75f) / 0.3f));
        TlBurst(saber, fx.In({.from = 0.68f, .to = 0.9f}) ? 0.8f : 0.25f);
        if (fx.Once(0.7f)) {
            fx.Kick(fx.aim.dir, 7, 0.25f);
        }
        // A saber that tests false ends the effect at its first step, before the kick at 0.7.
        return saber && fx.t < 1.05f;
    }
};

struct Chop {
    static constexpr float kStarts = 0.2f;
    static constexpr float kLands = 0.32f;

    MA saber{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            Log::Info("[TLWOW] saber mode 0 frame {}", Time::FrameCount());
            saber = TlMA(fx, "TL_SABER");
        }
        // Squaring makes the blade start slowly and gather speed: at 0.26, half of the time has
        // gone but only a quarter of the swing.
        const float swung = Clamp01((fx.t - kStarts) / (kLands - kStarts));
        Swing(fx, swung * swung);
        saber.Fade(Clamp01(fx.t / 0.15f) * Clamp01(1 - (fx.t - 0.55f) / 0.35f));
        // The glow creeps up to 0.15 during the swing, jumps to 1 as the blade lands, and is gone
        // 0.3 seconds later.
        TlBurst(saber, fx.t < kLands ? 0.15f * swung * swung : Clamp01(1 - (fx.t - kLands) / 0.3f));
        // The test of `saber` comes first, so without it no blow is dealt.
        if (saber && fx.Once(kLands)) {
            fx.Kick(fx.aim.dir, 9, 0.28f);
            fx.Flash({1, 0.85f, 0.5f}, 0.12f);
            fx.Impact(KIM, SIGNATURE, fx.aim.g, 0.9f, "TLW21");
        }
        return saber && fx.t < 0.9f;
    }

private:
    /// It turns about the hero's hands, and reaches out towards a target that is far.
    void Swing(const Seq& fx, float share) const {
        constexpr float kLeastDistance = 1.2f;
        const Vec3 raised = Normalized(kUp - fx.aim.dir * 0.35f);
        const Vec3 struck = Normalized(fx.aim.dir * 0.95f - kUp * 0.3f);
        const Vec3 tip = TurnedTo(raised, struck, share);
        // Halfway between forward and down, this is parallel to neither `raised` nor `struck`, so
        // it can still tell which way the edge looks throughout the swing.
        const Vec3 ahead = TurnedTo(fx.aim.dir, -kUp, 0.5f);

        const float size = SaberSize();
        const float distance = std::max(Distance(fx.aim.from, fx.aim.g), kLeastDistance);
        // How far along the blade's direction the saber is placed, as a share of its size. At size
        // 3, a target 2 metres away ends at 0.67, and one 5 metres away is held at 0.8, which is
        // 2.4 metres out.
        const float middle = Lerp(0.5f, std::min(distance / size, 0.8f), share);
        // Runs from -0.6 to 0 before the swing, so the height given to `Gd` rises from -0.2 to
        // 0.4.
        const float lift = 0.6f * (Clamp01(fx.t / kStarts) - 1);
        saber.Place(
            {.at = Gd(fx.aim.from, 0.4f + lift) - fx.aim.dir * 0.25f + tip * (size * middle),
             .size = size,
             .rot = SaberRot(tip, ahead - tip * Dot(tip, ahead))});
    }
};

}  // namespace

EffectStep TlwSaberThrust() {
    return Thrust{};
}

EffectStep TlwSaberChop() {
    return Chop{};
}

}  // namespace Orvessa::Keepwright::Skills
