/*
 * Holds the cards from which the player picks troops, the hero and spells, one card for each kind
 * with a queue of database ids behind it. AddHero and AddArmy fill them; a press on a card raises
 * its signal, which leads to Choose; TakeSelected then hands out one id for each deployment. At
 * most one card is chosen, by its place in units or in spells. A card whose ids have run out stays
 * in the bar but can no longer be chosen.
 */
#include "battle/screen/deploy_bar.hpp"

#include "battle/screen/bar_look.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/layout_groups.hpp"
#include "session/slice_client.hpp"
#include "stage/raid.hpp"
#include "ui/assets_bank.hpp"
#include "ui/edges.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Edges kRoot{28, 932, 1560, 1064};
// Also the side of the square cells: 1064 - 932 = 132.
constexpr float itemHeight = kRoot.Height();
constexpr float kSpacing = 14;

/// -1 when no card of the kind has anything left.
template <class Card, class Kind>
int PlaceOfFilled(const std::vector<Handle<Card>>& cards, Kind kind) {
    const auto card = std::ranges::find(cards, kind, &Card::id);
    return card != cards.end() && (*card)->count() > 0 ? static_cast<int>(card - cards.begin())
                                                       : -1;
}

}  // namespace

// ---- The cards

void DeployItem::OnCreated() {
    using namespace Template;
    constexpr float kReach = 24;  // its bright line then lies just outside the card
    _selectEffects = Kit::Panel(GetNode(), "Selected", "zarn_card_light",
                                {.offsetMin = {-kReach, kGap - kReach}, .offsetMax = Vec2(kReach)});
    Deselect();
    _buttonSelect = AddButton(GetNode(), "Button", {.offsetMin = {0, kGap}}, "",
                              {.onClick = [this] { Select(); }});
    _icon = AddIcon(_buttonSelect, "Icon", Placement::Inset(9, 9), nullptr);
    _haveText =
        AddLabel(_buttonSelect, "Have", Fractions({0.3f, 0.62f}, {0.92f, 0.97f}), "",
                 {.size = 34, .align = TextAlign::Right, .color = kWhite, .outlined = true});
}

void DeployItem::Add(std::int64_t databaseID) {
    // Ids leave in the order in which they came.
    ids_.push_back(databaseID);
    ShowCount(prefixes_.filling);
}

// Gives -1 when the card is empty.
std::int64_t DeployItem::Get() {
    std::int64_t first = -1;
    if (!ids_.empty()) {
        first = ids_.front();
        ids_.pop_front();
    }
    ShowCount(prefixes_.deploying);
    return first;
}

void DeployItem::ShowCount(std::string_view prefix) {
    _haveText->SetText(fmt::format("{}{}", prefix, count()));
}

void UI_BattleUnit::Initialize(Data::UnitID kind) {
    id = kind;
    const Ref<Sprite> icon = AssetsBank::GetUnitIcon(kind);
    // The bank's icon comes first, the template's art only where the bank has none.
    _icon->sprite = icon ? icon : Template::Art("Icons/unit_" + Data::ToString(kind));
}

void UI_BattleSpell::Initialize(Data::SpellID kind) {
    id = kind;
    _icon->sprite = AssetsBank::GetSpellIcon(kind);
}

// ---- The bar

DeployBar::DeployBar(Handle<Node> parent)
    : battleItemsGridRoot(AddRect(parent, "Items", kRoot)),
      battleItemsGrid(AddRect(battleItemsGridRoot, "Grid")) {
    // BarFit reads the options of this layout when it is made, and puts the layout back after two
    // rows.
    battleItemsGrid->GetNode()->Add<HorizontalLayout>(
        LinearOptions{.spacing = kSpacing, .alignment = Anchor::kBottomLeft});
}

Handle<Node> DeployBar::AddCell(std::string name) const {
    return AddRect(battleItemsGrid, std::move(name), Centered(Vec2(itemHeight)));
}

// Finds the card of the kind or makes it, so two units of one kind share a card that shows 2.
Handle<UI_BattleUnit> DeployBar::CardOf(Data::UnitID kind) {
    if (const auto known = std::ranges::find(units, kind, &UI_BattleUnit::id);
        known != units.end()) {
        return *known;
    }
    const auto card = units.emplace_back(AddCell("UI_BattleUnit")->Add<UI_BattleUnit>());
    card->Initialize(kind);
    // Keeps the kind and not the place, which is looked up anew at each press.
    card->chosen.Connect([this, kind] { UnitSelected(kind); });
    return card;
}

