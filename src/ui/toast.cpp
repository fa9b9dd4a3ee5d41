#include "ui/toast.hpp"

#include <algorithm>
#include <utility>

#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSeconds = 2.2f;
constexpr float kSecondsOfFullLine = 3.4f;
constexpr float kSecondsOfTwoLines = 4;
constexpr float kFadeInSeconds = 0.22f;
constexpr float kFadeOutSeconds = 0.55f;
constexpr float kReadShare = 0.6f;  ///< after which news counts as seen
// Shares of the screen's height.
constexpr float kBandHeight = 0.09f;
constexpr float kBottoms[] = {0.19f, 0.7f, 0.005f, 0.665f, 0.79f};  ///< by `ToastLine::Place`
constexpr float kAboveButtons = 0.32f;
constexpr float kTextSize = 40;
constexpr Vec2 kPlateSize{1040, 72};  ///< it fits between the home screen's columns of buttons
constexpr float kFootWidth = 1840;    ///< where no columns stand beside it
constexpr Vec2 kPlateMargin{60, 20};
constexpr Color kPlateColor{0.05f, 0.04f, 0.05f, 0.8f};

/// In a battle, with a message to read or a language to choose first, or in a window whose buttons
/// the line would cover. A room hides every window.
bool IsPlayerBusy() {
    return LanguageChooser::instance || Stage::IsShowing(Stage::View::Battle) ||
           MessageBox::isActive() ||
           (!Stage::room.isOpen &&
            (Stage::IsOpen(Stage::Panel::Search) || Stage::AnyOpen(&Stage::PanelRow::isModal)));
}

/// As long as it takes to read the text.
float SecondsOf(Vec2 text) {
    constexpr float kOneAndAHalf = 1.5f * kTextSize;
    constexpr float kShortLine = 600;
    constexpr float kFullLine = 980;
    return text.y > kOneAndAHalf
               ? kSecondsOfTwoLines
               : Lerp(kSeconds, kSecondsOfFullLine, InverseLerp(kShortLine, kFullLine, text.x));
}

/// Neither a page nor a window lies over the home screen's buttons.
bool IsHomeInView() {
    const Handle<LayoutRect> button = IfActive(Kit::SceneButton("Button_Setting"));
    Handle<Node> top = button ? EventSystem::TopHit(button->WorldRect().Center()) : Handle<Node>();
    while (top && top != button->GetNode()) {
        top = top->Parent();
    }
    return bool(top);
}

