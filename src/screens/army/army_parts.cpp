/*
 * Builds what the army screens have in common: the page frame, the card grid, the queue strip with
 * its tiles, and the cards themselves. A screen makes the frame, hangs the grid and the strip
 * under its `elements`, and then adds tiles and cards to the parents that it gets back. Tiles and
 * cards make their widgets in `OnCreated` and keep them in fields, which the `Show` methods or the
 * derived classes fill later. Taps reach the derived classes through the virtual `Remove`,
 * `Clicked` and `Info`.
 */
#include "screens/army/army_parts.hpp"

#include "base/home/price.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/widget_effects.hpp"
#include "services/language/i18n.hpp"
#include "services/language/template_texts.hpp"
#include "ui/language_adapters.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr Edges kFrameTitle{540, 18, 1380, 110};
constexpr Edges kClose{1796, 18, 1888, 110};
constexpr Edges kQueueCaption{40, 84, 500, 126};
constexpr Edges kQueueWell{26, 130, 1894, 370};
// Ends at 472. With a reference height of 1080, a grid of the default `top` starts at 0.44 * 1080
// = 475.2 from above, so a taller grid or a lower line would make the two overlap.
constexpr Edges kHousingLine{40, 378, 1880, 472};
constexpr float kQueueMargin = 18;
constexpr float kCardSpacing = 0.01f * kReferenceSize.y;

// On a card.
const Placement kTitle = Fractions({0.08f, 0.83f}, {0.92f, 0.95f});
// On a card y runs upwards, unlike in the edges above. The portrait reaches down to 0.35, the line
// takes 0.24 to 0.36, and the cost well ends at 0.235, so these heights have to be changed
// together.
const Placement kPortrait = Fractions({0.16f, 0.35f}, {0.84f, 0.84f});
const Placement kCornerNote = Fractions({0.08f, 0.68f}, {0.32f, 0.82f});
const Placement kInfoButton = Fractions({0.75f, 0.64f}, {0.94f, 0.82f});
const Placement kLine = Fractions({0.07f, 0.24f}, {0.93f, 0.36f});
const Placement kLineIcon = Fractions({0.27f, 0.245f}, {0.39f, 0.355f});
const Placement kBesideIcon = Fractions({0.42f, 0.24f}, {0.9f, 0.36f});
const Placement kCostWell = Fractions({0.08f, 0.07f}, {0.92f, 0.235f});
const Placement kCostIcon = Fractions({0.11f, 0.09f}, {0.25f, 0.215f});
const Placement kCostText = Fractions({0.26f, 0.08f}, {0.88f, 0.225f});
const Placement kFootnote = Fractions({0.12f, 0.08f}, {0.88f, 0.225f});

}  // namespace

ArmyFrame AddArmyFrame(Handle<Node> canvas, std::string name, std::string_view title,
                       Stage::Panel panel) {
    const auto [root, elements] = AddPage(canvas, std::move(name));
    AddBackdrop(elements);
    AddTitle(elements, kFrameTitle, title);
    return {.root = root, .elements = elements, .close = AddClose(elements, kClose, panel)};
}

Handle<Node> AddCardGrid(Handle<Node> elements, const CardGridOptions& options) {
    const float rows = static_cast<float>(options.rows);
    // The rows share what remains after one gap above, one below and one between neighbours. At a
    // reference height of 1080, two rows in 0.56 of it are (604.8 - 3 * 10.8) / 2 = 286.2 high,
    // and an aspect of 0.9 makes a card 257.58 wide. `rows` is a divisor here and must not be 0.
    const float height = (options.top * kReferenceSize.y - (rows + 1) * kCardSpacing) / rows;
    const Vec2 cell{options.aspect * height, height};
    const auto list = AddList(
        elements, "List", Fractions({0, 0}, {1, options.top}),
        {.axis = kHorizontal, .spacing = kCardSpacing, .cell = cell, .lines = options.rows});

    // Rounds up, since a column that is only partly filled takes the full width: seven cards in
    // two rows need four columns. The last column has no gap after it, hence the one subtracted
    // below.
    const float columns = std::ceil(static_cast<float>(options.cards) / rows);
    const float width = columns * (cell.x + kCardSpacing) - kCardSpacing;
    // Twenty cards in two rows would be 2673 wide on a screen of 1920, and half the difference is
    // -376.5. The margin then stays at one gap, and the row runs on past the edge of the screen.
    const float margin = std::max(kCardSpacing, (kReferenceSize.x - width) / 2);
    list->content->GetNode()->Get<GridLayout>()->Edit().padding = {.left = margin, .right = margin};
    return list->content;
}

