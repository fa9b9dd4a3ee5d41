/*
 * Copies a render texture into a device buffer and sets a fence behind the copy. HasArrived polls
 * the fence, and Take waits for it before copying the pixels out. Without a device buffer_ stays
 * empty, which the other methods test before they touch the fence.
 */
#include "engine/render/pixel_request.hpp"

#include <cstring>

#include <epoxy/gl.h>

#include "engine/render/assets/render_texture.hpp"
#include "engine/render/gl/device.hpp"

namespace Orvessa {
namespace {

// A failed wait counts as passed too, so that the loop in Take ends on an error.
bool HasPassed(void* fence, GLuint64 nanoseconds) {
    const GLenum result =
        glClientWaitSync(static_cast<GLsync>(fence), GL_SYNC_FLUSH_COMMANDS_BIT, nanoseconds);
    return result != GL_TIMEOUT_EXPIRED;
}

}  // namespace

PixelRequest::PixelRequest(RenderTexture& source)
    : width_(source.Width()), height_(source.Height()) {
    if (!Gl::IsDeviceOpen()) {
        return;
    }
    source.BindForReading();
    glBindBuffer(GL_PIXEL_PACK_BUFFER, buffer_.Create(Gl::Kind::Buffer));
    glBufferData(GL_PIXEL_PACK_BUFFER, GLsizeiptr{width_} * height_ * sizeof(Color32), nullptr,
                 GL_STREAM_READ);
    // While a pack buffer is bound, the null pointer means offset 0 in it, so this need not wait
    // for the pixels.
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    fence_ = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    Gl::Flush();
}

PixelRequest::~PixelRequest() {
    if (buffer_) {
        glDeleteSync(static_cast<GLsync>(fence_));
    }
}

bool PixelRequest::HasArrived() const {
    return !buffer_ || HasPassed(fence_, 0);
}

Bitmap PixelRequest::Take() {
    if (!buffer_) {
        return {};
    }
    constexpr GLuint64 kSecond = 1'000'000'000;
    // Each turn waits for up to a second, and only a timeout leads to another.
    while (!HasPassed(fence_, kSecond)) {
    }
    glBindBuffer(GL_PIXEL_PACK_BUFFER, buffer_.Name());
    const GLsizeiptr size = GLsizeiptr{width_} * height_ * sizeof(Color32);
    Bitmap picture;
    if (const void* pixels = glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, size, GL_MAP_READ_BIT)) {
        picture = Bitmap(width_, height_);
        std::memcpy(picture.Pixels().data(), pixels, static_cast<std::size_t>(size));
        glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
    }
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    return picture;
}

}  // namespace Orvessa
