/*
 * Converts points between the screen, the 2D world and the battle grid, and finds the enemy
 * building under a point. Both picks hand a scoring function to `Best`, which keeps the lowest
 * score: `GroundPick` scores by distance on the grid, `ScreenPick` by the upright shape on the
 * screen. Before it scores, `ScreenPick` sends one ray into the 3D city to learn which house is
 * seen at the point, and all scores share that answer. Nothing is kept here between calls: the
 * camera, the view push and the drawn nodes are read afresh.
 */
#include "combat/controls/picking.hpp"

#include <limits>
#include <optional>

#include "combat/controls/hero_link.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "heroes/figure/char_3d.hpp"
#include "services/language/language.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/view_push.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

/// A world vector in cells along the grid's two axes; zero when they span no plane.
Vec2 LocalToBattle(Vec2 vector) {
    constexpr float kLeastArea = 1e-6f;
    const Vec3 origin = BattleToWorld({0, 0});
    const Vec2 x(BattleToWorld({1, 0}) - origin);
    const Vec2 y(BattleToWorld({0, 1}) - origin);
    const float area = x.x * y.y - x.y * y.x;
    if (std::abs(area) < kLeastArea) {
        return {0, 0};
    }
    // Solves vector = a * x + b * y for the cells a and b by Cramer's rule. With x = (1, 0.5) and
    // y = (-1, 0.5) the area is 1, and the vector (0, 1) gives (1, 1): one cell along each axis.
    return Vec2(vector.x * y.y - vector.y * y.x, vector.y * x.x - vector.x * x.y) / area;
}

Vec2 WorldToScreen(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    return camera ? Stage::viewPush.AsSeen(camera->WorldToScreen(point)) : Vec2(0);
}

// Infinity never passes the strict `<` in `Best`, so a miss cannot win, and where all miss the
// result stays -1.
constexpr float kMiss = std::numeric_limits<float>::infinity();

/// The living building of the lowest score, and the first of equals.
int Best(const Battle& sim, const std::function<float(int index)>& scoreOf) {
    int best = -1;
    float lowest = kMiss;
    for (int index = 0; index < Count(sim._buildings); ++index) {
        const float score = Alive(sim, index) ? scoreOf(index) : kMiss;
        if (score < lowest) {
            lowest = score;
            best = index;
        }
    }
    return best;
}

float SideOf(const Sim::Building& building) {
    return static_cast<float>(std::max(building.building.columns, building.building.rows));
}

/// How high a pointer takes it, in cells: a mouse as it is drawn, a finger all alike.
float HeightOf(const Sim::Building& building) {
    constexpr float kLeast = 1.4f;
    if (MOB()) {
        return kLeast;
    }
    constexpr float kFlat = 2.0f;
    constexpr float kTall = 4.0f;
    using enum Data::BuildingID;
    switch (building.building.id) {
        case archertower:
        case mortor:
        case laboratory:
        case tangkinh:
        case donthu:
            return kTall;
        case elixirmine:
        case armycamp:
        case cannon:
        case voduong:
        case cho:
            return kFlat;
        default:
            // A building of 3 by 3 cells counts as 3 high, one of 1 by 1 as 1.4.
            return std::max(kLeast, SideOf(building));
    }
}

Handle<ZARN_GuardSkin> SkinOf(int index) {
    const Handle<Node> node = Stage::BuildingNodeAt(index);
    return node ? node->Get<ZARN_GuardSkin>() : Handle<ZARN_GuardSkin>();
}

/// The same of a figure.
float HeightOfFigure(int index) {
    constexpr float kForFingers = 2.3f;
    constexpr float kAtFullScale = 2.55f;
    constexpr float kGuardScale = 0.9f;
    if (MOB()) {
        return kForFingers * ZARN_ZoomRead::UnitK();
    }
    const Handle<ZARN_GuardSkin> skin = SkinOf(index);
    // Without a skin the factor is 0.9, so the height is 2.55 * 0.9 = 2.295 before the zoom, close
    // to the 2.3 for fingers.
    return kAtFullScale * (skin ? skin->scaleMul : kGuardScale) * ZARN_ZoomRead::UnitK();
}

/// A hero is a picture over the 3D world, so no house hides one.
bool IsHero(int index) {
    const Handle<ZARN_GuardSkin> skin = SkinOf(index);
    return skin && skin->ds && skin->ds->GetNode()->Get<ZARN_Char3D>();
}

