/*
 * Joins the player's input, the hero controls and the battle screen into one persistent component.
 * OnBattleDisplayed attaches it to the live battle; from then on Update decides whether it shows
 * and turns pointers and keys into orders, and LateUpdate draws the result. Everything shares the
 * battle held in controls.link. While visible_ is set there must be a battle with a deployed hero,
 * since the drawing code dereferences both without asking; hiding therefore comes before letting
 * go of the battle.
 */
#include "combat/combat_hud.hpp"

#include "combat/controls/picking.hpp"
#include "combat/diagnostics.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/layout_rect.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/escape_key.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// On a test account: a battle obeys the developer's commands.
constexpr OnWhenGiven ObeysDeveloper{"-zarndevcmd"};

/// Of the held movement keys: zero, or one of eight unit vectors.
Vec2 KeyVec() {
    if (!ZARN_Agency::InputIsReal()) {
        return {0, 0};
    }
    const auto held = [](Key letter, Key arrow) {
        return Input::Held(letter) || Input::Held(arrow) ? 1.0f : 0.0f;
    };
    // Opposite keys cancel out. D with W gives (1, 1), which is shortened to about (0.71, 0.71),
    // so a diagonal is no stronger than a straight direction.
    return Normalized(Vec2(held(Key::D, Key::Right) - held(Key::A, Key::Left),
                           held(Key::W, Key::Up) - held(Key::S, Key::Down)));
}

Combat::FigureActivity ActivityOfFigure() {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    // The two counters are global and are read even without a figure; only the three flags fall
    // back to false.
    return {.MxStarts = MxStats::MxStarts,
            .MxContacts = MxStats::MxContacts,
            .MxSwinging = hero && hero->Layers().mx->MxSwinging(),
            .Sk24Active = hero && hero->Rig().action.Sk24Active(),
            .Sk24MoveLocked = hero && hero->Layers().crescent->Sk24MoveLocked()};
}

bool LacksWeapon(int slot) {
    // True only when the loadout has something in this slot and the weapon slot is empty. Before
    // the state or loadout has arrived, and for a slot out of range, nothing is reported as
    // lacking.
    const auto& state = ZARN_SliceClient::state;
    return state && state->loadout && InRange(slot, state->loadout->active) &&
           !state->loadout->active[slot].empty() &&
           ZARN_SliceClient::Equipped(Items::kWeaponSlot) == nullptr;
}

std::string SlotSummary(const Sim::Unit& hero) {
    std::vector<std::string> items;
    for (int slot = 0; slot < Count(hero.unit.zarnSlots); ++slot) {
        // Empty slots are passed over but keep their number: with the first and third filled, the
        // text runs "1. ...  3. ...".
        if (const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, slot)) {
            items.push_back(fmt::format("{}. {}", slot + 1, skill->name));
        }
    }
    return items.empty() ? "chưa gắn võ công (Ô VÕ CÔNG)" : Strings::Join(items, "  ");
}

}  // namespace

namespace Combat {

void PanelShift::MoveAside(Handle<Node> panel) {
    constexpr float kShrink = 0.8f;
    constexpr float kRightMargin = 16;
    constexpr float kHeightShare = 0.685f;
    // A second call before PutBack would save the shrunken panel as the original, and its true
    // place and scale would be lost.
    if (moved_ || !panel) {
        return;
    }
    moved_ = panel;
    position_ = panel->LocalPosition();
    scale_ = panel->LocalScale();
    panel->SetLocalScale(scale_ * kShrink);

    // Measured after the shrinking, so the margin holds for the size on screen. With the safe area
    // ending at 1900 and a panel 200 wide, the centre goes to 1900 - 16 - 100 = 1784.
    const Rect area = panel->Get<LayoutRect>()->WorldRect();
    // Never up: in a tall window, a stronghold's strip would cover it.
    const Vec2 centre(ZARN_SafeArea::Rect().Right() - kRightMargin - area.width / 2,
                      std::min(kHeightShare * Screen::Size().y, area.Center().y));
    // Moves the panel by the distance between the centres, which works wherever its own position
    // lies within the rectangle.
    panel->SetPosition(panel->Position() + Vec3(centre - area.Center(), 0));
    Log::Info("[ZARN_HUD] doi khung muc pha huy len phai-tren ({}x{})", RoundToInt(area.width),
              RoundToInt(area.height));
}

void PanelShift::PutBack() {
    // The exchange empties moved_, so PutBack may be called at any time, as each hiding of the HUD
    // does, and restores only once.
    if (const Handle<Node> panel = std::exchange(moved_, {})) {
        panel->SetLocalScale(scale_);
        panel->SetLocalPosition(position_);
    }
}

}  // namespace Combat

