// The widgets of the combat HUD. It shows what it is given, and decides nothing.
#pragma once

#include <array>
#include <span>

#include "combat/controls/hero_link.hpp"
#include "combat/view/skill_button.hpp"
#include "combat/view/widgets.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- Aids for developers: dots on the pointers, the controls' state as text, and simulated
// notches

struct FingerMark {
    Vec2 at{0};  ///< on the screen
    Color color{1, 1, 1, 0.45f};
    std::string label{};
};

class TouchOverlay {
public:
    /// The text and the notches belong to the touch layout, and each to its launch option.
    void Build(Handle<Canvas> canvas, Handle<LayoutRect> safe, bool isTouch);

    void DrawFingers(std::span<const FingerMark> marks);
    void ShowText(const std::string& text) { dbgTx_->SetText(text); }
    /// Darkens what lies outside that share of the screen.
    void PlaceBands(const Rect& safe);

private:
    struct Finger {
        Handle<Image> dot;
        Handle<Label> label;
    };

    Finger AddFinger() const;

    Handle<LayoutRect> safe_;
    Handle<Label> dbgTx_;
    std::vector<Finger> fingers_;
    std::vector<Handle<LayoutRect>> unsafeBands_;
};

/// The two buttons that only the touch layout has: attack, and the next target.
class TouchButtons {
public:
    struct Look {
        bool pressed = false;
        bool waiting = false;  ///< for the joystick to be eased
        bool locked = false;
        std::string target{};  ///< its name
    };

    void Build(Handle<Node> safe);
    void Refresh(const Look& look);

    Handle<LayoutRect> atkRt, tgtRt;

private:
    void BuildAttackCaptions();

    Handle<Image> atkBg_, atkRing_, tgtBg_;
    Handle<Label> atkSub_;
};

class HudView {
public:
    static constexpr float JOY_R = 125;
    /// Where what stands to the left of the hero's bars has to end, in screen pixels.
    static float LeftOfBars();

    void Build(Handle<Node> owner, bool isTouch);
    void SetVisible(bool visible) { canvas->GetNode()->SetActive(visible); }
    /// Screen pixels for each pixel of the reference layout.
    float Scale() const { return canvas->ScaleFactor(); }

    void FitToSafeArea();
    /// Lifts the joystick clear of the deploy bar whenever that has been measured anew.
    void FitJoystick();

    /// Health, inner force, and what hinders it.
    void ShowHero(const Sim::Unit& hero);
    /// `resumesIn` is the seconds left to a manual control that is only borrowed.
    void ShowMode(bool manual, std::optional<float> resumesIn);
    /// `held` by a pointer; otherwise the knob follows the keys, or eases back.
    void ShowJoystick(bool manual, bool held, Vec2 keys);
    void ShowCancel(bool shown, bool hovered);
    void ShowMessage(const MessageLine& message);

    /// The rectangles of all that can be pressed.
    std::vector<Handle<LayoutRect>> Controls() const;
    bool UnderControl(Vec2 point) const;

    Handle<Canvas> canvas;
    Handle<LayoutRect> safe;
    std::array<SkillBtn, Sim::kHeroSlots> btns;
    Handle<LayoutRect> toggleRt, cancelRt, joyBase, joyKnob;
    TouchButtons touch;  ///< built for the touch layout only
    TouchOverlay overlay;
    Rect lastSafe;  ///< in screen pixels

private:
    Handle<LayoutRect> AddControl(std::string name, Vec2 position, Vec2 size) const;
    void BuildBars();
    void BuildToggle();
    void BuildCancel();
    void BuildJoystick();
    void KeepJoyAbove(float top, float left, float right);

    Handle<Image> hpFill_, mpFill_, toggleImg_, cancelImg_, joyBaseImg_;
    Handle<Label> hpTxt_, mpTxt_, statusTxt_, toggleTxt_, modeSub_, msgTxt_;
    bool isTouch_ = false;
    int joyFitFor_ = -2;  ///< the bar's stamp
    float joyFitT_ = 0;   ///< the earliest real time of the next fit
};

}  // namespace Orvessa::Keepwright::Combat
