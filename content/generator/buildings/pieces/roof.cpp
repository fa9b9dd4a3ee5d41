/*
 * Builds a roof from a plan of its eaves, a rise and a plan of its top. Slopes turns that shape
 * into rings of points, from the eaves at t = 0 to the top at t = 1, and the other steps read
 * their points from it, which is why the covering, the eaves and the corner ribs meet. Roof runs
 * those steps and then crowns a peak with a finial or a ridge with a roll. The proportions of the
 * top choose the kind of roof, and the style chooses between tile and thatch, which differ in
 * curve, corners and ridge.
 */
#include "content/generator/buildings/pieces/roof.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr glm::vec3 kUp{0, 1, 0};
/// In the order of a ring: front left, front right, back right, back left.
constexpr std::array<glm::vec2, 4> kCorners = {{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}};
/// How far up a tiled roof its ends become upright gables.
constexpr float kGableFoot = 0.66f;
/// A roof narrower than this is too small on screen to need a third course.
constexpr float kSmallRoof = 1.5f;

/// The surface of a roof, as rings from the eaves (t = 0) to the top (t = 1).
class Slopes {
public:
    // Ornaments shrink with the shorter side of the eaves: 1.1 gives 0.5, and from 2.2 upwards it
    // stays 1.
    Slopes(const RoofShape& shape, bool thatched)
        : shape_(shape),
          thatched_(thatched),
          detail_(std::min(std::min(shape.eaves.x, shape.eaves.y) / 2.2f, 1.0f)) {}

    // The tests are exact, so a ridge needs a depth of precisely 0. A top with both sizes is
    // neither ridged nor peaked and gets no crown. Thatch never has gables, even with a ridge.
    bool Ridged() const { return shape_.top.x > 0 && shape_.top.y == 0; }
    bool Peaked() const { return shape_.top.x == 0; }
    bool Gabled() const { return Ridged() && !thatched_; }
    /// The size of ornaments, 1 on a full-sized roof.
    float Detail() const { return detail_; }

    // The list has to rise from 0 to 1, and a gabled roof needs kGableFoot in it, because the ends
    // change direction there and Cover and Hips compare against that same constant.
    std::vector<float> Courses() const {
        const bool small = std::min(shape_.eaves.x, shape_.eaves.y) < kSmallRoof;
        if (Gabled()) {
            return small ? std::vector{0.0f, kGableFoot, 1.0f}
                         : std::vector{0.0f, 0.33f, kGableFoot, 1.0f};
        }
        return Peaked() && !small ? std::vector{0.0f, 0.33f, 0.66f, 1.0f}
                                  : std::vector{0.0f, 0.5f, 1.0f};
    }

    /// Where a corner would be if it did not turn up.
    glm::vec3 LevelCorner(int corner, float t) const {
        // The added term is 0 at both ends, so it bends the slope without moving the eaves or the
        // top. Halfway up, tiles lie at 0.375 of the rise and thatch at 0.5875.
        const float sag = thatched_ ? -0.35f : 0.5f;
        // On a gabled roof the length shrinks to that of the ridge by t = 0.66 and then stays,
        // which makes the ends upright from there on, while the depth goes on shrinking to the
        // top.
        const glm::vec2 share(Gabled() ? std::min(t / kGableFoot, 1.0f) : t, t);
        const glm::vec2 plan = glm::mix(shape_.eaves, shape_.top, share) * kCorners[corner % 4];
        return {plan.x / 2, shape_.rise * (t + sag * (t * t - t)), plan.y / 2};
    }

    glm::vec3 Corner(int corner, float t) const {
        // Only the eaves of a tiled roof turn up. The rings above stay level.
        const float upturn = thatched_ || t > 0 ? 0 : detail_;
        return LevelCorner(corner, t) + (Outward(corner) * 0.05f + kUp * 0.17f) * upturn;
    }

    static glm::vec3 Outward(int corner) { return {kCorners[corner].x, 0, kCorners[corner].y}; }

    /// One side of a ring, from its corner to the next. Tiled eaves have a level middle.
    Points Side(int side, float t) const {
        // Always four points, so that Cover can join two rings index by index. Without upturned
        // corners the outer points double up, and the outer pieces shrink to nothing.
        if (thatched_ || t > 0) {
            return {Corner(side, t), Corner(side, t), Corner((side + 1) % 4, t),
                    Corner((side + 1) % 4, t)};
        }
        const glm::vec3 from = LevelCorner(side, t);
        const glm::vec3 to = LevelCorner(side + 1, t);
        // Below 2.2 this is a quarter of the shorter eaves: 0.55 * 1.1 / 2.2 = 0.275. Both turns
        // together therefore take up at most half of a side, and the middle points can't cross.
        const glm::vec3 inward = glm::normalize(to - from) * (0.55f * detail_);
        return {Corner(side, t), from + inward, to - inward, Corner((side + 1) % 4, t)};
    }

private:
    RoofShape shape_;
    bool thatched_;
    float detail_;
};

void Cover(const Builder& site, const Style& style, const Slopes& slopes) {
    const std::vector<float> courses = slopes.Courses();
    for (int side = 0; side < 4; ++side) {
        // A unit vector along the side, (1, 0, 0) for the front, shared by all faces of that side.
        const glm::vec3 across = (Slopes::Outward((side + 1) % 4) - Slopes::Outward(side)) / 2.0f;
        for (int course = 1; course < Count(courses); ++course) {
            const Points low = slopes.Side(side, courses[course - 1]);
            const Points high = slopes.Side(side, courses[course]);
            // Sides 1 and 3 are the ends, as the ridge runs along x. Only their part above the
            // gable foot is planked; below it they are roofed like the long sides.
            const bool gable = slopes.Gabled() && side % 2 == 1 && courses[course] > kGableFoot;
            const Finish finish = gable ? style.post.With(Pattern::Planks) : style.roof;
            for (int i = 0; i + 1 < Count(low); ++i) {
                site.Face({low[i], high[i], high[i + 1], low[i + 1]}, finish, across);
            }
        }
    }
}

