/*
 * Draws a mesh into a bitmap on the processor. Each of the three entry points turns the mesh into
 * triangles, settles a `Frame` and the lighting, and hands both to `MeshLayer`, which finds the
 * visible triangle at each sample and shades it. Colours stay multiplied by alpha while `Outlined`
 * and, for sprites alone, `PutOnGround` slip further layers beneath the model. `Straightened` has
 * to come last, because `Over` is only right for multiplied colours.
 */
#include "content/generator/kit/studio/studio.hpp"

#include <algorithm>

#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/studio/lighting.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// Nine samples a pixel let the alpha of an edge move in steps of one ninth.
constexpr int kSamplesAcross = 3;
constexpr int kSamplesPerPixel = kSamplesAcross * kSamplesAcross;
constexpr glm::vec3 kShadowColour{0.1f, 0.1f, 0.14f};
constexpr glm::vec3 kOutlineColour{0.16f, 0.1f, 0.07f};
constexpr float kOutlineOpacity = 0.5f;
constexpr float kSpriteMargin = 24;  ///< pixels, for the soft edge of the shade
// The longer side of the model takes this share of an icon. At 64 pixels that is about 60, which
// leaves almost 2 on either side for the outline.
constexpr float kIconFill = 0.94f;

/// The part of the view that a picture holds.
struct Frame {
    glm::mat3 view;
    glm::ivec2 size;
    glm::vec2 origin;  ///< the pixel of the model's origin
    float pixelsPerUnit;
};

/// Colours are multiplied by their alpha until `Straightened`.
glm::vec4 Over(glm::vec4 top, glm::vec4 below) {
    // A top of alpha 0.75 lets a quarter of what lies below through, so over an opaque layer the
    // alpha is 0.75 + 0.25 = 1.
    return top + below * (1 - top.w);
}

/// Draws a mesh: edges at several samples a pixel, light once for each triangle in a pixel.
class MeshLayer {
public:
    // Scale and origin both grow by `kSamplesAcross`, so that pixel (x, y) owns the block of
    // samples that starts at (3x, 3y). `depths_` is built from `projection_` and must stay
    // declared after it.
    MeshLayer(const std::vector<Triangle>& triangles, const Lighting& lighting, const Frame& frame)
        : triangles_(triangles),
          lighting_(lighting),
          projection_{.view = frame.view,
                      .samplesPerUnit = frame.pixelsPerUnit * kSamplesAcross,
                      .origin = frame.origin * float{kSamplesAcross}},
          depths_(triangles, projection_, frame.size * kSamplesAcross, DepthBuffer::Sides::Front) {}

    Bitmap Draw() const {
        Bitmap bitmap(depths_.Size() / kSamplesAcross);
        for (int y = 0; y < bitmap.Size().y; ++y) {
            for (int x = 0; x < bitmap.Size().x; ++x) {
                bitmap.At(x, y) = Pixel(glm::ivec2(x, y) * kSamplesAcross);
            }
        }
        return bitmap;
    }

private:
    /// The samples of one pixel that show the same triangle.
    struct Patch {
        int triangle = DepthBuffer::kNothing;
        float samples = 0;
        glm::vec2 sum{0};
    };

    // Groups the samples by triangle, so that a triangle is shaded once however many samples it
    // holds. Each sample opens one patch at most, so the array cannot overflow.
    glm::vec4 Pixel(glm::ivec2 corner) const {
        std::array<Patch, kSamplesPerPixel> patches;
        auto end = patches.begin();
        for (int i = 0; i < kSamplesPerPixel; ++i) {
            const glm::ivec2 at = corner + glm::ivec2(i % kSamplesAcross, i / kSamplesAcross);
            const int triangle = depths_.At(at.x, at.y).triangle;
            if (triangle == DepthBuffer::kNothing) {
                continue;
            }
            // A triangle not met before makes the search return `end`, the next free slot, which
            // the following line takes into the range. Triangles 7, 7, 4 fill slot 0, slot 0
            // again, then slot 1.
            const auto patch = std::ranges::find(patches.begin(), end, triangle, &Patch::triangle);
            end = std::max(end, patch + 1);
            patch->triangle = triangle;
            patch->samples += 1;
            patch->sum += glm::vec2(at) + 0.5f;
        }
        glm::vec4 sum(0);
        for (const Patch& patch : std::span(patches.begin(), end)) {
            // The mean of points inside a triangle is inside it too, so light is taken where the
            // triangle shows, not at a pixel centre that it may miss.
            const glm::vec3 colour = Shade(triangles_[patch.triangle], patch.sum / patch.samples);
            sum += glm::vec4(colour, 1) * patch.samples;
        }
        // Dividing by all samples, not just those that hit, gives the coverage: six hits of nine
        // make an alpha of 0.67, with the colour already multiplied by it.
        return sum / float{kSamplesPerPixel};
    }

