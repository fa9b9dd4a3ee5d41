/*
 * Turns hits on buildings and units into debris and a sound. BuildingHit and UnitHit first ask
 * Budget, which limits effects both overall and for each target, then choose a material and a
 * point, and hand over to Play. Play makes a short-lived node, has Debris fill it, and may leave a
 * blood spot. The budget is shared by both kinds of hit, so a crowd of units can use up the
 * effects of buildings.
 */
#include "figures/hits/hit_mat.hpp"

#include <array>
#include <unordered_map>

#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/debris.hpp"
#include "services/audio/sfx.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

using Mat = ZARN_HitMat::Mat;

constexpr int kMostInASecond = 30;
constexpr float kRestOfATarget = 0.2f;
constexpr std::int64_t kUnitKeyOffset = 1000000;  ///< keeps units apart from buildings
constexpr int kOrderBias = 160;
constexpr float kChestCells = 0.45f;
constexpr float kEffectSeconds = 3.5f;

struct Words {
    std::string_view name;
    std::string_view sound;
};
// Indexed by the value of Mat, so the rows must follow the order of that enum.
constexpr std::array<Words, 4> kWords{{{"WOOD", "mat_wood_crack"},
                                       {"STONE", "mat_stone_hit"},
                                       {"FLESH", "mat_flesh_hit"},
                                       {"METAL", "mat_metal_clang"}}};

struct {
    std::unordered_map<std::int64_t, float> lastT;  ///< when each key was last admitted
    float secT = 0;                                 ///< when this second began
    int secN = 0;                                   ///< effects in it
} budget;

/// Somewhere on the lower part of the building's front.
Vec3 ScatterOn(const Building& building) {
    Random& random = Random::Shared();
    const int side = std::max(std::min(building.rows(), building.columns()), 1);
    // For a building of 3 by 3 cells the reach is 1.05 cells: the point lies up to that far to
    // either side, and from 0.525 below the centre to 0.105 above it.
    const float reach = 0.35f * ZARN_HitMat::C() * side;
    return {random.Range(-reach, reach), random.Range(0.0f, 0.6f * reach) - 0.5f * reach, 0};
}

Vec3 Chest() {
    return kUp * (kChestCells * ZARN_HitMat::C());
}

}  // namespace

float ZARN_HitMat::C() {
    return ZARN_FX::CellSize();
}

Mat ZARN_HitMat::Of(const Data::Building* record) {
    using enum Data::BuildingID;
    if (!record) {
        return Mat::WOOD;
    }
    // Comes before the switch, so the tag wins over the id: a tagged cannon would bleed instead of
    // giving sparks.
    if (record->id == guard || record->zarnTag == Data::BuildingTag::kDefendingMaster) {
        return Mat::FLESH;
    }
    switch (record->id) {
        case cannon:
        case xbow:
        case infernotower:
            return Mat::METAL;
        case archertower:
        case mortor:
        case airdefense:
        case wizardtower:
        case bombtower:
            return Mat::STONE;
        default:
            return Mat::WOOD;
    }
}

std::string ZARN_HitMat::SfxOf(Mat material) {
    return std::string(kWords.at(static_cast<int>(material)).sound);
}

std::string_view ZARN_HitMat::NameOf(Mat material) {
    return kWords.at(static_cast<int>(material)).name;
}

bool ZARN_HitMat::Budget(std::int64_t key) {
    const float now = Time::Now();
    const auto hasRested = [now](const auto& last) { return now - last.second >= kRestOfATarget; };
    // The second is a fixed window, not a sliding one: 30 effects late in one window can be
    // followed at once by 30 in the next. Keys that have rested are dropped here, which keeps the
    // map from growing through a long fight.
    if (now - budget.secT > 1) {
        budget.secT = now;
        budget.secN = 0;
        std::erase_if(budget.lastT, hasRested);
    }
    const auto last = budget.lastT.find(key);
    if (budget.secN >= kMostInASecond || (last != budget.lastT.end() && !hasRested(*last))) {
        return false;
    }
    budget.lastT[key] = now;
    ++budget.secN;
    return true;
}

void ZARN_HitMat::BuildingHit(Handle<Building> building) {
    // The order matters: Budget records the hit as it admits it, so it is asked only once the
    // option and the building have passed.
    if (!On() || !building || !Budget(building->data().databaseID) || !UI_Main::instanse) {
        return;
    }
    const Mat material = Of(&building->data());
    const bool bleeds = material == Mat::FLESH;
    const Vec3 at = CellCenter(*building) + (bleeds ? Chest() : ScatterOn(*building));
    Play(material, at, ZARN_TempArt::Order(at.y, kOrderBias));
    // Only the sound differs for a wall; its debris still follows the material.
    const bool isWall = building->data().id == Data::BuildingID::wall;
    ZARN_Sfx::At2D(SfxOf(isWall ? Mat::STONE : material), at, ZarnPrio::Nearby,
                   bleeds ? 0.35f : 0.45f);
}

void ZARN_HitMat::UnitHit(std::int64_t id, Vec3 feet) {
    // Unit 5 gets the key -1000005, well below the database ids of buildings as long as those are
    // not hugely negative.
    if (!On() || !Budget(-id - kUnitKeyOffset)) {
        return;
    }
    const Vec3 at = feet + Chest();
    // Sorted by the feet, not the chest, so the effect is ordered by where the unit stands.
    Play(Mat::FLESH, at, ZARN_TempArt::Order(feet.y, kOrderBias));
    ZARN_Sfx::At2D(SfxOf(Mat::FLESH), at, ZarnPrio::Distant, 0.3f);
}

void ZARN_HitMat::Play(Mat material, Vec3 at, int order) {
    // Checked before the node is made, since Debris::Throw reads the effect sheet.
    if (!Debris::Ready()) {
        return;
    }
    const Handle<Node> effect =
        Stage::EndWithFight(Node::Create(fmt::format("~ZARN_HitMat_{}", NameOf(material))));
    effect->SetPosition(at);
    effect->DestroyAfter(kEffectSeconds);
    ++Spawned;
    // Logs the first six effects and then every hundredth.
    if (Spawned <= 6 || Spawned % 100 == 0) {
        Log::Info("[HITMAT] #{} {} tai {} o {:.2f} thu tu {}", Spawned, NameOf(material),
                  Format::Vector(at), C(), order);
    }
    Debris::Throw(effect, material, order);
    if (material == Mat::FLESH && Random::Shared().Chance(0.5f)) {
        Debris::LeaveBloodSpot(at, order);
    }
}

void ZARN_HitMat::Forget() {
    budget = {};
    Spawned = 0;
}

}  // namespace Orvessa::Keepwright
