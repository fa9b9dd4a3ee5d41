// The textures that hold every glyph drawn so far, of all fonts.
#pragma once

#include <span>
#include <unordered_map>

#include "engine/render/assets/texture.hpp"
#include "engine/text/font_face.hpp"

namespace Orvessa {

/// A glyph's picture. It has no page when there is nothing to draw.
struct AtlasGlyph {
    Ref<Texture> page;
    int channel = 0;  ///< red, green, blue and alpha each hold other glyphs
    PixelRect area;   ///< on the page
    Vec2 corner{};    ///< from the pen to the bottom left of `area`, in the page's pixels
};

/// Glyphs are packed on shelves as they are first asked for. A full page is left to the texts that
/// still show it; what is asked for after that is made again on a new one.
class GlyphAtlas {
public:
    static constexpr int kPageSide = 1024;
    static constexpr float kFieldPixelsPerEm = 48;
    static constexpr int kFieldSpread = 9;
    /// Hinted glyphs are this much wider than they are shown, so they can stand between pixels.
    static constexpr int kOversampling = 2;
    static constexpr float kHintedSizeStep = 0.25f;

    static GlyphAtlas& Shared();

    /// The distance field that serves every size. The result lasts until the next call.
    const AtlasGlyph& Field(const FontFace& face, GlyphId glyph);
    /// The coverage for one size in screen pixels. The result lasts until the next call.
    const AtlasGlyph& Hinted(const FontFace& face, GlyphId glyph, float pixelsPerEm);

private:
    struct Shelf {
        int channel = 0;
        int y = 0;
        int height = 0;
        int used = 0;
    };

    const AtlasGlyph& Find(const FontFace& face, GlyphId glyph, int sizeSteps);
    AtlasGlyph Store(const GlyphImage& image);
    Shelf& ShelfFor(int width, int height);
    void StartPage();

    Ref<Texture> page_;
    std::vector<Shelf> shelves_;
    std::unordered_map<std::uint64_t, AtlasGlyph> glyphs_;
};

/// Turns a glyph's outline into a picture of distances, which stays sharp when it is scaled. Each
/// pixel holds its distance from the outline: 0 is `spread` pixels outside or more, 127.5 is on it,
/// 255 is `spread` pixels inside. The image reaches `spread` pixels beyond the ink.
GlyphImage MakeDistanceField(std::span<const OutlineSegment> outline, int spread);

}  // namespace Orvessa
