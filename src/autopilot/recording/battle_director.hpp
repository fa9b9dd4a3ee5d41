// Decides what the film of a battle shows: the whole fight, or the hero at work.
#pragma once

#include <optional>
#include <string_view>

#include "autopilot/recording/camera_moves.hpp"

namespace Orvessa::Keepwright {

/// The battle in one frame. Times are game seconds.
struct BattleMoment {
    float time = 0;  ///< since the film began
    float step = 0;  ///< since the last frame
    std::optional<Vec3> hero{};
    std::optional<Vec3> army{};  ///< the middle of all troops
    int casts = 0;               ///< of the hero, so far
};

/// A skill of the hero brings the camera closer for a moment, but not too often, and neither at the
/// beginning nor at the end.
class BattleDirector {
public:
    struct Plan {
        float seconds = 24;   ///< of the whole film
        float wide = 6.4f;    ///< the zoom of the fight
        float medium = 4.6f;  ///< and that of the hero
    };

    BattleDirector(const Plan& plan, Vec3 start, int casts);

    /// What the camera shows in this frame.
    CameraShot Follow(const BattleMoment& moment);
    const CameraShot& Shot() const { return shot_; }

    int medShots = 0;     ///< how often it came closer,
    float medTime = 0;    ///< and for how long in all
    bool onHero = false;  ///< it is close now

private:
    void Listen(const BattleMoment& moment);
    Vec3 Focus(const BattleMoment& moment) const;

    Plan plan_;
    CameraShot shot_;
    int casts0;           ///< those it has heard of
    float lastMed = -99;  ///< when it last came closer,
    float medUntil = -1;  ///< and until when it stays
};

/// The stills of a battle, for golden mode.
class BattleStills {
public:
    /// The name of the one that is due in this frame; empty for none.
    std::string_view Due(float time, bool onHero);

    int gStage = 0;  ///< 4 when no more will come

private:
    std::optional<float> gMed;  ///< when the camera first came close to the hero
};

}  // namespace Orvessa::Keepwright
