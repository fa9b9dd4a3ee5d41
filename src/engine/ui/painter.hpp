// What a graphic paints with.
#pragma once

#include <optional>
#include <span>

#include "engine/render/screen_batch.hpp"

namespace Orvessa {

class QuadBatches;

/// Takes one graphic's quads in its own space, and places, tints and clips them.
class Painter {
public:
    struct Setting {
        Mat4 matrix{1.0f};
        Color tint = kWhite;
        std::optional<Rect> clip{};
        /// Replaces red, green and blue and multiplies alpha: for outlines and shadows.
        std::optional<Color> silhouette{};
    };

    Painter(QuadBatches& batches, const Setting& setting) : batches_(batches), setting_(setting) {}

    /// Four vertices for each quad, in order around it. The brush's own clip is ignored.
    void AddQuads(const ScreenBrush& brush, std::span<const Vertex> vertices);
    void AddRect(const ScreenBrush& brush, const Rect& rect, Color color,
                 const Rect& uv = {0, 0, 1, 1});

private:
    Color32 Shade(Color32 color) const;

    QuadBatches& batches_;
    Setting setting_;
};

/// The four vertices of an upright quad.
std::array<Vertex, 4> QuadOf(const Rect& rect, const Rect& uv, Color32 color);

}  // namespace Orvessa