    // Finds the point's corner weights on the picture, and blends every property of the vertices
    // with them.
    glm::vec3 Shade(const Triangle& triangle, glm::vec2 sample) const {
        const auto& [a, b, c] = triangle;
        const glm::vec3 weights = CornerWeights(
            {projection_(a.position), projection_(b.position), projection_(c.position)}, sample);
        const auto blend = [&](auto field) {
            return a.*field * weights.x + b.*field * weights.y + c.*field * weights.z;
        };
        const glm::vec3 surface =
            blend(&Vertex::colour) * glm::vec3(PatternSheet().Sample(blend(&Vertex::uv)));
        // The facet is the same all over the triangle, unlike the blended normal. Its direction
        // depends on the order of the corners.
        const glm::vec3 facet =
            glm::normalize(glm::cross(b.position - a.position, c.position - a.position));
        // A blend of unit normals that differ is shorter than one, so it is made unit length
        // again.
        const glm::vec3 light =
            lighting_.On(blend(&Vertex::position), glm::normalize(blend(&Vertex::normal)), facet);
        return glm::min(surface * light, 1.0f);
    }

    // Held by reference, so the triangles and the lighting must outlive the layer.
    const std::vector<Triangle>& triangles_;
    const Lighting& lighting_;
    Projection projection_;
    DepthBuffer depths_;
};

/// A thin dark line around the silhouette lifts it off any ground.
Bitmap Outlined(const Bitmap& source) {
    // Reads from `source` and writes to a copy; in place, each new line would count as silhouette
    // for the next pixel. The outermost ring of pixels gets no line, having no neighbours on one
    // side.
    Bitmap outlined = source;
    for (int y = 1; y + 1 < source.Size().y; ++y) {
        for (int x = 1; x + 1 < source.Size().x; ++x) {
            const float beside = std::max({source.At(x - 1, y).w, source.At(x + 1, y).w,
                                           source.At(x, y - 1).w, source.At(x, y + 1).w});
            // The line lies under the pixel, so it shows only where the model is not opaque. A
            // clear pixel beside a solid one gets alpha 0.5, and one of alpha 0.6 gets 0.6 + 0.5 *
            // 0.4 = 0.8.
            const glm::vec4 line = glm::vec4(kOutlineColour, 1) * (beside * kOutlineOpacity);
            outlined.At(x, y) = Over(source.At(x, y), line);
        }
    }
    return outlined;
}

// Lays the shade, and the paint below it, under what the bitmap already holds.
void PutOnGround(Bitmap& bitmap, const Ground& ground, const Lighting& lighting,
                 const Frame& frame) {
    // The inverse of a rotation is its transpose.
    const glm::mat3 toModel = glm::transpose(frame.view);
    for (int y = 0; y < frame.size.y; ++y) {
        for (int x = 0; x < frame.size.x; ++x) {
            if (bitmap.At(x, y).w >= 1) {
                continue;
            }
            const glm::vec2 pixel = glm::vec2(x, y) + 0.5f;
            glm::vec3 point = toModel * glm::vec3((pixel - frame.origin) / frame.pixelsPerUnit, 0);
            // Slides the point along the line of sight until it meets y = 0. At height 2, with an
            // axis that rises 0.5, it goes back 4 axis lengths. The view must be tilted, since
            // that rise is the divisor.
            point -= toModel[2] * (point.y / toModel[2].y);
            // `reach` is not checked here, so the paint itself has to be clear beyond it.
            const glm::vec4 paint = ground.paint ? ground.paint({point.x, point.z}) : glm::vec4(0);
            const glm::vec2 toEdge = glm::min(pixel, glm::vec2(frame.size) - pixel) - 1.0f;
            // The shade is gone in the outermost pixels, whose centres give 0.5 - 1, clamped to 0,
            // and is whole from 25 pixels inward.
            const float fade = Clamp01(std::min(toEdge.x, toEdge.y) / kSpriteMargin);
            const glm::vec4 shade =
                glm::vec4(kShadowColour, 1) * lighting.GroundShade(point) * fade;
            bitmap.At(x, y) =
                Over(bitmap.At(x, y), Over(shade, glm::vec4(glm::vec3(paint), 1) * paint.w));
        }
    }
}

