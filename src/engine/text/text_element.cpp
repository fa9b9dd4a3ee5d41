/*
 * Keeps a text with its font, format and paint, and works out its layout and mesh only when they
 * are asked for. Changes to text, font or format drop the layout, while outline and gradient drop
 * just the mesh. Changes of box, font revision, colour and placement are found by comparison at
 * the next request, so nobody has to report them.
 */
#include "engine/text/text_element.hpp"

namespace Orvessa {

Signal<Handle<Component>>& TextElement::AnyTextChanged() {
    static Signal<Handle<Component>> signal;
    return signal;
}

void TextElement::SetText(std::string_view text) {
    if (text != text_) {
        text_ = text;
        ForgetLayout();
        // Raised last, so that listeners find the new text in place and the old layout gone.
        AnyTextChanged().Raise(&AsComponent());
    }
}

const Ref<Font>& TextElement::GetFont() const {
    // Looked up at first use. While there is no default font the lookup is repeated at each call,
    // and callers must cope with none.
    if (!font_) {
        font_ = Font::Default();
    }
    return font_;
}

void TextElement::SetFont(Ref<Font> font) {
    if (font != font_) {
        font_ = std::move(font);
        ForgetLayout();
    }
}

void TextElement::SetFormat(const TextFormat& format) {
    if (format != format_) {
        format_ = format;
        ForgetLayout();
    }
}

void TextElement::SetHorizontalAlign(HorizontalAlign align) {
    SetAlign(AlignAt(align, VerticalOf(format_.align)));
}

void TextElement::SetAutoSize(float minSize, float maxSize) {
    // Changed in a copy, so that SetFormat can compare it with the old format and drop the layout
    // at most once.
    TextFormat format = format_;
    format.autoSize = true;
    format.minSize = minSize;
    format.maxSize = maxSize;
    SetFormat(format);
}

void TextElement::SetOutline(float width, Color color) {
    if (const TextOutline outline{.width = width, .color = color}; outline != paint_.outline) {
        paint_.outline = outline;
        mesh_.reset();
    }
}

void TextElement::SetGradient(std::optional<TextGradient> gradient) {
    if (gradient != paint_.gradient) {
        paint_.gradient = gradient;
        mesh_.reset();
    }
}

Vec2 TextElement::PreferredSize(float width) const {
    return PreferredSizeOf(text_, width);
}

Vec2 TextElement::PreferredSizeOf(std::string_view text, float width) const {
    const Ref<Font>& font = GetFont();
    // Layout works in points: at 0.5 units per point, a width of 100 is measured as 200 points,
    // and a result of 200 comes back as 100.
    return font ? MeasureText(*font, text, format_, width / unitsPerPoint_) * unitsPerPoint_
                : Vec2(0);
}

Rect TextElement::TextBounds() const {
    const InkBox& ink = Layout().ink;
    const Vec2 origin = TextBox().Min();
    return Rect::Between(origin + ink.min * unitsPerPoint_, origin + ink.max * unitsPerPoint_);
}

const TextLayout& TextElement::Layout() const {
    const Ref<Font>& font = GetFont();
    const std::uint64_t revision = font ? font->Revision() : 0;
    const Vec2 box = TextBox().Size() / unitsPerPoint_;
    if (!layout_ || box != layoutBox_ || revision != layoutFontRevision_) {
        layout_ = font ? LayOutText(*font, text_, format_, box) : TextLayout{};
        layoutBox_ = box;
        layoutFontRevision_ = revision;
        // The mesh was built from the layout just replaced.
        mesh_.reset();
    }
    return *layout_;
}

void TextElement::AnnounceFirstText() {
    if (!text_.empty()) {
        AnyTextChanged().Raise(&AsComponent());
    }
}

const TextMesh& TextElement::Quads(Color color, float pixelsPerUnit) {
    // Has to come before the test of `mesh_`, since a fresh layout discards the mesh.
    const TextLayout& layout = Layout();
    const TextPlacement placement{
        .origin = TextBox().Min(), .scale = unitsPerPoint_, .pixelsPerUnit = pixelsPerUnit};
    if (!mesh_ || color != paint_.color || placement != placement_) {
        paint_.color = color;
        placement_ = placement;
        mesh_ = BuildTextMesh(layout, paint_, placement);
    }
    return *mesh_;
}

void TextElement::ForgetLayout() {
    layout_.reset();
    OnMeasuresChanged();
}

}  // namespace Orvessa
