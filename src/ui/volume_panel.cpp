/*
 * Builds a row of labelled sliders beneath two buttons and passes each slider's value on to a
 * group of audio buses. Ensure measures the buttons, places the panel and adds one column for each
 * entry of `kColumns`. A column shows the present volume first and then connects its slider to
 * Apply. The column's index is all that ties a slider to its buses, so the order of the table sets
 * both the layout and the effect.
 */
#include "ui/volume_panel.hpp"

#include "engine/ui/widget_effects.hpp"
#include "services/audio/audio_bus.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kName = "~ZARN_VolumePanel";
constexpr Color WOOD{0.36f, 0.24f, 0.13f, 1.0f};
constexpr Color GOLD{0.93f, 0.74f, 0.32f, 1.0f};
constexpr Color INK{0.27f, 0.17f, 0.08f, 1.0f};
constexpr Color kHandle{0.98f, 0.9f, 0.62f, 1.0f};

// In heights of the row of buttons.
constexpr float kDrop = 0.35f;
// With the drop, the panel ends 0.35 + 1.7 = 2.05 row heights below the row.
constexpr float kHeight = 1.7f;

struct Column {
    const char* label;
    std::vector<ZarnBus> buses;  ///< the slider shows the first
};

// The second slider starts at the Combat volume. Moving it gives Skills, UI and Voice that same
// value, even if they differed before.
const Column kColumns[] = {
    {"Nhạc", {ZarnBus::Music}},
    {"Hiệu ứng", {ZarnBus::Combat, ZarnBus::Skills, ZarnBus::UI, ZarnBus::Voice}},
    {"Môi trường", {ZarnBus::Ambience, ZarnBus::Wildlife}}};

Handle<Image> Img(Handle<Node> parent, std::string name, const Placement& placement, Color color) {
    const Handle<Image> image = Kit::Panel(parent, std::move(name), "zarn_white", placement, color);
    image->catchesPointer = true;
    return image;
}

void AddColumn(Handle<Node> panel, int index) {
    const float share = 1.0f / Count(kColumns);
    // The middle column spans 1/3 to 2/3 of the panel. The offsets leave a gap of 16 between
    // neighbours.
    const Handle<Node> column = AddRect(panel, "Vol" + std::to_string(index),
                                        {.anchorMin = {share * index, 0},
                                         .anchorMax = {share * (index + 1), 1},
                                         .offsetMin = {8, 0},
                                         .offsetMax = {-8, 0}});
    Kit::Text(column, "Label", kColumns[index].label, 26, INK, TextAlign::Left,
              Fractions({0, 0.55f}, {1, 1}), Kit::kBold);
    const Handle<Slider> slider = ZARN_VolumePanel::MakeSlider(column);
    // Set before the handler is connected, so that merely opening the panel does not write the
    // first bus's volume to the others.
    slider->SetValue(ZARN_AudioBus::Raw(kColumns[index].buses.front()));
    slider->changed.Connect([index](float value) { ZARN_VolumePanel::Apply(index, value); });
}

}  // namespace

void ZARN_VolumePanel::Ensure(Handle<LayoutRect> leftBtn, Handle<LayoutRect> rightBtn) {
    const auto parent = leftBtn && rightBtn ? leftBtn->ParentRect() : Handle<LayoutRect>();
    // The name is the mark of an earlier build, which makes repeated calls harmless.
    if (!parent || parent->GetNode()->Find(kName)) {
        return;
    }
    // Runs from the lower left corner of one button to the upper right corner of the other, so the
    // arguments must come in that order.
    const Rect row = Rect::Between(leftBtn->RectIn(parent).Min(), rightBtn->RectIn(parent).Max());
    // Buttons that do not line up can give a flat or negative height. The left button's own height
    // then keeps the panel from collapsing.
    const float rowHeight = row.height > 1 ? row.height : leftBtn->Height();
    const Handle<Node> panel =
        AddRect(parent, kName,
                Placement::At(parent->Pivot(), {row.x, row.y - kDrop * rowHeight},
                              {row.width, kHeight * rowHeight}, Anchor::kTopLeft));
    ZARN_NoTheme::Mark(panel);
    for (int i = 0; i < Count(kColumns); ++i) {
        AddColumn(panel, i);
    }
}

Handle<Slider> ZARN_VolumePanel::MakeSlider(Handle<Node> parent) {
    constexpr float kHandleWidth = 26;
    // Shared by the track and the fill's area, so that the fill lies exactly over the track.
    const Placement groove = Fractions({0, 0.35f}, {1, 0.65f});
    // It has no width of its own, which is why the handle is given one below.
    const Placement leftEdge = Fractions({0, 0}, {0, 1});

    const Handle<Node> node = AddRect(parent, "Slider", Fractions({0, 0.08f}, {1, 0.48f}));
    Img(node, "Track", groove, WOOD);
    const auto fill = Img(AddRect(node, "FillArea", groove), "Fill", leftEdge, GOLD);
    const auto handle =
        Img(AddRect(node, "HandleArea", Placement::Inset(12, 0)), "Handle", leftEdge, kHandle);
    handle->GetRect()->SetWidth(kHandleWidth);
    handle->GetNode()->Add<Outline>(INK, Vec2(2, -2));

    const Handle<Slider> slider = node->Add<Slider>();
    slider->fill = fill->GetRect();
    slider->handle = handle->GetRect();
    slider->target = handle;
    return slider;
}

void ZARN_VolumePanel::Apply(int column, float value) {
    // An index outside the table falls back to the first column, music, rather than reading past
    // the end.
    for (const ZarnBus bus : kColumns[InRange(column, kColumns) ? column : 0].buses) {
        ZARN_AudioBus::Set(bus, value);
    }
}

}  // namespace Orvessa::Keepwright
