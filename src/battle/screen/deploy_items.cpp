/*
 * Turns a queue of database ids of one kind into a card that shows how many are left. `OnCreated`
 * makes the widgets that the other methods write to, so it has to run before `Add`, `Get` or
 * `Initialize`. Ids leave in the order in which they came, and the label is written anew after
 * each change.
 */
#include "battle/screen/deploy_items.hpp"

#include "ui/assets_bank.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

void DeployItem::OnCreated() {
    using namespace Template;
    // The hero's card has a golden frame at all times.
    constexpr Color kChosen = kWhite;
    _selectEffects = Kit::Panel(GetNode(), "Selected", "zarn_fx_glow",
                                {.offsetMin = {-56, kGap - 56}, .offsetMax = {56, 56}}, kChosen);
    Kit::Panel(_selectEffects, "Rim", "zarn_white", Placement::Inset(50, 50), kChosen);
    Deselect();
    _buttonSelect = AddButton(GetNode(), "Button", {.offsetMin = {0, kGap}}, "",
                              {.onClick = [this] { Select(); }});
    _icon = AddIcon(_buttonSelect, "Icon", Placement::Inset(9, 9), nullptr);
    _haveText =
        AddLabel(_buttonSelect, "Have", Fractions({0.3f, 0.03f}, {0.92f, 0.38f}), "",
                 {.size = 34, .align = TextAlign::Right, .color = kWhite, .outlined = true});
}

void DeployItem::Add(std::int64_t databaseID) {
    ids_.push_back(databaseID);
    ShowCount(prefixes_.filling);
}

// The id is removed before the label and the tint are set, so both tell what remains. With ids 7
// and 9 a troop card returns 7 and shows "1"; the next call returns 9, shows "0" and greys the
// icon.
std::int64_t DeployItem::Get() {
    constexpr Color kSpent{0.4f, 0.4f, 0.4f, 1};
    std::int64_t first = -1;
    if (!ids_.empty()) {
        first = ids_.front();
        ids_.pop_front();
    }
    ShowCount(prefixes_.deploying);
    _icon->tint = ids_.empty() ? kSpent : kWhite;
    return first;
}

void DeployItem::ShowCount(std::string_view prefix) {
    _haveText->SetText(fmt::format("{}{}", prefix, count()));
}

void UI_BattleUnit::Initialize(Data::UnitID kind) {
    id = kind;
    const Ref<Sprite> icon = AssetsBank::GetUnitIcon(kind);
    _icon->sprite = icon ? icon : Template::Art("Icons/unit_" + Data::ToString(kind));
}

void UI_BattleSpell::Initialize(Data::SpellID kind) {
    id = kind;
    _icon->sprite = AssetsBank::GetSpellIcon(kind);
}

}  // namespace Orvessa::Keepwright
