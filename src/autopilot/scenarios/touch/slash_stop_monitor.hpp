// Judges one rule of the hero's blows: a swing begins only when the hero stands, it does not slide
// while it swings, and when it walks on, the figure cuts the swing at once.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// The hero in one frame. Positions are in cells, times in game seconds.
struct SlashSample {
    float time = 0;
    int frame = 0;
    int simFrame = -1;

    // ---- In the simulation
    Vec2 position{0};
    bool moving = false;
    bool manual = false;
    bool hasPath = false;
    bool hasGoal = false;
    bool isHeld = false;  ///< rooted or stunned
    Vec2 direction{0};
    int target = -1;
    int intent = -1;
    double attackTimer = 0;
    float push = 0;  ///< of the joystick

    // ---- The figure, with what it has counted so far
    bool hasFigure = false;
    bool MxSwinging = false;
    int MxStarts = 0;
    int MxCuts = 0;
    int MxContacts = 0;
    int MxLastStartFrame = -1;
    float MxLastContactT = -1;
};

class SlashStopMonitor {
public:
    explicit SlashStopMonitor(const SlashSample& first);

    /// Every frame in which the hero lives.
    void Watch(const SlashSample& now);

    // ---- The findings. A swing counts once it is over.
    int ssSwings = 0;
    int ssViol = 0;                  ///< swings that broke the rule
    int ssCancelled = 0;             ///< swings that were cut because the hero walked on
    int ssArrivalStarts = 0;         ///< begun with the hero's last step, which is no fault
    std::optional<float> ssMinGap;   ///< the shortest stand before a good swing
    std::vector<std::string> ssLog;  ///< the faults, and the first good swings
    std::string ssDump;              ///< the frames that led to each fault

private:
    /// Whether and since when the hero stands, by its place and by the simulation's word.
    struct Stand {
        SlashSample sample;
        bool moved = true;
        float lastMove = 0;
        float Gap() const { return moved ? 0 : sample.time - lastMove; }
    };
    struct Swing {
        SlashSample start;  ///< its counts are those before the swing's own contact and cut
        bool movedAtSwing = false;
        float gap = 0;
        float slide = 0;
        std::optional<int> firstSlide{};  ///< frame
        int ssCutLag = 0;                 ///< frames from there to the cut
        std::string ssWhy{};              ///< what the hero was doing as it slid
        std::vector<std::string> ssTrace{};
    };

    void Begin(const SlashSample& now, const Stand& before);
    void Follow(const SlashSample& now);
    void Measure(const SlashSample& now);
    void SsEnd(const SlashSample& now, bool cancelled);
    std::string Summary(const Swing& swing, bool cancelled, bool isFault) const;

    Stand stand_;
    std::optional<Swing> swing_;
    std::deque<std::string> ssRing_;  ///< the latest frames
};

}  // namespace Orvessa::Keepwright
