// The base of every widget that is seen.
#pragma once

#include <optional>
#include <span>

#include "engine/render/assets/material.hpp"
#include "engine/render/record/screen_batch.hpp"
#include "engine/ui/widget.hpp"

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

/// One to a node. It is painted anew in every frame, parents before children and earlier siblings
/// before later ones, so its fields can simply be set.
class Graphic : public Widget {
public:
    /// Gives its quads in the node's own space, with `color` already in the vertices. It must not
    /// change the scene, and may be called several times a frame.
    virtual void Paint(Painter& painter) = 0;

    /// The length that layouts and fitters should give it. The height is asked for after the
    /// width has been set.
    virtual float PreferredSize(Axis /*axis*/) { return 0.0f; }

    Color color = kWhite;
    /// Whether pointers hit its rectangle, however clear its colour.
    bool catchesPointer = true;
    Ref<Material> material;  ///< none: the default for its kind
    /// Multiplies all that it paints. A `Selectable` shows its state through it.
    Color tint = kWhite;

protected:
    void OnCreated() override;
    void OnEnabled() override { PreferredSizeChanged(); }
    void OnDisabled() override { PreferredSizeChanged(); }

    /// Call it whenever `PreferredSize` may answer differently. Cheap outside a layout.
    void PreferredSizeChanged();
};

}  // namespace Orvessa
