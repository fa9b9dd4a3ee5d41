/*
 * Tests one frame's move of a blade tip against the buildings of the battle on show, and plays the
 * effects where it crosses one. A hit is noted by the building's id and time, which
 * RecentBladeContact reads to tell whether the blade has already shown that hit. The effect on the
 * building is placed in the 2D view, while the push on the scenery needs the same point carried
 * over into the 3D world. PendingHit is separate state: a single target that expires by itself.
 */
#include "heroes/blade/building_contact.hpp"

#include <map>

#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_mat.hpp"
#include "services/audio/sfx.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

/// When each building was last struck, in game time.
std::map<std::int64_t, float> bladeContactT;

void Remember(std::int64_t buildingId) {
    // Old entries go before the new one is written, so the map holds little more than the
    // buildings struck within the last 0.6 s.
    std::erase_if(bladeContactT, [](const auto& contact) {
        return !BuildingContact::RecentBladeContact(contact.first);
    });
    bladeContactT[buildingId] = Time::Now();
}

void ShowMaterial(const Building& building, Vec3 onGround, float height, float cellSize) {
    constexpr int kOrderBias = 160;
    constexpr float kVolume = 0.5f;
    const ZARN_HitMat::Mat material = ZARN_HitMat::Of(&building.data());
    // The height is kept between 0.1 and 1.2 m, and each metre lifts the effect by half a cell: a
    // tip at 2 m shows it 0.6 cells up.
    const Vec3 at = onGround + kUp * (cellSize * Clamp(height, 0.1f, 1.2f) / 2);
    ZARN_HitMat::Play(material, at, ZARN_TempArt::Order(at.y, kOrderBias));
    ZARN_Sfx::At2D(ZARN_HitMat::SfxOf(material), at, ZarnPrio::Nearby, kVolume);
}

void StirScenery(const BladeSweep& sweep, Vec3 point) {
    // A point that has no place in the 3D world leaves the scenery still; the building's own
    // effect has been played by then.
    if (const std::optional<Vec3> at = ZARN_World3D::To3D(point, Clamp(sweep.height, 0.0f, 1.5f))) {
        ZARN_WorldReact::Impact({.element = ZARN_WorldReact::HeroElement(),
                                 .force = WorldImpact::Force::LIGHT,
                                 .position = *at,
                                 .direction = Normalized(sweep.to - sweep.from),
                                 .radius = 0.4f,
                                 .source = "RND01_CONTACT"});
    }
}

}  // namespace

Handle<Building> BuildingContact::RndContact(const BladeSweep& sweep) {
    constexpr float kMarginCells = 0.15f;
    if (!Stage::IsShowing(Stage::View::Battle) || !UI_Main::instanse || !UI_Main::instanse->_grid) {
        return {};
    }
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        const Handle<Building> building = piece.node ? piece.node->Get<Building>() : nullptr;
        if (!building) {
            continue;
        }
        const Vec3 centre = CellCenter(*building);
        const auto side = static_cast<float>(std::max(building->rows(), building->columns()));
        // The footprint is treated as a square on its longer side. A building of 2 by 3 cells
        // reaches 1.5 + 0.15 = 1.65 cells from its centre.
        const float halfSide = grid.cellSize * (side / 2 + kMarginCells);
        if (const std::optional<Vec3> point = SegRect(sweep.from, sweep.to, centre, halfSide)) {
            Remember(piece.id);
            ShowMaterial(*building, *point, sweep.height, grid.cellSize);
            StirScenery(sweep, *point);
            // The first match in the list's order ends the search, so one sweep strikes one
            // building, not necessarily the closest.
            return building;
        }
    }
    return {};
}

bool BuildingContact::RecentBladeContact(std::int64_t buildingId) {
    constexpr float kRecentSeconds = 0.6f;
    const auto contact = bladeContactT.find(buildingId);
    return contact != bladeContactT.end() && Time::Now() - contact->second < kRecentSeconds;
}

std::optional<Vec3> BuildingContact::SegRect(Vec3 a, Vec3 b, Vec3 centre, float halfSide) {
    constexpr float kNoMoveSquared = 1e-8f;
    const float lengthSquared = LengthSquared(b - a);
    // Projects the centre onto the move. From (0, 0) to (4, 0) with the centre at (1, 1), the
    // share is 4 / 16, the point (1, 0) and the offset (0, 1), which lies inside from a half side
    // of 1 on. A tip that hardly moved is tested where it is, as the division would have no length
    // to work with.
    const Vec3 point =
        lengthSquared > kNoMoveSquared ? Lerp(a, b, Dot(centre - a, b - a) / lengthSquared) : a;
    const Vec3 offset = glm::abs(point - centre);
    return std::max(offset.x, offset.y) <= halfSide ? std::optional(point) : std::nullopt;
}

void PendingHit::Expect(Handle<Node> building) {
    PendingHitTarget = building;
    PendingHitTime = Time::Now();
}

Handle<Node> PendingHit::Target() {
    constexpr float kKeptFor = 1.5f;
    // The target is not cleared on expiry, only withheld. The start time of -99 makes it count as
    // expired before the first Expect.
    return Time::Now() - PendingHitTime < kKeptFor ? PendingHitTarget : Handle<Node>();
}

}  // namespace Orvessa::Keepwright
