// One texture that holds copies of the small pictures on show, so that their widgets share draws.
#pragma once

#include <span>
#include <unordered_map>

#include "engine/render/screen_batch.hpp"
#include "engine/render/texture_page.hpp"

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
    static constexpr int kSide = 1024;

    /// In texture coordinates; nothing for a picture that stays by itself.
    std::optional<Rect> PlaceOf(const Texture& picture);

    TexturePage page_{"PicturePage", kSide};
    std::unordered_map<InstanceId, std::optional<Rect>> places_;
    float renewedAt_ = 0;
};

}  // namespace Orvessa
