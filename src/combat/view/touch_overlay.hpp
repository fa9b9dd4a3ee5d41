// Aids for developers: dots on the pointers, the controls' state as text, and simulated notches.
#pragma once

#include <span>

#include "combat/view/widgets.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright::Combat {

struct FingerMark {
    Vec2 at{0};  ///< on the screen
    Color color{1, 1, 1, 0.45f};
    std::string label{};
};

class TouchOverlay {
public:
    /// The text and the notches belong to the touch layout, and each to its launch option.
    void Build(Handle<Canvas> canvas, Handle<LayoutRect> safe, bool isTouch);

    void DrawFingers(std::span<const FingerMark> marks);
    void ShowText(const std::string& text) { dbgTx_->SetText(text); }
    /// Darkens what lies outside that share of the screen.
    void PlaceBands(const Rect& safe);

private:
    struct Finger {
        Handle<Image> dot;
        Handle<Label> label;
    };

    Finger AddFinger() const;

    Handle<LayoutRect> safe_;
    Handle<Label> dbgTx_;
    std::vector<Finger> fingers_;
    std::vector<Handle<LayoutRect>> unsafeBands_;
};

}  // namespace Orvessa::Keepwright::Combat
