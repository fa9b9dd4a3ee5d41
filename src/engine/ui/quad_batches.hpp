// Gathers widgets' quads into as few draws as their overlaps allow.
#pragma once

#include <span>
#include <vector>

#include "engine/render/screen_batch.hpp"

namespace Orvessa {

/// A run of quads joins an earlier batch of the same brush when nothing added since lies under
/// it. So a grid of cells with captions takes two draws, not two for each cell.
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

}  // namespace Orvessa