/// The edge of the eaves and their underside.
void Eaves(const Builder& site, const Style& style, const Slopes& slopes) {
    // The square root keeps small roofs from getting too thin an edge: a detail of 0.25 still
    // leaves half the thickness.
    const float thickness = (style.Thatched() ? 0.13f : 0.07f) * std::sqrt(slopes.Detail());
    Points edge;
    Points underside;
    for (int side = 0; side < 4; ++side) {
        const Points points = slopes.Side(side, 0);
        // The last point of a side is the first of the next, so it is left out and the ring has 12
        // points with no doubled joint.
        edge.insert(edge.end(), points.begin(), points.end() - 1);
        // Only the two middle points are used, which keeps the underside flat while the corners
        // above it turn up.
        underside.insert(underside.end(),
                         {points[1] - kUp * thickness, points[2] - kUp * thickness});
    }
    Points lowerEdge = edge;
    for (glm::vec3& point : lowerEdge) {
        point.y -= thickness;
    }
    site.Loft({lowerEdge, edge}, style.Thatched() ? style.roof.Shaded(0.78f) : kTimber);
    site.Face(underside, kTimber);
}

/// The ribs down the corners, each ending in a horn that curls up.
void Hips(const Builder& site, const Style& style, const Slopes& slopes) {
    const float detail = slopes.Detail();
    std::vector<float> courses = slopes.Courses();
    // Above the gable foot the corners belong to the upright ends, so the ribs stop there.
    // Reversing puts the eaves last, where the horn is added.
    std::erase_if(courses, [&](float t) { return slopes.Gabled() && t > kGableFoot; });
    std::ranges::reverse(courses);
    for (int corner = 0; corner < 4; ++corner) {
        SweepShape rib{.radius = 0.062f * std::sqrt(detail), .sides = 3, .finish = style.ridge};
        for (const float t : courses) {
            rib.path.push_back(slopes.Corner(corner, t) + kUp * 0.02f);
            rib.swell.push_back(1);
        }
        const glm::vec3 horn = Slopes::Outward(corner) * 0.06f + kUp * 0.24f;
        rib.path.push_back(rib.path.back() + horn * detail);
        // One swell for each point of the path; the 0 brings the horn to a point.
        rib.swell.push_back(0);
        site.Sweep(rib);
    }
}

void TiledRidge(const Builder& top, const Style& style, float length, float detail) {
    const float end = length / 2;
    const glm::vec2 horn = glm::vec2(0.14f, 0.07f) * detail;
    const float tip = 0.32f * detail;
    // The path mirrors itself about the middle, and its level part runs between -end + horn.x and
    // end - horn.x. The length must therefore exceed 0.28 * detail, or these points would change
    // places.
    top.Sweep({.path = {{-end - horn.x, tip, 0},
                        {-end - horn.x / 2, horn.y, 0},
                        {-end + horn.x, 0, 0},
                        {end - horn.x, 0, 0},
                        {end + horn.x / 2, horn.y, 0},
                        {end + horn.x, tip, 0}},
               .radius = 0.085f * std::sqrt(detail),
               .swell = {0, 1, 1, 1, 1, 0},
               .finish = style.ridge});
}

/// A roll along the top, pinned by crossed poles.
void ThatchedRidge(const Builder& top, const Style& style, float length, float detail) {
    const float end = length / 2 + 0.08f;
    top.Sweep({.path = {{-end, 0, 0}, {end, 0, 0}},
               .radius = 0.11f * std::sqrt(detail),
               .sides = 5,
               .capped = true,
               .finish = style.ridge});
    for (const float x : {0.1f - end, end - 0.1f}) {
        // Changing the sign of the lean mirrors the pole in z, so each pair crosses over the
        // ridge, at about 0.14 on a full-sized roof, just above the roll's radius of 0.11.
        for (const float lean : {-detail, detail}) {
            top.Bar({x, -0.06f * detail, -0.26f * lean}, {x, 0.28f * detail, 0.18f * lean}, 0.045f,
                    kTimber);
        }
    }
}

void Finial(const Builder& top, const Style& style, float detail) {
    // The foot lies 0.08 below the peak, so that no gap shows where the slopes meet.
    top.At({.scale = std::sqrt(detail)})
        .Lathe({.profile = {{0.07f, -0.08f}, {0.15f, 0.08f}, {0, 0.38f}},
                .sides = 4,
                .finish = style.ridge});
}

}  // namespace

void Roof(const Builder& site, const Style& style, const RoofShape& shape) {
    const Slopes slopes(shape, style.Thatched());
    Cover(site, style, slopes);
    Eaves(site, style, slopes);
    if (!style.Thatched()) {
        Hips(site, style, slopes);
    }
    // The slopes reach exactly this height at t = 1, whatever their sag, so the crown always sits
    // on them.
    const Builder top = site.Above(shape.rise);
    if (slopes.Peaked()) {
        Finial(top, style, slopes.Detail());
    } else if (slopes.Ridged()) {
        (style.Thatched() ? ThatchedRidge : TiledRidge)(top, style, shape.top.x, slopes.Detail());
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
