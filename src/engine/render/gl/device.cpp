#include "engine/render/gl/device.hpp"

#include <array>
#include <cstddef>
#include <map>
#include <utility>

#include <epoxy/gl.h>

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/render/gl/pass_drawer.hpp"
#include "engine/render/render_counters.hpp"

namespace Orvessa::Gl {
namespace {

// Plain values, since textures that are destroyed at exit still read them.
bool isOpen = false;
int generation = 0;
Facts facts;

Facts AskFacts() {
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    Facts asked;
    for (const std::string_view mark : {"llvmpipe", "softpipe", "Software"}) {
        asked.software = asked.software || Strings::Contains(renderer, mark);
    }
    asked.floatTargets = epoxy_has_gl_extension("GL_EXT_color_buffer_float");
    glGetIntegerv(GL_MAX_SAMPLES, &asked.maxSamples);
    // In software, anisotropic filtering costs more than the rest of a frame.
    if (!asked.software && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic")) {
        glGetIntegerv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &asked.maxAnisotropy);
    }
    return asked;
}

/// A thread's objects end before any static one, the driver's own among them. So textures that
/// statics hold find the device closed, and do not call a driver that is half gone.
struct CloseAtExit {
    ~CloseAtExit() { CloseDevice(); }
};

/// A shadow map on the device. Each camera with shadows draws one anew, just before its picture.
class ShadowMap {
public:
    explicit ShadowMap(int side) : side_(side) {}

    /// Directs drawing into it, and makes it the one that shaders read.
    void BindAsTarget();

private:
    void Allocate();

    Object depth_;
    Object framebuffer_;
    int side_;
};

void ShadowMap::BindAsTarget() {
    glActiveTexture(GL_TEXTURE0 + kShadowMapUnit);
    if (!framebuffer_) {
        Allocate();
    }
    glBindTexture(GL_TEXTURE_2D, depth_.Name());
    glActiveTexture(GL_TEXTURE0);  // so that nothing else is bound in its place
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Name());
}

void ShadowMap::Allocate() {
    glBindTexture(GL_TEXTURE_2D, depth_.Create(Kind::Texture));
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, side_, side_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Create(Kind::Framebuffer));
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_.Name(), 0);
}

/// How long the graphics device itself works on a frame, where the driver tells it.
class FrameTimer {
public:
    std::optional<double> NextFrame();

private:
    /// The device may lag some frames behind. A frame that finds no free query goes unmeasured.
    static constexpr int kFramesUnderWay = 4;

    struct Query {
        unsigned name = 0;
        bool isPending = false;
    };

    void FollowDevice();

    std::array<Query, kFramesUnderWay> queries_;
    int next_ = 0;
    bool isRunning_ = false;
    int deviceGeneration_ = -1;
};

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

std::optional<double> FrameTimer::NextFrame() {
    if (!epoxy_has_gl_extension("GL_EXT_disjoint_timer_query")) {
        return std::nullopt;
    }
    FollowDevice();
    if (std::exchange(isRunning_, false)) {
        glEndQueryEXT(GL_TIME_ELAPSED_EXT);
    }

    Query& oldest = queries_[next_];
    std::optional<double> time;
    if (oldest.isPending) {
        if (!IsFinished(oldest.name)) {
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
    if (std::exchange(deviceGeneration_, DeviceGeneration()) == DeviceGeneration()) {
        return;
    }
    queries_ = {};
    for (Query& query : queries_) {
        glGenQueriesEXT(1, &query.name);
    }
    isRunning_ = false;
}

/// Once all threads of a software driver have counted a fence as passed, it frees the fence, though
/// the last of them has yet to unlock it. That thread then writes into memory that may be somebody
/// else's by now. So the last fences are held until nobody can be at them any more.
class HeldFences {
public:
    void HoldNewest();

private:
    std::array<GLsync, 256> fences_{};  ///< those of some frames
    std::size_t next_ = 0;
    int deviceGeneration_ = -1;
};

void HeldFences::HoldNewest() {
    if (std::exchange(deviceGeneration_, DeviceGeneration()) != DeviceGeneration()) {
        fences_ = {};
    }
    GLsync& oldest = fences_.at(next_);
    glDeleteSync(oldest);  // also when there is none
    oldest = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    next_ = (next_ + 1) % fences_.size();
}

void DrawIntoBound(const RenderPass& pass, const PixelRect& targetArea) {
    static StreamBuffers streams;
    const double started = Clock::MachineSeconds();
    PassDrawer(pass, streams, targetArea).Draw();
    EndPass();
    GetRenderCounters().thisFrame.deviceMilliseconds += (Clock::MachineSeconds() - started) * 1000;
}

}  // namespace

void OpenDevice() {
    // Aligned, or now and then mold 1.10 links a program that the system cannot load: the block of
    // such objects then ends up in the page before the one that is to become read-only.
    alignas(std::max_align_t) thread_local const CloseAtExit closeAtExit;
    isOpen = true;
    ++generation;
    facts = AskFacts();
    glDisable(GL_DITHER);
    // Some windows turn the finished colours into sRGB, unless told not to: black would be grey.
    if (epoxy_has_gl_extension("GL_EXT_sRGB_write_control")) {
        glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    }
}

void CloseDevice() {
    if (std::exchange(isOpen, false)) {
        glFinish();
    }
    ++generation;
    facts = {};
}

bool IsDeviceOpen() {
    return isOpen;
}

int DeviceGeneration() {
    return generation;
}

const Facts& DeviceFacts() {
    return facts;
}

void Clear(const std::optional<Color>& color, bool depth) {
    GLbitfield buffers = 0;
    if (color) {
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glClearColor(color->r, color->g, color->b, color->a);
        buffers |= GL_COLOR_BUFFER_BIT;
    }
    if (depth) {
        glDepthMask(GL_TRUE);
        buffers |= GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    }
    if (buffers != 0) {
        glClear(buffers);
    }
}

void Draw(const RenderPass& pass, RenderTexture& target) {
    target.BindAsTarget();
    DrawIntoBound(pass, {.width = target.Width(), .height = target.Height()});
}

void DrawShadowMap(const RenderPass& casters) {
    static std::map<int, ShadowMap> maps;
    const int side = casters.viewport.width;
    maps.try_emplace(side, side).first->second.BindAsTarget();
    DrawIntoBound(casters, casters.viewport);
}

void Flush() {
    static HeldFences fences;
    if (facts.software) {
        fences.HoldNewest();
    }
    glFlush();
}

void EndPass() {
    if (facts.software) {
        Flush();
    }
}

std::optional<double> TimeFrame() {
    static FrameTimer timer;
    return timer.NextFrame();
}

void CopyToWindow(RenderTexture& picture) {
    const int width = picture.Width();
    const int height = picture.Height();
    picture.BindForReading();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    EndPass();
}

void CopyPicture(RenderTexture& picture, RenderTexture& copy) {
    const int width = picture.Width() - (picture.Width() == copy.Width() + 1 ? 1 : 0);
    const int height = picture.Height() - (picture.Height() == copy.Height() + 1 ? 1 : 0);
    picture.Resolve();
    copy.BindAsTarget();
    picture.BindForReading();
    glBlitFramebuffer(0, 0, width, height, 0, 0, copy.Width(), copy.Height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    EndPass();
}

}  // namespace Orvessa::Gl
