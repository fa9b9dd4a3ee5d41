// The modular hero's normal attack: pieces of up to three clips, on one timeline.
#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

namespace Orvessa::Keepwright {

/// Times are seconds; -1 is "none".
struct CoreSeg {
    int clip = 0;     ///< core clip A, B or C
    float t0 = 0;     ///< where it begins in that clip
    float dur = 0;    ///< on the timeline, with both holds
    float blend = 0;  ///< the cross-fade into the next
    float start = 0;  ///< on the timeline
    float speed = 1;
    float hitAt = -1;  ///< this, `swingAt` and `followAt` count from the end of `holdIn`
    float hold = 0;    ///< the pose stands still for so long at the hit
    float swingAt = -1;
    float followAt = -1;
    float holdIn = 0;        ///< it waits for so long while a frozen one before it fades
    bool frozenOut = false;  ///< it keeps its last pose while the next fades in

    /// The time in its clip, `u` seconds after its `holdIn`.
    float SrcTime(float u) const;
};

class CoreSequence {
public:
    static constexpr int kClips = 3;
    static constexpr float kFramesPerSecond = 24;

    /// What each core clip shows at one moment. The weights sum to 1, or are all 0.
    struct Mix {
        std::array<float, kClips> weights{};
        std::array<float, kClips> times{};
    };

    /// Segments are parted by commas: `C:7.4-31.4/6@1.5#17:0.065~13^20.2!` is clip C from frame 7.4
    /// to 31.4, fading for 6 frames, at speed 1.5, hitting at 17 and holding there for 0.065 s,
    /// swinging from 13, following through at 20.2, and frozen out. Only clip and frames are
    /// needed. Nothing for a text that is empty or wrong.
    static std::optional<CoreSequence> ParseCore(std::string_view text);

    Mix At(float time) const;

    std::vector<CoreSeg> coreSegs;  ///< never empty
    float coreLen = 0;

private:
    /// How much of a segment shows, `u` seconds after its start.
    float ShareOf(std::size_t segment, float u) const;
};

}  // namespace Orvessa::Keepwright
