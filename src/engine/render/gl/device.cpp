#include "engine/render/gl/device.hpp"

#include <cstddef>
#include <map>

#include <epoxy/gl.h>

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "engine/render/gl/pass_drawer.hpp"
#include "engine/render/gl/shadow_map.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/render_texture.hpp"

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

void DrawIntoBound(const RenderPass& pass, const PixelRect& targetArea) {
    static StreamBuffers streams;
    const double started = Clock::MachineSeconds();
    PassDrawer(pass, streams, targetArea).Draw();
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
    glFlush();
}

void CopyToWindow(RenderTexture& picture) {
    const int width = picture.Width();
    const int height = picture.Height();
    picture.BindForReading();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void CopyPicture(RenderTexture& picture, RenderTexture& copy) {
    const int width = picture.Width() - (picture.Width() == copy.Width() + 1 ? 1 : 0);
    const int height = picture.Height() - (picture.Height() == copy.Height() + 1 ? 1 : 0);
    picture.Resolve();
    copy.BindAsTarget();
    picture.BindForReading();
    glBlitFramebuffer(0, 0, width, height, 0, 0, copy.Width(), copy.Height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

}  // namespace Orvessa::Gl
