/*
 * Turns simple shapes into coloured, patterned polygons and appends them to a mesh. Every shape
 * ends in Face, which works out the normal, lays the pattern and adds one polygon. Boxes, lathes,
 * sweeps and blobs first build rings of points and let Loft join them. The order of corners
 * decides which side is the front, so rings keep one direction and faces that look up take them
 * reversed. Shapes are built in local coordinates, and Add applies the frame last.
 */
#include "content/generator/kit/mesh/builder.hpp"

#include <algorithm>
#include <limits>

#include "content/generator/kit/mesh/finish.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr glm::vec3 kUp{0, 1, 0};
constexpr float kTiny = 1e-5f;

Points Reversed(Points points) {
    std::ranges::reverse(points);
    return points;
}

/// A ring that has shrunk to a point turns its quads into triangles.
Points WithoutRepeats(const Points& corners) {
    // Each corner is compared with the next one, wrapping round, so the last of a run survives: a,
    // p, p, b becomes a, p, b. Corners that all coincide leave nothing.
    Points distinct;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        if (glm::distance(corners[i], corners[(i + 1) % corners.size()]) > kTiny) {
            distinct.push_back(corners[i]);
        }
    }
    return distinct;
}

/// Along the normal, and twice as long as the polygon's area.
glm::vec3 AreaVector(const Points& corners) {
    // Sums the cross products of a fan around the first corner. Fewer than three corners give
    // zero, which Face takes as nothing to draw.
    glm::vec3 sum(0);
    for (std::size_t i = 2; i < corners.size(); ++i) {
        sum += glm::cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    }
    return sum;
}

/// A level direction at right angles to the given one.
glm::vec3 LevelAcross(glm::vec3 direction) {
    const glm::vec3 across = glm::cross(direction, kUp);
    return glm::length(across) > 0.01f ? glm::normalize(across) : glm::vec3(1, 0, 0);
}

/// Lays the pattern at its own size; a face that is taller than a band stretches it.
void LayPattern(std::vector<Vertex>& corners, Pattern pattern, glm::vec3 across, glm::vec3 normal) {
    const glm::vec3 upward = glm::cross(across, normal);
    float low = std::numeric_limits<float>::max();
    float high = -low;
    for (const Vertex& corner : corners) {
        low = std::min(low, glm::dot(corner.position, upward));
        high = std::max(high, glm::dot(corner.position, upward));
    }
    // A face 0.32 high takes the lower half of the band, while one 1.28 high pulls the whole band
    // to double height. Sideways the pattern counts from the local origin, so that neighbours in
    // one plane continue it.
    const float height = std::max(high - low, kPatternSpan.y);
    for (Vertex& corner : corners) {
        corner.uv = PatternUv(pattern, {glm::dot(corner.position, across) / kPatternSpan.x,
                                        (glm::dot(corner.position, upward) - low) / height});
    }
}

/// Turned by half a side, so that a flat side faces the front.
Points Ring(glm::vec3 centre, float radius, int sides) {
    Points ring;
    for (int i = 0; i < sides; ++i) {
        ring.push_back(centre + OnCircle((i + 0.5f) * 360 / sides, radius));
    }
    return ring;
}

// In this order Face would look down: Floor reverses it, and Box uses it as it is for an
// underside.
Points Rectangle(glm::vec3 centre, glm::vec2 size) {
    const glm::vec2 half = size / 2.0f;
    return {centre + glm::vec3(-half.x, 0, -half.y), centre + glm::vec3(half.x, 0, -half.y),
            centre + glm::vec3(half.x, 0, half.y), centre + glm::vec3(-half.x, 0, half.y)};
}

}  // namespace

Builder Builder::At(const Placement& placement) const {
    Builder moved = *this;
    // Placements nest: a point passes through the new one first, then through the frame of this
    // builder.
    moved.frame_ = frame_ * placement.Matrix();
    return moved;
}

void Builder::Face(const Points& corners, const Finish& finish,
                   std::optional<glm::vec3> across) const {
    const Points distinct = WithoutRepeats(corners);
    const glm::vec3 area = AreaVector(distinct);
    if (glm::length(area) < kTiny * kTiny) {
        return;
    }
    const glm::vec3 normal = glm::normalize(area);
    std::vector<Vertex> vertices;
    for (const glm::vec3& corner : distinct) {
        vertices.push_back({.position = corner,
                            .normal = finish.bright ? kUp : normal,
                            .colour = glm::min(finish.colour, 1.0f),
                            .glow = finish.glow});
    }
    // A given `across` must have unit length and lie in the face, or the pattern comes out scaled
    // or skewed.
    LayPattern(vertices, finish.pattern, across.value_or(LevelAcross(normal)), normal);
    Mesh face;
    face.For(finish.material).AddPolygon(vertices);
    Add(face);
}

void Builder::Sheet(const Points& corners, const Finish& finish) const {
    Face(corners, finish);
    // Reversed about its first corner: both sides of a warped sheet then fold along one line.
    Points back = corners;
    // Corners 0 1 2 3 become 0 3 2 1, so both fans share the diagonal from 0 to 2.
    std::reverse(back.begin() + 1, back.end());
    Face(back, finish);
}

void Builder::Panel(glm::vec3 at, glm::vec2 size, const Finish& finish) const {
    const glm::vec3 right(size.x / 2, 0, 0);
    const glm::vec3 top = at + kUp * size.y;
    Face({at - right, top - right, top + right, at + right}, finish);
}

