/*
 * Cuts frame time into fixed ticks and makes one input of the controls for each tick. The same
 * numbered input is applied to the predicted hero and sent to the server. An act that this starts
 * is announced to the layers at once, and a blow or skill then waits in `views_` until its strike
 * is due. Within a tick the order matters: waiting acts are aged first, the input is built from
 * the latches, and latches that have become useless are dropped after it was applied.
 */
#include "realtime/control/input_ticks.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "net/sender.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/targeting.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

using namespace ZarnMpCore;

namespace {

/// After a longer halt the hero does not catch up.
constexpr double kMostMs = 250.0;

}  // namespace

void MpInputTicks::Pass(float frameSeconds) {
    // A frame of 0.4 s would bring 400 ms and is cut to 250. What is left below one tick stays in
    // `tickAcc` for the next frame.
    tickAcc = std::min(tickAcc + frameSeconds * 1000.0, kMostMs);
    while (tickAcc >= TICK_MS) {
        tickAcc -= TICK_MS;
        InputTick();
    }
}

void MpInputTicks::InputTick() {
    // `Pass` has already taken the tick's time, so no backlog builds up before the room is joined.
    if (!lab_.link.joined) {
        return;
    }
    // This comes before `Began` can add a new act, so an act with 3 ticks to wait strikes three
    // ticks after its press, not two.
    LetActsStrike();
    const Input input = NextInput();
    // Read before `Apply`, so that the act starts from where the hero stood when the tick began.
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    const int fired = lab_.hero.Apply(++seq, input, lab_.Grid());
    if (fired != Fired::kNothing) {
        Began(fired, from);
    }
    Sender::TCP_Send(
        LayoutMessage(RequestsID::ROOM_INPUT,
                      RoomInput{.seq = seq, .dx = input.dx, .dz = input.dz, .btn = input.btn}));
    ClearLatches();
}

void MpInputTicks::LetActsStrike() {
    // Runs from the back, so that erasing an entry does not shift those still to be visited. The
    // act is copied first because the erase destroys its entry.
    for (std::size_t i = views_.size(); i-- > 0;) {
        if (--views_[i].ticks <= 0) {
            const MpAct act = views_[i].act;
            views_.erase(views_.begin() + static_cast<std::ptrdiff_t>(i));
            LogReach("VIEW", act);
            lab_.EachLayer([&](MpLayer& layer) { layer.Struck(act); });
        }
    }
}

Input MpInputTicks::NextInput() {
    MpControls& controls = lab_.controls;
    // Must come before `AimedStick`, which takes the first pressed slot and would otherwise aim a
    // skill in a slot that is not in use. With `myN` at 2, the slots from index 2 on are cleared.
    std::fill(controls.skL.begin() + controls.myN, controls.skL.end(), false);
    const Vec2 stick = AimedStick();

    // A held button asks for an attack in each tick, a latched press until an attack has begun.
    std::uint8_t buttons = controls.atkLatch || controls.atkHeld ? Button::kAttack : 0;
    for (int slot = 0; slot < kSlots; ++slot) {
        buttons |= controls.skL[slot] ? Button::Skill(slot) : 0;
    }
    buttons |= controls.dashLatch ? Button::kDash : 0;
    buttons |= controls.bfPotL ? Button::kPotion : 0;
    buttons |= controls.bfScrL ? Button::kScroll : 0;
    return PushStick({stick.x, stick.y}, buttons);
}

