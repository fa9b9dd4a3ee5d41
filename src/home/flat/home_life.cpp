/*
 * Fills the flat town with people: workers, farm figures and camp soldiers at home, and civilians
 * who run for the houses in a battle. ZARN_HomeLife::Update chooses a map each frame and keeps one
 * scene for it, replacing the scene when the map or the battle changes and dropping it when no map
 * is wanted. At home it then refreshes farms and camps; CampSoldiers redraws its figures only when
 * the army or a camp has changed. Strollers move on both maps, and HideUnder3D comes last, since
 * the steps before it can add sprites.
 */
#include "home/flat/home_life.hpp"

#include "base/building/building.hpp"
#include "base/camera/camera_controller.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/world_text.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/flat/strollers.hpp"
#include "home/ground/home_slice.hpp"
#include "home/town_on_show.hpp"
#include "home/villagers/city_life.hpp"
#include "session/player.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/kit.hpp"
#include "ui/layout/free_view.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

// ---- CampSoldiers

namespace {

constexpr int kPerRow = 4;

/// A camp's tents stand at the back, and the 3D town turns its models.
std::vector<Camp> Camps() {
    std::vector<Camp> camps;
    for (const Handle<Building>& building : BuildingsOnShow()) {
        if (building->id == Data::BuildingID::armycamp) {
            camps.push_back({.cell = {building->currentX(), building->currentY()},
                             .size = {building->columns(), building->rows()},
                             .door = std::max(ZARN_W3DCity::DoorSideOf(building), 0)});
        }
    }
    return camps;
}

/// In cells.
Vec2 PlaceIn(const Camp& camp, int place) {
    constexpr float kFromSide = 0.55f;
    constexpr float kFirstRow = 0.5f;
    constexpr float kRowGap = 0.36f;
    // along runs at right angles to out, so the same sums serve a way in on any side. In a 3 by 4
    // camp with an OutDir of (1, 0), the first row stands at x 2.5 from the camp's cell, with y
    // from 0.55 to 3.45, and the second row at x 2.14.
    const Vec2 out = OutDir(camp.door);
    const Vec2 along(-out.y, out.x);
    const Vec2 half = 0.5f * Vec2(camp.size);
    const float halfWidth = std::abs(Dot(along, half)) - kFromSide;
    const float halfDepth = std::abs(Dot(out, half));
    const auto column = static_cast<float>(place % kPerRow) / (kPerRow - 1);
    const auto row = static_cast<float>(place / kPerRow);
    return Vec2(camp.cell) + half + along * (halfWidth * (2 * column - 1)) +
           out * (halfDepth - kFirstRow - kRowGap * row);
}

/// In the flat view, where whoever is nearer stands lower.
bool Covers(Vec3 man, const Building& building) {
    constexpr float kManHeight = 1.2f;
    constexpr float kManWidth = 0.4f;
    const float width = 0.5f * TownGrid()->cellSize * (building.columns() + building.rows());
    const Vec3 way = man - CellCenter(building);
    // Only a man below the building's centre on the screen can stand before it: for 2 by 2 cells
    // of size 1, less than 1.4 to a side and less than 1.7 down.
    return std::abs(way.x) < width / 2 + kManWidth && way.y < 0 && way.y > -width / 4 - kManHeight;
}

}  // namespace

CampSoldiers::Muster CampSoldiers::Call() {
    Muster muster{.capacity = ZARN_BaseProgression::Housing().cap, .camps = Camps()};
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (unit.ready) {
            muster.army.push_back(unit.id);
            muster.housing += std::max(unit.hosing, 1);
        }
    }
    // The order of the units in the data must not count as a change, and DrawUp needs units of a
    // kind side by side.
    std::ranges::sort(muster.army);
    return muster;
}

bool CampSoldiers::Update() {
    if (!Player::instanse) {
        return false;
    }
    Muster muster = Call();
    if (muster_ == muster) {
        return false;
    }
    DrawUp(muster);
    muster_ = std::move(muster);
    return true;
}

void CampSoldiers::GiveWay() const {
    const Handle<Building> placed = Building::buildInstanse;
    for (const Handle<Node>& soldier : soldiers_) {
        // Once nothing is being placed, all of them show again.
        soldier->SetActive(!placed || !Covers(soldier->Position(), *placed));
    }
    if (label_) {
        const CameraController& camera = *CameraController::instanse;
        const auto text = label_->Get<WorldText>();
        const Bounds words = text->WorldBounds();
        // IsInFreeView is asked about the screen box that the words take up, so the answer can
        // change as the camera moves.
        text->SetEnabled(IsInFreeView(
            Rect::Between(camera.WorldToScreen(words.Min()), camera.WorldToScreen(words.Max()))));
    }
}

void CampSoldiers::DrawUp(const Muster& muster) {
    constexpr std::size_t kPerCamp = 12;
    // What is destroyed is still drawn in this frame, unless it is hidden.
    soldiers_.push_back(label_);
    // The label goes the same way as the figures. It is an empty handle before the first draw,
    // which the check passes over.
    for (const Handle<Node>& old : soldiers_) {
        if (old) {
            old->SetActive(false);
            old->Destroy();
        }
    }
    soldiers_.clear();
    const std::vector<Camp>& camps = muster.camps;
    if (camps.empty()) {
        return;
    }
    std::vector<int> taken(camps.size());
    // Of a large army, some of each kind.
    const std::size_t shown = std::min(muster.army.size(), kPerCamp * camps.size());
    for (std::size_t i = 0; i < shown; ++i) {
        int& place = taken[i % camps.size()];
        // Even steps through the sorted army: with 30 trained and one camp, 12 are shown, those at
        // 0, 2, 5, 7 and so on up to 27. An army that fits is shown whole, as the index is then i
        // itself. With nobody trained the loop is not entered, so there is no division by 0.
        const Data::UnitID kind = muster.army[i * muster.army.size() / shown];
        if (Add(kind, camps[i % camps.size()], place)) {
            ++place;
        }
    }
    AddLabel(muster);
}

