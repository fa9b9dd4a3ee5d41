// The seats of rule and learning.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// Levels from which the hall gains something more, beyond its last change of stage at level 8:
// court pillars at 9, yellow glaze at 10, a second upper storey at 11.
constexpr int kPillaredHall = 9;
constexpr int kImperialHall = 10;
constexpr int kLastHall = 11;

// Levels up to 3 give stage 1, levels 4 to 7 stage 2, and levels from 8 on stage 3. Only the roof
// is overridden after that: stage 2 and levels 8 and 9 keep the roof of their stage.
Style HallStyle(int level) {
    const Style style = StyleOf(level >= 8 ? 3 : level >= 4 ? 2 : 1);
    return style.Tiled(level >= kImperialHall ? kYellowGlaze
                       : style.stage == 1     ? kLacquer
                                              : style.roof);
}

/// A walled room behind a porch of columns. Returns the top of both.
Builder PorchedRoom(const Builder& floor, const Style& style, glm::vec3 size) {
    // The porch is taken out of the given depth, not added to it. With a depth of 1.9 the walls
    // are 1.54 deep and centred at z = 0.18, so their back stays at 0.95 while their front draws
    // in to -0.59, behind the columns at -0.95.
    constexpr float kPorch = 0.36f;
    Walls(floor.At(0, 0, kPorch / 2), style, size - glm::vec3(0, 0, kPorch));
    Colonnade(floor.At(0, 0, -size.z / 2), style, size.x, size.y, 4);
    return floor.Above(size.y);
}

/// A low storey between two roofs: a painted band under the eaves.
Builder Clerestory(const Builder& floor, const Style& style, glm::vec2 plan, float height) {
    const Finish band = style.Thatched() ? style.wall : style.post.With(Pattern::Planks);
    floor.Box({.size = {plan.x, height, plan.y}, .finish = band});
    // Set 0.02 in front of the band, so that the two faces don't share a plane and flicker.
    floor.Panel({0, height * 0.12f, -plan.y / 2 - 0.02f}, {plan.x * 0.36f, height * 0.4f},
                style.metal);
    return floor.Above(height);
}

/// The tall pillars that mark the way into a hall's court.
void CourtPillar(const Builder& site, const Style& style) {
    // The shaft can stay open, because the metal cap begins at the same radius and height (0.13 at
    // 1.0) and closes over it.
    site.Lathe(
        {.profile = {{0.17f, 0}, {0.13f, 1.0f}}, .sides = 4, .open = true, .finish = kPaleStone});
    site.Lathe({.profile = {{0.13f, 1.0f}, {0.22f, 1.12f}, {0, 1.42f}},
                .sides = 4,
                .finish = style.metal});
}

// Most props depend on the stage, but the pillars depend on the level itself: a hall of level 8
// already has its last stage, and gets its pillars one level later.
void FurnishCourt(const Builder& court, const Style& style, int level) {
    Banner(court.At(1.72f, 0, -1.7f), 1.6f + 0.25f * style.stage, kRedCloth);
    Drum(court.At(-1.4f, 0, -1.35f));
    if (style.stage > 1) {
        Banner(court.At(-1.78f, 0, 1.75f), 2.2f + 0.25f * style.stage, kRedCloth);
    }
    if (style.stage == kStageCount) {
        // The incense urn before the steps.
        Jar(court.At({.at = {0, 0, -1.45f}, .stretch = {1.2f, 0.8f, 1.2f}}), kBronze, kFlame);
    }
    if (level >= kPillaredHall) {
        CourtPillar(court.At(-0.7f, 0, -1.62f), style);
        CourtPillar(court.At(0.7f, 0, -1.62f), style);
    }
}

void TrainingDummy(const Builder& site) {
    // The post ends at 0.68, where the wide base of the straw cone sits on it.
    site.Lathe({.profile = {{0.09f, 0}, {0.09f, 0.68f}}, .sides = 5, .finish = kWood});
    site.Bar({-0.26f, 0.52f, 0}, {0.26f, 0.52f, 0}, 0.06f, kTimber);
    site.Lathe({.profile = {{0.22f, 0.68f}, {0, 0.86f}}, .sides = 6, .finish = kThatch});
}