ZARN_CombatHud::ZARN_CombatHud()
    : controls(
          {.now = Time::Now,
           .send =
               [](const Data::ZarnCmd& command) { return Stage::RaidHooks::sendCommand(command); },
           .motion = ActivityOfFigure,
           .lacksWeapon = LacksWeapon,
           .isTouch = Combat::MOB()}) {}

// The component is created once, so its listeners are connected once; only the battle changes from
// call to call.
void ZARN_CombatHud::OnBattleDisplayed() {
    if (!I) {
        I = CreatePersistent<ZARN_CombatHud>("~ZARN_CombatHud");
    }
    I->Attach(Stage::LiveBattle());
}

// Without a HUD or a deployed hero every slot counts as EMPTY.
ZARN_CombatHud::BtnState ZARN_CombatHud::TestState(int slot) {
    const Sim::Unit* hero = I ? I->controls.link.Hero() : nullptr;
    return hero != nullptr ? I->controls.casts.StatusOf(*hero, slot).state : BtnState::EMPTY;
}

std::string ZARN_CombatHud::ButtonText(int slot) {
    return I && InRange(slot, I->view.btns) ? I->view.btns[slot].name->Text() : "";
}

bool ZARN_CombatHud::BlocksCamera(Vec2 point) {
    return Visible() && I->pointers.BlocksCamera(point);
}

bool ZARN_CombatHud::ClaimsWorldTap(Vec2 point) {
    if (!Visible()) {
        return false;
    }
    // Visible() has just vouched for the battle, so it can be dereferenced.
    const Battle& sim = *I->controls.link.sim;
    const int seen = Combat::ScreenPick(sim, point);
    // A building seen under the finger wins; only when there is none does the cell of ground at
    // that point decide.
    const int building = seen >= 0 ? seen : Combat::GroundPick(sim, Combat::ScreenToBattle(point));
    return BlocksCamera(point) ||
           (Combat::TakesTap(sim, building, Combat::PointerRouter::WallsForTaps()) &&
            Combat::PointerRouter::IsFreeForOrders(point));
}

// The view is built before anything is connected, because a rejected cast shakes one of its
// buttons.
void ZARN_CombatHud::OnCreated() {
    view.Build(GetNode(), controls.link.isTouch);
    preview_.Build(GetNode());
    ListenToCommands();
    ListenToInterruptions();
    Stage::battleClosed.Connect(this, [this] {
        SetVisible(false);
        controls.link.sim.reset();
    });
}

void ZARN_CombatHud::ListenToCommands() {
    // Points to a member of this HUD, so the listeners that capture it must not outlive the HUD.
    Combat::CastChannel* const casts = &controls.casts;
    Stage::RaidEvents::commandsSent.Connect(
        this, [casts](int frame, const auto& commands) { casts->OnCmdsSent(frame, commands); });
    Stage::RaidEvents::castsJudged.Connect(
        this, [casts](const auto& verdicts) { casts->OnLocalAcks(verdicts); });
    Answers::commandAcknowledged.Connect(this,
                                         [casts](const auto& ack) { casts->OnServerAck(ack); });
    casts->rejected.Connect(this, [this](int slot) {
        if (InRange(slot, view.btns)) {
            view.btns[slot].Shake();
        }
    });
    // An order to walk replaces what came before: the locked target, the last order and the manual
    // control that was only borrowed.
    ZARN_Agency::walkOrdered.Connect(this, [this] {
        controls.targeting.Unlock();
        controls.targeting.ForgetLastOrder();
        controls.mode.tempManual = false;
    });
    // Whether an attack is being held at this moment is passed along with the wall.
    ZARN_Agency::stoppedShortOf.Connect(
        this, [this](int wall) { controls.targeting.Shun(wall, controls.attack.atkHeld); });
}

