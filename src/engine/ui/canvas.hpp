// The root of a tree of widgets.
#pragma once

#include "engine/ui/widget.hpp"

namespace Orvessa {

enum class CanvasSpace {
    Overlay,  ///< over all cameras; its rectangle is the screen and world units are pixels
    World,    ///< where its node stands, sorted among the renderers; it takes no pointers
};

/// Widgets are seen only below a canvas, and disabling one hides them. A canvas inside another
/// is an ordinary part of it unless it overrides the sorting.
class Canvas : public Widget {
public:
    explicit Canvas(int order = 0, CanvasSpace space = CanvasSpace::Overlay)
        : sortingOrder(order), space_(space) {}

    /// Fits the overlay canvases to the screen and lays out what has changed. The frame does it
    /// before drawing; call it to read final sizes sooner.
    static void UpdateAll();

    bool IsRoot() const { return Root().Get() == this; }
    /// The outermost canvas at or above this one.
    Handle<Canvas> Root() const;
    /// The space in which its root lies.
    CanvasSpace Space() const { return Root()->space_; }
    /// Screen pixels for each unit, from the root's `CanvasScaler`; 1 without one.
    float ScaleFactor() const;

    /// Gives a root overlay canvas the screen's rectangle, at its scale.
    void FitToScreen();

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Canvas>(*this); }

    int sortingOrder;  ///< higher covers lower; among equals, the later made
    bool overrideSorting = false;
    bool catchesPointer = true;  ///< false lets pointers through all of it

private:
    void OnCreated() override;
    void OnEnabled() override { FitToScreen(); }
    void OnParentChanged() override { FitToScreen(); }

    CanvasSpace space_;
    bool fitsScreen_ = false;
};

/// Scales an overlay canvas with the screen, from the node of its root. Changes to its fields show
/// from the next layout on.
class CanvasScaler : public Widget {
public:
    explicit CanvasScaler(Vec2 reference, float widthOrHeight = 0.0f)
        : referenceResolution(reference), match(widthOrHeight) {}

    /// Screen pixels for each unit of the canvas.
    float ScaleFor(Vec2 screenSize) const;

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<CanvasScaler>(*this);
    }

    Vec2 referenceResolution;
    float match;  ///< 0 keeps the reference width in view, 1 the height; between, a blend

private:
    void OnEnabled() override;
};

}  // namespace Orvessa
