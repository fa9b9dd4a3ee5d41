/*
 * Builds the face of a card out of a plate, labels and icons, and fills it with a name, a portrait
 * and a price. A derived card calls `AddFace` first, as `StockCard` does, because the plate left
 * in `_button` is the parent for what follows. `ShowKind` and `ShowCost` write into widgets kept
 * in the fields, so they need `AddFace` and `AddCost` to have run before. Taps come back through
 * `Clicked` and `Info`.
 */
#include "screens/army/army_card.hpp"

#include "base/widgets/price_label.hpp"
#include "core/unicode.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/template_texts.hpp"
#include "ui/language_adapters.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

// Shares of the card's width and height, with y counted upwards: the title ends at 0.95 and the
// cost well begins at 0.07. The corner note and the info button overlap the sides of the portrait.
const Placement kTitle = Fractions({0.08f, 0.83f}, {0.92f, 0.95f});
const Placement kPortrait = Fractions({0.16f, 0.35f}, {0.84f, 0.84f});
const Placement kCornerNote = Fractions({0.08f, 0.68f}, {0.32f, 0.82f});
const Placement kInfoButton = Fractions({0.75f, 0.64f}, {0.94f, 0.82f});
const Placement kLine = Fractions({0.07f, 0.24f}, {0.93f, 0.36f});
const Placement kLineIcon = Fractions({0.27f, 0.245f}, {0.39f, 0.355f});
// Starts at 0.42, just right of the icon, which ends at 0.39. It has the height of `kLine`, so a
// line moves sideways but not up or down.
const Placement kBesideIcon = Fractions({0.42f, 0.24f}, {0.9f, 0.36f});
const Placement kCostWell = Fractions({0.08f, 0.07f}, {0.92f, 0.235f});
const Placement kCostIcon = Fractions({0.11f, 0.09f}, {0.25f, 0.215f});
const Placement kCostText = Fractions({0.26f, 0.08f}, {0.88f, 0.225f});
const Placement kFootnote = Fractions({0.12f, 0.08f}, {0.88f, 0.225f});

}  // namespace

void ArmyCard::AddFace() {
    _button = Kit::Clickable(AddPlate(GetNode(), "Button", {}, Plate::Card), {});
    _button->tints.disabled = kWhite.Shaded(0.6f);
    _button->clicked.Connect(this, &ArmyCard::Clicked);
    _icon = AddIcon(_button, "Portrait", kPortrait, nullptr);
    _titleText = AddLabel(_button, "Name", kTitle, "",
                          {.size = 26, .color = Palette::INK, .outlined = true});
    _buttonInfo =
        AddPictureButton(_button, "ButtonInfo", kInfoButton, Art("ZARN_UI2/ui2_hud_info"));
    _buttonInfo->clicked.Connect(this, &ArmyCard::Info);
}

Handle<Image> ArmyCard::AddCost(Handle<Node> parent) {
    const Handle<Image> well = AddPlate(parent, "CostWell", kCostWell, Plate::Well);
    _resourceIcon = AddIcon(parent, "CostIcon", kCostIcon, nullptr);
    _resourceText = AddLabel(parent, "Cost", kCostText, "", {.size = 28, .color = kWhite});
    return well;
}

Handle<Label> ArmyCard::AddCornerNote(Handle<Node> parent, std::string name) {
    return AddLabel(parent, std::move(name), kCornerNote, "",
                    {.size = 30, .align = TextAlign::Left, .color = Kit::GOLD, .outlined = true});
}

Handle<Label> ArmyCard::AddLine(Handle<Node> parent, std::string name, std::string_view text) {
    return AddLabel(parent, std::move(name), kLine, text,
                    {.size = 23, .color = Palette::INK, .outlined = true});
}

Handle<Image> ArmyCard::AddLineIcon(Handle<Node> parent, std::string name, const char* icon) {
    return AddIcon(parent, std::move(name), kLineIcon, Art(icon));
}

void ArmyCard::ShowLineIcon(Handle<Image> icon, Handle<Label> line, bool shown) {
    icon->GetNode()->SetActive(shown);
    line->GetRect()->Place(shown ? kBesideIcon : kLine);
    line->SetAlign(shown ? TextAlign::Left : TextAlign::Center);
}

Handle<Label> ArmyCard::AddFootnote(Handle<Node> parent, std::string name, std::string_view text) {
    AddPlate(parent, "Well", kCostWell, Plate::Well);
    return AddLabel(parent, std::move(name), kFootnote, text, {.size = 28, .color = Palette::OK});
}

Handle<Label> ArmyCard::AddCountdown(Handle<Node> parent, std::string name) {
    const Handle<Label> countdown = AddFootnote(parent, std::move(name), "");
    // A footnote's text starts at 0.12 of the width. Moved to 0.26, it leaves the left end of the
    // well to the clock icon, which ends at 0.25.
    countdown->GetRect()->Place(kCostText);
    AddIcon(parent, "TimeIcon", kCostIcon, Art("Icons/time"));
    return countdown;
}

void ArmyCard::ShowKind(std::string_view title, const Ref<Sprite>& portrait) {
    // The troop table has most names in capitals, and the rest should match. Nothing would
    // translate an English name that is in capitals already.
    _titleText->SetText(Unicode::ToUpper(ZARN_VI::Or(title)));
    StartAtRightSide(*_titleText);
    if (portrait) {
        _icon->sprite = portrait;
    }
}

// One `ShownCost` supplies the icon, the amount and the colour, and goes back to the caller, so
// what the caller decides from it agrees with what the card shows.
ShownCost ArmyCard::ShowCost(const Price& price) {
    const ShownCost cost = ShownCost::Of(price);
    _resourceIcon->sprite = Art(cost.icon);
    ShowPrice(*_resourceText, cost.amount, cost.IsMet());
    return cost;
}

// In English, 12.000 and 5.000 give two lines, "12.000 food" above "5.000 gold"; otherwise they
// give "12.000+5.000v". The numbers arrive as finished text.
std::string ArmyCard::BothGoods(std::string_view provisions, std::string_view gold) {
    return ZARN_I18N::EN() ? fmt::format("{} food\n{} gold", provisions, gold)
                           : fmt::format("{}+{}v", provisions, gold);
}

void StockCard::OnCreated() {
    AddFace();
    _countText = AddCornerNote(_button, "Count");
    housingIcon_ = AddLineIcon(_button, "HousingIcon", "ZARN_UI2/ui2_nav_quandoi");
    _housingText = AddLine(_button, "Housing");
    // Comes after both widgets exist, since it switches the icon on and moves the line beside it.
    ShowLineIcon(housingIcon_, _housingText, true);
    costWell_ = AddCost(_button);
}

}  // namespace Orvessa::Keepwright
