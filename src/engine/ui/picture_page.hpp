// One texture that holds copies of the small pictures on show, so that their widgets share draws.
#pragma once

#include <span>
#include <unordered_map>

#include "engine/render/screen_batch.hpp"

namespace Orvessa {

/// Fills as pictures are first painted. Once full it starts afresh, but not often: until then, what
/// it has no room for is drawn from its own texture.
class PicturePage {
public:
    static PicturePage& Shared();

    /// Between frames, when no painted vertex points into it.
    void Renew();

    /// Points the brush and the vertices at the page, unless that could change a pixel.
    void Redirect(ScreenBrush& brush, std::span<Vertex> vertices);

private:
    /// In texture coordinates; nothing for a picture that stays by itself.
    std::optional<Rect> PlaceOf(const Texture& picture);
    std::optional<Rect> Add(const Bitmap& picture);

    Ref<Texture> page_;
    std::unordered_map<InstanceId, std::optional<Rect>> places_;
    Int2 free_{0};  ///< the next place on the shelf that is being filled
    int shelfHeight_ = 0;
    bool isFull_ = false;
    float renewedAt_ = 0;
};

}  // namespace Orvessa
