#pragma once

#include "engine/render/assets/bitmap.hpp"
#include "engine/render/gl/object.hpp"

namespace Orvessa {

class RenderTexture;

/// A picture on its way from the device to main memory, while the game goes on.
class PixelRequest {
public:
    /// Asks for what `source` holds now. Without a device nothing will come.
    explicit PixelRequest(RenderTexture& source);
    ~PixelRequest();
    PixelRequest(const PixelRequest&) = delete;
    PixelRequest& operator=(const PixelRequest&) = delete;

    /// `Take` would not wait.
    bool HasArrived() const;
    /// Waits for the picture and gives it. Empty when the device has failed.
    Bitmap Take();

private:
    int width_;
    int height_;
    Gl::Object buffer_;
    void* fence_ = nullptr;  ///< passed once the device has filled the buffer
};

}  // namespace Orvessa
