#include "realtime/battlefield/scene/battle_scene.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/scene/camps.hpp"
#include "realtime/battlefield/scene/forest.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/battlefield/scene/ground.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnUnlessZero HasTrees{"-zarnbftrees"};
constexpr IntegerOption MostTrees{"-zarnbftreecap", 1500};

}  // namespace

/// The war has a scene of its own.
void MpBfScene::Furnish() {
    if (MpBattlefield::BfActive() && !Stage::room.isWar) {
        TerrainBegin();
        BfBuildScene();
    }
}

void MpBfScene::TerrainBegin() {
    terrain_.reset();
    if (BfTerrain::BfTerrainOn()) {
        const BfTerrain hills = BfTerrain::Of(lab.Find<MpBattlefield>()->match.map);
        terrain_.emplace(lab.scene, [hills](float x, float z) { return hills.GroundY(x, z); });
    }
}

void MpBfScene::BfBuildScene() const {
    const double start = ZARN_MpLab::Now();
    const BfMatch& match = lab.Find<MpBattlefield>()->match;
    BfGround(lab.scene, match.map, lab.Grid());
    const int trees = HasTrees() ? BfForest() : 0;
    BfFortress(lab.scene, BfFortressPlan(match.map.bfL));
    for (const int team : {0, 1}) {
        BfCampProps(lab.scene, match.map.camps.at(team), team, team == lab.link.myTeam);
    }
    const std::string took = F(ZARN_MpLab::Now() - start);
    Log::Info("[BF] dung canh xong {} ms | cay {} | cong trinh {}", took, trees, match.bfB.size());
    lab.log.L(fmt::format("BF_SCENE,{},ms={},trees={}", F(ZARN_MpLab::Now()), took, trees));
}

/// Gives how many plants there are models for.
int MpBfScene::BfForest() const {
    if (lab.Grid() == nullptr) {
        return 0;
    }
    int count = 0;
    const BfMap& map = lab.Find<MpBattlefield>()->match.map;
    for (MpKit::Plant plant : PlanBfForest(map, *lab.Grid(), MostTrees())) {
        plant.at = lab.scene.G(plant.at);
        count += MpKit::Tree(lab.scene.root, plant) ? 1 : 0;
    }
    return count;
}

}  // namespace Orvessa::Keepwright
