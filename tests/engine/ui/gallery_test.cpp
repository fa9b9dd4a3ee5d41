// Every widget on one screen, for a person to look at: pictures/widgets.png in the build folder.

#include "engine/assets/resources.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/widget_effects.hpp"
#include "tests/engine/ui/widget_fixture.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa {
namespace {

using namespace Testing;

constexpr Color kGold = Color::Hex(0xE9C46C);
constexpr Color kCream = Color::Hex(0xF4EAD6);
constexpr const char* kIcons[] = {"elem_kim", "elem_moc", "elem_thuy", "elem_hoa", "elem_tho"};

// A missing picture fails the test with its path named, but nothing stops here: the empty Ref is
// still handed back.
Ref<Sprite> Art(const std::string& path) {
    const Ref<Sprite> sprite = Resources::Load<Sprite>(path);
    EXPECT_TRUE(sprite) << path;
    return sprite;
}

// The art name serves twice, as the node's name and as the end of the path, so "bar_bg" loads
// "ZARN/zarn_bar_bg". The image starts out Sliced; a caller that wants another type sets it
// afterwards.
Handle<Image> Plate(Handle<Node> parent, const std::string& art, const Placement& placement = {}) {
    return AddWidget<Image>(parent, art, placement, Art("ZARN/zarn_" + art), ImageType::Sliced);
}

// The number wraps round the list, so callers can count on past its end: 7 % 5 = 2 gives
// "elem_thuy". It must not be negative.
Handle<Image> Icon(Handle<Node> parent, int number, const Placement& placement = {}) {
    const std::string name = kIcons[number % Count(kIcons)];
    const auto icon = AddWidget<Image>(parent, name, placement, Art("ZARN_UI2/ui2_" + name));
    icon->keepAspect = true;
    return icon;
}

Handle<Label> Caption(Handle<Node> parent, std::string_view text, const Placement& placement = {},
                      TextAlign align = TextAlign::Center) {
    return AddWidget<Label>(parent, "Label", placement, text,
                            TextFormat{.size = 26, .align = align}, kCream);
}

/// A titled window; gives the column that its rows go in.
Handle<Node> Card(Handle<Node> sheet, std::string_view title) {
    const Handle<Node> card = Plate(sheet, "panel_wood");
    // The column sets only widths, so each row keeps the height that its own Box asks for. A card
    // is 520 high in the test's grid, and 520 - 2 * 36 leaves 448 for the heading, the rows and
    // the gaps of 14. The bag comes closest with 40 + 14 + 380 = 434.
    card->Add<VerticalLayout>(LinearOptions{
        .spacing = 14, .padding = Padding::All(36), .controlWidth = true, .expandWidth = true});
    const Handle<Label> heading = Caption(card, title, Box(0, 0, 0, 40));
    heading->SetBold(true);
    heading->color = kGold;
    return card;
}

/// Its children share its width equally.
Handle<Node> Row(Handle<Node> card, float height) {
    // The row takes its width from the card's column and sets both sizes of its children, which is
    // why they are added without a placement. In a card 620 wide, 620 - 2 * 36 = 548 is left, and
    // four children with three gaps of 16 have 500 to share out.
    return AddWidget<HorizontalLayout>(card, "Row", Box(0, 0, 0, height),
                                       LinearOptions{.spacing = 16,
                                                     .controlWidth = true,
                                                     .controlHeight = true,
                                                     .expandWidth = true,
                                                     .expandHeight = true});
}

void AddImages(Handle<Node> card) {
    const Handle<Node> kinds = Row(card, 120);
    AddWidget<Image>(kinds, "Plain", {}, Color::Hex(0xA82B23))
        ->GetNode()
        ->Add<Outline>(kGold, Vec2(3));
    Icon(kinds, 3);
    Plate(kinds, "panel_paper");
    const Handle<Image> grass = Plate(kinds, "ground");
    // Replaces the Sliced type that Plate gave it.
    grass->type = ImageType::Tiled;
    grass->pixelsPerUnitMultiplier = 5;

    const Handle<Node> more = Row(card, 200);
    // The row sizes its direct children, so the fitter would compete with it for the logo's size.
    // The frame takes the row's size and leaves the logo inside free to keep its own shape.
    const auto logo = AddWidget<RawImage>(AddRect(more, "Frame"), "Logo", {},
                                          Art("ZARN_BRAND/zarn_logo")->texture);
    // The f keeps this a floating point division, about 1.85; with whole numbers it would be 1.
    logo->GetNode()->Add<AspectFitter>(990.0f / 534);
    const Handle<Node> faded = Plate(more, "plate_dark");
    // The group sits on the plate and the turned icon is its child, so the picture shows whether
    // the half alpha reaches down the tree.
    faded->Add<CanvasGroup>()->alpha = 0.5f;
    Icon(faded, 2, Placement::Inset(40, 40))->GetNode()->SetLocalRotation(Euler(0, 0, 25));
}

void AddFills(Handle<Node> card) {
    const Handle<Node> discs = Row(card, 120);
    for (const int step : {0, 1, 2, 3}) {
        // The same icon is laid over itself in black, so the shade has the outline of the picture
        // below it. Its fill shrinks by 0.23 a step: 0.85, 0.62, 0.39, 0.16.
        const Handle<Image> shade = Icon(Icon(discs, step), step);
        shade->color = kBlack.WithAlpha(0.7f);
        shade->SetFill(
            {.method = FillMethod::Radial, .origin = FillOrigin::Top, .clockwise = false});
        shade->fillAmount = 0.85f - 0.23f * static_cast<float>(step);
    }
    // Two bars equally full but filled from opposite ends, so a swapped origin shows at once.
    for (const auto& [art, origin] :
         {std::pair("bar_son", FillOrigin::Left), std::pair("bar_elixir", FillOrigin::Right)}) {
        const Handle<Image> bar =
            Plate(Plate(Row(card, 40), "bar_bg"), art, Placement::Inset(5, 5));
        bar->SetFill({.origin = origin});
        bar->fillAmount = 0.65f;
    }
}

void AddControls(Handle<Node> card) {
    for (const Transition transition : {Transition::SpriteSwap, Transition::Tint}) {
        const Handle<Node> row = Row(card, 76);
        // Taken as std::string so that the comparisons below look at the letters; with const char*
        // they would compare addresses. The name picks the button's state as well as its caption.
        for (const std::string name : {"Thường", "Nhấn", "Khóa"}) {
            const auto button = Plate(row, "btn_primary")->GetNode()->Add<Button>();
            Caption(button, name);
            button->transition = transition;
            button->sprites = {.pressed = Art("ZARN/zarn_btn_primary_pressed"),
                               .disabled = Art("ZARN/zarn_btn_disabled")};
            button->interactable = name != "Khóa";
            if (name == "Nhấn") {
                // A press with no release after it, so the button is still held down when the
                // picture is drawn.
                SendEvent(button, &PressHandler::OnPointerDown, PointerEvent{});
            }
        }
    }
    const auto slider = Plate(Row(card, 28), "bar_bg")->GetNode()->Add<Slider>();
    const Handle<Node> track = AddRect(slider, "Track", Placement::Inset(5, 5));
    slider->fill = Plate(track, "bar_gold")->GetRect();
    // The negative inset makes the handle stand out of the track: the track is 28 - 2 * 5 = 18
    // high, and 16 more above and below make 50.
    slider->handle = Plate(track, "btn_normal", Placement::Inset(-20, -16))->GetRect();
    slider->SetValue(0.7f);

    const auto field = Plate(Row(card, 64), "panel_slot")->GetNode()->Add<InputField>();
    const auto viewport = AddRect(field, "Viewport", Placement::Inset(16, 6));
    field->Attach({.viewport = viewport, .text = Caption(viewport, "", {}, TextAlign::Left)});
    field->SetText("Trần Quốc Toản");
    // Focused so that the picture has a field in its editing state.
    field->Focus();
}

void AddTexts(Handle<Node> card) {
    // These rows need more than the plain Latin letters: signs such as ★ that may have to come
    // from a fallback font, a script that runs from right to left, and tags that change weight,
    // colour and size within one text.
    Caption(Row(card, 44), "Đường truyền tới máy chủ bị ngắt ★ ≥ ◀");
    Caption(Row(card, 44), "اتصال به سرور قطع شد");
    Caption(Row(card, 60), "<b>Bạc</b> <color=#7CE07C>▲ +120</color> <size=150%>CÔNG</size>");

    // The row sizes "Place", and the tag inside sizes itself: its layout measures the caption and
    // adds 18 on each side, and the fitter takes that as the tag's size. Put straight into the
    // row, the tag would have its size set from two sides.
    const Handle<Node> tag = Plate(AddRect(Row(card, 90), "Place"), "plate_dark");
    tag->Add<HorizontalLayout>(
        LinearOptions{.padding = Padding::All(18), .controlWidth = true, .controlHeight = true});
    tag->Add<SizeFitter>(FitOptions{.width = true, .height = true});
    Caption(tag, "Nhà Chính cấp 5")
        ->GetNode()
        ->Add<Outline>(kBlack, Vec2(2, -2), OutlineStyle::Shadow);
}

// More cells than the view can show. In a width of 548 four columns fit (4 * 120 + 3 * 10 = 510),
// so 30 cells make 8 rows, 8 * 130 + 7 * 10 = 1110 high behind a window of 380. Only the height is
// fitted to the cells, as that is the way it scrolls.
Handle<ScrollView> AddBag(Handle<Node> card) {
    const auto bag = AddScrollView(card, "Bag", Box(0, 0, 0, 380), kVertical);
    const Handle<Node> content = bag->content;
    content->Add<GridLayout>(
        GridOptions{.cellSize = {120, 130}, .spacing = {10, 10}, .alignment = Anchor::kTop});
    content->Add<SizeFitter>(FitOptions{.height = true});
    for (int i = 0; i < 30; ++i) {
        const Handle<Node> cell = Plate(content, "panel_slot");
        Icon(cell, i, Placement::Edges(10, 12, 110, 84));
        Caption(cell, fmt::format("× {}", i + 1), Placement::Edges(0, 86, 120, 122));
    }
    return bag;
}

// The sideways counterpart of the bag: six stages of 220 with five gaps of 12 make 1380, far wider
// than the card. The bar stands in a row of its own below the strip, and SetBar ties the two
// together.
Handle<ScrollView> AddStrip(Handle<Node> card) {
    const auto strip = AddScrollView(card, "Strip", Box(0, 0, 0, 320), kHorizontal);
    const Handle<Node> content = strip->content;
    content->Add<HorizontalLayout>(LinearOptions{
        .spacing = 12, .controlWidth = true, .controlHeight = true, .expandHeight = true});
    content->Add<SizeFitter>(FitOptions{.width = true});
    for (int i = 0; i < 6; ++i) {
        const Handle<Node> stage = Plate(content, "plate_dark");
        // The layout controls the widths, so a stage has to state the 220 that its icon and
        // caption are placed for.
        stage->Add<LayoutElement>(ElementOptions{.preferredWidth = 220});
        Icon(stage, i, Placement::Edges(30, 50, 190, 210));
        Caption(stage, fmt::format("Cứ điểm {}", i + 1), Placement::Edges(0, 230, 220, 290));
    }
    const auto bar = Plate(Row(card, 28), "bar_bg")->GetNode()->Add<ScrollBar>();
    bar->handle = Plate(AddRect(bar, "Area", Placement::Inset(4, 4)), "bar_gold")->GetRect();
    strip->SetBar(bar);
    return strip;
}

class GalleryTest : public PixelTest {
protected:
    // The folder has to be set before the first call of Art, which loads from it.
    GalleryTest() : PixelTest(1280, 720) { Resources::SetFolder(ContentFolder()); }
};

TEST_F(GalleryTest, EveryWidgetSettlesAndIsDrawnInFewBatches) {
    const Handle<Node> sheet = AddCanvas();
    // Sizes are given for 1920 by 1080 and drawn at 1280 by 720, two thirds of that.
    sheet->Add<CanvasScaler>(Vec2(1920, 1080));
    sheet->Add<Image>(Color::Hex(0x1B2418));
    // Six cards just fill the sheet: 3 * 620 + 2 * 14 = 1888 of 1920 across, 2 * 520 + 14 = 1054
    // of 1080 down. A seventh would not fit.
    sheet->Add<GridLayout>(
        GridOptions{.cellSize = {620, 520}, .spacing = {14, 14}, .alignment = Anchor::kCenter});
    AddImages(Card(sheet, "Images"));
    AddFills(Card(sheet, "Fills"));
    AddControls(Card(sheet, "Controls"));
    AddTexts(Card(sheet, "Texts"));
    const Handle<ScrollView> bag = AddBag(Card(sheet, "A grid that scrolls"));
    const Handle<ScrollView> strip = AddStrip(Card(sheet, "A strip with a bar"));
    TurnWheel(CenterOf(bag), -5);
    TurnWheel(CenterOf(strip), -8);

    // The first five frames let nested layouts and fitters settle. After that nothing changes, so
    // five more frames and the drawing must not rebuild any layout; one that kept marking itself
    // as changed would raise the count.
    RunFrames(5);
    const std::int64_t rebuilds = Layout::RebuildCount();
    RunFrames(5);
    KeepPicture(Draw(), "widgets");
    EXPECT_EQ(Layout::RebuildCount(), rebuilds);
    // Compares the draw calls with the number of graphics, so it keeps its meaning when widgets
    // are added: the bag's 30 cells hold 90 graphics and raise the limit by 30. It has to come
    // after Draw.
    EXPECT_LT(GetRenderCounters().lastFrame.draws, Count(sheet->GetAllInTree<Graphic>()) / 3);
}

}  // namespace
}  // namespace Orvessa
