/*
 * Keeps the home hero posted before the village, facing outward. TakePost stores the plan and
 * forgets the last place; Update acts when its period is due, and has WalkOut pick a place when
 * the idle hero is not where he was sent. The facing is kept by ZARN_HomeHero and not by this
 * object, which is why the static Dismiss can clear it.
 */
#include "features/bandits/hero_guard.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "home/home_hero.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kThere = 1.5f;      ///< so near is near enough
constexpr float kLookAhead = 6.0f;  ///< beyond the post

bool IsHeroAt(Vec2 cell) {
    return Distance(ZARN_HomeHero::Cell(), cell) <= kThere;
}

bool IsBlocked(Vec2 cell) {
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
    guardReached = Vec2(-99.0f);
    heroGuardT.Hurry();
}

void HeroGuard::Dismiss() {
    ZARN_HomeHero::FaceCell.reset();
}

void HeroGuard::Update() {
    if (!ZARN_HomeHero::Exists() || !heroGuardT.IsDue(Time::Now())) {
        return;
    }
    if (ZARN_HomeHero::Idle() && !IsHeroAt(guardReached)) {
        WalkOut();
    }
    ZARN_HomeHero::FaceCell = heroGuard + kLookAhead * Normalized(heroGuard - guardCenter);
}

/// To the post, or else as near to it as walls and houses allow.
void HeroGuard::WalkOut() {
    const Vec2 inward = Normalized(guardCenter - heroGuard);
    // The search goes in whole cells and stops short of passing the village's middle: a post 11.5
    // cells out gives 12 tries, from 0 to 11.
    const int farthest = FloorToInt(Distance(guardCenter, heroGuard));
    for (int back = 0; back <= farthest; ++back) {
        const Vec2 cell = heroGuard + static_cast<float>(back) * inward;
        if (IsBlocked(cell)) {
            continue;
        }
        if (IsHeroAt(cell)) {
            guardReached = cell;
            return;
        }
        // The place is noted only once WalkTo accepts it; a refusal moves the search on to the
        // next one inward.
        if (ZARN_HomeHero::WalkTo(cell)) {
            guardReached = cell;
            LogPost(cell, back);
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright
