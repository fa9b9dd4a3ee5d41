// What a label on a canvas and a text in the world have in common: the text and its settings.
#pragma once

#include <string>

#include "core/signal.hpp"
#include "engine/math/rect.hpp"
#include "engine/scene/component.hpp"
#include "engine/text/font.hpp"
#include "engine/text/text_mesh.hpp"

namespace Orvessa {

/// Mixed into a component. The layout is made when it is next needed and kept until something
/// changes, so every measure is right at once after a setter, and setting a same value is free.
class TextElement {
public:
    /// Raised at once when the text of any element changes; the translator listens.
    static Signal<Handle<Component>>& AnyTextChanged();

    const std::string& Text() const { return text_; }
    /// Wrap what other people wrote in `Literal`.
    void SetText(std::string_view text);

    /// The default font until another is set.
    const Ref<Font>& GetFont() const;
    void SetFont(Ref<Font> font);

    /// Every setting that follows, to read them or to set them together.
    const TextFormat& GetFormat() const { return format_; }
    void SetFormat(const TextFormat& format);

    void SetFontSize(float size) { Change(&TextFormat::size, size); }
    void SetAlign(TextAlign align) { Change(&TextFormat::align, align); }
    void SetHorizontalAlign(HorizontalAlign align);
    void SetBold(bool bold) { Change(&TextFormat::bold, bold); }
    void SetItalic(bool italic) { Change(&TextFormat::italic, italic); }
    void SetRichText(bool rich) { Change(&TextFormat::richText, rich); }
    void SetWrap(bool wrap) { Change(&TextFormat::wrap, wrap); }
    void SetOverflow(TextOverflow overflow) { Change(&TextFormat::overflow, overflow); }
    void SetAutoSize(bool on) { Change(&TextFormat::autoSize, on); }
    /// Also switches auto-sizing on.
    void SetAutoSize(float minSize, float maxSize);
    void SetCharacterSpacing(float spacing) { Change(&TextFormat::characterSpacing, spacing); }
    void SetLineSpacing(float spacing) { Change(&TextFormat::lineSpacing, spacing); }
    void SetMargins(TextMargins margins) { Change(&TextFormat::margins, margins); }

    void SetOutline(float width, Color color = kBlack);
    const std::optional<TextGradient>& Gradient() const { return paint_.gradient; }
    void SetGradient(std::optional<TextGradient> gradient);

    /// The size that is drawn: under auto-sizing, the one that was chosen.
    float FontSize() const { return format_.autoSize ? Layout().fontSize : format_.size; }
    /// The box that would show the whole text when it may be at most `width` wide.
    Vec2 PreferredSize(float width = kUnboundedWidth) const;
    /// The box that would show another text in these settings.
    Vec2 PreferredSizeOf(std::string_view text, float width = kUnboundedWidth) const;
    /// The box around the drawn glyphs, in the node's own space. Empty for no glyphs.
    Rect TextBounds() const;
    /// Whether the whole text is larger than its box, be it cut or not.
    bool Overflows() const { return Layout().overflows; }
    const TextLayout& Layout() const;

protected:
    /// `unitsPerPoint` is the length in the node's space of one unit of font size.
    TextElement(std::string text, const TextFormat& format, float unitsPerPoint = 1)
        : text_(std::move(text)), format_(format), unitsPerPoint_(unitsPerPoint) {}
    ~TextElement() = default;

    /// For `OnCreated`: the text that the element was made with counts as a change.
    void AnnounceFirstText();
    /// In the node's own space. See `TextPlacement` for `pixelsPerUnit`.
    const TextMesh& Quads(Color color, float pixelsPerUnit);

private:
    virtual Component& AsComponent() = 0;
    /// Where the text is set, in the node's own space.
    virtual Rect TextBox() const = 0;
    virtual void OnMeasuresChanged() {}

    template <class T>
    void Change(T TextFormat::* setting, T value) {
        TextFormat format = format_;
        format.*setting = value;
        SetFormat(format);
    }
    void ForgetLayout();

    std::string text_;
    TextFormat format_;
    TextPaint paint_;
    float unitsPerPoint_;
    mutable Ref<Font> font_;

    mutable std::optional<TextLayout> layout_;
    mutable Vec2 layoutBox_{};
    mutable std::uint64_t layoutFontRevision_ = 0;
    mutable std::optional<TextMesh> mesh_;
    TextPlacement placement_;
};

}  // namespace Orvessa
