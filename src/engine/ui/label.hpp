// A text on a canvas.
#pragma once

#include <vector>

#include "engine/text/text_element.hpp"
#include "engine/ui/graphic.hpp"

namespace Orvessa {

/// A rectangle painted behind a label's text, in the space of its layout.
struct TextMark {
    Rect area;
    Color color;
};

/// The text and its settings are those of `TextElement`; the colour is the graphic's `color`.
///
///     AddWidget<Label>(card, "Title", Placement::Edges(0, 20, 800, 80), "TÀI KHOẢN",
///                      TextFormat{.size = 40, .align = TextAlign::Center, .bold = true}, gold);
class Label : public Graphic, public TextElement {
public:
    explicit Label(std::string_view text = {}, const TextFormat& format = {},
                   Color textColor = kWhite)
        : TextElement(std::string(text), format) {
        color = textColor;
    }

    using TextElement::PreferredSize;
    /// The width on unbroken lines, or the height at its present width.
    float PreferredSize(Axis axis) override;

    void Paint(Painter& painter) override;
    std::unique_ptr<Component> Copy() const override { return std::make_unique<Label>(*this); }

    // For an input field.
    float scroll = 0;             ///< how far the text is pushed to the left
    std::vector<TextMark> marks;  ///< selection and caret

protected:
    void OnCreated() override;
    void OnParentChanged() override;

private:
    Component& AsComponent() override { return *this; }
    Rect TextBox() const override;
    void OnMeasuresChanged() override { PreferredSizeChanged(); }
    float SteadyPixelsPerUnit();

    std::optional<bool> onOverlay_;
    float lastScale_ = 0;
    int steadyFromFrame_ = 0;
};

}  // namespace Orvessa