/// A round window with rays, like a star.
void StarWindow(const Builder& wall, const Style& style) {
    // The pitch lays the discs against an upright wall, so their y offsets become small distances
    // from it: the dark pane lies in front of the larger disc, which shows as a rim 0.08 wide.
    const Builder pane = wall.At({.pitch = -90});
    pane.Disc({0, 0.012f, 0}, 0.29f, 10, style.Thatched() ? kLacquer : kGilt);
    pane.Disc({0, 0.024f, 0}, 0.21f, 10, kRoom);
}

}  // namespace

void Hall(const Builder& site, int level) {
    const Style style = HallStyle(level);
    const glm::vec2 plan(2.9f, 1.9f);
    const Builder court = site.Above(0.07f);
    site.Box({.size = {3.75f, 0.07f, 3.75f}, .finish = style.stage == 1 ? kSand : kPaving});
    FurnishCourt(court, style, level);
    // The plinth is pushed back by 0.45 to leave a forecourt toward -z. It is 2.35 deep, so its
    // front is at -0.725, while the paving runs on to -1.875.
    const Builder floor = Plinth(court.At(0, 0, 0.45f), style, plan + 0.45f);
    Builder top = PorchedRoom(floor, style, {plan.x, 1.05f + 0.08f * style.stage, plan.y});
    for (const float side : {-1.0f, 1.0f}) {
        Lantern(top.At(side * 0.95f, -0.12f, -plan.y / 2 - 0.2f));
    }

    // Holds the plan of the topmost storey so far, which the final roof must fit. It goes from 2.9
    // by 1.9 to 2.2 by 1.28, and at level 11 to 1.5 by 0.66. A third round would leave a depth of
    // only 0.04.
    glm::vec2 storey = plan;
    for (int skirt = 0; skirt < (level >= kLastHall ? 2 : 1); ++skirt) {
        const glm::vec2 upper = storey - glm::vec2(0.7f, 0.62f);
        top = Clerestory(SkirtOver(top, style, storey, upper), style, upper,
                         0.26f + 0.14f * style.stage);
        storey = upper;
    }
    const Builder ridge = RoofOver(top, style, storey);
    if (style.stage == kStageCount) {
        // The sun that the ridge's two horns face.
        Wheel(ridge.Above(0.22f), 0.21f, 0.08f, kGilt);
    }
}

void MartialHall(const Builder& site, const Style& style) {
    // The dark glaze goes to the house alone; the spear rack further down gets the style as it
    // came.
    House(site.At(0, 0, 0.72f), style.Tiled(kNightGlaze), {2.2f, 1.0f, 0.95f});
    const Builder ring = site.At(0.1f, 0, -0.72f);
    ring.Lathe({.profile = {{0.8f, 0}, {0.76f, 0.14f}}, .sides = 10, .finish = style.plinth});
    // The ring's top is at 0.14, and each smaller disc lies 0.01 above the one before. The sand
    // therefore covers all but a red border 0.1 wide, and the middle mark stays visible on it.
    ring.Disc({0, 0.15f, 0}, 0.66f, 10, kLacquer);
    ring.Disc({0, 0.16f, 0}, 0.56f, 10, kSand);
    ring.Disc({0, 0.17f, 0}, 0.17f, 8, kLacquer);
    TrainingDummy(site.At({.at = {-1.1f, 0, -1.1f}, .yaw = 30}));
    Drum(site.At({.at = {1.12f, 0, -1.05f}, .yaw = 25, .scale = 0.9f}));
    if (style.stage > 1) {
        SpearRack(site.At({.at = {-1.2f, 0, -0.4f}, .yaw = 90, .scale = 0.85f}), style);
        Banner(site.At(1.35f, 0, -0.3f), 1.5f + 0.1f * style.stage, kSaffron);
    }
}

