// On touch, the joystick and the attack button only borrow a hero that fights by itself: a few
// idle seconds later it does so again.
#pragma once

#include "combat/controls/move_sender.hpp"

namespace Orvessa::Keepwright::Combat {

class ModeKeeper {
public:
    ModeKeeper(HeroLink& link, MoveSender& moves) : link_(link), moves_(moves) {}

    void Reset();
    void NoteActivity() { lastActivity_ = link_.now(); }

    /// Manual control has been asked for, by a command that the caller sends.
    void Borrow();
    /// The same, counted and logged with its cause.
    void Override(std::string_view cause);
    /// The mode button. True when the press only makes a borrowed hero the player's for good.
    bool MobToggle(const Sim::Unit& hero);
    /// Every frame.
    void ResumeWhenIdle(const Sim::Unit& hero);

    bool IsBorrowed(const Sim::Unit& hero) const { return tempManual && hero.zarnManual; }
    float SecondsToResume() const;

    bool autoPref = true;  ///< the player prefers automatic mode
    bool tempManual = false;

private:
    HeroLink& link_;
    MoveSender& moves_;
    float lastActivity_ = 0;
};

}  // namespace Orvessa::Keepwright::Combat