/// The house whose walls or roof the player sees at a point.
struct SeenHouse {
    int index = -1;  ///< none
    float distance = kMiss;
    Ray ray{};

    /// One who stands there is hidden at that point.
    bool Hides(Vec3 feet) const {
        const std::optional<Vec3> foot = index >= 0 ? ZARN_World3D::To3D(feet) : std::nullopt;
        const Vec3 ahead(ray.direction.x, 0, ray.direction.z);
        // The right side is how far along the ray one gets level with the feet, measured over the
        // ground only. With the origin (0, 8, 0), the direction (0, -0.8, 0.6) and feet at (0, 0,
        // 6) it is 3.6 / 0.36 = 10, so a house hit at 7 hides them and one hit at 12 does not.
        return foot && distance < Dot(*foot - ray.origin, ahead) / Dot(ray.direction, ahead);
    }
};

SeenHouse HouseAt(const Battle& sim, Vec2 point) {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (MOB() || !camera || !ZARN_World3D::Shown()) {
        return {};  // a finger covers more than a point
    }
    SeenHouse seen{.ray = camera->ScreenToRay(point)};
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        // Alive is asked first, since the site's index is used to read the building right after
        // it. Walls are never the seen house; the picking by shape deals with them.
        if (!Alive(sim, site.simIndex) || sim._buildings[site.simIndex].IsWall()) {
            continue;
        }
        const float distance = DistanceToModel(*site.go, seen.ray).value_or(kMiss);
        if (distance < seen.distance) {
            seen.index = site.simIndex;
            seen.distance = distance;
        }
    }
    // If `WallAt` reports something nearer than the house, the house is not what the player sees
    // there. The empty result then neither favours a building nor hides a figure.
    return WallAt(seen.ray).distance < seen.distance ? SeenHouse() : seen;
}

float ScreenScore(const Battle& sim, int index, Vec2 point, const SeenHouse& house) {
    constexpr float kReachPerCell = 0.45f;
    constexpr float kFingerShare = 0.06f;  // of the screen's height
    constexpr float kMouseShare = 0.015f;
    // A mouse that is on a building means it, also where the walls behind show beside it.
    const float wallPenalty = MOB() ? 0.5f : 1.0f;
    constexpr float kSeen = 0.99f;  // only figures before it come first

    const Sim::Building& building = sim._buildings[index];
    const Vec2 centre = ToVec(building.worldCenterPosition);
    const Vec3 feet = FeetOf(sim, index);
    const Vec2 foot = WorldToScreen(feet);
    // Pixels per cell at this building, the unit for its height and reach below. Without a main
    // camera both points fall on (0, 0), so the cell is 0 and the building is a miss.
    const float cell = Distance(BattleToScreen(centre), BattleToScreen(centre + Vec2(1, 0)));
    if (cell < 1) {
        return kMiss;
    }
    const bool isFigure =
        building.IsZarnMaster() || building.building.id == Data::BuildingID::guard;
    // The ray has hit this very house, so its rough upright shape is not consulted. At 0.99 it
    // beats the other buildings, which start at 1, but yields to a figure close to the pointer.
    if (index == house.index) {
        return kSeen;
    }
    if (isFigure && !IsHero(index) && house.Hides(feet)) {
        return kMiss;
    }
    const float height = cell * (isFigure ? HeightOfFigure(index) : HeightOf(building));
    // On a screen 1000 pixels high with cells of 40, a figure is taken within 15 + 18 = 33 pixels
    // by a mouse and within 60 + 18 = 78 by a finger.
    const float tolerance = (MOB() ? kFingerShare : kMouseShare) * Screen::Size().y +
                            kReachPerCell * cell * (isFigure ? 1 : SideOf(building));
    // The shape is an upright line from the foot to the height. Clamping the pointer's y to that
    // line gives its nearest point, so beside the line only the sideways distance counts.
    const float gap = Distance(point, Vec2(foot.x, Clamp(point.y, foot.y, foot.y + height)));
    if (gap > tolerance) {
        return kMiss;
    }
    // The whole part ranks the kinds: figures from 0, buildings from 1, walls from 2 for a mouse
    // but from 1.5 for a finger. The rest stays within 1, so with a finger a wall at 1.5 + 0.1 can
    // still beat a building at 1 + 0.8.
    const float score = (isFigure ? 0.0f : 1.0f) + (building.IsWall() ? wallPenalty : 0.0f);
    if (MOB() || gap > tolerance / 2) {
        return score + gap / tolerance;
    }
    // A mouse is on it. Of several, what stands in front hides the others.
    constexpr float kFrontFirst = 0.1f;
    // A lower foot on the screen gives a lower score: at 200 of 1000 pixels it adds 0.02, at 600
    // it adds 0.06. The sum stays under the 0.5 that a mere near miss of the same kind adds at
    // least.
    return score + kFrontFirst * Clamp01(foot.y / Screen::Size().y);
}

}  // namespace

