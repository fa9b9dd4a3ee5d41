/*
 * Turns keys, touches and the mouse into numbered inputs for the room, and foresees their effect
 * on the own hero. `ReadInput` runs by frames and notes what is held and what was pressed.
 * `InputTick` runs by fixed ticks, packs these notes into one input, applies it to the predicted
 * hero and sends it under the same number. Presses are kept as latches, because a frame may pass
 * without a tick and a short tap would be lost. What was fired waits in `views_` until its blow
 * lands.
 */
#include "realtime/control/controls.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "combat/view/skill_button.hpp"
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "engine/input/input.hpp"
#include "engine/input/text_entry.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "session/slice_client.hpp"
#include "sim/hero/auto_cast.hpp"
#include "sim/rooms/mp_core.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"
#include "world3d/scene/loading_cover.hpp"

namespace Orvessa::Keepwright {
namespace {

// Two keys share slot 0, so a search by slot has to look at all the entries.
constexpr std::pair<Key, int> kSkillKeys[] = {
    {Key::K, 0}, {Key::Digit1, 0}, {Key::Digit2, 1}, {Key::Digit3, 2}, {Key::Digit4, 3}};

constexpr float kSteers = 0.1f;  // the least push of the stick that is meant

bool AnyHeld(Key a, Key b) {
    return Input::Held(a) || Input::Held(b);
}

bool AnyPressed(Key a, Key b) {
    return Input::Pressed(a) || Input::Pressed(b);
}

/// The hero's own record leaves its skills out while it is unarmed, which the rooms do not mind.
/// The player aims the charged crescent himself, whatever the record says.
Data::ZarnHeroSlot CastOf(const ZarnState& state, const ZarnSkillDef& def, bool autoCast) {
    // Stands in while the hero has no record of this skill. A record replaces it whole, with its
    // own `autoCast` in place of the one passed in.
    Data::ZarnHeroSlot cast{.skillId = def.id,
                            .vfxProfile = def.vfxProfile,
                            .targetMode = def.targetMode,
                            .healPct = def.healPct,
                            .buffPct = def.buffPct,
                            .buffSec = def.buffSec,
                            .autoCast = autoCast};
    if (state.hero) {
        const auto* slot = FindIn(state.hero->zarnSlots, def.id, &Data::ZarnHeroSlot::skillId);
        cast = slot == nullptr ? cast : *slot;
    }
    cast.autoCast = cast.autoCast && cast.skillId != Sim::kCrescentSkill;
    return cast;
}

Vec2 ShortenedToOne(Vec2 stick) {
    const float length = glm::length(stick);
    // Keys D and W together give (1, 1), which becomes about (0.71, 0.71), so walking aslant is no
    // faster. A shorter push stays as it is, and zero is not divided.
    return length > 1.0f ? stick / length : stick;
}

}  // namespace

bool MpPointer::BeginsOnWidget() const {
    // The event system knows the mouse by another number than the pointers here.
    return EventSystem::TookPress(id == kMouse ? kMousePointer : id) ||
           EventSystem::EndsDoubleClick(position);
}

std::vector<MpPointer> MpPointer::OfFrame() {
    std::vector<MpPointer> pointers;
    for (const Touch& touch : Input::Touches()) {
        pointers.push_back({.id = touch.id, .phase = touch.phase, .position = touch.position});
    }
    const bool pressed = Input::Pressed(MouseButton::Left);
    const bool released = Input::Released(MouseButton::Left);
    const bool canceled = Input::Canceled(MouseButton::Left);
    // The mouse counts only without touches, so that one finger is not read twice. Press and
    // release are asked for too, since a quick click can be over before it is seen as held.
    if (pointers.empty() && (pressed || released || canceled || Input::Held(MouseButton::Left))) {
        // A click that begins and ends within one frame is a beginning. The next frame has no
        // pointer for it, which ends it.
        pointers.push_back({.phase = canceled   ? TouchPhase::Canceled
                                     : pressed  ? TouchPhase::Began
                                     : released ? TouchPhase::Ended
                                                : TouchPhase::Moved,
                            .position = Input::ClickPosition()});
    }
    return pointers;
}

void MpControls::LoadMySkills(bool forBot) {
    mySkills = {};
    myDefs = {};
    myCasts = {};
    learned = 0;
    int found = 0;
    const auto& state = ZARN_SliceClient::state;
    if (state && state->loadout) {
        for (const ZarnSkillState& skill : state->skills) {
            // Counts what the hero has learned, whether it is equipped or not.
            learned += skill.learned && skill.def && skill.def->Class() == SkillSlots::kActive;
        }
        const std::vector<bool>& autoCast = state->loadout->activeAuto;
        for (int slot = 0; slot < Count(state->loadout->active); ++slot) {
            const std::string& id = state->loadout->active[slot];
            const ZarnSkillDef* def = id.empty() ? nullptr : Combat::FindDef(id);
            // Empty and unknown entries are skipped and the rest move up: an empty slot followed
            // by two skills fills 0 and 1.
            if (def != nullptr && found < ZarnMpCore::kSlots) {
                mySkills[found] = id;
                // The flag is looked up by the slot in the loadout, not by `found`, as the two
                // differ after a gap. A slot without a flag casts by itself.
                myCasts[found] = CastOf(*state, *def, slot >= Count(autoCast) || autoCast[slot]);
                myDefs[found++] = def;
            }
        }
    }
    // `NextInput` drops presses from `myN` on. A bot may use every slot, even one without a skill.
    myN = forBot ? ZarnMpCore::kSlots : found;
}

void MpControls::ReadInput(ZARN_MpLab& lab) {
    if (ZARN_MpLab::Bot) {
        lab.AnyLayer([this](MpLayer& layer) { return layer.BotThink(*this); });
        return;
    }
    // What is held is gathered anew in each frame. The latches are left alone, for they wait for a
    // tick.
    joy = {};
    atkHeld = false;
    if (IsArenaHidden()) {
        // A finger that stays down behind the cover has to be lifted and put down again before it
        // counts.
        joyFinger = -1;
        atkFinger = -1;
        return;
    }
    if (!TextEntry::IsActive()) {  // or typing would walk and cast
        ReadKeys(lab);
    }
    ReadPointers(lab);
    atkHeld = atkHeld || atkFinger >= 0;
    // From here on the stick points along the ground, not the screen. The layers below write
    // ground directions into it, so the turn has to come before them.
    joy = lab.scene.FromView(ShortenedToOne(joy));
    lab.EachLayer([this](MpLayer& layer) { layer.Steer(*this); });
}

bool MpControls::IsArenaHidden() {
    const float now = Time::Unscaled();
    hiddenSince_ =
        Stage::room.arenaPending ? std::optional(hiddenSince_.value_or(now)) : std::nullopt;
    return hiddenSince_ && now - *hiddenSince_ < LoadingCover::kLongestSeconds;
}

void MpControls::ReadKeys(const ZARN_MpLab& lab) {
    // Opposite keys cancel out: D alone gives 1, and D with A gives 0.
    joy.x = static_cast<float>(AnyHeld(Key::D, Key::Right) - AnyHeld(Key::A, Key::Left));
    joy.y = static_cast<float>(AnyHeld(Key::W, Key::Up) - AnyHeld(Key::S, Key::Down));
    atkHeld = AnyHeld(Key::Space, Key::J);
    // Adds to the latch but does not clear it, so a tap between two ticks still reaches the next
    // one.
    atkLatch = atkLatch || AnyPressed(Key::Space, Key::J);
    if (AnyPressed(Key::LeftShift, Key::L)) {
        PressDash(lab);
    }
    for (const auto& [key, slot] : kSkillKeys) {
        if (Input::Pressed(key)) {
            PressSkill(lab, slot);
        }
    }
}

void MpControls::PressSkill(const ZARN_MpLab& lab, int slot) {
    // Latched even when the skill cannot be cast: the player is told why, and the tick drops the
    // press later. `at` throws for a slot out of range before `mySkills` is read with it.
    skL.at(slot) = true;
    if (mySkills[slot].empty()) {
        ToastOfFight("Ô trống. Võ công mới mở theo cấp nhân vật, gắn ở TRANG BỊ › VÕ CÔNG.");
    } else if (lab.hero.pred.carry) {
        ToastOfFight("Đang mang đồ trên vai: chưa ra chiêu được.");
    }
}

void MpControls::PressDash(const ZARN_MpLab& lab) {
    dashLatch = true;
    if (lab.hero.pred.carry) {
        ToastOfFight("Đang mang đồ trên vai: chưa dùng khinh công được.");
    }
}

void MpControls::KeepOnlyHeld() {
    // Asks the keys alone, so a tap on a button of the screen is forgotten here.
    atkLatch = atkLatch && AnyHeld(Key::Space, Key::J);
    dashLatch = dashLatch && AnyHeld(Key::LeftShift, Key::L);
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        skL[slot] = skL[slot] && std::ranges::any_of(kSkillKeys, [slot](const auto& entry) {
                        return entry.second == slot && Input::Held(entry.first);
                    });
    }
    bfPotL = false;
    bfScrL = false;
}

