/*
 * Opens one font in two libraries over the same bytes: HarfBuzz answers which characters exist,
 * shapes text and gives ink boxes, while FreeType supplies outlines and rendered coverage. Native
 * owns the bytes and both handles. HarfBuzz results arrive in font units and are multiplied by
 * emsPerUnit. Outline scales font units to pixels through Flattener, while Hinted has FreeType
 * size the face first. Shape refills one shared buffer, Ink fills a cache, and Outline and Hinted
 * overwrite the face's single glyph slot, so calls on one face must not overlap even though they
 * are const.
 */
#include "engine/text/font_face.hpp"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <algorithm>
#include <array>
#include <stdexcept>
#include <unordered_map>

#include <hb.h>

#include "core/numbers.hpp"
#include "engine/assets/resource_source.hpp"

namespace Orvessa {
namespace {

constexpr float kUnitsPerPixel = 64;  // FreeType's 26.6 fixed point
// One in 16.16 fixed point, the format of FreeType's matrix entries.
constexpr FT_Fixed kFixedOne = 0x10000;

// Carries the release function in the type, so an Owned handle needs no stored deleter. unique_ptr
// skips the call for a null handle.
template <auto Release>
struct Releaser {
    void operator()(auto* object) const { Release(object); }
};
template <class T, auto Release>
using Owned = std::unique_ptr<T, Releaser<Release>>;

/// Every face keeps the library alive, whatever order they die in.
std::shared_ptr<FT_LibraryRec_> SharedLibrary() {
    static const std::shared_ptr<FT_LibraryRec_> library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        return std::shared_ptr<FT_LibraryRec_>(opened, FT_Done_FreeType);
    }();
    return library;
}

/// Receives an outline from FreeType and cuts it into segments.
struct Flattener {
    static constexpr float kLineStep = 3;  // pixels
    static constexpr float kCurveStep = 2;

    // Pixels per font unit. Point applies it, so the step lengths above are true pixels.
    float scale = 1;
    Vec2 pen{};
    std::vector<OutlineSegment> segments;

    Vec2 Point(const FT_Vector* point) const { return Vec2(point->x, point->y) * scale; }

    /// Follows a Bézier curve of any order from the pen.
    template <std::size_t N>
    void Follow(const std::array<Vec2, N>& points) {
        // The path through the control points is never shorter than the curve, so it gives enough
        // steps without measuring the curve itself. A line of 10 pixels gets ceil(10 / 3) = 4
        // pieces. When all points coincide the length is 0, and no segment is added.
        float length = 0;
        for (std::size_t i = 1; i < N; ++i) {
            length += glm::distance(points[i - 1], points[i]);
        }
        const int steps = CeilToInt(length / (N == 2 ? kLineStep : kCurveStep));
        for (int step = 1; step <= steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            // De Casteljau's method: neighbours are blended by t until one point is left. For a
            // conic curve three points become two, then one, which lies on the curve.
            std::array<Vec2, N> blend = points;
            for (std::size_t order = N - 1; order > 0; --order) {
                for (std::size_t i = 0; i < order; ++i) {
                    blend[i] += (blend[i + 1] - blend[i]) * t;
                }
            }
            // The last step takes the end point itself, not a blend with rounding in it, so the
            // next curve starts exactly where this one stopped and contours stay closed.
            const Vec2 next = step == steps ? points.back() : blend[0];
            segments.push_back({.from = pen, .to = next});
            pen = next;
        }
    }

    // Begins a contour by moving the pen without adding a segment. Zero tells FreeType to go on;
    // another value would stop the decomposition.
    static int Move(const FT_Vector* to, void* user) {
        auto& self = *static_cast<Flattener*>(user);
        self.pen = self.Point(to);
        return 0;
    }

