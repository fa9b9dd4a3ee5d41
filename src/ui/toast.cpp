#include "ui/toast.hpp"

#include <algorithm>
#include <utility>

#include "core/numbers.hpp"
#include "engine/scene/time.hpp"
#include "stage/canvas_order.hpp"
#include "stage/fight_end.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeconds = 2.2f;
constexpr float kSecondsOfAnotherLine = 1.8f;
constexpr float kFadeInSeconds = 0.22f;
constexpr float kFadeOutSeconds = 0.55f;
// Shares of the screen's height.
constexpr float kBandHeight = 0.09f;
constexpr float kBottoms[] = {0.19f, 0.005f, 0.665f, 0.79f};  ///< by `ToastLine::Place`
constexpr float kAboveButtons = 0.32f;
constexpr float kTextSize = 40;
constexpr Vec2 kPlateSize{1040, 72};  ///< it fits between the home screen's columns of buttons
constexpr float kFootWidth = 1840;    ///< where no columns stand beside it
constexpr Vec2 kPlateMargin{60, 20};
constexpr Color kPlateColor{0.05f, 0.04f, 0.05f, 0.8f};

/// As long as it takes to read the text.
float SecondsOf(Vec2 text) {
    constexpr float kLineHeight = 1.3f * kTextSize;
    const int others = std::max(0, RoundToInt(text.y / kLineHeight) - 1);
    return kSeconds + kSecondsOfAnotherLine * static_cast<float>(others);
}

/// A tall message at the foot rises, or its last line would be cut off. One under a room's top bar
/// sinks, or it would cover the task.
void KeepClear(LayoutRect& band, float height, ToastLine::Place place) {
    constexpr float kTopBar = 0.885f;
    const float screen = band.ParentRect()->Height();
    const float middle = (band.AnchorMin().y + band.AnchorMax().y) / 2;
    const float rises = std::max(height / 2 - middle * screen, 0.0f);
    const float sinks = std::max(height / 2 - (kTopBar - middle) * screen, 0.0f);
    band.SetAnchoredPosition({0, place == ToastLine::Place::UnderTopBar ? -sinks : rises});
}

}  // namespace

void Announce(std::string_view message, Color color) {
    if (ToastLine::instance) {
        ToastLine::instance->Show(message, color);
    }
}

void Toast(std::string_view message) {
    Announce(message, Palette::INK);
}

void ToastOfFight(std::string_view message) {
    if (ToastLine::instance) {
        ToastLine::instance->Show(message, Palette::INK, /*endsWithFight=*/true);
    }
}

void TakeBack(std::string_view message) {
    if (ToastLine::instance && ToastLine::instance->IsShowing(message)) {
        Toast("");
    }
}

void ToastLine::BuildToast() {
    if (!instance) {
        const Handle<Node> canvas = Kit::MakeCanvas("~ZARN_SliceToast", CanvasOrder::kToast);
        canvas->KeepAcrossScenes();
        ZARN_NoTheme::Mark(canvas);
        instance = AddWidget<ToastLine>(canvas, "Toast", Fractions({0, 0}, {1, 1}));
    }
}

void ToastLine::MoveTo(Place place) {
    if (instance && std::exchange(instance->place_, place) != place) {
        instance->TakePlace();
    }
}

void ToastLine::KeepAboveButtons(bool above) {
    if (instance) {
        instance->hasButtonsBelow_ = above;
        instance->TakePlace();
    }
}

ToastLine::Place ToastLine::PlaceNow() const {
    // The chat is written in at the foot.
    const bool isFootFree = Stage::IsHomeCovered() && !Stage::IsOpen(Stage::Panel::Chat);
    return place_ == Place::NearBottom && isFootFree ? Place::Foot : place_;
}

void ToastLine::TakePlace() {
    const Place place = PlaceNow();
    const bool isOverButtons = hasButtonsBelow_ && place == Place::NearBottom;
    const float bottom = isOverButtons ? kAboveButtons : kBottoms[static_cast<int>(place)];
    GetNode()->Get<LayoutRect>()->SetAnchors({0, bottom}, {1, bottom + kBandHeight});
    const float width = place == Place::Foot ? kFootWidth : kPlateSize.x;
    toastText->GetRect()->SetWidth(width - kPlateMargin.x);
}

void ToastLine::OnCreated() {
    toastGroup = GetNode()->Add<CanvasGroup>();
    toastGroup->alpha = 0;
    toastGroup->catchesPointer = false;
    plate_ = Kit::Panel(GetNode(), "Bg", "zarn_white", Centered(kPlateSize), kPlateColor);
    AddBandEdges(plate_);
    constexpr float kBeyondBand = 12;  // for a second line
    toastText = Kit::Text(GetNode(), "Txt", "", kTextSize, Kit::GOLD, TextAlign::Center,
                          {.anchorMin = Anchor::kBottom,
                           .anchorMax = Anchor::kTop,
                           .offsetMin = {0, -kBeyondBand},
                           .offsetMax = {0, kBeyondBand}},
                          Kit::kBold);
    TakePlace();
    Stage::panelChanged.Connect(this, [this](auto...) { TakePlace(); });
    Stage::fightEnded.Connect(this, &ToastLine::EndWithFight);
}

void ToastLine::Show(std::string_view message, Color color, bool endsWithFight) {
    message_ = message;
    endsWithFight_ = endsWithFight;
    toastText->SetText(message);
    toastText->color = color;
    toastT_ = 0.0f;
    if (message.empty()) {  // nothing is told any more
        toastT_.reset();
        toastGroup->alpha = 0;
    }
}

void ToastLine::EndWithFight() {
    if (endsWithFight_) {
        Toast("");
    }
}

void ToastLine::Update() {
    // Until the arena stands, a picture lies over the line.
    if (!toastT_ || Stage::room.arenaPending) {
        return;
    }
    *toastT_ += Time::Delta();
    // Measured here, since the text may be translated after it was given.
    const Vec2 text = toastText->PreferredSize(toastText->GetRect()->Width());
    const float seconds = SecondsOf(text);
    toastGroup->alpha =
        Clamp01(std::min(*toastT_ / kFadeInSeconds, (seconds - *toastT_) / kFadeOutSeconds));
    if (*toastT_ >= seconds) {
        toastT_.reset();
    }
    // At the foot, a page may have buttons on either side.
    const float leastWidth = PlaceNow() == Place::Foot ? 0.0f : kPlateSize.x;
    const Vec2 plate = glm::max(Vec2(leastWidth, kPlateSize.y), text + kPlateMargin);
    plate_->GetRect()->SetSize(plate);
    KeepClear(*GetNode()->Get<LayoutRect>(), plate.y, PlaceNow());
}

void AfterToast::Update() {
    const bool isCovered = ToastLine::instance && ToastLine::instance->IsShowing();
    GetNode()->Get<Label>()->SetEnabled(!isCovered);
}

}  // namespace Orvessa::Keepwright