/// Words it anew.
bool HasLapsed(ToastLine::Message& news) {
    if (news.tell) {
        news.text = news.tell();
    }
    return news.text.empty();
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

void Withdraw(std::string_view message) {
    if (ToastLine::instance) {
        ToastLine::instance->Withdraw(message);
    }
}

void News(std::string_view message, Color color) {
    if (ToastLine::instance) {
        ToastLine::instance->ShowInTurn({.text = std::string(message), .color = color});
    }
}

void TimelyNews(std::function<std::string()> tell, Color color) {
    std::string message = tell();
    if (ToastLine::instance && !message.empty()) {
        ToastLine::instance->ShowInTurn(
            {.text = std::move(message), .color = color, .tell = std::move(tell)});
    }
}

void HomeNews(std::function<std::string()> tell) {
    std::string message = tell();
    if (ToastLine::instance && !message.empty()) {
        ToastLine::instance->ShowInTurn({.text = std::move(message),
                                         .color = Palette::INK,
                                         .where = ToastLine::Where::HomeScreen,
                                         .tell = std::move(tell)});
    }
}

void LatestNews(std::string_view subject, std::string_view message) {
    if (ToastLine::instance) {
        ToastLine::instance->ShowInTurn(
            {.text = std::string(message), .color = Palette::INK, .subject = std::string(subject)});
    }
}

void RoomNews(std::string_view message, Color color) {
    if (ToastLine::instance) {
        ToastLine::instance->ShowInTurn(
            {.text = std::string(message), .color = color, .where = ToastLine::Where::Room});
    }
}

void RoomNews(std::string_view message, Color color, float lapsesAfter) {
    if (ToastLine::instance) {
        const auto tell = [text = std::string(message), latest = Time::Now() + lapsesAfter] {
            return Time::Now() <= latest ? text : "";
        };
        ToastLine::instance->ShowInTurn(
            {.text = tell(), .color = color, .where = ToastLine::Where::Room, .tell = tell});
    }
}

void MatchNews(std::string_view message, Color color) {
    if (ToastLine::instance) {
        ToastLine::instance->ShowInTurn(
            {.text = std::string(message), .color = color, .where = ToastLine::Where::Both});
    }
}

void MatchNews(std::function<std::string()> tell) {
    std::string message = tell();
    if (ToastLine::instance && !message.empty()) {
        ToastLine::instance->ShowInTurn({.text = std::move(message),
                                         .color = Palette::INK,
                                         .where = ToastLine::Where::Both,
                                         .tell = std::move(tell)});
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

void ToastLine::TakePlace() {
    // The card of an event leaves only the foot free.
    const bool isOverCard = place_ == Place::NearBottom && Stage::IsOpen(Stage::Panel::Event);
    const Place place = isOverCard ? Place::Foot : place_;
    const bool isOverButtons = hasButtonsBelow_ && place == Place::NearBottom;
    const float bottom = isOverButtons ? kAboveButtons : kBottoms[static_cast<int>(place)];
    GetNode()->Get<LayoutRect>()->SetAnchors({0, bottom}, {1, bottom + kBandHeight});
    const float width = place == Place::Foot ? kFootWidth : kPlateSize.x;
    toastText->GetRect()->SetWidth(width - kPlateMargin.x);
    // Pages have a line of their own at the foot, which must not show through.
    plate_->color = kPlateColor.WithAlpha(place == Place::Foot ? 1 : kPlateColor.a);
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
    Stage::panelChanged.Connect(this, [this](auto, auto) { TakePlace(); });
    TakePlace();
}

void ToastLine::Show(std::string_view message, Color color) {
    // The same once more, as from a held press, does not fade in again.
    toastT_ = toastT_ && message == shown_ ? std::min(*toastT_, kFadeInSeconds) : 0.0f;
    shown_ = message;
    toastText->SetText(message);
    toastText->color = color;
    showsNews_ = false;
    showsRoomNews_ = false;
}

void ToastLine::Withdraw(std::string_view message) {
    if (toastT_ && message == shown_) {
        Clear();
    }
}

void ToastLine::Clear() {
    toastT_.reset();
    toastGroup->alpha = 0;
    showsNews_ = false;
    showsRoomNews_ = false;
}

void ToastLine::ShowInTurn(Message message) {
    if (std::ranges::count(news_, message.text, &Message::text) > 0) {
        return;  // a player who writes the same again and again holds up nothing else
    }
    const auto waiting = news_.begin() + (showsNews_ ? 1 : 0);
    news_.erase(std::remove_if(waiting, news_.end(),
                               [&](const Message& news) {
                                   return !news.subject.empty() && news.subject == message.subject;
                               }),
                news_.end());
    news_.push_back(std::move(message));
    if (!IsShowing()) {
        ShowNextNews();
    }
}

bool ToastLine::MayShow(const Message& news) {
    if (IsPlayerBusy() || Stage::room.arenaPending) {
        return false;
    }
    switch (news.where) {
        case Where::Home:
            return !Stage::room.isOpen;
        case Where::HomeScreen:
            return !Stage::room.isOpen && IsHomeInView();
        case Where::Room:
            return Stage::room.isOpen;
        default:
            return true;
    }
}

void ToastLine::ShowNextNews() {
    auto next = std::ranges::find_if(news_, MayShow);
    while (next != news_.end() && HasLapsed(*next)) {
        next = std::find_if(news_.erase(next), news_.end(), MayShow);
    }
    if (next != news_.end()) {
        std::rotate(news_.begin(), next, std::next(next));
        Show(news_.front().text, news_.front().color);
        showsNews_ = true;
        showsRoomNews_ = news_.front().where == Where::Room;
    }
}

void ToastLine::DropNewsOfClosedRoom() {
    if (Stage::room.isOpen) {
        return;
    }
    if (showsRoomNews_) {
        Clear();
    }
    std::erase_if(news_, [](const Message& news) { return news.where == Where::Room; });
}

void ToastLine::ForgetNews() {
    if (instance) {
        instance->news_.clear();
        instance->showsNews_ = false;
    }
}

void ToastLine::Update() {
    DropNewsOfClosedRoom();
    if (showsNews_ && !MayShow(news_.front())) {  // it comes again afterwards
        Clear();
    }
    if (!toastT_) {
        ShowNextNews();
        return;
    }
    *toastT_ += Time::Delta();
    // Measured here, since the text may be translated after it was given.
    const Vec2 text = toastText->PreferredSize(toastText->GetRect()->Width());
    const float seconds = SecondsOf(text);
    toastGroup->alpha =
        Clamp01(std::min(*toastT_ / kFadeInSeconds, (seconds - *toastT_) / kFadeOutSeconds));
    const float progress = *toastT_ / seconds;
    if (progress >= kReadShare && std::exchange(showsNews_, false)) {
        news_.pop_front();
    }
    if (progress >= 1) {
        toastT_.reset();
        ShowNextNews();
    }
    const Vec2 plate = glm::max(kPlateSize, text + kPlateMargin);
    plate_->GetRect()->SetSize(plate);
    KeepClear(*GetNode()->Get<LayoutRect>(), plate.y, place_);
}

}  // namespace Orvessa::Keepwright