void Builder::Floor(glm::vec3 at, glm::vec2 size, const Finish& finish) const {
    // A pattern repeats only sideways, so a deep floor is laid in strips.
    const int strips = finish.pattern == Pattern::Plain ? 1 : CeilToInt(size.y / kPatternSpan.x);
    // A patterned depth of 3 gives three strips of 1, with their middles at -1, 0 and 1.
    const float depth = size.y / strips;
    for (int i = 0; i < strips; ++i) {
        const glm::vec3 middle = at + glm::vec3(0, 0, (i + 0.5f) * depth - size.y / 2);
        Face(Reversed(Rectangle(middle, {size.x, depth})), finish);
    }
}

void Builder::Disc(glm::vec3 at, float radius, int sides, const Finish& finish) const {
    Face(Reversed(Ring(at, radius, sides)), finish);
}

void Builder::Loft(const std::vector<Points>& rings, const Finish& finish, bool smooth) const {
    // The quads gather here without a frame, because smoothing has to see them all together. Add
    // then applies the frame; using it for the quads too would apply it twice.
    Mesh skin;
    for (std::size_t row = 1; row < rings.size(); ++row) {
        const Points& low = rings[row - 1];
        const Points& high = rings[row];
        for (std::size_t i = 0; i < low.size(); ++i) {
            const std::size_t next = (i + 1) % low.size();
            Builder(skin).Face({low[i], high[i], high[next], low[next]}, finish);
        }
    }
    if (smooth) {
        SmoothNormals(skin);
    }
    Add(skin);
}

void Builder::Box(const BoxShape& box) const {
    const glm::vec2 plan(box.size.x, box.size.z);
    const Points foot = Rectangle(box.at, plan);
    // A taper of 0 makes a pyramid: each side loses a corner, and the top has no area to draw.
    const Points top = Rectangle(box.at + kUp * box.size.y, plan * box.taper);
    Loft({foot, top}, box.finish);
    Floor(box.at + kUp * box.size.y, plan * box.taper, box.finish);
    if (box.bottom) {
        Face(foot, box.finish);
    }
}

void Builder::Lathe(const LatheShape& lathe) const {
    std::vector<Points> rings;
    for (const glm::vec2& step : lathe.profile) {
        rings.push_back(Ring(lathe.at + kUp * step.y, step.x, lathe.sides));
    }
    Loft(rings, lathe.finish, lathe.smooth);
    // The lid is added after Loft, so smoothing does not round its edge. The foot stays open.
    if (!lathe.open) {
        Face(Reversed(rings.back()), lathe.finish);
    }
}

void Builder::Sweep(const SweepShape& sweep) const {
    const Points& path = sweep.path;
    // The path needs at least two points, and `swell`, if given, a factor for each of them.
    const int last = Count(path) - 1;
    // Carried from point to point, so that the tube does not twist.
    glm::vec3 side = LevelAcross(glm::normalize(path[1] - path[0]));
    std::vector<Points> rings;
    for (int i = 0; i <= last; ++i) {
        // Inner points look from their predecessor to their successor, so that a bend is shared by
        // both sides; the ends use their only neighbour.
        const glm::vec3 along =
            glm::normalize(path[std::min(i + 1, last)] - path[std::max(i - 1, 0)]);
        // Takes out the part that runs along the path, so that the ring stays square to it.
        side = glm::normalize(side - along * glm::dot(side, along));
        const glm::mat3 basis(side, along, glm::cross(side, along));
        const float swell =
            sweep.swell.empty() ? Lerp(1, sweep.taper, 1.0f * i / last) : sweep.swell[i];
        Points& ring = rings.emplace_back(Ring({}, sweep.radius * swell, sweep.sides));
        for (glm::vec3& point : ring) {
            point = path[i] + basis * point;
        }
    }
    Loft(rings, sweep.finish, sweep.smooth);
    if (sweep.capped) {
        Face(rings.front(), sweep.finish);
        Face(Reversed(rings.back()), sweep.finish);
    }
}

void Builder::Blob(const BlobShape& blob) const {
    // Seeded by its place and size: no two rocks are alike, and each is the same every time.
    Random random(RoundToInt(glm::dot(blob.at + blob.radii, glm::vec3(7310, 1930, 4170))));
    std::vector<Points> rings;
    for (int band = 0; band <= blob.bands; ++band) {
        const float angle = kPi * band / blob.bands;
        const bool pole = band == 0 || band == blob.bands;
        // The sine of pi is not quite zero in floats, and a pole must be a single point. For the
        // same reason all its corners stray by one fixed amount.
        const float radius = pole ? 0 : std::sin(angle);
        Points& ring = rings.emplace_back(Ring(-kUp * std::cos(angle), radius, blob.sides));
        for (glm::vec3& point : ring) {
            const float stray =
                pole ? -blob.roughness : random.Range(-blob.roughness, blob.roughness);
            point = blob.at + point * blob.radii * (1 + stray);
        }
    }
    Loft(rings, blob.finish, blob.smooth);
}

void Builder::Bar(glm::vec3 from, glm::vec3 to, float thickness, const Finish& finish) const {
    // The side of a square is its corner radius times the root of 2: a thickness of 0.1 needs a
    // radius of about 0.071.
    Sweep(
        {.path = {from, to}, .radius = thickness / std::numbers::sqrt2_v<float>, .finish = finish});
}

}  // namespace Orvessa::Keepwright::Content::Models
