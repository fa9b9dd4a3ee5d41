/*
 * Lays out the parts of a full-screen army page: a titled frame, a grid of cards along the bottom,
 * and a queue strip with a housing line above the grid. The caller makes the frame first and
 * passes its `elements` to `AddCardGrid` and `AddQueueStrip`, which hand back the parents for
 * cards and tiles. The grid is measured from the number of cards announced in its options, not
 * from those added later. A `QueueTile` builds its own widgets and leaves `Remove` to the derived
 * class.
 */
#include "screens/army/army_layout.hpp"

#include "engine/ui/layout_groups.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

// Left, top, right and bottom on the reference screen, with y counted downwards. The queue caption
// reaches up beside the title, so it has to end, at 500, before the title begins, at 540.
constexpr Edges kTitle{540, 18, 1380, 110};
constexpr Edges kClose{1796, 18, 1888, 110};
constexpr Edges kQueueCaption{40, 84, 500, 126};
constexpr Edges kQueueWell{26, 130, 1894, 370};
constexpr Edges kHousingLine{40, 378, 1880, 472};
constexpr float kQueueMargin = 18;
constexpr float kCardSpacing = 0.01f * kReferenceSize.y;

/// Shows a hint for as long as there are no tiles.
class EmptyQueueHint : public Component {
public:
    EmptyQueueHint(Handle<Node> tiles, Handle<Label> hint) : tiles_(tiles), hint_(hint) {}

private:
    // Looks at the tiles anew at each call, so whoever adds or removes one need not tell the hint.
    // The component sits on the well, because the hint's own node is the one that it switches off.
    void LateUpdate() override { hint_->GetNode()->SetActive(tiles_->Children().empty()); }

    Handle<Node> tiles_;
    Handle<Label> hint_;
};

}  // namespace

ArmyFrame AddArmyFrame(Handle<Node> canvas, std::string name, std::string_view title) {
    const auto [root, elements] = AddScreen(canvas, std::move(name));
    AddBackdrop(elements);
    AddTitle(elements, kTitle, title);
    // Hides the content alone; `root` is left as it is, and showing the screen means switching
    // `elements` on.
    elements->SetActive(false);
    return {
        .root = root,
        .elements = elements,
        .close = AddPictureButton(elements, "ButtonClose", kClose, Art("ZARN_UI2/ui2_hud_close"))};
}

Handle<Node> AddCardGrid(Handle<Node> elements, const CardGridOptions& options) {
    const float rows = static_cast<float>(options.rows);
    const float height = (options.top * kReferenceSize.y - (rows + 1) * kCardSpacing) / rows;
    const Vec2 cell{options.aspect * height, height};
    const auto list = AddList(
        elements, "List", Fractions({0, 0}, {1, options.top}),
        {.axis = kHorizontal, .spacing = kCardSpacing, .cell = cell, .lines = options.rows});

    const float columns = std::ceil(static_cast<float>(options.cards) / rows);
    const float width = columns * (cell.x + kCardSpacing) - kCardSpacing;
    // Ten cards in two rows make five columns. On a reference screen of 1920 by 1080 with the
    // default options they are 1331.1 wide, which leaves 294.45 on either side.
    const float margin = std::max(kCardSpacing, (kReferenceSize.x - width) / 2);
    list->content->GetNode()->Get<GridLayout>()->Edit().padding = {.left = margin, .right = margin};
    return list->content;
}

QueueStrip AddQueueStrip(Handle<Node> elements) {
    AddLabel(elements, "QueueCaption", kQueueCaption, "Hàng chờ",
             {.align = TextAlign::Left, .color = Kit::GOLD, .outlined = true});
    const Handle<Node> well = AddPlate(elements, "QueueWell", kQueueWell, Plate::Slot);
    const auto view = AddRect(well, "Queue", Placement::Inset(kQueueMargin, kQueueMargin));
    view->GetNode()->Add<RectClip>();
    const auto grid = AddRect(view, "Grid", {.pivot = Anchor::kLeft});
    grid->GetNode()->Add<HorizontalLayout>(
        LinearOptions{.spacing = kCardSpacing, .alignment = Anchor::kLeft});

    const auto hint = AddLabel(well, "Hint", Placement::Inset(kQueueMargin, kQueueMargin),
                               "Hàng chờ trống. Bấm một thẻ bên dưới để bắt đầu.",
                               {.size = 30, .color = Palette::DIM});
    well->Add<EmptyQueueHint>(grid, hint);

    const auto housing = AddLabel(elements, "Housing", kHousingLine, "",
                                  {.color = Palette::INK, .wrap = true, .outlined = true});
    housing->SetAutoSize(14, 32);
    return {.grid = grid, .housingText = housing, .tileSide = view->Height()};
}

void QueueTile::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Card);
    _icon = AddIcon(plate, "Portrait", Fractions({0.14f, 0.24f}, {0.86f, 0.92f}), nullptr);
    _bar = AddBar(plate, "Bar", Fractions({0.08f, 0.07f}, {0.92f, 0.24f}), BarColor::Green);
    _bar->fillAmount = 0;
    _buttonRemove =
        AddPictureButton(plate, "ButtonRemove", Fractions({0.73f, 0.73f}, {0.98f, 0.98f}),
                         Art("ZARN_UI2/ui2_hud_close"));
    _buttonRemove->clicked.Connect(this, &QueueTile::Remove);
}

}  // namespace Orvessa::Keepwright
