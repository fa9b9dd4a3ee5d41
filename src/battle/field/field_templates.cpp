/*
 * Builds, once per scene, the hidden originals from which a battlefield copies its shots, figures,
 * health bars and spell effects, and finds them again by kind or name. Kinds without an original
 * of their own borrow another's. Build sets the shared instance that the lookups go through, and
 * it reads the home grid's cell size, so the town has to exist first. The free functions at the
 * end place another player's buildings on that same home grid and bring the player's own town
 * back.
 */
#include "battle/field/field_templates.hpp"

#include <numbers>

#include "base/building/building.hpp"
#include "base/town_sprites.hpp"
#include "core/lookup.hpp"
#include "data/troop_tables.hpp"
#include "engine/scene/time.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;

constexpr int kShotOrder = 7000;  ///< over everything that stands
constexpr int kAreaOrder = TownSorting::kSelection;

/// The length of each shot's picture, in world units.
constexpr std::pair<const char*, float> kShots[] = {
    {"arrow", 0.42f}, {"bolt", 0.58f}, {"stone", 0.36f}, {"fire", 0.55f}};

/// A lightning strike: it flickers out.
class Flash : public Component {
public:
    std::unique_ptr<Component> Copy() const override { return std::make_unique<Flash>(*this); }

private:
    void Update() override {
        constexpr float kSeconds = 0.45f;
        Color& color = GetNode()->GetInTree<SpriteRenderer>()->color;
        // Opacity falls at a steady rate and stops at 0: a full strike is gone after 0.45 seconds,
        // and a frame of 0.045 seconds takes off a tenth.
        color.a = MoveTowards(color.a, 0, Time::Delta() / kSeconds);
    }
};

/// The troop's portrait stands in for it, until the raid's presentation gives it a body.
Handle<BattleUnit> AddFigure(Handle<Node> holder, UnitID kind) {
    constexpr float kSide = 0.6f;
    const std::string name(Data::ToString(kind));
    const Handle<Node> node = Node::Create(name, holder);
    const auto addSide = [&](const char* side, bool mirrored) -> Handle<Node> {
        // Raised by half its side, so that the node marks the feet: a side of 0.6 centred at 0.3
        // reaches from 0 to 0.6.
        const auto picture = AddPicture(
            node, side, {.path = "Icons/unit_" + name, .at = {0, kSide / 2}, .size = Vec2(kSide)});
        // All four sides use the same portrait; flipping the back and the left is what tells them
        // apart.
        picture->flipX = mirrored;
        return picture;
    };
    const Handle<Node> chest = Node::Create("Chest", node);
    // Half-way up the portrait, at 0.3. Shots leave from this node and are also aimed at it.
    chest->SetLocalPosition(kUp * kSide / 2.0f);
    return node->Add<BattleUnit>(kind, UnitLook{.front = addSide("Front", /*mirrored=*/false),
                                                .back = addSide("Back", /*mirrored=*/true),
                                                .right = addSide("Right", /*mirrored=*/false),
                                                .left = addSide("Left", /*mirrored=*/true),
                                                .targetPoint = chest,
                                                .shootPoint = chest});
}

/// The picture of a kind's shots; whether it shoots at all is decided by its record. The
/// swordsman's template has none, because the hero borrows it.
std::string ShotOf(UnitID kind) {
    switch (kind) {
        case UnitID::barbarian:
            return "";
        case UnitID::archer:
        case UnitID::headhunter:
            return "arrow";
        case UnitID::balloon:
        case UnitID::bowler:
            return "stone";
        // Covers melee kinds as well, which is harmless because ShootsProjectiles goes by the
        // record's range and speed.
        default:
            return "fire";
    }
}

// The area pictures are sized for a radius of one world unit, matching the world radius that
// SpellSpawnCallBack hands over. With a cell of 1 by 0.5 on the screen and a scalar cell size of
// 0.5, a picture measures about 2.83 by 1.41.
Handle<UI_SpellEffect> AddSpellEffect(Handle<Node> holder, const BuildGrid& grid) {
    constexpr float kStrikeSide = 4;
    const Handle<Node> node = Node::Create("SpellEffect", holder);
    // A circle of cells is an ellipse on the screen.
    const Vec2 size = grid.grid.cellSize * std::numbers::sqrt2_v<float> / grid.cellSize;
    const auto addArea = [&](const std::string& kind) -> Handle<Node> {
        return AddPicture(node, kind,
                          {.path = "Battle/area_" + kind, .size = size, .order = kAreaOrder});
    };
    // Stands beside the effect and not beneath it, so copying the effect's node does not copy the
    // strike along.
    const Handle<Node> strike = Node::Create("LightningStrike", holder)->Add<Flash>();
    // The picture is 4 high and its centre lies 1.6 up, so it reaches from 0.4 below the struck
    // point to 3.6 above it.
    AddPicture(strike, "Bolt",
               {.path = "Battle/lightning",
                .at = {0, 0.4f * kStrikeSide},
                .size = Vec2(kStrikeSide),
                .order = kShotOrder});
    return node->Add<UI_SpellEffect>(SpellLook{.lightnignEffect = addArea("lightning"),
                                               .healingEffect = addArea("healing"),
                                               .rageEffect = addArea("rage"),
                                               .freezeEffect = addArea("freeze"),
                                               .invisibilityEffect = addArea("invisibility"),
                                               .lightnignPulse = strike});
}

