// The HUD of a room: the controls, the score, and how things stand.
#pragma once

#include <string>

#include "engine/input/press_time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_rect.hpp"
#include "realtime/hud/action_buttons.hpp"
#include "realtime/layer.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

/// A bold line of text on a room's HUD.
struct MpHudLine {
    std::string name;
    Vec2 anchor{0.0f};  ///< of the screen
    Vec2 min{0.0f};     ///< its corners, from the anchor
    Vec2 max{0.0f};
    float size = 0;
    Color color = kWhite;
    TextAlign align = TextAlign::Center;
    float outline = 0.0f;
};

/// The text never wraps.
Handle<Label> AddLine(Handle<Node> safe, const MpHudLine& line);

/// Shows where the player pushes the stick.
class MpStick {
public:
    void Build(Handle<Node> safe);
    /// Once a frame; the knob eases to its place.
    void Refresh(Vec2 joy);

    Handle<LayoutRect> joyBase;

private:
    Handle<LayoutRect> joyKnob;
};

/// The lines speak of the chest that two teams fight for. A mode with another aim comes after this
/// in the list of layers, and writes its own into them.
class MpHud : public MpLayer {
public:
    explicit MpHud(ZARN_MpLab& owner);

    Handle<Canvas> hud;
    Handle<LayoutRect> safe;      ///< for the widgets of all modes; clear of the screen's notches
    Handle<LayoutRect> controls;  ///< within it, for what serves to play; gone when the match ends

    /// One of the round buttons lies there, whichever layer's it is.
    bool HasButtonAt(Vec2 point) const;

    /// Where the game's messages are clear of the controls. When those are gone, they stand below.
    ToastLine::Place messagePlace = ToastLine::Place::UnderTopBar;

    MpActionButtons actions;
    MpStick stick;
    Handle<LayoutRect> leaveBtn;

    /// A mode writes the next five itself.
    bool modeWritesLines = false;
    Handle<Label> scoreT;
    Handle<Label> objT;  ///< what to do now
    Handle<Label> timerT;
    Handle<Label> netT;  ///< how good the connection is
    Handle<Label> deadT;
    Handle<Label> bfTgtT;  ///< whom the own hero aims at

    /// The own score comes first.
    static std::string ScoreLine(int team, int score0, int score1);
    std::string Network(std::string_view more = "") const;
    /// Why the player has no place in the room. `entering` is said before his first one.
    std::string_view WhyAway(std::string_view entering) const;

private:
    void Start() override;
    MpButton PressButtonAt(Vec2 point) override;
    void RefreshHud() override;

    void BuildLines();
    void BuildLeave();
    void BuildAuto();
    void BuildMouseHint();
    void WriteLines() const;
    void MouseHud() const;
    void SwitchAuto();
    std::string Objective() const;
    std::string Timer() const;
    const Ent* Rival() const;

    bool hasToldOfAuto_ = false;
    PressTime autoSwitched_;

    Handle<LayoutRect> bfAutoBtn;
    Handle<Label> bfAutoT;
    Handle<Label> mouseHintT;
};

}  // namespace Orvessa::Keepwright
