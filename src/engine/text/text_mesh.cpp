/*
 * Turns a laid-out text into textured quads and keeps the materials that draw them. For each glyph
 * `MeshBuilder` prepares a `Stamp` from the glyph atlas, either a picture hinted for its pixel
 * size or a distance field that scales freely, and `AddQuad` turns it into four vertices. Outlines
 * are added in a pass of their own before the letters, so that no outline covers a neighbouring
 * letter. The layout must still hold its shaped text, as the glyphs find their colours in its
 * styles.
 */
#include "engine/text/text_mesh.hpp"

#include <algorithm>

#include "engine/text/glyph_atlas.hpp"

namespace Orvessa {
namespace {

constexpr float kLargestHintedSize = 26;  // pixels for an em
// The usual width of 0.2 thus grows a glyph by 0.2 * 0.25 = 0.05 em on every side.
constexpr float kEmsPerOutlineWidth = 0.25f;
constexpr float kWidestOutline = 0.5f;
/// Field pixels that a quad keeps beyond its edge, for the edge to fade in.
constexpr float kFadeRoom = 4;
/// The ems above the baseline between which a gradient runs: a digit shows all of it.
constexpr float kGradientBottom = 0;
constexpr float kGradientTop = 0.72f;
constexpr float kEdgeOfHinted = -1;  // tells the shader that the glyph holds coverage

/// One glyph's picture, and how it is to be cut out and scaled.
struct Stamp {
    // Borrowed from the atlas: a stamp is made for one call of `AddQuad` and not kept.
    const AtlasGlyph& picture;
    Vec2 unitsPerTexel{};
    Vec2 inset{};    ///< texels trimmed off each side of the picture
    float edge = 0;  ///< the field's value at the rim of what is drawn
};

// Refers to the layout and the paint, which must outlive it, and gives its mesh away in `Build`.
class MeshBuilder {
public:
    MeshBuilder(const TextLayout& layout, const TextPaint& paint, TextPlacement placement)
        : layout_(layout), paint_(paint), placement_(placement) {}

    TextMesh Build() && {
        if (paint_.outline.width > 0) {
            Color color = paint_.outline.color;
            for (const PlacedGlyph& glyph : layout_.glyphs) {
                // A letter that is faded, by its tag or by the paint, fades its outline as well.
                color.a = paint_.outline.color.a * ColorOf(glyph).a;
                AddQuad(glyph, FieldStamp(glyph, paint_.outline.width), color, std::nullopt);
            }
        }
        for (const PlacedGlyph& glyph : layout_.glyphs) {
            AddQuad(glyph, IsHinted(glyph) ? HintedStamp(glyph) : FieldStamp(glyph, 0),
                    ColorOf(glyph), paint_.gradient);
        }
        return std::move(mesh_);
    }

private:
    Color ColorOf(const PlacedGlyph& glyph) const {
        const std::optional<Color>& tagged = layout_.shaped->styles[glyph.style].color;
        // A tag replaces the colour but not the fading: a tag's alpha of 0.5 under a paint's alpha
        // of 0.5 gives 0.25.
        return tagged ? Color{tagged->r, tagged->g, tagged->b, tagged->a * paint_.color.a}
                      : paint_.color;
    }

    /// A hinted letter would not sit evenly inside its outline.
    bool IsHinted(const PlacedGlyph& glyph) const {
        // Without a pixel scale this is 0, which leads to the field. Size 13 at 2 pixels per unit
        // is 26 and still hinted; size 14 is not.
        const float pixels = glyph.size * placement_.pixelsPerUnit;
        return pixels > 0 && pixels <= kLargestHintedSize && paint_.outline.width <= 0;
    }

    // Divides by the pixel scale, so it may be called only after `IsHinted` has agreed. The
    // picture is finer across than down, and the negative inset widens the quad by one texel on
    // the left and right.
    Stamp HintedStamp(const PlacedGlyph& glyph) const {
        const float pixels = glyph.size * placement_.pixelsPerUnit;
        return {
            .picture = GlyphAtlas::Shared().Hinted(*glyph.face, glyph.id, pixels),
            .unitsPerTexel = Vec2(1.0f / GlyphAtlas::kOversampling, 1) / placement_.pixelsPerUnit,
            .inset = {-1, 0},
            .edge = kEdgeOfHinted};
    }

