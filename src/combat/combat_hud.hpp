// The controls with which the player steers the hero in a raid. See docs/combat.md.
#pragma once

#include "combat/agency.hpp"
#include "combat/controls/pointers.hpp"
#include "combat/presentation/fight_show.hpp"
#include "combat/touch/touch_layer.hpp"
#include "combat/view/aim_preview.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

namespace Combat {

/// Moves the battle screen's score out of the skill buttons' corner, and back.
class PanelShift {
public:
    void MoveAside(Handle<Node> panel);
    void PutBack();

private:
    Handle<Node> moved_;
    Vec3 position_{0};  ///< both local
    Vec3 scale_{1};
};

}  // namespace Combat

/// The front over the controls, their view and the presenters. It is made for the first battle,
/// serves all later ones, and shows while the battle runs and the hero stands.
class ZARN_CombatHud : public Component {
public:
    using BtnState = Combat::BtnState;

    static inline Handle<ZARN_CombatHud> I;

    ZARN_CombatHud();

    /// Attaches the HUD to the live battle.
    static void OnBattleDisplayed();

    static bool Visible() { return I && I->visible_; }
    static float Scale() { return I ? I->view.Scale() : 1; }
    // Any slot may be given.
    static BtnState TestState(int slot);
    static std::string ButtonText(int slot);

    // What the town's camera asks about a screen point.
    static bool BlocksCamera(Vec2 point);
    static bool ClaimsWorldTap(Vec2 point);

    Combat::HeroControls controls;
    Combat::HudView view;
    Combat::PointerSource source;
    Combat::PointerRouter pointers{controls, view};
    Combat::CastPresenter castPresenter{controls};
    Combat::EventPresenter eventPresenter{controls.link};

private:
    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;

    void ListenToCommands();
    void ListenToInterruptions();
    void Attach(std::shared_ptr<Battle> battle);
    void SetVisible(bool visible);

    void HandleInput(const Sim::Unit& hero);
    bool RightClickHitsControl() const;
    void HandleSkillKeys(const Sim::Unit& hero);
    void FollowMouseAim(const Sim::Unit& hero);
    Vec2 HeldDirection() const;
    void Refresh(const Sim::Unit& hero);

    Combat::TouchLayer touch_{controls, view, pointers};
    Combat::AimPreview preview_;
    Combat::IdleReminder idleReminder_;
    Combat::PanelShift damagePanel_;
    bool visible_ = false;
};

}  // namespace Orvessa::Keepwright