void MpControls::ReadPointers(ZARN_MpLab& lab) {
    constexpr float kStickRadius = 0.11f;  // of the screen's height
    constexpr float kStickDeadZone = 0.12f;
    const std::vector<MpPointer> pointers = MpPointer::OfFrame();
    for (const MpPointer& pointer : pointers) {
        if (pointer.phase == TouchPhase::Began && !pointer.BeginsOnWidget()) {
            // Comes before the stick is read, so a finger that has just become the stick is
            // measured in the same frame, with a pull of zero.
            Press(lab, pointer);
        }
        if (pointer.id == joyFinger) {
            // On a screen 1080 pixels high this is about 119 pixels. A pull of 59 gives half the
            // speed, and one below about 14 falls into the dead zone.
            const float radius = kStickRadius * static_cast<float>(Screen::Height());
            joy = ShortenedToOne((pointer.position - joyOrigin) / radius);
            joy = glm::length(joy) < kStickDeadZone ? Vec2(0.0f) : joy;
        }
    }
    const auto isHeld = [&](int id) {
        return std::ranges::any_of(pointers, [id](const MpPointer& pointer) {
            return pointer.id == id && !pointer.IsOver();
        });
    };
    // A finger is let go after its last position was used. It counts as gone when it is over and
    // also when it is no longer listed, or the hero would walk on.
    joyFinger = isHeld(joyFinger) ? joyFinger : -1;
    atkFinger = isHeld(atkFinger) ? atkFinger : -1;
}

