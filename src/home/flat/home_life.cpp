#include "home/flat/home_life.hpp"

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/flat/flat_actor.hpp"
#include "home/ground/home_slice.hpp"
#include "home/tiers/visual_tier.hpp"
#include "home/town_on_show.hpp"
#include "home/villagers/city_life.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view FARM = "TEMP_VY_MAPANIM_GIAGAO_01";
constexpr std::size_t kMostFarms = 2;

std::vector<Footprint> Farms() {
    std::vector<Footprint> farms;
    for (const Handle<Building>& building : BuildingsOnShow()) {
        if (building->id == Data::BuildingID::elixirmine && farms.size() < kMostFarms) {
            farms.push_back(building->GetFootprint());
        }
    }
    return farms;
}

Vec3 BesideFarm(const Footprint& farm) {
    return TownGrid()->PointToWorld(
        {static_cast<float>(farm.x) - 0.55f,
         static_cast<float>(farm.y) + 0.35f * static_cast<float>(farm.rows)});
}

}  // namespace

void ZARN_HomeLife::Boot() {
    if (!_i && !ZARN_HomeSlice::Off()) {
        _i = CreatePersistent<ZARN_HomeLife>("~ZARN_HomeLife");
    }
}

/// Another player's town has neither the player's workers nor their army, and a room has no use for
/// them.
std::optional<ZARN_HomeLife::Map> ZARN_HomeLife::WantedMap() {
    const bool isTaken = Stage::IsShowing(Stage::View::Scout) || Stage::room.inWorld;
    if (isTaken || BuildingsOnShow().empty()) {
        return std::nullopt;
    }
    return Stage::IsShowing(Stage::View::Battle) ? Map::Battle : Map::Home;
}

void ZARN_HomeLife::Update() {
    const std::optional<Map> wanted = WantedMap();
    if (!wanted) {
        scene_.reset();
        return;
    }
    const int battle = wanted == Map::Battle ? Stage::battleSerial() : 0;
    if (!scene_ || scene_->map != wanted || scene_->battleSig != battle) {
        scene_ = std::make_unique<Scene>(*wanted, battle);
        Populate();
    }
    if (wanted == Map::Home) {
        UpdateFarms();
        UpdateCamps();
    } else if (!scene_->fled && Stage::raid.IsRunning()) {
        Flee();
    }
    scene_->walkers.Step(BuildingsOnShow(), Time::Delta());
    if (wanted == Map::Battle) {
        fledInside = scene_->walkers.CountInside();
    }
    HideUnder3D();
}

void ZARN_HomeLife::Populate() {
    Strollers& walkers = scene_->walkers;
    if (scene_->map == Map::Home) {
        walkers.SendWorkers(BuildingsOnShow());
        homeWorkers = walkers.Count();
    } else {
        walkers.PlaceCivilians(BuildingsOnShow());
        battleCivilians = walkers.Count();
    }
}

void ZARN_HomeLife::Flee() {
    scene_->fled = true;
    scene_->walkers.Flee(BuildingsOnShow());
    Log::Info("[ZARN_HL] tran bat dau: {} dan phu chay vao nha", scene_->walkers.Count());
}

/// Someone pounds rice beside each of the first farms.
void ZARN_HomeLife::UpdateFarms() {
    const std::vector<Footprint> farms = Farms();
    std::vector<Handle<Node>>& actors = scene_->farms;
    while (actors.size() < farms.size() && !ZARN_World3D::HomeOn()) {
        const Handle<ZARN_DirSprite> driver =
            AddFlatActor(scene_->root, {.name = "~HL_farm",
                                        .visual = std::string(FARM),
                                        .place = BesideFarm(farms[actors.size()]),
                                        .scale = ZARN_VisualTier::HomeActorScale(),
                                        .fps = 9});
        if (!driver) {
            break;
        }
        actors.push_back(driver->GetNode()->Parent());
    }
    for (std::size_t i = 0; i < actors.size(); ++i) {
        actors[i]->SetActive(i < farms.size());
        if (i < farms.size()) {
            actors[i]->SetPosition(BesideFarm(farms[i]));
        }
    }
    farmStations = Count(farms);
}

void ZARN_HomeLife::UpdateCamps() {
    if (scene_->soldiers.Update()) {
        campSoldiers = scene_->soldiers.Count();
        campLabel = scene_->soldiers.Label();
        scene_->hid3d = false;
    }
    scene_->soldiers.GiveWay();
}

/// Figures in 3D stay, and so do texts.
void ZARN_HomeLife::HideUnder3D() {
    const bool hides = ZARN_CityLife::Count() > 0 && ZARN_World3D::Shown();
    if (std::exchange(scene_->hid3d, hides) != hides) {
        for (const auto& sprite : scene_->root->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
            sprite->forcedOff = hides;
        }
    }
}

}  // namespace Orvessa::Keepwright