    template <class... Points>
    static int Curve(void* user, Points... points) {
        auto& self = *static_cast<Flattener*>(user);
        self.Follow(std::array{self.pen, self.Point(points)...});
        return 0;
    }
};

using Point = const FT_Vector*;
// FreeType calls these for each contour in turn and closes it with a line back to its start. Zero
// shift and delta pass the coordinates through unchanged.
constexpr FT_Outline_Funcs kFlatten{
    .move_to = Flattener::Move,
    .line_to = [](Point to, void* user) { return Flattener::Curve(user, to); },
    .conic_to = [](Point a, Point to, void* user) { return Flattener::Curve(user, a, to); },
    .cubic_to = [](Point a, Point b, Point to,
                   void* user) { return Flattener::Curve(user, a, b, to); },
    .shift = 0,
    .delta = 0};

// Copies the slot's bitmap, because the next glyph loaded into the face replaces it. FreeType
// gives the top edge above the baseline, so a top of 7 with 9 rows puts the bottom at -2.
GlyphImage CopyRendered(const FT_GlyphSlotRec& slot) {
    const FT_Bitmap& bitmap = slot.bitmap;
    GlyphImage image{.width = static_cast<int>(bitmap.width),
                     .height = static_cast<int>(bitmap.rows),
                     .left = slot.bitmap_left,
                     .bottom = slot.bitmap_top - static_cast<int>(bitmap.rows),
                     .pixels = {}};
    // Rows are read from the last to the first, to store the bottom row first. They are found by
    // pitch, which may be larger than the width; only the pixels themselves are copied.
    for (int row = image.height - 1; row >= 0; --row) {
        const std::uint8_t* start = bitmap.buffer + std::ptrdiff_t{row} * bitmap.pitch;
        image.pixels.insert(image.pixels.end(), start, start + image.width);
    }
    return image;
}

}  // namespace

// Members are destroyed in reverse order, so the shaper and the FreeType face go before the bytes
// they read, and the library goes last. Keep `library` and `bytes` above the handles.
struct FontFace::Native {
    std::shared_ptr<FT_LibraryRec_> library = SharedLibrary();
    std::string bytes;
    Owned<FT_FaceRec, FT_Done_Face> outlines;
    Owned<hb_font_t, hb_font_destroy> shaper;
    Owned<hb_buffer_t, hb_buffer_destroy> buffer{hb_buffer_create()};
    float emsPerUnit = 0;
    // Boxes already asked for. They are in ems, so one entry serves every text size.
    std::unordered_map<GlyphId, InkBox> ink;
};

Ref<FontFace> FontFace::FromFile(const ResourceFile& file) {
    return std::make_shared<FontFace>(file.bytes);
}

FontFace::FontFace(std::string bytes) : native_(std::make_unique<Native>()) {
    // Neither library copies the data it is given. The bytes must reach their final place before
    // anything is opened, and must not change afterwards.
    const std::string& kept = native_->bytes = std::move(bytes);

    FT_Face face = nullptr;
    const FT_Error error =
        FT_New_Memory_Face(native_->library.get(), reinterpret_cast<const FT_Byte*>(kept.data()),
                           static_cast<FT_Long>(kept.size()), 0, &face);
    // Taken over before the check, so that the throw below also releases a face that opened but is
    // not usable.
    native_->outlines.reset(face);
    if (error != 0 || !FT_IS_SCALABLE(face) || face->units_per_EM == 0) {
        throw std::runtime_error("not a scalable font");
    }
    // With 1000 units to the em, an advance of 500 becomes 0.5 em.
    native_->emsPerUnit = 1.0f / static_cast<float>(face->units_per_EM);

    // The blob and the face are released at the end of the constructor; the font made from them
    // holds its own references. A new HarfBuzz font is scaled to the units per em, which is why
    // its results are in font units.
    const Owned<hb_blob_t, hb_blob_destroy> blob(
        hb_blob_create(kept.data(), static_cast<unsigned>(kept.size()), HB_MEMORY_MODE_READONLY,
                       nullptr, nullptr));
    const Owned<hb_face_t, hb_face_destroy> tables(hb_face_create(blob.get(), 0));
    native_->shaper.reset(hb_font_create(tables.get()));
}

FontFace::~FontFace() = default;

std::string FontFace::FamilyName() const {
    const char* name = native_->outlines->family_name;
    return name != nullptr ? name : "";
}

bool FontFace::Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(native_->shaper.get(), character, &glyph) != 0;
}

