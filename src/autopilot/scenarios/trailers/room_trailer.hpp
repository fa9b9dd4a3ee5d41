// What the trailers of the battlefield and of the war have in common.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/content_recorder.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// How long the film is.
inline constexpr NumberOption TrailerSeconds{"-zarnadsec"};

/// The film is shorter than that as yet.
inline bool IsFilming(float seconds) {
    return ZARN_ContentRecorder::Recording() && ZARN_ContentRecorder::Seconds() < seconds;
}

/// A room of its own for each film, in which bots fight at once. `kind` is the room's ending.
inline std::string NewTrailerRoom(std::string_view kind) {
    return fmt::format("adclip{}@{}", Random::Shared().Range(100, 999), kind);
}

/// For what happens now, and then every so many real seconds.
class Pace {
public:
    explicit Pace(float seconds) : seconds_(seconds) {}

    bool IsDue() {
        const float now = Time::Real();
        const bool due = now >= next_;
        next_ = due ? now + seconds_ : next_;
        return due;
    }

private:
    float seconds_;
    float next_ = 0;
};

}  // namespace Orvessa::Keepwright