void MpControls::Press(ZARN_MpLab& lab, const MpPointer& pointer) {
    MpButton button;
    // Each layer asked overwrites `button`, so the asking has to end with the first one that has a
    // button there.
    lab.AnyLayer([&](MpLayer& layer) {
        button = layer.PressButtonAt(pointer.position);
        return button.kind != MpButton::None;
    });
    switch (button.kind) {
        case MpButton::Leave:
            ZARN_MpLab::Exit();
            return;
        case MpButton::Attack:
            // Both are needed: the finger keeps the attack held in later frames, and the latch
            // saves a tap that ends before the next tick.
            atkFinger = pointer.id;
            atkLatch = true;
            return;
        case MpButton::Dash:
            PressDash(lab);
            return;
        case MpButton::Skill:
            PressSkill(lab, button.slot);
            return;
        case MpButton::Other:
            return;
        case MpButton::None:
            break;
    }
    // The layers come before the stick, so one of them can claim a press on the left half. A
    // second finger there does not move the stick's origin.
    const bool isTaken = lab.AnyLayer([&](MpLayer& layer) { return layer.TakesPress(pointer); });
    const bool isLeftHalf = pointer.position.x < static_cast<float>(Screen::Width()) / 2;
    if (!isTaken && isLeftHalf && joyFinger < 0) {
        joyFinger = pointer.id;
        joyOrigin = pointer.position;
    }
}

// ---- Ticks

void MpInputTicks::Pass(float frameSeconds) {
    // After a longer halt the hero does not catch up.
    constexpr double kMostMs = 250.0;
    // After a halt of 2 s just 250 ms are played. What is left over below one tick stays for the
    // next frame.
    tickAcc = std::min(tickAcc + frameSeconds * 1000.0, kMostMs);
    while (tickAcc >= ZarnMpCore::TICK_MS) {
        tickAcc -= ZarnMpCore::TICK_MS;
        InputTick();
    }
}