/// A phone that rings never reports the fingers that were on it as lifted.
void ZARN_CombatHud::ListenToInterruptions() {
    if (!controls.link.isTouch) {
        return;
    }
    Application::pauseChanged.Connect(this, [this](bool paused) {
        if (paused) {
            pointers.MobReleaseLost({}, "pause");
        }
    });
    // In test mode a loss of focus lifts no fingers, though a pause still does.
    Application::focusChanged.Connect(this, [this](bool focused) {
        if (!focused && !ZARN_Device::TestMode()) {
            pointers.MobReleaseLost({}, "focus");
        }
    });
}

void ZARN_CombatHud::Attach(std::shared_ptr<Battle> battle) {
    if (battle) {
        // Both the test mode and the launch option are needed. It is set anew for each battle.
        battle->switches.zarnDevCommands = ZARN_Device::TestMode() && ObeysDeveloper();
        // Only while the HUD holds that battle.
        Combat::ShowFight(*battle, [sim = battle.get()] {
            return I && I->controls.link.sim.get() == sim
                       ? std::optional(Combat::FightPresenters{I->castPresenter, I->eventPresenter})
                       : std::nullopt;
        });
    }
    // The move empties battle, so the steps above that need it must stay above. What follows
    // clears all that the last battle left behind: the reminder, the presenters' counts and the
    // skills on the buttons.
    controls.Attach(std::move(battle));
    idleReminder_ = {};
    castPresenter.autoShown = 0;
    eventPresenter.counts.clear();
    for (Combat::SkillBtn& button : view.btns) {
        button.ForgetSkill();
    }
    // Attaching always starts hidden. The next Update shows the HUD if the hero is already
    // standing.
    SetVisible(false);
}

// Showing needs a deployed hero, whose slots are logged. Hiding drops every held pointer and any
// aim, so no press lives on into the next time it shows.
void ZARN_CombatHud::SetVisible(bool visible) {
    visible_ = visible;
    view.SetVisible(visible);
    if (visible) {
        damagePanel_.MoveAside(Stage::raid.damagePanel);
        Log::Info("[ZARN_HUD] HIEN (nhan vat da tha, {})", SlotSummary(*controls.link.Hero()));
        return;
    }
    damagePanel_.PutBack();
    preview_.ShowPreview(false);
    pointers.Clear();
    source.simPtrs.clear();
    controls.aim.EndAim();
}

void ZARN_CombatHud::Update() {
    const Sim::Unit* hero = controls.link.Hero();
    // A fallen hero, a raid that is not running or another screen each hide the HUD.
    const bool shouldShow = hero != nullptr && hero->IsAlive() && Stage::raid.IsRunning() &&
                            Stage::IsShowing(Stage::View::Battle);
    const bool hasJustCome = shouldShow && !visible_;
    if (shouldShow != visible_) {
        SetVisible(shouldShow);
    }
    if (visible_) {
        view.FitToSafeArea();
        view.FitJoystick();
        if (!hasJustCome) {  // the tap that put him down is no order to him
            HandleInput(*hero);
        }
    } else {
        source.simPtrs.clear();
        // A right click would send him.
        const bool hasFallen = hero != nullptr && !hero->IsAlive() && Stage::raid.IsRunning();
        if (hasFallen && ZARN_Agency::InputIsReal() && Input::Pressed(MouseButton::Right) &&
            !EventSystem::TopHit(Input::MousePosition())) {
            Toast(Combat::RejectText(Sim::HeroRules::ZARN_REJ_NOHERO));
        }
    }
}

/// After the skin's sweep, whose plain colours would otherwise flash up twice a second.
void ZARN_CombatHud::LateUpdate() {
    // Update settled visible_ earlier in this frame, with a hero at hand.
    if (visible_) {
        Refresh(*controls.link.Hero());
    }
}

