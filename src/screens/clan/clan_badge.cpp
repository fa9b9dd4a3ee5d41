/*
 * Draws a clan's banner from a pattern and two colours, and lets the player pick such a colour. In
 * the picker each `TouchPad` turns a touch into fractions, `ColorControl` keeps them as hue and
 * shade, and its `Show` redraws square, marks and sample from these. `UI_ColorPicker` wraps the
 * control in a window and hands the result to the callback given to `Open`.
 */
#include "screens/clan/clan_badge.hpp"

#include "engine/ui/pointer_handlers.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

/// Tells where it is pressed or dragged, in fractions of its rectangle.
class TouchPad : public Component, public PressHandler, public DragHandler {
public:
    // A press counts as a drag to the same point, so a single tap already picks a colour.
    void OnPointerDown(const PointerEvent& event) override { OnDrag(event); }
    bool DragsAtOnce() const override { return true; }

    void OnDrag(const PointerEvent& event) override {
        const Rect area = GetNode()->Get<LayoutRect>()->WorldRect();
        // Clamped, since a drag may leave the rectangle: 500 along a width of 400 is 1.25 and
        // becomes 1.
        touched.Raise(glm::clamp((event.position - area.Min()) / area.Size(), 0.0f, 1.0f));
    }

    Signal<Vec2> touched;
};

/// Shows the pixels stretched from the middle of the first to the middle of the last, so that the
/// texture's filter blends a gradient between them.
void ShowBlended(RawImage& image, Bitmap stops) {
    // For 2 by 2 stops a pixel is 0.5, so the view starts at 0.25 and is 0.5 wide, from centre to
    // centre. With a single column the width is 0, and the one colour fills the row.
    const Vec2 pixel = 1.0f / Vec2(stops.Width(), stops.Height());
    image.uv = {pixel.x / 2, pixel.y / 2, 1 - pixel.x, 1 - pixel.y};
    image.texture = std::make_shared<Texture>(std::move(stops));
}

Bitmap HueStops() {
    constexpr int kSectors = 6;
    Bitmap stops(1, kSectors + 1);
    for (int i = 0; i <= kSectors; ++i) {
        // Seven stops for six sectors: the remainder turns the last back into hue 0, so the strip
        // ends in the red with which it began.
        const float hue = static_cast<float>(i % kSectors) / kSectors;
        stops.At(0, i) = Color32::From(Color::FromHsv(hue, 1, 1));
    }
    return stops;
}

Bitmap ShadeStops(float hue) {
    // Row 0 stays black, for value 0. Row 1 runs from white to the full hue, so blending gives
    // saturation along x and value along y, as `shade_` holds them.
    Bitmap stops(2, 2, Color32::From(kBlack));
    stops.At(0, 1) = Color32::From(kWhite);
    stops.At(1, 1) = Color32::From(Color::FromHsv(hue, 1, 1));
    return stops;
}

/// White in a black edge, to be seen on any colour.
Handle<LayoutRect> AddMark(Handle<Node> parent, Vec2 size) {
    const Handle<Image> edge = Kit::Panel(parent, "Mark", "", Centered(size), kBlack);
    Kit::Panel(edge, "Core", "", Placement::Inset(4, 4));
    return edge->GetRect();
}

}  // namespace

ClanBadge ClanBadge::Add(Handle<Node> parent, const Placement& placement) {
    const Handle<Node> root = AddRect(parent, "Badge", placement);
    // Braced initialisers run in order, so the cloth is added before the pattern, and the trim
    // after both.
    const ClanBadge badge{._background = AddIcon(root, "Cloth", {}, Art("Clan/cloth")),
                          ._icon = AddIcon(root, "Pattern", {}, Art("Clan/pattern_0"))};
    AddIcon(root, "Trim", {}, Art("Clan/trim"));
    return badge;
}