void MpInputTicks::InputTick() {
    if (!lab_.link.joined) {
        // The hero stands still. Nothing that he has begun, or that is pressed now, comes later.
        lab_.hero.predPrev = lab_.hero.predCur;
        lab_.controls.KeepOnlyHeld();
        views_.clear();
        return;
    }
    // Comes before this tick's own act is added, which would otherwise lose one of its ticks at
    // once.
    LetActsStrike();
    if (lab_.hero.myDead) {  // or all that he pressed would be carried out at his revival
        lab_.controls.KeepOnlyHeld();
    }
    const ZarnMpCore::Input input = NextInput();
    // Taken before `Apply` moves the hero, because an act starts from where he stood.
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    // The number goes up even if the message fails, so no two inputs share one.
    const int fired = lab_.hero.Apply(++seq, input, lab_.Grid());
    if (fired != ZarnMpCore::Fired::kNothing) {
        Began(fired, from);
    }
    const RoomInput told{.seq = seq, .dx = input.dx, .dz = input.dz, .btn = input.btn};
    // If it could not be sent, the presses that did not fire stay for the next tick.
    if (lab_.link.Say(RequestsID::ROOM_INPUT, told)) {
        ClearLatches();
    }
}

void MpInputTicks::LetActsStrike() {
    // Backwards, because erasing shifts the later entries, which have been visited by then.
    for (std::size_t i = views_.size(); i-- > 0;) {
        if (--views_[i].ticks <= 0) {
            // Copied first, as the entry is gone before the layers hear of it.
            const MpAct act = views_[i].act;
            views_.erase(views_.begin() + static_cast<std::ptrdiff_t>(i));
            LogReach("VIEW", act);
            lab_.EachLayer([&](MpLayer& layer) { layer.Struck(act); });
        }
    }
}

ZarnMpCore::Input MpInputTicks::NextInput() {
    MpControls& controls = lab_.controls;
    // Has to come before `AimedStick`, which would otherwise aim for a slot without a skill.
    std::fill(controls.skL.begin() + controls.myN, controls.skL.end(), false);
    const Vec2 stick = AimedStick();

    std::uint8_t buttons = controls.atkLatch || controls.atkHeld ? ZarnMpCore::Button::kAttack : 0;
    // All pressed slots go into the input, though the stick is aimed for the lowest one alone.
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        buttons |= controls.skL[slot] ? ZarnMpCore::Button::Skill(slot) : 0;
    }
    buttons |= controls.dashLatch ? ZarnMpCore::Button::kDash : 0;
    buttons |= controls.bfPotL ? ZarnMpCore::Button::kPotion : 0;
    buttons |= controls.bfScrL ? ZarnMpCore::Button::kScroll : 0;
    return ZarnMpCore::PushStick({stick.x, stick.y}, buttons);
}

Vec2 MpInputTicks::WayOfDash() const {
    const Vec2 stick = lab_.controls.joy;
    const Ent* own = lab_.entities.Find(lab_.link.myEnt);
    // Without a push he dashes the way he looks.
    return Normalized(glm::length(stick) > kSteers || own == nullptr ? stick : own->look);
}

Vec2 MpInputTicks::AimedStick() const {
    constexpr float kTurnOnly = 0.3f;  // a standing hero only turns
    const MpControls& controls = lab_.controls;
    const ZarnMpCore::Mover& mover = lab_.hero.pred;
    // The tick itself takes one off the cooldown.
    if (controls.dashLatch && mover.dashCd <= 1 && !mover.carry) {
        return WayOfDash();
    }
    const auto pressed = std::ranges::find(controls.skL, true);
    if (pressed == controls.skL.end()) {
        return controls.joy;
    }
    const int slot = static_cast<int>(pressed - controls.skL.begin());
    // A skill for the hero himself needs no aim, so he keeps walking as steered.
    if (controls.Helps(slot)) {
        return controls.joy;
    }
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    const std::optional<Vec3> target = lab_.Find<MpAim>()->SkillTarget(slot, from);
    const Vec2 way = target ? Vec2(target->x - from.x, target->z - from.z) : Vec2(0.0f);
    // Right on top of the target there is no direction to take, and a length of zero could not be
    // normalised.
    if (glm::length(way) <= 0.1f) {
        return controls.joy;
    }
    // For this tick the push goes towards the target, not where the player steers. It is 1 for a
    // walking hero and 0.3 for a standing one, who turns without setting off.
    return glm::normalize(way) * (glm::length(controls.joy) > kSteers ? 1.0f : kTurnOnly);
}

