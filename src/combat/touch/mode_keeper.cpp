/*
 * Tracks whether the hero is manual only on loan, and returns it to automatic mode after an idle
 * spell. The player's preference is kept apart from the loan, so borrowing leaves the preference
 * alone.
 */
#include "combat/touch/mode_keeper.hpp"

#include "combat/agency/player_intent.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Combat {

void ModeKeeper::Reset() {
    autoPref = true;
    tempManual = false;
    NoteActivity();
}

void ModeKeeper::Borrow() {
    moves_.modeWant = MoveSender::kManual;
    tempManual = autoPref;
}

void ModeKeeper::Override(std::string_view cause) {
    Borrow();
    ++link_.record.mobOverrides;
    ZARN_PlayerIntent::AutoMode(false, kByTouch, cause);
}

bool ModeKeeper::MobToggle(const Sim::Unit& hero) {
    const bool keepsManual = IsBorrowed(hero);
    // A borrowed hero stays manual and the preference turns to manual. Otherwise the mode flips:
    // automatic becomes manual, and manual becomes automatic.
    autoPref = hero.zarnManual && !keepsManual;
    tempManual = false;
    ZARN_PlayerIntent::AutoMode(autoPref, kByTouch, keepsManual ? "KEEP_MANUAL" : "TOGGLE");
    if (keepsManual) {
        link_.Msg("TỰ ĐIỀU KHIỂN — giữ tay");
        link_.record.lastIntent = "AUTO_MODE OFF (giữ tay)";
    } else {
        link_.record.lastIntent = autoPref ? "AUTO_MODE ON (nút)" : "AUTO_MODE OFF (nút)";
    }
    return keepsManual;
}

void ModeKeeper::ResumeWhenIdle(const Sim::Unit& hero) {
    const bool isBusy = hero.zarnIntentB >= 0 || hero.zarnHasGoal || link_.motion().Sk24Active;
    // Work in progress keeps restarting the countdown, so the idle seconds begin when the hero has
    // finished.
    if (isBusy) {
        NoteActivity();
    }
    // While a mode wish is pending, the hero may still show the old mode, and the loan would be
    // cleared too early.
    if (moves_.modeWant != MoveSender::kNoWish) {
        return;
    }
    tempManual = IsBorrowed(hero);
    if (!tempManual || !autoPref || isBusy || SecondsToResume() > 0) {
        return;
    }
    tempManual = false;
    moves_.AskForMode(MoveSender::kAutomatic);

    const std::string seconds = Format::Number(MOB_RESUME(), "0.0");
    ++link_.record.mobResumes;
    ZARN_PlayerIntent::AutoMode(true, kByTouch, fmt::format("IDLE_RESUME {}s", seconds));
    link_.record.lastIntent = "AUTO_MODE ON (ranh tay)";
    link_.Msg("TỰ ĐỘNG trở lại");
    Log::Info("[ZARN_MOB] TU DONG lai sau {} s ranh tay", seconds);
}

float ModeKeeper::SecondsToResume() const {
    return std::max(0.0f, MOB_RESUME() - (link_.now() - lastActivity_));
}

}  // namespace Orvessa::Keepwright::Combat
