// The base of every widget that is seen.
#pragma once

#include "engine/render/material.hpp"
#include "engine/ui/painter.hpp"
#include "engine/ui/widget.hpp"

namespace Orvessa {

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
