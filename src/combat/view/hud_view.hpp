// The widgets of the combat HUD. It shows what it is given, and decides nothing.
#pragma once

#include <array>

#include "combat/commands/hero_link.hpp"
#include "combat/view/skill_button.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright::Combat {

class HudView {
public:
    static constexpr float JOY_R = 125;

    void Build(Handle<Node> owner);
    void SetVisible(bool visible) { canvas->GetNode()->SetActive(visible); }
    /// Screen pixels for each pixel of the reference layout.
    float Scale() const { return canvas->ScaleFactor(); }

    void FitToSafeArea();
    /// Lifts the joystick clear of the deploy bar whenever that has been measured anew.
    void FitJoystick();

    /// Health, inner force, what hinders it, and its mode.
    void ShowHero(const Sim::Unit& hero);
    /// `held` by a pointer; otherwise the knob follows the keys, or eases back.
    void ShowJoystick(bool shown, bool held, Vec2 keys);
    void ShowCancel(bool shown, bool hovered);
    void ShowMessage(const MessageLine& message);

    Handle<Canvas> canvas;
    Handle<LayoutRect> safe;
    std::array<SkillBtn, Sim::kHeroSlots> btns;
    Handle<LayoutRect> toggleRt, cancelRt, joyBase, joyKnob;

private:
    Handle<LayoutRect> AddControl(std::string name, Vec2 position, Vec2 size) const;
    void BuildBars();
    void BuildToggle();
    void BuildCancel();
    void BuildJoystick();
    void KeepJoyAbove(float top, float left, float right);

    Handle<Image> hpFill_, mpFill_, toggleImg_, cancelImg_, joyBaseImg_;
    Handle<Label> hpTxt_, mpTxt_, statusTxt_, toggleTxt_, msgTxt_;
    Rect lastSafe_;
    int joyFitFor_ = -2;  ///< the bar's stamp
    float joyFitT_ = 0;   ///< the earliest real time of the next fit
};

}  // namespace Orvessa::Keepwright::Combat