void ClanBadge::Show(const Data::Clan& clan) const {
    // Only what is drawn falls back to 0; the clan's own number is left as it is.
    const int pattern = clan.pattern >= 0 && clan.pattern < kPatterns ? clan.pattern : 0;
    _icon->sprite = Art(fmt::format("Clan/pattern_{}", pattern));
    _icon->color = Tools::HexToColor(clan.patternColor).value_or(kBlack);
    _background->color = Tools::HexToColor(clan.backgroundColor).value_or(kWhite);
}

void ColorControl::OnCreated() {
    ZARN_NoTheme::Mark(GetNode());
    // Adds a frame 8 wider on each side and returns the edges unchanged. As an argument it runs
    // before the widget is added, so the frame comes first.
    const auto framed = [this](const Edges& edges) {
        Template::AddPlate(GetNode(), "Frame", edges.Inset(-8, -8), Template::Plate::Slot);
        return edges;
    };
    shades_ = AddWidget<RawImage>(GetNode(), "Shades", framed({0, 0, 400, 400}));
    const auto hues = AddWidget<RawImage>(GetNode(), "Hues", framed({440, 0, 520, 400}));
    sample_ = Kit::Box(GetNode(), "Sample", "", framed({560, 120, 720, 280}));
    ShowBlended(*hues, HueStops());
    shadeMark_ = AddMark(shades_, {22, 22});
    hueMark_ = AddMark(hues, {96, 16});

    shades_->GetNode()->Add<TouchPad>()->touched.Connect(this, [this](Vec2 at) {
        shade_ = at;
        Show();
    });
    hues->GetNode()->Add<TouchPad>()->touched.Connect(this, [this](Vec2 at) {
        hue_ = at.y;
        Show();
    });
}

void ColorControl::SetColor(Color color) {
    const Vec3 hsv = color.ToHsv();
    hue_ = hsv.x;
    shade_ = {hsv.y, hsv.z};
    Show();
}

// Hue and shade are the state, not a finished colour, so dragging to black or white does not lose
// the hue. The hue strip never changes; the square depends on the hue and gets a new texture on
// each call.
void ColorControl::Show() {
    ShowBlended(*shades_, ShadeStops(hue_));
    shadeMark_->SetAnchor(shade_);
    hueMark_->SetAnchor({0.5f, hue_});
    sample_->color = GetColor();
}

void UI_ColorPicker::Build(Handle<Node> canvas) {
    using namespace Template;
    // The component sits on the root while only `elements` is switched on and off.
    const auto [root, elements] = AddPage(canvas, "ColorPicker");
    const Window window = AddWindow(elements, {.title = "Chọn màu", .size = {880, 680}});
    const auto picker = root->Add<UI_ColorPicker>();
    picker->_elements = elements;
    picker->_closeButton = window.close;
    picker->_colorPicker = AddWidget<ColorControl>(
        window.body, "Colors",
        Placement::At(Anchor::kTop, {0, -20}, ColorControl::kSize, Anchor::kTop));
    picker->_confirmButton =
        AddButton(window.body, "ButtonConfirm", Placement::At(Anchor::kBottom, {0, 52}, {360, 88}),
                  "Xác nhận", {.primary = true});
    picker->_confirmButton->clicked.Connect(picker.Get(), &UI_ColorPicker::Confirm);
    picker->_closeButton->clicked.Connect(picker.Get(), &UI_ColorPicker::Close);
}

void UI_ColorPicker::Open(Color color, ColorPickCallback callback) {
    GetNode()->SetAsLastSibling();
    _color = color;
    _colorPicker->SetColor(color);
    _callback = std::move(callback);
    _elements->SetActive(true);
}

void UI_ColorPicker::Finish(bool result, Color color) {
    _elements->SetActive(false);
    // The callback is taken out before it runs, so it can open the picker again without its new
    // callback being wiped, and a second `Finish` finds nothing to call.
    if (const ColorPickCallback callback = std::exchange(_callback, nullptr)) {
        callback(result, color);
    }
}

}  // namespace Orvessa::Keepwright