bool CampSoldiers::Add(Data::UnitID id, const Camp& camp, int place) {
    const std::string* visual = ZARN_TempArt::TROOP_VISUAL.Find(id);
    if (!visual) {
        return false;
    }
    const float scale = 0.72f * ZARN_VisualTier::HomeActorScale();
    const Handle<ZARN_DirSprite> driver =
        AddFlatActor(root_, {.name = "~HL_soldier",
                             .visual = *visual,
                             .place = TownGrid()->PointToWorld(PlaceIn(camp, place)),
                             .scale = scale,
                             .fps = random_.Range(8.0f, 11.0f),
                             .facing = {-0.6f, -0.8f}});
    if (!driver) {
        return false;
    }
    const Handle<Node> soldier = driver->GetNode()->Parent();
    ZARN_Npc3D::Attach(soldier, driver, id, scale);
    soldiers_.push_back(soldier);
    return true;
}

/// Below the first camp: its name stands above it.
void CampSoldiers::AddLabel(const Muster& muster) {
    constexpr float kDrop = 0.15f;
    constexpr int kOrder = 29100;
    constexpr Color kRoom{0.95f, 0.92f, 0.84f};
    constexpr Color kFull{1, 0.84f, 0.42f};
    const bool isFull = muster.capacity >= 1 && muster.housing >= muster.capacity;
    campLabel_ =
        fmt::format("{}  {}/{}", isFull ? "ĐỦ QUÂN" : "Quân", muster.housing, muster.capacity);

    // DrawUp returns before this when there are no camps, so there is a first one.
    const Camp& first = muster.camps.front();
    label_ = Node::Create("~HL_camp_label", root_);
    label_->SetPosition(TownGrid()->PointToWorld(first.cell) - kUp * kDrop);
    label_->SetLocalScale(0.5f);
    const auto text = label_->Add<WorldText>(
        campLabel_, TextFormat{.size = 3.6f, .align = TextAlign::Center, .wrap = false});
    text->SetFont(Kit::Font());
    text->SetOutline(0.22f, Color::Hex(0x140e08).WithAlpha(0.9f));
    text->color = isFull ? kFull : kRoom;
    text->boxSize = {5, 0.6f};
    text->sortingOrder = kOrder;
}

// ---- ZARN_HomeLife

namespace {

constexpr std::string_view FARM = "TEMP_VY_MAPANIM_GIAGAO_01";
constexpr std::size_t kMostFarms = 2;

std::vector<Footprint> Farms() {
    std::vector<Footprint> farms;
    for (const Handle<Building>& building : BuildingsOnShow()) {
        // The first two in the order of BuildingsOnShow; further farms get nobody.
        if (building->id == Data::BuildingID::elixirmine && farms.size() < kMostFarms) {
            farms.push_back(building->GetFootprint());
        }
    }
    return farms;
}

Vec3 BesideFarm(const Footprint& farm) {
    // Just outside the farm's low x side, about a third of the way along its rows: a farm at (10,
    // 6) with 3 rows gives (9.45, 7.05).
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
    // Two battles in a row share a map, so the serial tells them apart and gives the second its
    // own civilians. At home it stays 0 and forces no rebuild.
    const int battle = wanted == Map::Battle ? Stage::battleSerial() : 0;
    if (!scene_ || scene_->map != wanted || scene_->battleSig != battle) {
        scene_ = std::make_unique<Scene>(*wanted, battle);
        Populate();
    }
    if (wanted == Map::Home) {
        UpdateFarms();
        UpdateCamps();
    } else if (!scene_->fled && Stage::raid.IsRunning()) {
        // Flee sets fled, so this happens once in a scene.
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
    // While HomeOn holds no figures are added, but those already made are still placed below.
    while (actors.size() < farms.size() && !ZARN_World3D::HomeOn()) {
        const Handle<ZARN_DirSprite> driver =
            AddFlatActor(scene_->root, {.name = "~HL_farm",
                                        .visual = std::string(FARM),
                                        .place = BesideFarm(farms[actors.size()]),
                                        .scale = ZARN_VisualTier::HomeActorScale(),
                                        .fps = 9});
        if (!driver) {
            // Without its art the list would not grow and the loop would not end; the next frame
            // tries again.
            break;
        }
        actors.push_back(driver->GetNode()->Parent());
    }
    for (std::size_t i = 0; i < actors.size(); ++i) {
        // Figures beyond the number of farms are hidden, not destroyed, and serve again if a farm
        // returns. Setting the place each frame lets them follow a farm that is moved.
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
        // The new soldiers' sprites are not forced off yet. Forgetting the state makes HideUnder3D
        // go through the tree again in this same frame if the 3D town is up.
        scene_->hid3d = false;
    }
    scene_->soldiers.GiveWay();
}

/// Figures in 3D stay, and so do texts.
void ZARN_HomeLife::HideUnder3D() {
    const bool hides = ZARN_CityLife::Count() > 0 && ZARN_World3D::Shown();
    // exchange stores the new state and gives the old, so the tree is walked only when the two
    // differ.
    if (std::exchange(scene_->hid3d, hides) != hides) {
        // Soldiers hidden by GiveWay are inactive now but may show again later, so their sprites
        // must be set as well.
        for (const auto& sprite : scene_->root->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
            sprite->forcedOff = hides;
        }
    }
}

}  // namespace Orvessa::Keepwright
