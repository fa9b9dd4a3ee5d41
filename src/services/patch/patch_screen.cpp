/*
 * Builds the patcher's cover in code and runs its questions as coroutines. Each question clears
 * `clicked`, adds its buttons, waits until a press fills `clicked` and then removes the buttons.
 * As that field is shared, only one question may be open at a time. Say replaces both lines, while
 * Progress replaces the detail line and leaves the heading.
 */
#include "services/patch/patch_screen.hpp"

#include "core/format.hpp"
#include "engine/assets/resources.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/layout_rect.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "stage/canvas_order.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The patcher's questions answer themselves, as they do in test mode.
constexpr OnWhenOne IsUnattended{"-zarnpatchauto"};

// The positions and sizes below are in units of this 1600 by 900 layout, which CanvasScaler fits
// to the real screen.
constexpr Vec2 kReferenceSize{1600, 900};
constexpr Color kCover{0.07f, 0.06f, 0.05f, 0.94f};
constexpr Color kTitleGold{1, 0.85f, 0.5f, 1};
constexpr Color kBarFrame{1, 1, 1, 0.15f};
constexpr Color kBarGold{1, 0.78f, 0.35f, 1};
constexpr Color kMainButton{0.62f, 0.16f, 0.1f, 1};
constexpr Color kOtherButton{0.3f, 0.28f, 0.25f, 1};
constexpr float kButtonY = -130;
constexpr Vec2 kButtonSize{360, 90};
constexpr float kButtonsApart = 200;  ///< each from the middle
constexpr float kUnattendedSeconds = 0.8f;

Placement Centred(float y, Vec2 size) {
    return Placement::At(Anchor::kCenter, {0, y}, size);
}

Handle<Label> AddText(Handle<Node> parent, const char* name, const Placement& placement, float size,
                      Color color = kWhite, TextAlign align = TextAlign::Center) {
    // No tags: the lines quote what a server sent.
    const TextFormat format{.size = size, .align = align, .richText = false};
    const Handle<Label> label = AddWidget<Label>(parent, name, placement, "", format, color);
    label->SetFont(Resources::Load<Font>("ZARN_BOOT/AlataBoot"));
    return label;
}

}  // namespace

void PatchScreen::OnCreated() {
    const Handle<Node> canvas = GetNode()->Add<Canvas>(CanvasOrder::kPatchScreen);
    canvas->Add<CanvasScaler>(kReferenceSize, /*widthOrHeight=*/0.5f);
    AddWidget<Image>(canvas, "bg", {}, kCover);
    title = AddText(canvas, "t", Centred(110, {1100, 70}), /*size=*/40, kTitleGold);
    info = AddText(canvas, "i", Centred(30, {1300, 96}), /*size=*/30, kWhite, TextAlign::TopLeft);
    // The detail can quote a long server error or span two lines, so its text may shrink from 30
    // down to 16 to fit.
    info->SetAutoSize(/*minSize=*/16, /*maxSize=*/30);
    const Handle<Node> frame = AddWidget<Image>(canvas, "bb", Centred(-40, {800, 22}), kBarFrame);
    bar = AddWidget<Image>(frame, "b", {.pivot = Anchor::kLeft}, kBarGold);
    // Hidden until the first call of Progress, so a check that downloads nothing shows no empty
    // bar.
    frame->SetActive(false);
}

void PatchScreen::Say(const std::string& heading, const std::string& detail) {
    title->SetText(heading);
    info->SetText(detail);
    Log::Info("[PATCH] {}{}{}", heading, detail.empty() ? "" : " | ", detail);
}

void PatchScreen::Progress(std::int64_t done, std::int64_t total, const std::string& detail) {
    const float share = InverseLerp(0, static_cast<float>(total), static_cast<float>(done));
    bar->GetNode()->Parent()->SetActive(true);
    // The fill is sized by its right anchor, as a share of the frame: 30 of 120 bytes gives 0.25,
    // a quarter of the width.
    bar->GetRect()->SetAnchors(Anchor::kBottomLeft, {share, 1});
    info->SetText(detail);
}

Handle<Node> PatchScreen::AddButton(const char* name, const std::string& caption, float x,
                                    bool main) {
    const Handle<Node> button = AddWidget<Image>(
        GetNode(), name, Placement::At(Anchor::kCenter, {x, kButtonY}, kButtonSize),
        main ? kMainButton : kOtherButton);
    // The handler only records which button was pressed; the waiting coroutine sees it at its next
    // check and destroys the button itself.
    button->Add<Button>()->clicked.Connect(this, [this, main] { clicked = main; });
    AddText(button, "bt", {}, /*size=*/34)->SetText(caption);
    return button;
}

Steps PatchScreen::Ask(std::string caption) {
    // Without this, the press that answered the previous question would answer this one at once.
    clicked.reset();
    const Handle<Node> button = AddButton("btn", caption, 0, /*main=*/true);
    const bool unattended = IsUnattended() || ZARN_Device::TestMode();
    const float answerAt = Time::Real() + kUnattendedSeconds;
    // An unattended run goes on after 0.8 seconds, though a real press still counts before that.
    // The lambda may refer to locals because they stay in the coroutine's frame during the wait.
    co_await Until([&] { return clicked.has_value() || (unattended && Time::Real() > answerAt); });
    button->Destroy();
}

StepsOf<bool> PatchScreen::AskEither(std::string yes, std::string no) {
    clicked.reset();
    const Handle<Node> first = AddButton("btn", yes, -kButtonsApart, /*main=*/true);
    const Handle<Node> second = AddButton("later", no, kButtonsApart, /*main=*/false);
    co_await Until([&] { return clicked.has_value(); });
    first->Destroy();
    second->Destroy();
    // Holds a value by now, since the wait ends only on a press: true from the first button, false
    // from the second.
    co_return *clicked;
}

std::string Mb(std::int64_t bytes) {
    constexpr std::int64_t kMebibyte = 1 << 20;
    constexpr std::int64_t kWholeFrom = 10 * kMebibyte;
    // The form is chosen by the exact byte count, before rounding: 10,485,760 bytes gives "10 MB",
    // and one byte less gives "10.0 MB".
    return Format::Number(static_cast<float>(bytes) / kMebibyte, bytes < kWholeFrom ? "0.0" : "0") +
           " MB";
}

}  // namespace Orvessa::Keepwright
