/*
 * Moves a pool of at most kMost smoke columns over the places where squads fight. Each tick thins
 * the fights to distinct places, lets the plumes that exist claim the one near them, and hands the
 * rest to idle or new plumes. The list of wanted places is shared along the way: Follow takes out
 * what it claims, so the order of the two loops keeps two plumes off one fight.
 */
#include "realtime/war/fights/battle_smoke.hpp"

#include <algorithm>

#include "realtime/scene/floor.hpp"
#include "realtime/war/fights/smoke_column.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsSameFight(MpPoint one, MpPoint other) {
    // Squares are compared, so the limit is 400: a fight 12 m and 16 m off along the axes is
    // exactly 20 m away and counts as another.
    constexpr float kWithin = 20.0f;  // metres
    return (one - other).SquaredLength() < kWithin * kWithin;
}

}  // namespace

int BattleSmoke::Smoking() const {
    return static_cast<int>(std::ranges::count_if(
        kvPlumes, [](const Plume& plume) { return plume.smoke && plume.smoke->IsEmitting(); }));
}

void BattleSmoke::KvPlumeTick(const MpScene& scene, const std::vector<MpPoint>& fights) {
    std::vector<MpPoint> wanted = Wanted(fights);
    // They go with the room's scene, when that is built anew.
    std::erase_if(kvPlumes, [](const Plume& plume) { return !plume.smoke; });
    for (Plume& plume : kvPlumes) {
        Follow(scene, plume, wanted);
    }
    for (const MpPoint place : wanted) {
        if (Plume* plume = IdlePlume(scene)) {
            plume->at = place;
            Place(scene, *plume);
        }
    }
}

std::vector<MpPoint> BattleSmoke::Wanted(const std::vector<MpPoint>& fights) {
    std::vector<MpPoint> wanted;
    for (const MpPoint fight : fights) {
        const bool isNew = std::ranges::none_of(
            wanted, [fight](MpPoint other) { return IsSameFight(fight, other); });
        // The first fight of a group gives its place, and distinct places beyond kMost get no
        // smoke in this tick.
        if (isNew && wanted.size() < kMost) {
            wanted.push_back(fight);
        }
    }
    return wanted;
}

/// Takes its fight out of those that still want smoke.
void BattleSmoke::Follow(const MpScene& scene, Plume& plume, std::vector<MpPoint>& wanted) {
    constexpr float kPace = 0.3f;  // of the way, in each tick
    const auto fight =
        std::ranges::find_if(wanted, [&](MpPoint place) { return IsSameFight(place, plume.at); });
    if (fight == wanted.end()) {
        // The plume stays in the pool, and IdlePlume gives it out again once its last smoke is
        // gone.
        plume.smoke->Stop();
        return;
    }
    // A fight 10 m away draws the smoke 3 m nearer, then 2.1 m, so it glides and does not jump.
    plume.at = plume.at + (*fight - plume.at) * kPace;
    wanted.erase(fight);
    Place(scene, plume);
}

void BattleSmoke::Place(const MpScene& scene, const Plume& plume) {
    constexpr float kAboveGround = 1.5f;
    plume.smoke->GetNode()->SetPosition(scene.WP(InRoom(plume.at) + kUp * kAboveGround));
    plume.smoke->Play();
}

// The pointer goes into the vector and holds only until the next plume is added. KvPlumeTick drops
// plumes without smoke before this reads them.
BattleSmoke::Plume* BattleSmoke::IdlePlume(const MpScene& scene) {
    const auto idle =
        std::ranges::find_if(kvPlumes, [](const Plume& plume) { return !plume.smoke->IsLive(); });
    if (idle != kvPlumes.end()) {
        return &*idle;
    }
    if (kvPlumes.size() == kMost) {
        return nullptr;
    }
    const SmokeColumn column{.name = "~kvPlume" + std::to_string(kvPlumes.size()),
                             .rate = 3.5f,
                             .size = 5,
                             .color = {{0.55f, 0.5f, 0.44f, 0.8f}, {0.38f, 0.35f, 0.32f, 0.75f}},
                             .most = 30};
    kvPlumes.push_back({.smoke = KvSmokeColumn(scene.root, scene.U(), column)});
    return &kvPlumes.back();
}

}  // namespace Orvessa::Keepwright