    static Stamp FieldStamp(const PlacedGlyph& glyph, float outlineWidth) {
        constexpr float kSpread = GlyphAtlas::kFieldSpread;
        // In pixels of the field. Each one lowers the edge below 0.5, the glyph's own rim, and
        // leaves less of the picture to trim, since the outline needs that border.
        const float growth = std::min(outlineWidth, kWidestOutline) * kEmsPerOutlineWidth *
                             GlyphAtlas::kFieldPixelsPerEm;
        return {.picture = GlyphAtlas::Shared().Field(*glyph.face, glyph.id),
                .unitsPerTexel = Vec2(glyph.size / GlyphAtlas::kFieldPixelsPerEm),
                .inset = Vec2(std::max(kSpread - growth - kFadeRoom, 0.0f)),
                .edge = 0.5f - growth / (2 * kSpread)};
    }

    void AddQuad(const PlacedGlyph& glyph, const Stamp& stamp, Color color,
                 const std::optional<TextGradient>& gradient) {
        const AtlasGlyph& picture = stamp.picture;
        // A glyph without a picture adds no quad.
        if (!picture.page) {
            return;
        }
        std::vector<Vertex>& vertices = VerticesOn(picture.page);
        const Vec2 low = stamp.inset;
        const Vec2 high = Vec2(picture.area.width, picture.area.height) - stamp.inset;
        const Color32 plain = Color32::From(color);
        // The corners run around the quad. Position and texture coordinate come from the same
        // texel, so trimming never stretches the picture.
        for (const Vec2 texel : {low, Vec2(low.x, high.y), high, Vec2(high.x, low.y)}) {
            // The rise is added before the slant, so a raised mark leans along with its letter.
            Vec2 offset = (picture.corner + texel) * stamp.unitsPerTexel + Vec2(0, glyph.rise);
            offset.x += offset.y * layout_.slant;
            vertices.push_back(
                {.position = Vec3(placement_.origin + (glyph.pen + offset) * placement_.scale, 0),
                 .uv = (Vec2(picture.area.x, picture.area.y) + texel) /
                       static_cast<float>(GlyphAtlas::kPageSide),
                 .color = gradient ? Color32::From(color * Shade(*gradient, offset.y / glyph.size))
                                   : plain,
                 .extra = {picture.channel, stamp.edge, offset.y * placement_.pixelsPerUnit,
                           placement_.pixelsPerUnit > 0 ? 1 : 0}});
        }
    }

    static Color Shade(const TextGradient& gradient, float emsAboveBaseline) {
        // Half the way, at 0.36 em above the baseline, gives an even mix of both colours.
        return Lerp(gradient.bottom, gradient.top,
                    (emsAboveBaseline - kGradientBottom) / (kGradientTop - kGradientBottom));
    }

    std::vector<Vertex>& VerticesOn(const Ref<Texture>& page) {
        // Looks only at the last entry, to keep the drawing order: glyphs on pages A, B, A make
        // three entries. The returned reference holds only until the next call, which may move the
        // entries.
        if (mesh_.empty() || mesh_.back().page != page) {
            mesh_.push_back({.page = page, .vertices = {}});
            mesh_.back().vertices.reserve(layout_.glyphs.size() * 4);
        }
        return mesh_.back().vertices;
    }

    const TextLayout& layout_;
    const TextPaint& paint_;
    TextPlacement placement_;
    TextMesh mesh_;
};

Ref<Material> MakeMaterial(Comparison depthTest) {
    // Made once for each kind of text and then shared, so a change to it would show in every text
    // that uses it.
    auto material = std::make_shared<Material>(Shader::BuiltIn("Engine/Text"), "Text");
    material->SetDepth(depthTest, false);
    return material;
}

}  // namespace

TextMesh BuildTextMesh(const TextLayout& layout, const TextPaint& paint, TextPlacement placement) {
    return MeshBuilder(layout, paint, placement).Build();
}

const Ref<Material>& ScreenTextMaterial() {
    // Passes the depth test everywhere, so nothing drawn earlier in the scene hides this text by
    // its depth.
    static const Ref<Material> material = MakeMaterial(Comparison::Always);
    return material;
}

const Ref<Material>& WorldTextMaterial() {
    static const Ref<Material> material = MakeMaterial(Comparison::LessEqual);
    return material;
}

}  // namespace Orvessa
