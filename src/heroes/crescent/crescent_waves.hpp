// The look of the wave that the charged crescent throws. Points are in the 2D view.
#pragma once

#include <list>

#include "core/usual_frames.hpp"
#include "effects/vfx_host.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/hero_room.hpp"

namespace Orvessa::Keepwright {

/// Without this effect profile a hit shows nothing on its target, not even its number.
inline constexpr std::string_view kCrescentProfile = "VFX_SL_PHAGIOI_01";

struct WaveLaunch {
    Vec3 mid{0};  ///< of the blade
    Vec3 tip{0};
    Vec3 swing = -kRight;  ///< where the tip was going; of length 1
    Vec3 end{0};           ///< of the flight, above the end of the strip
};

struct WaveContact {
    Handle<ZARN_VfxHost> host;
    bool master = false;
    bool isFirst = false;
    Vec3 travel{0};  ///< along the whole strip
    Vec3 away{0};    ///< from its start to the target
};

/// Several waves may fly at once. All that it has drawn ends with it.
class CrescentWave {
public:
    /// Above the ground, in character heights.
    static constexpr float kFlyingHeight = 0.42f;

    CrescentWave() = default;
    CrescentWave(const CrescentWave&) = delete;
    virtual ~CrescentWave() = default;

    /// Seconds from the blade to the end of the strip.
    virtual float SkFlight() const = 0;
    /// In every frame of a cast, until its release.
    virtual void FollowBlade() {}
    virtual void Release(const WaveLaunch& launch) = 0;
    virtual void Contact(const WaveContact& contact) = 0;
    virtual void Tick(float dt) = 0;
};

// ---- The ribbons and sprites of a wave. They stand free in the 2D view, so that they do not
// follow the hero, and end with their holder.

template <class Drawn>
class WavePart {
public:
    /// `order` is counted from the hero's quad.
    WavePart(Handle<Drawn> drawn, const HeroCard& card, int order) : drawn_(drawn) {
        card.SortBeside(*drawn, order);
    }
    WavePart(const WavePart&) = delete;
    ~WavePart() {
        if (drawn_) {
            drawn_->GetNode()->Destroy();
        }
    }

    Drawn& operator*() const { return *drawn_; }
    Drawn* operator->() const { return &*drawn_; }

private:
    const Handle<Drawn> drawn_;
};

/// The plainest wave: a flash at the blade, and the missile and impact of the skill's profile.
class BasicWave : public CrescentWave {
public:
    static constexpr float SK_FLIGHT = 0.14f;
    static constexpr float SK_PROJ_SCALE = 0.62f;

    explicit BasicWave(const HeroRig& rig) : rig_(rig) {}

    float SkFlight() const override { return SK_FLIGHT; }
    void Release(const WaveLaunch& launch) override;
    void Contact(const WaveContact& contact) override;
    void Tick(float dt) override;

private:
    const HeroRig& rig_;
    std::optional<WavePart<SpriteRenderer>> skSlash_;
    float skSlashAge_ = 0;
};

// ---- The arc that the blade has really cut, lifted off it and sent flying

/// Where the blade was in one frame.
struct ArcRib {
    Vec3 tip{0};
    Vec3 inner{0};  ///< some way from the tip towards the root
};

/// The last frames of the swing, oldest first, in the 2D view.
class BladePath {
public:
    void Sk24FxRecord(const HeroRig& rig);
    /// Leaves it empty. With fewer than two recorded, it makes two along the swing.
    std::vector<ArcRib> Take(const WaveLaunch& launch);

private:
    std::vector<ArcRib> ribs_;
    UsualFrames frames_;
};

struct ArcFlight {
    float seconds = 0;
    float swingReach = 0;  ///< character heights that it first follows the swing
    float turnedBy = 0;    ///< the share of the flight in which it turns to face ahead
    float growth = 0;      ///< 0.5 ends half as large again
};

/// Smooth, however few frames the swing took.
class LiftedArc {
public:
    LiftedArc(const std::vector<ArcRib>& path, const WaveLaunch& launch, const ArcFlight& flight);

    void Advance(float dt);

    float Age() const { return age_; }
    bool Flies() const { return age_ < flight_.seconds; }
    /// The share of its way that it has come; it starts fast and slows.
    float Flown() const { return flown_; }
    Vec3 Centre() const { return FxPath(flown_); }
    Vec3 Heading() const;

    int RibCount() const { return Count(ribs_); }
    /// 0 for the oldest rib, 1 for the newest.
    float Along(int rib) const;
    /// Where it is now, with only that share of its depth.
    ArcRib RibAt(int rib, float depth = 1) const;

private:
    Vec3 FxPath(float share) const;

    const ArcFlight flight_;
    std::vector<ArcRib> ribs_;  ///< relative to `c0_`
    Vec3 c0_{0};                ///< the mean of the tips at the release
    Vec3 control_{0};
    Vec3 end_{0};
    Vec3 chordN_{0};  ///< square to its chord, into its hollow
    float age_ = 0;
    float flown_ = 0;
    Quat turn_{};
};

/// The blade's arc in plain vertex colours, with a streak on the ground and a mark on each target.
class StreakWave : public CrescentWave {
public:
    explicit StreakWave(const HeroRig& rig) : rig_(rig) {}

    float SkFlight() const override;
    void FollowBlade() override { path_.Sk24FxRecord(rig_); }
    void Release(const WaveLaunch& launch) override;
    void Contact(const WaveContact& contact) override;
    void Tick(float dt) override;

private:
    struct FxArc {
        FxArc(LiftedArc lifted, const HeroCard& card);
        void DrawRibbon() const;
        void DrawStreak() const;

        LiftedArc arc;
        WavePart<MeshRenderer> ribbon;
        WavePart<MeshRenderer> streak;
        std::vector<Vec3> gpts;  ///< the ground that it has flown over, frame by frame
    };

    struct FxMark {
        FxMark(const WaveContact& contact, const HeroCard& card);
        void Draw() const;

        WavePart<SpriteRenderer> sr;
        float len;
        float age = 0;
    };

    const HeroRig& rig_;
    BladePath path_;
    std::list<FxArc> fxArcs_;
    std::list<FxMark> fxMarks_;
};

}  // namespace Orvessa::Keepwright
