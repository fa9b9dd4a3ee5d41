// The room client's own log, and what it counts for that: the cost of frames, and the gaps between
// snapshots.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "net/wire/rooms/snapshot.hpp"

namespace Orvessa::Keepwright {

/// Numbers as the log has them: whole, and with three decimals.
std::string F(double value);
std::string F2(float value);

/// A record a line, sent to the server from time to time.
class MpLog {
public:
    /// The war map writes too much.
    static bool LogOff();
    /// Only plain characters, and no comma.
    static std::string Clean(std::string_view text);

    /// Adds a record, such as "CORR,1200,17,0.051".
    void L(std::string_view record);
    void Event(const RoomEvent& event, int serverMs, double srvNow);

    /// At most once a second, and only to a room, unless `force` is set.
    void FlushLog(bool force, bool joined);

private:
    std::string lb_;
    double lastLogMs_ = 0.0;
};

/// What a frame of the room costs.
class MpStatistics {
public:
    float fpsLast = 0.0f;  ///< frames a second, as last measured

    // Summed over `perfFrames`, in milliseconds.
    double perfScriptMs = 0.0;  ///< the client's own work
    double perfRenderMs = 0.0;  ///< of that, drawing
    double perfFrameMs = 0.0;
    int perfFrames = 0;

    void BeginFrame();
    /// Call it around the drawing.
    void BeginDrawing();
    void EndDrawing();

    /// The sums are those of the frames from here on.
    void StartSumsAgain();

    /// Once a second, what that second was like.
    struct Second {
        float fps = 0.0f;
        float slowFrameMs = 0.0f;  ///< 95 frames in 100 took less
    };
    std::optional<Second> EndFrame(float frameSeconds);

private:
    double frameStart_ = 0.0;
    double drawingStart_ = 0.0;
    float fpsAcc_ = 0.0f;
    std::vector<float> frameMs_;
};

/// The element below which a share of the sorted values lies; 0 without any.
float Percentile(std::vector<float> values, float share);

/// How regularly the snapshots come.
struct MpSnapshotGaps {
    int snaps = 0;     ///< received
    int lastTick = 0;  ///< the server's
    int tickGaps = 0;  ///< times that ticks were skipped
    /// Milliseconds between two snapshots. Only the latest are kept, unless a trial sums them up.
    std::vector<float> snapGaps;
    float snapGapMax = 0.0f;

    void Take(int tick, double localMs, bool keepAll);

private:
    double lastSnapLocal_ = 0.0;
};

}  // namespace Orvessa::Keepwright
