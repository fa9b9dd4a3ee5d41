// The line in which the game shows short messages. What orders and calls say in rooms has its own.
#pragma once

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
/// For what concerns only the fight on show: the message ends with it.
void ToastOfFight(std::string_view message);
/// Ends the message, if it is still on show: it holds no longer.
void TakeBack(std::string_view message);

/// Fades each message in and out, on game time.
class ToastLine : public Component {
public:
    static inline Handle<ToastLine> instance;

    /// Makes the line, which outlives scenes, unless it exists.
    static void BuildToast();

    /// Where the line is clear of what the screen shows.
    enum class Place { NearBottom, Foot, UnderCalls, UnderTopBar };
    /// Near the bottom, a page's buttons would be covered: then the line is at the foot instead.
    static void MoveTo(Place place);
    /// There are buttons near the bottom, which the line must not cover.
    static void KeepAboveButtons(bool above);

    /// For news that nobody has asked for: it waits, and is worded when it is told.
    static bool IsFree() { return !(instance && instance->IsShowing()); }

    void Show(std::string_view message, Color color, bool endsWithFight = false);
    bool IsShowing() const { return toastT_.has_value(); }
    /// As it was given, whatever the display language.
    bool IsShowing(std::string_view message) const { return IsShowing() && message_ == message; }

    Handle<Label> toastText;
    Handle<CanvasGroup> toastGroup;

private:
    void OnCreated() override;
    void Update() override;

    void EndWithFight();
    Place PlaceNow() const;
    void TakePlace();

    Handle<Image> plate_;
    Place place_ = Place::NearBottom;
    bool hasButtonsBelow_ = false;
    std::string message_;
    bool endsWithFight_ = false;
    std::optional<float> toastT_;  ///< seconds since the message appeared
};

/// For the news that a page keeps at its foot. A passing message lies over it, and often says the
/// same: the label shows only once that has gone.
class AfterToast : public Component {
    void OnCreated() override { Update(); }
    void Update() override;
};

}  // namespace Orvessa::Keepwright