Vec2 MpInputTicks::AimedStick() const {
    constexpr float kTurnOnly = 0.3f;  // a standing hero only turns
    const MpControls& controls = lab_.controls;
    const auto pressed = std::ranges::find(controls.skL, true);
    if (pressed == controls.skL.end()) {
        return controls.joy;
    }
    const int slot = static_cast<int>(pressed - controls.skL.begin());
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    const std::optional<Vec3> target = lab_.Find<MpAim>()->SkillTarget(slot, from);
    const Vec2 way = target ? Vec2(target->x - from.x, target->z - from.z) : Vec2(0.0f);
    // Covers a missing target too, whose way is zero. So short a way gives no direction, and a
    // zero vector cannot be normalized.
    if (glm::length(way) <= 0.1f) {
        return controls.joy;
    }
    // For a target 3 m along x and 4 m along z the direction is (0.6, 0.8). A running hero gets it
    // in full, a standing one gets (0.18, 0.24).
    return glm::normalize(way) * (glm::length(controls.joy) > 0.1f ? 1.0f : kTurnOnly);
}

void MpInputTicks::Began(int fired, Vec3 from) {
    const int degrees = FacingOf(lab_.hero.pred);
    MpAct act{.ent = lab_.link.myEnt,
              .fired = fired,
              .seq = seq,
              .from = from,
              .degrees = degrees,
              .way = InRoom(DirectionOf(degrees))};
    if (const Ent* enemy = MpTargeting::NearestEnemy(lab_.entities.ents, lab_.link.myTeam, from)) {
        act.target = enemy->ent;
    }
    // A dash and the skill in slot 1 go where the hero faces. Other acts point at the nearest
    // enemy, and keep the facing if there is none or he is too close to give a direction.
    const bool isLine = fired == Fired::Skill(1);
    if (fired != Fired::kDash && !isLine) {
        const Vec3 toEnemy =
            MpTargeting::NearestEnemyDir(lab_.entities.ents, lab_.link.myTeam, from);
        act.way = glm::length(toEnemy) >= 0.1f ? toEnemy : act.way;
    }
    MpControls& controls = lab_.controls;
    if (fired == Fired::kDash) {
        // The press that was honoured is used up here. For an attack this matters most, since
        // `ClearLatches` leaves `atkLatch` alone.
        controls.dashLatch = false;
    } else if (fired == Fired::kAttack) {
        controls.atkLatch = false;
    } else {
        controls.skL[Fired::SlotOf(fired)] = false;
    }
    lab_.EachLayer([&](MpLayer& layer) { layer.Acted(act); });
    if (fired != Fired::kDash) {
        LogReach("PRESS", act);
        views_.push_back({.act = act, .ticks = HitTicksOf(fired)});
    }
}

/// A press that can never be honoured is forgotten. An attack waits until it can be made.
void MpInputTicks::ClearLatches() {
    MpControls& controls = lab_.controls;
    const Mover& mover = lab_.hero.pred;
    for (int slot = 0; slot < kSlots; ++slot) {
        // Runs after `Apply`, so the cooldowns and the carried load are those that the next tick
        // will meet.
        controls.skL[slot] = controls.skL[slot] && Cd(mover, slot) == 0 && !mover.carry;
    }
    controls.dashLatch = controls.dashLatch && mover.dashCd == 0 && !mover.carry;
    // `Began` has no branch for potion or scroll, so their latches end by these conditions.
    controls.bfPotL = controls.bfPotL && mover.potCd == 0 && mover.pot > 0;
    controls.bfScrL = controls.bfScrL && mover.spd == 0 && mover.scr > 0;
}

void MpInputTicks::LogReach(std::string_view kind, const MpAct& act) const {
    const auto& ents = lab_.entities.ents;
    const int team = lab_.link.myTeam;
    // Measured from where the hero is now, not from `act.from`, but with the act's own facing. The
    // PRESS and VIEW lines of one act share its `seq`, which shows whether the enemy left its
    // reach in between.
    const Vec3 from = InRoom(lab_.hero.pred.Place());
    lab_.log.L(fmt::format("{},{},{},{},{},{}", kind, F(lab_.SrvNow()), act.seq, act.fired,
                           F2(MpTargeting::NearestEnemyVisDist(ents, team, from)),
                           MpTargeting::ViewHit(ents, team, act.fired, from, act.degrees) ? 1 : 0));
}

}  // namespace Orvessa::Keepwright
