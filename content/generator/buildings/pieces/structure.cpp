/*
 * Assembles roofs, walls, towers and smaller fittings from the boxes, bars, lathes and sweeps of a
 * Builder. A roof is described once, by Slopes, as rings of four corners; the covering, the eaves
 * and the hips read those same rings, so their edges meet. Building goes upward: a piece that can
 * carry another returns a builder raised to its own top, and the caller hands that to the next
 * piece. No state is kept between calls, so the order matters only through these returned
 * builders.
 */
#include "content/generator/buildings/pieces/structure.hpp"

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
    // Ornaments shrink with the shorter side of the eaves: 1.1 gives a detail of 0.5, and from 2.2
    // upward it stays at 1.
    Slopes(const RoofShape& shape, bool thatched)
        : shape_(shape),
          thatched_(thatched),
          detail_(std::min(std::min(shape.eaves.x, shape.eaves.y) / 2.2f, 1.0f)) {}

    // The zeros are compared exactly, so a caller must pass a literal 0 for a side that vanishes.
    // A skirt has both sides above 0 and is neither ridged nor peaked.
    bool Ridged() const { return shape_.top.x > 0 && shape_.top.y == 0; }
    bool Peaked() const { return shape_.top.x == 0; }
    bool Gabled() const { return Ridged() && !thatched_; }
    /// The size of ornaments, 1 on a full-sized roof.
    float Detail() const { return detail_; }

    // The rings rise from exactly 0 to exactly 1. A gabled roof must have a ring at kGableFoot
    // itself, because Cover changes material there and Hips ends its ribs there.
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
        // The term t * t - t is 0 at both ends, so the sag never moves the eaves or the top. Half
        // way up, tiles lie at 0.375 of the rise and thatch at 0.5875.
        const float sag = thatched_ ? -0.35f : 0.5f;
        // On a gabled roof the length shrinks faster than the depth and is down to the ridge's
        // length at kGableFoot. At t = 0.33 it is half way there already, and above 0.66 the ends
        // stand upright.
        const glm::vec2 share(Gabled() ? std::min(t / kGableFoot, 1.0f) : t, t);
        const glm::vec2 plan = glm::mix(shape_.eaves, shape_.top, share) * kCorners[corner % 4];
        return {plan.x / 2, shape_.rise * (t + sag * (t * t - t)), plan.y / 2};
    }

    // Only the ring at exactly t = 0 of a tiled roof turns up. The corner must be 0 to 3 here,
    // since Outward does not wrap it as LevelCorner does.
    glm::vec3 Corner(int corner, float t) const {
        const float upturn = thatched_ || t > 0 ? 0 : detail_;
        return LevelCorner(corner, t) + (Outward(corner) * 0.05f + kUp * 0.17f) * upturn;
    }

    // Points along the diagonal and is not normalised: its length is the square root of 2.
    static glm::vec3 Outward(int corner) { return {kCorners[corner].x, 0, kCorners[corner].y}; }

    /// One side of a ring, from its corner to the next. Tiled eaves have a level middle.
    Points Side(int side, float t) const {
        // Corners are doubled so that a ring's side has four points in either case. Cover can then
        // join two rings index by index, and the quads between doubled points shrink to triangles
        // or to nothing.
        if (thatched_ || t > 0) {
            return {Corner(side, t), Corner(side, t), Corner((side + 1) % 4, t),
                    Corner((side + 1) % 4, t)};
        }
        const glm::vec3 from = LevelCorner(side, t);
        const glm::vec3 to = LevelCorner(side + 1, t);
        // On eaves 2.2 long the bend starts 0.55 in from each corner, which leaves 1.1 level
        // between. The eaves must have a length above 0, or there is no direction to normalise.
        const glm::vec3 inward = glm::normalize(to - from) * (0.55f * detail_);
        return {Corner(side, t), from + inward, to - inward, Corner((side + 1) % 4, t)};
    }

private:
    RoofShape shape_;
    bool thatched_;
    float detail_;
};