Vec3 BattleToWorld(Vec2 point) {
    return Stage::SimToWorld({point.x, point.y});
}

Vec2 BattleToScreen(Vec2 point) {
    return WorldToScreen(BattleToWorld(point));
}

Vec2 ScreenToBattle(Vec2 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return {0, 0};
    }
    // For a camera that looks along z this is its distance from the plane z = 0: at z = -10 the
    // depth is 10.
    const float depth = -camera->GetNode()->Position().z;
    const Vec3 world = camera->ScreenToWorld({Stage::viewPush.AtRest(point), depth});
    return LocalToBattle(Vec2(world - BattleToWorld({0, 0})));
}

Vec2 ScreenDirToBattle(Vec2 direction) {
    return LocalToBattle(direction);
}

bool Alive(const Battle& sim, int building) {
    // The building is read only once `Stands` has agreed to the index.
    return sim.Stands(building) &&
           Battle::IsBuildingCanBeAttacked(sim._buildings[building].building.id);
}

std::string NameOf(const Battle& sim, int building) {
    using enum Data::BuildingID;
    static constexpr std::pair<Data::BuildingID, std::string_view> kNames[] = {
        {townhall, "Nhà chính"}, {goldmine, "Mỏ"},          {elixirmine, "Mỏ"},
        {goldstorage, "Kho"},    {elixirstorage, "Kho"},    {buildershut, "Lều thợ"},
        {armycamp, "Trại quân"}, {barracks, "Doanh trại"},  {wall, "Tường"},
        {cannon, "Pháo"},        {archertower, "Tháp tên"}, {guard, "Lính gác"},
    };
    if (!InRange(building, sim._buildings)) {
        return "?";
    }
    const Sim::Building& named = sim._buildings[building];
    // The tag is tested before the table, because a defending master is named by its tag whatever
    // its building id.
    if (named.building.zarnTag == Data::BuildingTag::kDefendingMaster) {
        return "Tướng thủ";
    }
    for (const auto& [kind, name] : kNames) {
        if (kind == named.building.id) {
            return std::string(name);
        }
    }
    return Language::GetBuildingName(named.building.id, named.building.level);
}

Vec3 FeetOf(const Battle& sim, int building) {
    const Sim::Building& drawn = sim._buildings[building];
    const Handle<ZARN_GuardSkin> skin =
        drawn.IsZarnMaster() ? SkinOf(building) : Handle<ZARN_GuardSkin>();
    // A master is placed where its skin's `ds` node is now. Others, and a master without that
    // node, fall back to the centre the simulation gives.
    return skin && skin->ds ? skin->ds->GetNode()->Position()
                            : BattleToWorld(ToVec(drawn.worldCenterPosition));
}

Vec2 FeetOnScreen(const Battle& sim, int building) {
    return WorldToScreen(FeetOf(sim, building));
}

int GroundPick(const Battle& sim, Vec2 point) {
    constexpr float kMasterHalfSize = 0.9f;
    constexpr float kMargin = 0.35f;
    return Best(sim, [&](int index) {
        const Sim::Building& building = sim._buildings[index];
        // The longer side counts in both directions, so a 3 by 2 building reaches 1.5 + 0.35 =
        // 1.85 cells from its centre each way. Where such squares overlap, the nearest centre
        // wins.
        const float half =
            building.IsZarnMaster() ? kMasterHalfSize : SideOf(building) / 2 + kMargin;
        const Vec2 gap = ToVec(building.worldCenterPosition) - point;
        return std::abs(gap.x) > half || std::abs(gap.y) > half ? kMiss : LengthSquared(gap);
    });
}

bool TakesTap(const Battle& sim, int building, Walls walls) {
    // The test for -1 must come first, as a pick that found nothing would otherwise be used as an
    // index.
    return building >= 0 && (walls == Walls::Count || !sim._buildings[building].IsWall());
}

int ScreenPick(const Battle& sim, Vec2 point) {
    const SeenHouse house = HouseAt(sim, point);
    return Best(sim, [&](int index) { return ScreenScore(sim, index, point, house); });
}

}  // namespace Orvessa::Keepwright::Combat