void MpInputTicks::Began(int fired, Vec3 from) {
    // Read after `Apply`, so it is the facing that the act itself has brought about, while `from`
    // is the place before it.
    const int degrees = ZarnMpCore::FacingOf(lab_.hero.pred);
    MpAct act{.ent = lab_.link.myEnt,
              .fired = fired,
              .seq = seq,
              .from = from,
              .degrees = degrees,
              .way = MpTargeting::WayOf(
                  fired, degrees,
                  MpTargeting::NearestEnemyDir(lab_.entities.ents, lab_.link.myTeam, from))};
    if (const Ent* enemy = MpTargeting::NearestEnemy(lab_.entities.ents, lab_.link.myTeam, from)) {
        // Without an enemy the target keeps its default.
        act.target = enemy->ent;
    }
    MpControls& controls = lab_.controls;
    if (ZarnMpCore::Fired::IsSkill(fired) && controls.Helps(ZarnMpCore::Fired::SlotOf(fired))) {
        // Replaces the enemy found above: a helping skill is for the hero himself and has no
        // direction.
        act.target = act.ent;
        act.way = Vec3(0.0f);
    }
    if (fired == ZarnMpCore::Fired::kDash) {
        // The press is fulfilled, so it is cleared here whether or not the message gets through.
        // Left set, it would fire again once the cooldown is over.
        controls.dashLatch = false;
    } else if (fired == ZarnMpCore::Fired::kAttack) {
        controls.atkLatch = false;
    } else {
        controls.skL[ZarnMpCore::Fired::SlotOf(fired)] = false;
    }
    lab_.EachLayer([&](MpLayer& layer) { layer.Acted(act); });
    if (fired != ZarnMpCore::Fired::kDash) {
        LogReach("PRESS", act);
        // A dash has no blow to wait for. The others come up again in `LetActsStrike`, in the next
        // tick at the earliest.
        views_.push_back({.act = act, .ticks = ZarnMpCore::HitTicksOf(fired)});
    }
}

/// A press that can never be honoured is forgotten. An attack waits until it can be made.
void MpInputTicks::ClearLatches() {
    MpControls& controls = lab_.controls;
    const ZarnMpCore::Mover& mover = lab_.hero.pred;
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        // A skill that is ready but did not fire, as when another went first, stays pressed. One
        // that is cooling is dropped, or it would go off long after the press.
        controls.skL[slot] = controls.skL[slot] && ZarnMpCore::Cd(mover, slot) == 0 && !mover.carry;
    }
    controls.dashLatch = controls.dashLatch && mover.dashCd == 0 && !mover.carry;
    controls.bfPotL = controls.bfPotL && mover.potCd == 0 && mover.pot > 0;
    controls.bfScrL = controls.bfScrL && mover.spd == 0 && mover.scr > 0;
}

void MpInputTicks::LogReach(std::string_view kind, const MpAct& act) const {
    const auto& ents = lab_.entities.ents;
    const int team = lab_.link.myTeam;
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    // An act is logged at the press and again at its blow, under the same `seq`. The facing is
    // that of the press both times but the place is the present one, so the pair shows whether the
    // foe slipped out of reach in between.
    lab_.log.L(fmt::format("{},{},{},{},{},{}", kind, F(lab_.SrvNow()), act.seq, act.fired,
                           F2(MpTargeting::NearestEnemyVisDist(ents, team, from)),
                           MpTargeting::ViewHit(ents, team, act.fired, from, act.degrees) ? 1 : 0));
}

}  // namespace Orvessa::Keepwright