Handle<UI_BattleSpell> DeployBar::CardOf(Data::SpellID kind) {
    if (const auto known = std::ranges::find(spells, kind, &UI_BattleSpell::id);
        known != spells.end()) {
        return *known;
    }
    const auto card = spells.emplace_back(AddCell("UI_BattleSpell")->Add<UI_BattleSpell>());
    card->Initialize(kind);
    card->chosen.Connect([this, kind] { SpellSelected(kind); });
    return card;
}

void DeployBar::AddHero() {
    const auto card = CardOf(Data::UnitID::chuongmon);
    card->Add(Data::zarnHeroDatabaseID);
    // After Initialize, whose icon the portrait replaces.
    BarDecoration::DecorateHeroSlot(card);
}

void DeployBar::AddArmy(const Data::Player& player) {
    // Before the first TakeForAttackBar, so that each filling starts afresh.
    ZARN_SliceClient::ResetAttackBar();
    for (const int index : ZARN_SliceClient::AttackBarOrder(player.units)) {
        const Data::Unit& unit = player.units[index];
        // A unit that is not ready never reaches TakeForAttackBar.
        if (unit.ready && ZARN_SliceClient::TakeForAttackBar(unit)) {
            CardOf(unit.id)->Add(unit.databaseID);
        }
    }
    for (const Data::Spell& spell : player.spells) {
        if (spell.ready) {
            CardOf(spell.id)->Add(spell.databaseID);
        }
    }
}

void DeployBar::Clear() {
    // While the cards still exist, for Choose takes the light off the chosen one.
    Choose(-1, -1);
    ranOutAt_.reset();
    units.clear();
    spells.clear();
    battleItemsGrid->GetNode()->DestroyChildren();
}

void DeployBar::UnitSelected(Data::UnitID kind) {
    // An empty card gives -1, so pressing it also drops the earlier choice. The hero's then raises
    // heroSought, a troop's explains itself.
    Choose(PlaceOfFilled(units, kind), -1);
    if (Selected()) {
        return;
    }
    if (kind == Data::UnitID::chuongmon) {
        heroSought.Raise();
    } else {
        Toast("Loại quân này đã thả hết.");
    }
}

void DeployBar::SpellSelected(Data::SpellID kind) {
    Choose(-1, PlaceOfFilled(spells, kind));
}

void DeployBar::Choose(int unit, int spell) {
    // Must look up the old card before the two places change.
    if (const Handle<DeployItem> card = Selected()) {
        card->Deselect();
    }
    selectedUnit = unit;
    selectedSpell = spell;
    Stage::raid.selectedSpell = spell;
    if (const Handle<DeployItem> card = Selected()) {
        card->Highlight();
    }
}

// An empty handle when both places are -1.
Handle<DeployItem> DeployBar::Selected() const {
    if (InRange(selectedUnit, units)) {
        return units[selectedUnit];
    }
    return InRange(selectedSpell, spells) ? spells[selectedSpell] : Handle<UI_BattleSpell>();
}

// A card must be chosen, for it is used without a test. With 2 left, the first call leaves 1 and
// the card stays chosen; the second leaves 0 and drops the choice.
std::int64_t DeployBar::TakeSelected() {
    const Handle<DeployItem> card = Selected();
    const std::int64_t id = card->Get();
    if (card->count() == 0) {
        // Worked out before Choose clears selectedUnit. The hero and spells start no pause.
        const bool isTroop = selectedUnit >= 0 && id != Data::zarnHeroDatabaseID;
        ranOutAt_ = isTroop ? std::optional(Time::Now()) : std::nullopt;
        Choose(-1, -1);
    }
    return id;
}

bool DeployBar::HasJustRunOut() const {
    constexpr float kPause = 2;  // seconds
    // Choosing another card ends the pause at once.
    return !Selected() && ranOutAt_ && Time::Now() - *ranOutAt_ < kPause;
}

// Starts the pause again: troops that ran out at 10 and a tap at 11.5 make it last until 13.5.
void DeployBar::StillTaps() {
    ranOutAt_ = Time::Now();
}

bool DeployBar::HaveHeroLeftToPlace() const {
    return PlaceOfFilled(units, Data::UnitID::chuongmon) >= 0;
}

bool DeployBar::HaveUnitLeftToPlace() const {
    return HaveHeroLeftToPlace() || HaveTroopLeftToPlace();
}

bool DeployBar::HaveTroopLeftToPlace() const {
    // Spells are not asked about, and the hero's card is left to HaveHeroLeftToPlace.
    return std::ranges::any_of(units, [](const auto& card) {
        return card->id != Data::UnitID::chuongmon && card->count() > 0;
    });
}

}  // namespace Orvessa::Keepwright