QueueStrip AddQueueStrip(Handle<Node> elements) {
    AddLabel(elements, "QueueCaption", kQueueCaption, "Hàng chờ",
             {.align = TextAlign::Left, .color = Kit::GOLD, .outlined = true});
    const Handle<Node> well = AddPlate(elements, "QueueWell", kQueueWell, Plate::Slot);
    const auto view = AddRect(well, "Queue", Placement::Inset(kQueueMargin, kQueueMargin));
    // Cuts off the tiles that run past the inner edge of the well when the queue is long.
    view->GetNode()->Add<RectClip>();
    // With its pivot at the left, the grid keeps its first tile in place while it grows or is
    // scaled.
    const auto grid = AddRect(view, "Grid", {.pivot = Anchor::kLeft});
    grid->GetNode()->Add<HorizontalLayout>(
        LinearOptions{.spacing = kCardSpacing, .alignment = Anchor::kLeft});

    const auto housing = AddLabel(elements, "Housing", kHousingLine, "",
                                  {.color = Palette::INK, .wrap = true, .outlined = true});
    housing->SetAutoSize(14, 32);
    // A tile is a square as high as the view: the well is 240 high, and 18 less at the top and the
    // bottom leaves 204.
    return {.grid = grid, .housingText = housing, .tileSide = view->Height()};
}

void QueueTile::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Card);
    _icon = AddIcon(plate, "Portrait", Fractions({0.14f, 0.24f}, {0.86f, 0.92f}), nullptr);
    _bar = AddBar(plate, "Bar", Fractions({0.08f, 0.07f}, {0.92f, 0.24f}), BarColor::Green);
    // Empty until the derived tile reports progress.
    _bar->fillAmount = 0;
    _buttonRemove =
        AddPictureButton(plate, "ButtonRemove", Fractions({0.73f, 0.73f}, {0.98f, 0.98f}),
                         Art("ZARN_UI2/ui2_hud_close"));
    _buttonRemove->clicked.Connect(this, &QueueTile::Remove);
    _buttonRemove->repeats = true;
}

void ArmyCard::AddFace() {
    _button = Kit::Clickable(AddPlate(GetNode(), "Button", {}, Plate::Card), {});
    _button->tints.disabled = kWhite.Shaded(0.6f);
    _button->clicked.Connect(this, &ArmyCard::Clicked);
    // Has no sprite yet. `ShowKind` sets one, and leaves the present one alone when it is given
    // none.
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

// Sets visibility, place and alignment in both cases, so it can be called repeatedly and in either
// order. Without the icon, the line gets back its full width and is centred.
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
    // Makes room for the clock: the text now starts at 0.26 of the card's width, and the icon ends
    // at 0.25.
    countdown->GetRect()->Place(kCostText);
    AddIcon(parent, "TimeIcon", kCostIcon, Art("Icons/time"));
    return countdown;
}

void ArmyCard::ShowKind(std::string_view title, const Ref<Sprite>& portrait) {
    _titleText->SetText(ZARN_VI::Or(title));
    StartAtRightSide(*_titleText);
    if (portrait) {
        _icon->sprite = portrait;
    }
}

ShownCost ArmyCard::ShowCost(const Price& price) {
    // The icon, the amount and the verdict on whether the player can pay come from this one value,
    // which the caller gets too. It needs the widgets that `AddCost` makes.
    const ShownCost cost = ShownCost::Of(price);
    _resourceIcon->sprite = Art(cost.icon);
    ShowPrice(*_resourceText, cost.amount, cost.IsMet());
    return cost;
}

std::string ArmyCard::BothGoods(std::string_view provisions, std::string_view gold) {
    // 12.000 and 5.000 give "12.000+5.000G" in English and "12.000+5.000v" otherwise.
    return fmt::format("{}+{}{}", provisions, gold, ZARN_I18N::EN() ? "G" : "v");
}

void StockCard::OnCreated() {
    // Has to come first, as it makes the `_button` that the other widgets hang from. The count
    // stays blank until `CountReady` writes it: three ready ones show "x3", and with a
    // `_housingUnit` of 5 `housing()` then gives 15.
    AddFace();
    _button->repeats = true;
    _countText = AddCornerNote(_button, "Count");
    housingIcon_ = AddLineIcon(_button, "HousingIcon", "ZARN_UI2/ui2_nav_quandoi");
    _housingText = AddLine(_button, "Housing");
    ShowLineIcon(housingIcon_, _housingText, true);
    costWell_ = AddCost(_button);
}

}  // namespace Orvessa::Keepwright