Handle<UI_Bar> AddHealthBar(Handle<Node> holder) {
    const auto bar = UI_Bar::Build(holder, "HealthBar", "ZARN/zarn_bar_son", /*labelled=*/false);
    bar->height = 0.012f;
    bar->aspect = 3;
    return bar;
}

}  // namespace

// The order matters: the holder and the instance come first, then the shots, then the figures that
// refer to those shots.
void FieldTemplates::Build() {
    const Handle<Node> holder = Node::Create("FieldTemplates");
    // Keeps the originals from being drawn or updated; only their copies come to life, under an
    // active parent.
    holder->SetActive(false);
    // Set before the loops, because they fill the templates through it.
    instance = holder->Add<FieldTemplates>();

    for (const auto& [name, length] : kShots) {
        const Handle<Node> shot = Node::Create(fmt::format("Shot_{}", name), holder);
        AddPicture(shot, "Picture",
                   {.path = fmt::format("Battle/shot_{}", name),
                    .size = Vec2(length),
                    .order = kShotOrder});
        // The key is the bare name, such as "arrow", although the node is called "Shot_arrow".
        instance->projectiles_[name] = shot->Add<UI_Projectile>();
    }
    for (const UnitID kind : Data::EnumValues<UnitID>()) {
        // Only kinds numbered below this one get a figure of their own. The order of the enum
        // therefore decides who has to borrow through HeroTemplate.
        if (kind < UnitID::chuongmon) {
            const Handle<BattleUnit> figure = AddFigure(holder, kind);
            figure->projectileTemplate = instance->Projectile(ShotOf(kind));
            instance->battleUnits.push_back(figure);
        }
    }
    instance->healthBarTemplate = AddHealthBar(holder);
    instance->spellEffectTemplate = AddSpellEffect(holder, *UI_Main::instanse->_grid);
}

BuildingPrefab FieldTemplates::BattleTemplate(Data::BuildingID kind) {
    using enum Data::BuildingID;
    return UI_Main::instanse->GetBuildingPrefab(kind == guard ? archertower : kind);
}

// The guard is checked first, so the size in its record is ignored. For other kinds a record with
// zero rows or columns leaves the building's present size alone.
void FieldTemplates::FixFootprint(Building& building, const Data::Building& record) {
    if (record.id == Data::BuildingID::guard) {
        building.SetSize(1, 1);
    } else if (record.rows > 0 && record.columns > 0) {
        building.SetSize(record.rows, record.columns);
    }
}

Handle<BattleUnit> FieldTemplates::GetUnitTemplate(UnitID kind) const {
    const auto found = std::ranges::find(battleUnits, kind, &BattleUnit::id);
    return found == battleUnits.end() ? Handle<BattleUnit>() : *found;
}

Handle<BattleUnit> FieldTemplates::HeroTemplate(UnitID kind) const {
    using enum UnitID;
    // An added troop with an attack range borrows the archer, and one without borrows the
    // swordsman. The hero takes the swordsman too when he has no troop record. Any other kind gets
    // an empty handle.
    const Data::ZarnSiegeDef* troop = Data::ZarnTroopDef(kind);
    if (troop == nullptr && kind != chuongmon) {
        return {};
    }
    return GetUnitTemplate(troop != nullptr && troop->attackRange > 0 ? archer : barbarian);
}

Handle<UI_Projectile> FieldTemplates::Projectile(const std::string& name) const {
    return ValueOr(projectiles_, name, Handle<UI_Projectile>());
}

// ---- Other players' towns

Handle<Building> PlaceForeignBuilding(const BuildingPrefab& prefab, const Data::Building& record) {
    const Handle<Building> building = prefab.building->Instantiate();
    building->databaseID = record.databaseID;
    // The prefab's size is only the fallback, and FixFootprint may replace it. Both come before
    // the placing, so that the building is placed with its final size: a 3 by 3 prefab whose
    // record says 2 by 2 is placed as 2 by 2.
    building->SetSize(prefab.row->rows, prefab.row->columns);
    FieldTemplates::FixFootprint(*building, record);
    building->PlacedOnGrid(record.x, record.y, /*notMovingIntended=*/true);
    building->ShowBase(false);
    building->ForceData(record);
    UI_Main::instanse->_grid->buildings.push_back(building);
    return building;
}

void ShowOwnTown() {
    // In this order: a sync redraws only the view that is showing.
    UI_Main::instanse->SetStatus(true);
    Player::instanse->SyncData(Player::instanse->data);
}

int LastTownHallLevel(const std::vector<Data::Building>& buildings) {
    // Searched from the back, so of two halls with levels 3 and 5, in that order, the result is 5.
    const auto hall = std::ranges::find(buildings.rbegin(), buildings.rend(),
                                        Data::BuildingID::townhall, &Data::Building::id);
    return hall == buildings.rend() ? 1 : hall->level;
}

}  // namespace Orvessa::Keepwright
