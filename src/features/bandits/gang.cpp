/*
 * Plans where a raid's bandits and the defending hero stand, shows the bandits, and moves both.
 * PlanGang turns the village's extent and the raid's side into positions; BanditGang::Spawn takes
 * its ways and HeroGuard::TakePost the whole plan. After that, repeated calls of StepGang and
 * HeroGuard::Update carry the work on, and Clear and Dismiss end it. Bandits' positions are in
 * cells until the town grid turns them into world coordinates.
 */
#include "features/bandits/gang.hpp"

#include <functional>

#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/flat/strollers.hpp"
#include "home/home_hero.hpp"
#include "home/town_on_show.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::TownSide;

constexpr int kMostShown = 10;
constexpr float kGuardDistance = 1.5f;
constexpr float kStopDistance = 3.5f;
constexpr float kStartDistance = 9.0f;

/// A point before one side of the village: `along` runs from 0 to 1.
Vec2 Before(const Data::VillageExtent& village, TownSide side, float along, float distance) {
    const Vec2 first(village.minX, village.minY);
    const Vec2 last(village.maxX, village.maxY);
    // Both coordinates move along at once; each case keeps the one that runs beside its side and
    // replaces the other. For a village from (10, 10) to (30, 30), half way along the south at
    // distance 9 is (20, 1).
    const Vec2 on = first + (last - first) * along;
    switch (side) {
        case TownSide::South:
            return {on.x, first.y - distance};
        case TownSide::North:
            return {on.x, last.y + distance};
        case TownSide::West:
            return {first.x - distance, on.y};
        default:
            return {last.x + distance, on.y};
    }
}

bool IsAcross(TownSide side) {
    return side == TownSide::South || side == TownSide::North;
}

}  // namespace

TownSide SideOf(const ZarnBanditStatus& status) {
    // Sides are checked as numbers from 0 to East, so East has to stay the last of them: one added
    // behind it would be taken for East.
    const bool isKnown = status.side >= 0 && status.side <= static_cast<int>(TownSide::East);
    return isKnown ? static_cast<TownSide>(status.side) : TownSide::East;
}

GangPlan PlanGang(const Data::VillageExtent& village, const ZarnBanditStatus& status) {
    const TownSide side = SideOf(status);
    GangPlan plan;
    // The middle is a whole cell.
    plan.guardCenter = Vec2((village.minX + village.maxX) / 2, (village.minY + village.maxY) / 2);
    plan.heroGuard = Before(village, side, 0, kGuardDistance);
    (IsAcross(side) ? plan.heroGuard.x : plan.heroGuard.y) =
        IsAcross(side) ? plan.guardCenter.x : plan.guardCenter.y;

    // Seeded by the raid's uid, the stops are uneven but come out alike each time the raid is
    // planned. std::hash promises equal values for equal strings within one run of the program.
    Random jitter(std::hash<std::string>()(status.uid));
    const int shown = std::min(status.bandits, kMostShown);
    for (int index = 0; index < shown; ++index) {
        // A lone bandit stands in the middle, which also avoids dividing by zero; five stand at 0,
        // 0.25, 0.5, 0.75 and 1. A count of zero or less gives no ways.
        const float along =
            shown < 2 ? 0.5f : static_cast<float>(index) / static_cast<float>(shown - 1);
        plan.ways.push_back({Before(village, side, along, kStartDistance),
                             Before(village, side, along, kStopDistance + jitter.Value())});
    }
    return plan;
}

// ---- The bandits' figures

namespace {

constexpr const char* kVisual = "TEMP_TROOP_SANTAC_01";
constexpr const char* kFigureKind = "BANDIT";
constexpr int kEnemySide = 2;
constexpr float kSize = 0.95f;
constexpr float kWalkFps = 12;
constexpr float kStandFps = 8;
constexpr float kCellsASecond = 0.9f;

}  // namespace

void BanditGang::Spawn(const std::vector<BanditWay>& ways) {
    Clear();
    root = Node::Create("~ZARN_Bandits");
    const float scale = kSize * ZARN_VisualTier::HomeActorScale();
    for (const BanditWay& way : ways) {
        const Vec3 start = TownGrid()->PointToWorld(way.start);
        const Vec3 target = TownGrid()->PointToWorld(way.target);
        const Handle<ZARN_DirSprite> driver =
            AddFlatActor(root, {.name = fmt::format("~SonTac{}", gang.size()),
                                .visual = kVisual,
                                .place = start,
                                .scale = scale,
                                .fps = kWalkFps,
                                .facing = Vec2(target - start),
                                .action = std::string(SpriteAction::kWalk)});
        // A figure that could not be made is skipped, so Size() can be smaller than the number of
        // ways.
        if (!driver) {
            continue;
        }
        const Handle<Node> figure = driver->GetNode()->Parent();
        if (const auto model = ZARN_Npc3D::AttachKind(figure, driver, kFigureKind, scale)) {
            model->side = kEnemySide;
        }
        gang.push_back({figure, driver, way});
    }
}

