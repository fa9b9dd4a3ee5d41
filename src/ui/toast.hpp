// The one line in which any part of the game shows a short message.
#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/widget_effects.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Replaces the message on show and restarts its time. Tags are honoured, so wrap what other
/// players wrote in `Literal`. Before the line is built, the message is dropped.
void Announce(std::string_view message, Color color);

/// Announces in the normal text colour.
void Toast(std::string_view message);

/// Takes the message away, if it is on show, because it no longer holds.
void Withdraw(std::string_view message);

/// Announces what nobody asked for and nobody should miss, such as a new level: it waits until the
/// line is free and neither a battle, a room, a window nor a message box is on, and comes again if
/// something cuts it short. What waits already is not told twice.
void News(std::string_view message, Color color = Palette::INK);

/// News that can lapse while it waits: it is worded when its turn comes, and dropped if `tell` has
/// nothing to say by then.
void TimelyNews(std::function<std::string()> tell, Color color = Palette::INK);

/// Timely news that speaks of the home screen's own buttons: it waits until they are in view.
void HomeNews(std::function<std::string()> tell);

/// News that takes the place of what still waits on the same subject.
void LatestNews(std::string_view subject, std::string_view message);

/// News of the room in which the player is: it does not wait for the room's end, and is dropped
/// with it.
void RoomNews(std::string_view message, Color color = Palette::INK);
/// Dropped, too, if its turn comes so many seconds late.
void RoomNews(std::string_view message, Color color, float lapsesAfter);

/// What a match has brought: it is told in the room, or else at home.
void MatchNews(std::string_view message, Color color = Palette::INK);
/// The same, as `TimelyNews` is worded.
void MatchNews(std::function<std::string()> tell);

/// Fades each message in and out, on game time.
class ToastLine : public Component {
public:
    static inline Handle<ToastLine> instance;

    /// Makes the line, which outlives scenes, unless it exists.
    static void BuildToast();

    /// Where the line is clear of what the screen shows.
    enum class Place { NearBottom, AboveMiddle, Foot, UnderCalls, UnderTopBar };
    /// A new line is near the bottom.
    static void MoveTo(Place place);
    /// There are buttons near the bottom, which the line must not cover.
    static void KeepAboveButtons(bool above);

    enum class Where { Home, HomeScreen, Room, Both };
    struct Message {
        std::string text;
        Color color;
        Where where = Where::Home;
        std::string subject{};                ///< of which only the last message matters
        std::function<std::string()> tell{};  ///< if any, it words the text anew
    };

    void Show(std::string_view message, Color color);
    void ShowInTurn(Message message);
    bool IsShowing() const { return toastT_.has_value(); }
    void Withdraw(std::string_view message);
    /// Drops the news that still waits.
    static void ForgetNews();

    Handle<Label> toastText;
    Handle<CanvasGroup> toastGroup;

private:
    void OnCreated() override;
    void Update() override;

    static bool MayShow(const Message& news);
    void ShowNextNews();
    void Clear();
    void DropNewsOfClosedRoom();
    void TakePlace();

    Handle<Image> plate_;
    Place place_ = Place::NearBottom;
    bool hasButtonsBelow_ = false;
    std::deque<Message> news_;  ///< the first may be on show
    bool showsNews_ = false;
    bool showsRoomNews_ = false;   ///< until it has faded
    std::optional<float> toastT_;  ///< seconds since the message appeared
    std::string shown_;
};

}  // namespace Orvessa::Keepwright