// The order matters: pointers and keys come first, so that the agency's tick, the mouse aim and
// lastly the steering see this frame's input.
void ZARN_CombatHud::HandleInput(const Sim::Unit& hero) {
    const bool realInput = ZARN_Agency::InputIsReal();
    source.Gather(realInput);
    for (const Combat::Ptr& pointer : source.ptrs) {
        pointers.OnPointer(pointer, hero);
    }
    if (controls.link.isTouch) {
        touch_.Tick(hero, source.ptrs);
    }
    if (realInput) {
        HandleSkillKeys(hero);
    }
    // A right click on a control withholds the world input for this frame. The tick runs before
    // FollowMouseAim, so a right click that cancels an aim still finds IsAiming() true here.
    ZARN_Agency::Tick(controls.link.sim, hero, realInput && !RightClickHitsControl(),
                      controls.aim.IsAiming());
    idleReminder_.Tick(hero, controls.mode.IsBorrowed(hero));
    FollowMouseAim(hero);
    controls.Steer(hero, HeldDirection());
}

/// A click on a control or a card is no order to the hero, even with ground behind it.
bool ZARN_CombatHud::RightClickHitsControl() const {
    const Vec2 mouse = Input::MousePosition();
    return Input::Pressed(MouseButton::Right) &&
           (pointers.BlocksCamera(mouse) || EventSystem::TopHit(mouse));
}

void ZARN_CombatHud::HandleSkillKeys(const Sim::Unit& hero) {
    Combat::SkillAim& aim = controls.aim;
    // The system lets go of all keys when the player changes to another window.
    if (aim.FollowsMouse() && !Application::HasFocus()) {
        aim.CancelAim("PC");
    }
    // Both tests run for each slot, so a key pressed and released within one frame still goes
    // through KeyDown and then KeyUp.
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        if (Input::Pressed(Key::Digit1 + slot)) {
            aim.KeyDown(slot, hero);
        }
        // A release counts only while an aim follows the mouse, so letting go of the key after a
        // cancel casts nothing.
        if (Input::Released(Key::Digit1 + slot) && aim.FollowsMouse()) {
            // A stroke shorter than a frame has had no aim yet.
            aim.UpdateMouseAim(hero, Input::MousePosition());
            aim.KeyUp(slot, hero);
        }
    }
}

void ZARN_CombatHud::FollowMouseAim(const Sim::Unit& hero) {
    if (!controls.aim.FollowsMouse()) {
        return;
    }
    if (Input::Pressed(MouseButton::Right) || EscapeKey::IsFree()) {
        controls.aim.CancelAim("PC");
    } else {
        controls.aim.UpdateMouseAim(hero, Input::MousePosition());
    }
}

/// The keys win over the joystick.
Vec2 ZARN_CombatHud::HeldDirection() const {
    const Vec2 keys = KeyVec();
    // The joystick's vector is used only while a finger holds it and the keys give no direction.
    return keys == Vec2(0) && pointers.Holds(Combat::Cap::Joy) ? pointers.joyVec : keys;
}

void ZARN_CombatHud::Refresh(const Sim::Unit& hero) {
    const Combat::SkillAim& aim = controls.aim;
    view.ShowHero(hero);
    // The seconds are passed on only while control is borrowed; otherwise the view gets an empty
    // value.
    view.ShowMode(hero.zarnManual, controls.mode.IsBorrowed(hero)
                                       ? std::optional(controls.mode.SecondsToResume())
                                       : std::nullopt);
    view.ShowJoystick(hero.zarnManual, pointers.Holds(Combat::Cap::Joy), KeyVec());
    // The cancel control belongs to aiming by touch; an aim by mouse is called off with a right
    // click instead.
    view.ShowCancel(aim.IsAiming() && !aim.aimFromMouse, aim.aimCancel);
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        view.btns[slot].Refresh({.skill = Combat::SlotOf(hero, slot),
                                 .status = controls.casts.StatusOf(hero, slot),
                                 .autoOn = controls.link.sim->ZarnAutoFlag(slot),
                                 .pressed = aim.aimSlot == slot || pointers.IsPressed(slot)});
    }
    preview_.DrawPreview(hero, aim);
    const bool isTouch = controls.link.isTouch;
    if (isTouch) {
        touch_.MobRefresh(hero);
    }
    // The finger marks need both the touch layout and its debug switch.
    view.overlay.DrawFingers(
        MarkFingers(source, pointers, controls, isTouch && Combat::TOUCHDBG()));

    Combat::MessageLine& message = controls.link.message;
    // Stops at 0 and never goes below, so a message of 1.8 seconds runs out and stays out.
    message.msgT = MoveTowards(message.msgT, 0, Time::Delta());
    view.ShowMessage(message);
}

}  // namespace Orvessa::Keepwright
