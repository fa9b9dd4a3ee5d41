/*
 * Measures frames with a ring of timer queries, so that reading a result never has to wait for the
 * device. Each call ends the running query, reads the oldest one and starts it again for the next
 * frame.
 */
#include "engine/render/gl/frame_timer.hpp"

#include <utility>

#include <epoxy/gl.h>

#include "engine/render/gl/device.hpp"

namespace Orvessa::Gl {
namespace {

bool IsFinished(unsigned query) {
    unsigned finished = 0;
    glGetQueryObjectuivEXT(query, GL_QUERY_RESULT_AVAILABLE_EXT, &finished);
    return finished != 0;
}

double Milliseconds(unsigned query) {
    constexpr double kNanosecondsPerMillisecond = 1e6;
    GLuint64 nanoseconds = 0;
    glGetQueryObjectui64vEXT(query, GL_QUERY_RESULT_EXT, &nanoseconds);
    return static_cast<double>(nanoseconds) / kNanosecondsPerMillisecond;
}

}  // namespace

std::optional<double> FrameTimer::NextFrame() {
    if (!epoxy_has_gl_extension("GL_EXT_disjoint_timer_query")) {
        return std::nullopt;
    }
    FollowDevice();
    // Must come before the next begin, as OpenGL allows one running query of this kind.
    if (std::exchange(isRunning_, false)) {
        glEndQueryEXT(GL_TIME_ELAPSED_EXT);
    }

    Query& oldest = queries_[next_];
    std::optional<double> time;
    if (oldest.isPending) {
        if (!IsFinished(oldest.name)) {
            // next_ stays, so the next call asks the same query again.
            return std::nullopt;
        }
        time = Milliseconds(oldest.name);
    }
    glBeginQueryEXT(GL_TIME_ELAPSED_EXT, oldest.name);
    oldest.isPending = true;
    isRunning_ = true;
    next_ = (next_ + 1) % kFramesUnderWay;
    return time;
}

/// A device takes its queries along when it goes.
void FrameTimer::FollowDevice() {
    // Compares the generation seen last with the present one. The first call always differs, since
    // it starts from -1.
    if (std::exchange(deviceGeneration_, DeviceGeneration()) == DeviceGeneration()) {
        return;
    }
    queries_ = {};
    for (Query& query : queries_) {
        glGenQueriesEXT(1, &query.name);
    }
    // The query that ran belonged to the old device and must not be ended on this one.
    isRunning_ = false;
}

}  // namespace Orvessa::Gl