// Joins each ring to the one above it, side by side. At a peak the last ring is a single point, so
// the quads there close into triangles.
void Cover(const Builder& site, const Style& style, const Slopes& slopes) {
    const std::vector<float> courses = slopes.Courses();
    for (int side = 0; side < 4; ++side) {
        // Neighbouring corners differ by 2 along one axis, so half of that is a unit vector along
        // the eaves, shared by the whole side.
        const glm::vec3 across = (Slopes::Outward((side + 1) % 4) - Slopes::Outward(side)) / 2.0f;
        for (int course = 1; course < Count(courses); ++course) {
            const Points low = slopes.Side(side, courses[course - 1]);
            const Points high = slopes.Side(side, courses[course]);
            // Sides 1 and 3 are the ends at +x and -x. The comparison is strict, so the course
            // that finishes at kGableFoot is still roof and only those above it become planks.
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
    // The square root makes thickness shrink more slowly than the roof: a detail of 0.25 still
    // keeps half of it.
    const float thickness = (style.Thatched() ? 0.13f : 0.07f) * std::sqrt(slopes.Detail());
    Points edge;
    Points underside;
    for (int side = 0; side < 4; ++side) {
        const Points points = slopes.Side(side, 0);
        // The last point of a side is the first of the next, so it is left out and the ring closes
        // with 12 points.
        edge.insert(edge.end(), points.begin(), points.end() - 1);
        // Only the two middle points are used. Under tiles they are the ends of the level stretch,
        // so the underside stays flat and passes beneath the upturned corners; under thatch they
        // are the corners themselves.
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
    // Above the gable foot the ends are upright and have no sloping corner for a rib to cover.
    std::erase_if(courses, [&](float t) { return slopes.Gabled() && t > kGableFoot; });
    // The path has to run downward, so that the eaves come last and the horn can grow from the end
    // of it.
    std::ranges::reverse(courses);
    for (int corner = 0; corner < 4; ++corner) {
        SweepShape rib{.radius = 0.062f * std::sqrt(detail), .sides = 3, .finish = style.ridge};
        for (const float t : courses) {
            rib.path.push_back(slopes.Corner(corner, t) + kUp * 0.02f);
            rib.swell.push_back(1);
        }
        const glm::vec3 horn = Slopes::Outward(corner) * 0.06f + kUp * 0.24f;
        rib.path.push_back(rib.path.back() + horn * detail);
        // A swell of 0 draws the horn to a point. There must be one swell for each point of the
        // path.
        rib.swell.push_back(0);
        site.Sweep(rib);
    }
}

// The ridge is level in the middle and curls up past both ends to a point. It should be longer
// than 0.28 times the detail, or the two inner points of the path would change places.
void TiledRidge(const Builder& top, const Style& style, float length, float detail) {
    const float end = length / 2;
    const glm::vec2 horn = glm::vec2(0.14f, 0.07f) * detail;
    const float tip = 0.32f * detail;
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
    // The poles stand 0.1 in from each end of the roll, one pair at either end.
    for (const float x : {0.1f - end, end - 0.1f}) {
        // Turning the sign of the lean swaps the sides of foot and head, so the two poles cross
        // above the ridge, about 0.14 up at full detail.
        for (const float lean : {-detail, detail}) {
            top.Bar({x, -0.06f * detail, -0.26f * lean}, {x, 0.28f * detail, 0.18f * lean}, 0.045f,
                    kTimber);
        }
    }
}

// The profile starts 0.08 below the peak, so that its base is sunk in the roof.
void Finial(const Builder& top, const Style& style, float detail) {
    top.At({.scale = std::sqrt(detail)})
        .Lathe({.profile = {{0.07f, -0.08f}, {0.15f, 0.08f}, {0, 0.38f}},
                .sides = 4,
                .finish = style.ridge});
}

/// How far a flat detail stands off its wall.
constexpr float kProud = 0.012f;

// A quarter or so of the shorter side, within limits: a side of 1 gives 0.26, anything under about
// 0.77 gives 0.2, and anything over about 1.38 gives 0.36.
float Overhang(glm::vec2 plan) {
    return Clamp(std::min(plan.x, plan.y) * 0.26f, 0.2f, 0.36f);
}

}  // namespace

void Roof(const Builder& site, const Style& style, const RoofShape& shape) {
    const Slopes slopes(shape, style.Thatched());
    Cover(site, style, slopes);
    Eaves(site, style, slopes);
    if (!style.Thatched()) {
        Hips(site, style, slopes);
    }
    // The top pieces are laid out around height 0, so they need a builder raised by the rise. A
    // skirt matches neither case below and is left open for the storey it surrounds.
    const Builder top = site.Above(shape.rise);
    if (slopes.Peaked()) {
        Finial(top, style, slopes.Detail());
    } else if (slopes.Ridged()) {
        (style.Thatched() ? ThatchedRidge : TiledRidge)(top, style, shape.top.x, slopes.Detail());
    }
}

// The order is that of kCorners, so side i runs from corner i to the next. Stilts and Battlements
// walk round the plan by relying on it.
Points CornersOf(glm::vec2 plan) {
    const glm::vec2 half = plan / 2.0f;
    return {{-half.x, 0, -half.y}, {half.x, 0, -half.y}, {half.x, 0, half.y}, {-half.x, 0, half.y}};
}

Builder Plinth(const Builder& site, const Style& style, glm::vec2 plan) {
    const float height = style.plinthHeight;
    site.Box({.size = {plan.x, height, plan.y}, .taper = 0.97f, .finish = style.plinth});
    // The step is 0.2 deep and centred 0.06 in front of the base, so 0.04 of it is sunk in and
    // 0.16 shows.
    site.Box({.at = {0, 0, -plan.y / 2 - 0.06f},
              .size = {std::min(plan.x * 0.4f, 0.9f), height / 2, 0.2f},
              .finish = style.plinth.Shaded(1.08f)});
    return site.Above(height);
}

void Post(const Builder& site, const Style& style, glm::vec3 at, float height) {
    site.Bar(at, at + kUp * height, 0.11f, style.post);
}

// Needs at least two posts, since the spacing divides by posts - 1. Three posts over a length of 2
// stand at -1, 0 and 1.
void Colonnade(const Builder& site, const Style& style, float length, float height, int posts) {
    for (int i = 0; i < posts; ++i) {
        Post(site, style, {length * (1.0f * i / (posts - 1) - 0.5f), 0, 0}, height);
    }
}

// Expects a builder at the foot of the wall that faces out along -z. The frame lies one kProud off
// the wall and the leaf two, so that no two surfaces share a plane.
void Door(const Builder& wall, const Style& style, glm::vec2 size) {
    wall.Panel({0, 0, -kProud}, size + glm::vec2(0.12f, 0.06f),
               style.stage == kStageCount ? kGilt : kTimber);
    wall.Panel({0, 0, -2 * kProud}, size,
               style.stage == kStageCount ? kLacquer.With(Pattern::Planks).Shaded(0.8f) : kRoom);
}

void AddWindow(const Builder& wall, const Style& style, glm::vec3 at, float size) {
    // A panel stands on its lower edge, so the frame, 0.07 larger, is lowered by 0.035 to show the
    // same border all round.
    wall.Panel(at - glm::vec3(0, 0.035f, kProud), glm::vec2(size + 0.07f), style.post);
    wall.Panel(at - glm::vec3(0, 0, 2 * kProud), glm::vec2(size), kRoom);
}

Builder Walls(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    site.Box({.size = size, .finish = style.wall});
    for (const glm::vec3& corner : CornersOf(plan)) {
        Post(site, style, corner, size.y);
    }
    const Builder front = site.At(0, 0, -size.z / 2);
    Door(front, style, {std::min(size.x * 0.3f, 0.5f), size.y * 0.68f});

    const float window = std::min(size.y * 0.3f, 0.28f);
    const float sill = size.y * 0.3f;
    for (const float side : {-1.0f, 1.0f}) {
        // The builder is turned until its -z faces the side wall, which lies half the width away
        // from the centre rather than half the depth.
        AddWindow(site.At({.yaw = 90 * side}), style, {0, sill, -size.x / 2}, window);
        // Narrower fronts have no room beside the door. At 1.5 the door frame reaches 0.285 from
        // the middle and a full-sized window frame begins at 0.305; at 1.3 they would overlap.
        if (size.x > 1.5f) {
            AddWindow(front, style, {side * size.x * 0.32f, sill, 0}, window);
        }
    }
    AddWindow(site.At({.yaw = 180}), style, {0, sill, -size.z / 2}, window);
    return site.Above(size.y);
}

Builder RoofOver(const Builder& top, const Style& style, glm::vec2 plan) {
    const glm::vec2 eaves = plan + 2 * Overhang(plan);
    const bool square = plan.x == plan.y;
    // The ridge runs along x, so the longer side of a plan belongs there. A tiled plan of 2 by 1
    // has eaves of 2.52 by 1.52 and a ridge of about 1.67. The result must stay above 0 for the
    // roof to count as ridged.
    const float ridge = eaves.x - eaves.y * (style.Thatched() ? 0.62f : 0.56f);
    const float rise = eaves.y * (square ? 0.46f : 0.42f);
    Roof(top, style, {.eaves = eaves, .rise = rise, .top = {square ? 0 : ridge, 0}});
    return top.Above(rise);
}

// Both sides of the upper plan must be above 0, or Roof would take the shape for a ridge or a
// peak, and its depth must be less than that of the eaves for the skirt to rise.
Builder SkirtOver(const Builder& top, const Style& style, glm::vec2 plan, glm::vec2 upperPlan) {
    const glm::vec2 eaves = plan + 2 * Overhang(plan);
    const float rise = (eaves.y - upperPlan.y) * 0.33f;
    Roof(top, style, {.eaves = eaves, .rise = rise, .top = upperPlan});
    // The storey above starts 0.02 below the skirt's top edge, so no gap opens between them.
    return top.Above(rise - 0.02f);
}

void House(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    // The calls nest from the ground up: plinth, then walls, then roof. The plinth stands out 0.17
    // on each side, while the roof is measured from the walls.
    RoofOver(Walls(Plinth(site, style, plan + 0.34f), style, size), style, plan);
}

void Shelter(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    for (const glm::vec3& corner : CornersOf(plan)) {
        Post(site, style, corner, size.y);
    }
    RoofOver(site.Above(size.y), style, plan);
}

Builder Keep(const Builder& site, const Style& style, glm::vec3 size) {
    constexpr float kTaper = 0.86f;
    constexpr float kCornice = 0.1f;
    site.Box({.size = size, .taper = kTaper, .finish = style.rampart});
    // The cornice is sized from the tapered top, not the foot, and juts out 0.07 on each side.
    site.Box({.at = kUp * size.y,
              .size = {size.x * kTaper + 0.14f, kCornice, size.z * kTaper + 0.14f},
              .finish = style.stage == 1 ? kBamboo.With(Pattern::Planks) : kPaleStone});
    // The door leans with the wall.
    const float lean = std::atan2(size.z * (1 - kTaper) / 2, size.y) * kRadToDeg;
    // The front moves in by half of what the taper takes off the depth. A keep 2 deep and 1.5 high
    // gains 0.14 over its height, a lean of about 5.3 degrees.
    Door(site.At({.at = {0, 0, -size.z / 2}, .pitch = lean}), style,
         {std::min(size.x * 0.28f, 0.56f), std::min(size.y * 0.66f, 0.62f)});
    return site.Above(size.y + kCornice);
}

Builder Stilts(const Builder& site, const Style& style, float width, float height) {
    constexpr float kDeck = 0.09f;
    const Points feet = CornersOf(glm::vec2(width * 1.3f));
    const Points heads = CornersOf(glm::vec2(width * 0.85f));
    // A point on a leg, from the ground at t = 0 to the deck at t = 1. The index wraps, so that
    // the last leg can be braced to the first.
    const auto onLeg = [&](int leg, float t) {
        return glm::mix(feet[leg % 4], heads[leg % 4] + kUp * height, t);
    };
    for (int leg = 0; leg < 4; ++leg) {
        site.Bar(onLeg(leg, 0), onLeg(leg, 1), 0.13f, style.post);
        // These two bars cross between neighbouring legs, each from low on one to high on the
        // other.
        site.Bar(onLeg(leg, 0.18f), onLeg(leg + 1, 0.88f), 0.06f, kBamboo);
        site.Bar(onLeg(leg, 0.88f), onLeg(leg + 1, 0.18f), 0.06f, kBamboo);
    }
    site.Box({.at = kUp * height, .size = {width * 1.2f, kDeck, width * 1.2f}, .finish = kBoards});
    return site.Above(height + kDeck);
}

Builder Emplacement(const Builder& site, const Style& style, float radius) {
    // The platform grows with the stage: 0.28, 0.42, then 0.56.
    const float height = 0.14f + 0.14f * style.stage;
    const float rim = radius * 0.93f;
    site.Lathe({.profile = {{radius, 0}, {rim, height}}, .open = true, .finish = style.rampart});
    site.Disc(kUp * height, rim, 8, style.stage == 1 ? kWood : kPaleStone);
    // The sand is raised by kProud to keep it out of the plane of the floor below, and the
    // returned builder stands on the sand.
    site.Disc(kUp * (height + kProud), rim * 0.8f, 8, kSand);
    for (int i = 0; i < 8; ++i) {
        const glm::vec3 at = OnCircle((i + 0.5f) * 45, rim * 0.97f);
        site.At({.at = at, .yaw = -(i + 0.5f) * 45})
            .Box({.size = {0.2f, height + 0.16f, 0.2f},
                  .taper = 0.8f,
                  .finish = style.stage == 2 ? kPaleStone : style.post});
    }
    return site.Above(height + kProud);
}

void Battlements(const Builder& site, const Style& style, glm::vec2 plan, int count) {
    const Points corners = CornersOf(plan);
    const bool stakes = style.stage == 1;
    for (int side = 0; side < 4; ++side) {
        // The last place on a side is left to the next side, so no corner is filled twice. A count
        // of 4 gives 12 in all, and a count of 1 gives none and never reaches the division.
        for (int i = 0; i + 1 < count; ++i) {
            const glm::vec3 at =
                glm::mix(corners[side], corners[(side + 1) % 4], i / (count - 1.0f));
            if (stakes) {
                site.Lathe({.at = at,
                            .profile = {{0.1f, 0}, {0.1f, 0.22f}, {0, 0.4f}},
                            .sides = 4,
                            .finish = kBamboo});
            } else {
                site.Box({.at = at, .size = {0.25f, 0.22f, 0.25f}, .finish = style.rampart});
            }
        }
    }
}

void Fence(const Builder& site, const Style& style, glm::vec3 from, glm::vec3 to) {
    // The posts are spread evenly at roughly 0.7 apart: a distance of 2 makes 3 spans and 4 posts.
    // At least one span is kept, so that the division below holds even when both ends coincide.
    const int spans = std::max(RoundToInt(glm::distance(from, to) / 0.7f), 1);
    for (int i = 0; i <= spans; ++i) {
        site.Lathe({.at = glm::mix(from, to, 1.0f * i / spans),
                    .profile = {{0.06f, 0}, {0.06f, 0.42f}},
                    .sides = 4,
                    .finish = style.post});
    }
    site.Bar(from + kUp * 0.3f, to + kUp * 0.3f, 0.05f, kBamboo);
}

void Banner(const Builder& site, float height, const Finish& cloth) {
    constexpr float kSide = 0.5f;
    constexpr int kTongues = 3;
    site.Lathe({.profile = {{0.04f, 0}, {0.03f, height}, {0, height + 0.18f}},
                .sides = 3,
                .finish = kTimber});
    // Square on to the town view.
    const Builder flag = site.At({.at = kUp * (height - kSide), .yaw = 32, .scale = kSide});
    const Finish border{.colour = kGilt.colour, .bright = true};
    const Finish field{.colour = cloth.colour * 0.9f, .bright = true};
    // The flag is drawn as a unit square and scaled by its builder. Its outer edge hangs 0.06
    // lower than the one at the pole.
    flag.Sheet({{0, 0, 0}, {0, 1, 0}, {1, 0.94f, 0}, {1, -0.06f, 0}}, field);
    // Rolled by 45 degrees, the panel becomes a diamond, and it is laid once on each face of the
    // cloth. Lowering it by half its size puts its centre on the pivot.
    for (const float yaw : {0.0f, 180.0f}) {
        flag.At({.at = {0.5f, 0.47f, 0}, .yaw = yaw, .roll = 45})
            .Panel({0, -0.2f, -0.01f}, glm::vec2(0.4f), border);
    }
    for (int i = 0; i < kTongues; ++i) {
        // The tongues follow the lowered outer edge, from -0.06 to 0.94, a third of it each.
        const float low = 1.0f * i / kTongues - 0.06f;
        flag.Sheet({{1, low, 0}, {1, low + 1.0f / kTongues, 0}, {1.34f, low + 0.05f, 0}}, border);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