std::vector<FaceGlyph> FontFace::Shape(std::u32string_view text, std::size_t first,
                                       std::size_t count, bool rightToLeft) const {
    hb_buffer_t* buffer = native_->buffer.get();
    hb_buffer_clear_contents(buffer);
    // The whole text goes in, with the range to shape marked, so letters at the edge of the range
    // can join to neighbours outside it. Cluster values count from the start of `text`, not from
    // `first`.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()),
                        static_cast<int>(text.size()), static_cast<unsigned>(first),
                        static_cast<int>(count));
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Left open, the language would come from the machine's locale.
    hb_buffer_set_language(buffer, hb_language_from_string(rightToLeft ? "fa" : "vi", -1));
    // Fills in only what is still unset: the script, judged from the characters.
    hb_buffer_guess_segment_properties(buffer);
    // "fi" as one glyph would defeat character spacing and the caret.
    const hb_feature_t noLigatures{.tag = HB_TAG('l', 'i', 'g', 'a'),
                                   .value = 0,
                                   .start = HB_FEATURE_GLOBAL_START,
                                   .end = HB_FEATURE_GLOBAL_END};
    // The feature is passed for left-to-right text only; right-to-left runs keep their ligatures.
    hb_shape(native_->shaper.get(), buffer, &noLigatures, rightToLeft ? 0 : 1);

    unsigned length = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float scale = native_->emsPerUnit;
    std::vector<FaceGlyph> glyphs(length);
    for (unsigned i = 0; i < length; ++i) {
        glyphs[i] = {.id = infos[i].codepoint,
                     .character = infos[i].cluster,
                     .advance = static_cast<float>(positions[i].x_advance) * scale,
                     .offset = Vec2(positions[i].x_offset, positions[i].y_offset) * scale};
    }
    return glyphs;
}

InkBox FontFace::Ink(GlyphId glyph) const {
    // The entry is made before the extents are known. If HarfBuzz has none, the empty box stays
    // and is returned from then on without asking again.
    const auto [entry, isNew] = native_->ink.try_emplace(glyph);
    hb_glyph_extents_t box{};
    if (isNew && hb_font_get_glyph_extents(native_->shaper.get(), glyph, &box) != 0) {
        const float scale = native_->emsPerUnit;
        // HarfBuzz measures from the top edge with a negative height: a bearing of 700 and a
        // height of -710 put the bottom at -10.
        entry->second = {.min = Vec2(box.x_bearing, box.y_bearing + box.height) * scale,
                         .max = Vec2(box.x_bearing + box.width, box.y_bearing) * scale};
    }
    return entry->second;
}

std::vector<OutlineSegment> FontFace::Outline(GlyphId glyph, float pixelsPerEm) const {
    FT_Face face = native_->outlines.get();
    // Unscaled loading gives unhinted font units, whatever size an earlier Hinted call left on the
    // face. A glyph that fails to load has no segments, just like a space.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0) {
        return {};
    }
    Flattener flattener;
    flattener.scale = pixelsPerEm * native_->emsPerUnit;
    FT_Outline_Decompose(&face->glyph->outline, &kFlatten, &flattener);
    return std::move(flattener.segments);
}

GlyphImage FontFace::Hinted(GlyphId glyph, float pixelsPerEm, int oversampling) const {
    FT_Face face = native_->outlines.get();
    // FreeType takes sizes in 64ths, so 12.5 pixels become 800.
    const FT_F26Dot6 size = RoundToInt(pixelsPerEm * kUnitsPerPixel);
    // The light target moves shapes only vertically, so widths stay true. Embedded bitmaps are
    // refused because the transform below needs an outline.
    constexpr FT_Int32 kRowsOnly = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;
    if (FT_Set_Char_Size(face, size, size, 0, 0) != 0 ||
        FT_Load_Glyph(face, glyph, kRowsOnly) != 0) {
        return {};
    }
    // Widened after hinting, so the rows found for the real size are kept. The image's width and
    // left edge therefore count oversampled pixels, its height and bottom plain ones.
    const FT_Matrix widen{.xx = kFixedOne * oversampling, .xy = 0, .yx = 0, .yy = kFixedOne};
    FT_Outline_Transform(&face->glyph->outline, &widen);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_LIGHT) != 0) {
        return {};
    }
    return CopyRendered(*face->glyph);
}

}  // namespace Orvessa