/// Clear pixels get a dark colour, so that filtering leaves no pale fringe.
Bitmap Straightened(Bitmap bitmap) {
    // Half a step of an 8-bit channel. The test also keeps a zero alpha out of the division.
    constexpr float kUnseen = 0.5f / 255;
    for (int y = 0; y < bitmap.Size().y; ++y) {
        for (int x = 0; x < bitmap.Size().x; ++x) {
            glm::vec4& pixel = bitmap.At(x, y);
            pixel = {pixel.w < kUnseen ? kShadowColour : glm::vec3(pixel) / pixel.w, pixel.w};
        }
    }
    return bitmap;
}

Extent SpriteBounds(const std::vector<Triangle>& triangles, const Ground& ground,
                    const Lighting& lighting, const glm::mat3& view) {
    Extent seen = SeenBounds(triangles, view);
    for (const Triangle& triangle : triangles) {
        for (const Vertex& corner : triangle) {
            seen.Include(view * lighting.ShadowOf(corner.position));
        }
    }
    // Even with a reach of 0 these corners add the model's origin to the bounds.
    for (const glm::vec3& corner : {glm::vec3(1, 0, 1), {1, 0, -1}, {-1, 0, 1}, {-1, 0, -1}}) {
        seen.Include(view * corner * ground.reach);
    }
    return seen;
}

}  // namespace

Photo RenderSprite(const Mesh& mesh, float pixelsPerUnit, const Ground& ground,
                   const CameraAngle& angle) {
    const std::vector<Triangle> triangles = TrianglesOf(mesh);
    const Lighting lighting(triangles, angle.yaw, pixelsPerUnit);
    const glm::mat3 view = ViewRotation(angle.pitch, angle.yaw);
    const Extent seen = SpriteBounds(triangles, ground, lighting, view);
    // Bounds are widened to whole pixels, so the origin falls on a pixel corner. From -1.25 to 2.5
    // units at 10 pixels each, low is -37 and high 49: 86 pixels, with the pivot at 37 / 86 =
    // 0.43.
    const glm::vec2 low = glm::floor(glm::vec2(seen.low) * pixelsPerUnit - kSpriteMargin);
    const glm::vec2 high = glm::ceil(glm::vec2(seen.high) * pixelsPerUnit + kSpriteMargin);
    const Frame frame{
        .view = view, .size = high - low, .origin = -low, .pixelsPerUnit = pixelsPerUnit};

    Bitmap bitmap = Outlined(MeshLayer(triangles, lighting, frame).Draw());
    // The ground comes after the outline, which would otherwise follow the alpha of the paint and
    // the shade.
    PutOnGround(bitmap, ground, lighting, frame);
    return {.bitmap = Straightened(std::move(bitmap)), .pivot = -low / (high - low)};
}

// The mesh is not measured: whatever lies outside the window is cut off, and equal windows give
// equal scales.
Bitmap RenderWindow(const Mesh& mesh, const Window& window, const CameraAngle& angle) {
    const std::vector<Triangle> triangles = TrianglesOf(mesh);
    const Frame frame{.view = ViewRotation(angle.pitch, angle.yaw),
                      .size = window.size,
                      .origin = window.pivot * glm::vec2(window.size),
                      .pixelsPerUnit = window.pixelsPerUnit};
    const Lighting lighting(triangles, angle.yaw, window.pixelsPerUnit);
    return Straightened(Outlined(MeshLayer(triangles, lighting, frame).Draw()));
}

Bitmap RenderIcon(const Mesh& mesh, int size, const CameraAngle& angle) {
    const std::vector<Triangle> triangles = TrianglesOf(mesh);
    const glm::mat3 view = ViewRotation(angle.pitch, angle.yaw);
    const Extent seen = SeenBounds(triangles, view);
    // The longer side sets the scale. A model of 4 by 2 units in 128 pixels gets about 30 pixels
    // per unit. The mesh must have some visible size, as that is the divisor.
    const float pixelsPerUnit = size * kIconFill / std::max(seen.Size().x, seen.Size().y);
    const glm::vec2 centre = (seen.low + seen.high) / 2.0f;
    const Frame frame{.view = view,
                      .size = {size, size},
                      .origin = size / 2.0f - centre * pixelsPerUnit,
                      .pixelsPerUnit = pixelsPerUnit};
    const Lighting lighting(triangles, angle.yaw, pixelsPerUnit);
    return Straightened(Outlined(MeshLayer(triangles, lighting, frame).Draw()));
}

}  // namespace Orvessa::Keepwright::Content::Models