void Library(const Builder& site, const Style& style) {
    const Style glazed = style.Tiled(kJadeGlaze);
    glm::vec2 plan(1.6f);
    Builder top = Walls(Plinth(site, style, glm::vec2(2.3f)), style, {plan.x, 0.95f, plan.y});
    // Adds one storey per stage, each 0.76 times as wide as the one below: 1.6, then 1.216, 0.924
    // and 0.702 at stage 3. Both top and plan must move on together, as the next skirt and the
    // last roof are built from them.
    for (int storey = 0; storey < style.stage; ++storey) {
        const glm::vec2 upper = plan * 0.76f;
        const Builder floor = SkirtOver(top, glazed, plan, upper);
        floor.Box(
            {.size = {upper.x, 0.52f, upper.y}, .finish = style.stage == 3 ? kLime : style.wall});
        for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
            floor.At({.yaw = yaw})
                .Panel({0, 0.03f, -upper.y / 2 - 0.01f}, {upper.x * 0.3f, 0.3f}, style.post);
        }
        top = floor.Above(0.52f);
        plan = upper;
    }
    RoofOver(top, glazed, plan);
    for (const float side : {-1.0f, 1.0f}) {
        Jar(site.At({.at = {side * 0.8f, 0, -1.3f}, .scale = 0.7f}), kVerdigris, kGloom);
    }
}

void Academy(const Builder& site, const Style& style) {
    const Style glazed = style.Tiled(kBlueGlaze);
    const Builder floor = Plinth(site, style, glm::vec2(2.3f));
    for (const glm::vec3& corner : CornersOf(glm::vec2(1.35f))) {
        floor.Box(
            {.at = corner, .size = {0.3f, 0.9f, 0.3f}, .finish = style.stage == 1 ? kWood : kLime});
    }
    // The map table.
    floor.Box({.size = {0.7f, 0.28f, 0.7f}, .finish = kTimber});
    // Just above the table's top at 0.28, and narrower, so that a wooden edge of 0.05 shows around
    // it.
    floor.Floor({0, 0.29f, 0}, {0.6f, 0.6f}, kCanvas);

    // The same 0.9 as the height of the corner piers, which carry the deck.
    const Builder deck = floor.Above(0.9f);
    deck.Box({.size = {1.85f, 0.12f, 1.85f}, .finish = kBoards});
    const Finish panels = style.stage == 1 ? kWattle : kLacquer.With(Pattern::Planks);
    deck.Box({.size = {1.25f, 1.2f, 1.25f}, .finish = panels});
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        const Builder side = deck.At({.yaw = yaw});
        StarWindow(side.At(0, 0.58f, -0.625f), style);
        // Each turn adds one rail and the post at one end of it; the next turn brings the post for
        // the other end. Four turns close the railing with four posts, just inside the deck's edge
        // at 0.925.
        side.Bar({-0.87f, 0.32f, -0.87f}, {0.87f, 0.32f, -0.87f}, 0.05f, style.post);
        side.Bar({-0.87f, 0.1f, -0.87f}, {-0.87f, 0.42f, -0.87f}, 0.08f, style.post);
    }
    Builder top = deck.Above(1.2f);
    glm::vec2 plan(1.25f);
    if (style.stage == kStageCount) {
        top = Clerestory(SkirtOver(top, glazed, plan, plan * 0.66f), style, plan * 0.66f, 0.34f);
        // Must follow the upper storey, which still needs the old plan for its skirt; the roof
        // then gets the plan of the storey it covers.
        plan *= 0.66f;
    }
    RoofOver(top, glazed, plan);
    Banner(site.At(1.3f, 0, -1.25f), 1.5f, kIndigo);
}

void ClanHall(const Builder& site, const Style& style) {
    const Builder terrace = Keep(site, style, {2.7f, 0.85f, 2.2f});
    Battlements(terrace, style, {2.2f, 1.78f}, 4);
    RoofOver(Walls(terrace, style, {1.55f, 0.85f, 1.0f}), style, {1.55f, 1.0f});
    // Both banners stand at opposite corners of the battlements: 1.1 and 0.89 are half of their
    // 2.2 by 1.78.
    Banner(terrace.At(1.1f, 0, -0.89f), 0.95f, kIndigo);
    Banner(terrace.At(-1.1f, 0, 0.89f), 1.2f, kIndigo);
}

}  // namespace Orvessa::Keepwright::Content::Models
