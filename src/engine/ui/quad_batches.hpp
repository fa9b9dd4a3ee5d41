// What lets many widgets share a draw: batches of their quads, and a page of their pictures.
#pragma once

#include <span>
#include <unordered_map>
#include <vector>

#include "engine/render/record/screen_batch.hpp"
#include "engine/render/record/texture_page.hpp"

namespace Orvessa {

/// Gathers quads into as few draws as their overlaps allow: a run joins an earlier batch of the
/// same brush when nothing added since lies under it. So a grid of cells with captions takes two
/// draws, not two for each cell.
class QuadBatches {
public:
    struct Batch {
        ScreenBrush brush;
        std::vector<Vertex> vertices;
        std::vector<Rect> runs;  ///< the box around each run
        Rect extent;             ///< the box around all of them
    };

    /// Four vertices for each quad. A run that lies outside the brush's clip is dropped.
    void Add(const ScreenBrush& brush, std::span<const Vertex> vertices);
    /// In drawing order.
    std::span<const Batch> Batches() const { return std::span(batches_).first(used_); }
    /// Keeps the memory.
    void Clear();

private:
    Batch& BatchFor(const ScreenBrush& brush, const Rect& extent);

    std::vector<Batch> batches_;
    std::size_t used_ = 0;
};

/// One texture that holds copies of the small pictures on show. It fills as they are first painted.
/// Once full it starts afresh, but not often: until then, what it has no room for is drawn from its
/// own texture.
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
