#include "skills/voz_eved/dragons.hpp"

#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/voz_eved/dragon_flight.hpp"
#include "skills/voz_eved/voz_eved.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The length of a dragon, in metres.
constexpr NumberOption DragonLength{"-zarncbdragonlen", 4};
/// The lesser dragons of a fan are of the simpler model.
constexpr OnWhenOne SimpleDragons{"-zarncblod", true};
/// How many fly, whatever the skill's level.
constexpr IntegerOption DragonCount{"-zarnbenchdragons"};

constexpr int kMostDragons = 3;

/// What the dragons of one cast share.
struct Draw {
    float side = Random::Shared().Chance(0.5f) ? 1 : -1;
    float phase = kAnyAngle();

    DragonLane Lane(DragonKind kind, int lane, int count) const {
        return {.kind = kind,
                .lane = lane,
                .count = count,
                .laneSgn = lane % 2 == 0 ? side : -side,
                .phase = 360.0f * lane / count + phase,
                .length = DragonLength() > 0 ? DragonLength() : DragonLength.usual};
    }
};

void CbDragonLane(const SkillCast& cast, const DragonLane& lane) {
    const std::optional<Aim> aim = Aim::Of(cast);
    if (aim && ZARN_SkillBench::On() && AtlasSheet::Of(CB_HANGLONG_ATLAS) != nullptr) {
        ZARN_SkillBench::Play(*aim, DragonFlight(lane), TickGroup::Dragon);
    }
}

}  // namespace

void CbDragon(const SkillCast& cast, DragonKind kind, int count) {
    const Draw draw;
    const int least = kind == DragonKind::Erupt ? 2 : 1;
    const int lanes = Clamp(count, least, kMostDragons);
    // The log tells how many were asked for; an eruption shares its circle among those that come.
    const int told = kind == DragonKind::Erupt ? lanes : std::max(count, lanes);
    for (int lane = 0; lane < lanes; ++lane) {
        CbDragonLane(cast, draw.Lane(kind, lane, told));
    }
}

void CbDragonFan(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets) {
    constexpr float kSmall = 0.62f;  // of a dragon's length
    const Draw draw;
    for (int i = 0; i < Count(targets); ++i) {
        const bool isMain = i < 2;
        const bool simple = SimpleDragons() && (!isMain || ZARN_WebEnv::IOS());
        DragonLane lane = draw.Lane(DragonKind::Fan, i, Count(targets));
        lane.length *= isMain ? 1.0f : kSmall;
        lane.detail = simple ? DragonDetail::Low : DragonDetail::Full;
        CbDragonLane({.hero = hero, .to2 = targets[i].to2, .target = targets[i].follow}, lane);
    }
}

int HangLongCount(int level) {
    const int asked = DragonCount();
    if (asked > 0) {
        return std::min(asked, kMostDragons);
    }
    return level < 3 ? 1 : level < 5 ? 2 : 3;
}

bool HangLong(Seq& fx) {
    CbDragon(fx.aim.cast, DragonKind::Palm, fx.aim.cast.extraHits + 1);
    return false;
}

bool TiemLong(Seq& fx) {
    CbDragon(fx.aim.cast, DragonKind::Erupt, 3);
    return false;
}

}  // namespace Orvessa::Keepwright::Skills
