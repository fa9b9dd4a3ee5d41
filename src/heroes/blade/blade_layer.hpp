// Follows a sect hero's blade: its ribbon in the 3D world, and the building that it cuts into.
// See docs/heroes/blade.md.
#pragma once

#include <vector>

#include "core/usual_frames.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The light that a sect hero's blade leaves behind in the 3D world, in the colour of its element.
class BladeRibbon {
public:
    static constexpr int kMaxSamples = 10;

    /// The colour of the player's element.
    static Color RndElemColor();

    BladeRibbon() = default;
    BladeRibbon(const BladeRibbon&) = delete;
    ~BladeRibbon();

    /// Points are in the 3D world. The oldest sample gives way.
    void Add(const TrailSample& sample);
    /// In each frame of an attack.
    void Hold() { rFade_ = 1; }
    /// In each frame without an attack.
    void RndTrailFade(float dt);
    void RndTrailBuild();

    /// For this frame, as another layer draws the slash.
    void Hide();

private:
    std::vector<TrailSample> samples_;
    UsualFrames frames_;
    float rFade_ = 0;
    Handle<MeshRenderer> ribbon_;  ///< made when there is first something to show
};

class BladeLayer {
public:
    /// The ribbon and the contacts.
    static constexpr OnUnlessZero BLADEFX{"-zarnbladefx"};
    /// Those too, with a corrected grip, measured release times and a summary in the log.
    static constexpr OnWhenOne RND01{"-zarnrnd01"};

    explicit BladeLayer(HeroRig& rig);

    /// After the pose is finished. Nothing for the modular hero, or with both switches off.
    void RndTick(float dt);

    /// In its present pose; nothing for a hero with empty hands.
    std::optional<BladeEnds> RndBladeRoom() { return held_.RndBladeRoom(); }
    /// For this frame, as another layer draws the slash.
    void HideRibbon() { ribbon_.Hide(); }

private:
    struct Tip {
        Vec3 inModel{0};
        Vec3 inView{0};
    };

    void Follow(const BladeEnds& blade, float dt);
    void Sample(const BladeEnds& blade, float speed);
    void Cut(const BladeSweep& sweep);
    void LogContact(const Building& building, float height) const;

    HeroRig& rig_;
    const bool measures_;
    const bool isOn_;
    HeldBlade held_;
    BladeRibbon ribbon_;
    std::optional<Tip> previousTip_;
    Clip rContactClip_;  ///< the one that has already struck in its present play
};

}  // namespace Orvessa::Keepwright