void BanditGang::Clear() {
    Destroy(root);
    // IsShown() looks at this handle alone, so it is emptied together with the list.
    root = {};
    gang.clear();
}

void BanditGang::StepGang(float seconds) const {
    for (const Bandit& bandit : gang) {
        if (bandit.figure) {
            Walk(bandit, seconds);
        }
    }
}

void BanditGang::Walk(const Bandit& bandit, float seconds) {
    // A cell's length in world units is measured between two neighbours, which lets the speed be
    // set in cells. At 0.9 cells a second, the 5.5 cells from start to stop take about 6 seconds,
    // the jitter aside.
    const float cell = Distance(TownGrid()->CellToWorld(1, 0), TownGrid()->CellToWorld(0, 0));
    const float step = seconds * cell * kCellsASecond;
    const Vec3 way = TownGrid()->PointToWorld(bandit.way.target) - bandit.figure->Position();
    // A rest no longer than one step is left unwalked, so a bandit does not overshoot and swing
    // about its target, and no zero vector is normalized.
    if (Length(way) > step) {
        bandit.figure->SetPosition(bandit.figure->Position() + Normalized(way) * step);
        bandit.driver->FaceScreen(way);
    } else {
        bandit.driver->fps = kStandFps;
        bandit.driver->SetLoop(SpriteAction::kStand);
    }
}

// ---- The hero's post

namespace {

constexpr float kThere = 1.5f;      ///< so near is near enough
constexpr float kLookAhead = 6.0f;  ///< beyond the post

bool IsHeroAt(Vec2 cell) {
    return Distance(ZARN_HomeHero::Cell(), cell) <= kThere;
}

bool IsBlocked(Vec2 cell) {
    // Rounding down keeps cells below zero right: -1.5 lies in cell -2, where a cast would give
    // -1.
    return ZARN_W3DCity::IsBlocked(FloorToInt(cell.x), FloorToInt(cell.y));
}

void LogPost(Vec2 cell, int back) {
    const std::string detour =
        back == 0 ? "" : fmt::format(" (lui vao trong {} o, phia ngoai bi tuong chan)", back);
    Log::Info("[ZARN_BANDIT] nhan vat ra chan Son Tac tai {}{}", Format::Vector(cell, "0.0"),
              detour);
}

}  // namespace

void HeroGuard::TakePost(const GangPlan& plan) {
    heroGuard = plan.heroGuard;
    guardCenter = plan.guardCenter;
    // Stands for no place yet, so that an earlier post does not keep the hero from being sent to
    // this one.
    guardReached = Vec2(-99.0f);
    heroGuardT.Hurry();
}

void HeroGuard::Dismiss() {
    // An Update that is due afterwards sets the facing again, so the calls of Update have to stop
    // once the hero is dismissed.
    ZARN_HomeHero::FaceCell.reset();
}

void HeroGuard::Update() {
    if (!ZARN_HomeHero::Exists() || !heroGuardT.IsDue(Time::Now())) {
        return;
    }
    // A hero who is busy is left alone. One who is idle away from the place last chosen is sent
    // out again.
    if (ZARN_HomeHero::Idle() && !IsHeroAt(guardReached)) {
        WalkOut();
    }
    // The point looked at lies on the line from the village's middle through the post: from (20,
    // 20) through (20, 8.5) it is (20, 2.5).
    ZARN_HomeHero::FaceCell = heroGuard + kLookAhead * Normalized(heroGuard - guardCenter);
}

/// To the post, or else as near to it as walls and houses allow.
void HeroGuard::WalkOut() {
    const Vec2 inward = Normalized(guardCenter - heroGuard);
    constexpr int kPlacesTried = 15;
    // Tries the post itself, then places one cell further in each time, up to 14 cells. When none
    // will do, guardReached stays as it was, and a later Update tries again.
    for (int back = 0; back < kPlacesTried; ++back) {
        const Vec2 cell = heroGuard + static_cast<float>(back) * inward;
        if (IsBlocked(cell)) {
            continue;
        }
        // A hero who is already near enough needs no walk; noting the place keeps Update from
        // searching again while he stays there.
        if (IsHeroAt(cell)) {
            guardReached = cell;
            return;
        }
        if (ZARN_HomeHero::WalkTo(cell)) {
            guardReached = cell;
            LogPost(cell, back);
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
