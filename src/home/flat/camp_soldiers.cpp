/*
 * Draws the player's trained units as small figures standing in rows inside the army camps, with a
 * label of housing taken against room. Update gathers a Muster through Call and compares it with
 * the last one drawn; only a difference makes DrawUp clear the old figures and place new ones
 * through Add and AddLabel. GiveWay works on the figures already there and hides those that would
 * stand before a building being placed.
 */
#include "home/flat/camp_soldiers.hpp"

#include "base/pieces/building_points.hpp"
#include "engine/text/world_text.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/flat/flat_actor.hpp"
#include "home/tiers/visual_tier.hpp"
#include "home/town_on_show.hpp"
#include "session/player.hpp"
#include "sprites/temp_art.hpp"
#include "ui/kit.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPerCamp = 12;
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
    // Places fill rows of four from the way in towards the back, each row 0.36 of a cell deeper.
    // In a 4 by 4 camp with an OutDir of (0, -1), halfWidth is 1.45 and halfDepth 2: place 0 lands
    // at cell + (0.55, 0.5), and place 5, the second in the second row, at about cell + (1.52,
    // 0.86).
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
    // A 3 by 3 building with cells of size 1 is 3 wide here, so a man counts when he is less than
    // 1.9 to either side of its centre and less than 1.95 below it.
    const float width = 0.5f * TownGrid()->cellSize * (building.columns() + building.rows());
    const Vec3 way = man - CellCenter(building);
    return std::abs(way.x) < width / 2 + kManWidth && way.y < 0 && way.y > -width / 4 - kManHeight;
}

}  // namespace

CampSoldiers::Muster CampSoldiers::Call() {
    Muster muster{.capacity = ZARN_BaseProgression::Housing().cap, .camps = Camps()};
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (unit.ready) {
            muster.army.push_back(unit.id);
            // Each unit takes at least one place, even if its data gives 0 or less.
            muster.housing += std::max(unit.hosing, 1);
        }
    }
    // Sorted so that the same units in another order compare equal and are not drawn again.
    std::ranges::sort(muster.army);
    return muster;
}

bool CampSoldiers::Update() {
    if (!Player::instanse) {
        return false;
    }
    Muster muster = Call();
    // muster_ is empty before the first call, so that call draws whatever the muster holds.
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
        soldier->SetActive(!placed || !Covers(soldier->Position(), *placed));
    }
}

void CampSoldiers::DrawUp(const Muster& muster) {
    std::ranges::for_each(soldiers_, &Destroy<Node>);
    Destroy(label_);
    soldiers_.clear();
    const std::vector<Camp>& camps = muster.camps;
    if (camps.empty()) {
        return;
    }
    // How many stand in each camp so far. Units are dealt to the camps in turn: with two camps,
    // units 0, 2 and 4 go to the first, 1 and 3 to the second.
    std::vector<int> taken(camps.size());
    for (std::size_t i = 0; i < muster.army.size(); ++i) {
        int& place = taken[i % camps.size()];
        // A full camp takes no more, and the units left over stay undrawn. A unit without a figure
        // leaves its place to the next one dealt to this camp.
        if (place < kPerCamp && Add(muster.army[i], camps[i % camps.size()], place)) {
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
    // Without any capacity the army never counts as full.
    const bool isFull = muster.capacity >= 1 && muster.housing >= muster.capacity;
    campLabel_ =
        fmt::format("{}  {}/{}", isFull ? "ĐỦ QUÂN" : "Quân", muster.housing, muster.capacity);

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

}  // namespace Orvessa::Keepwright
