// Where a skill goes: aimed by the player, or on a tap at what is nearest.
#pragma once

#include "combat/controls/targeting.hpp"
#include "combat/touch/cast_buffer.hpp"

namespace Orvessa::Keepwright::Combat {

class SkillAim {
public:
    SkillAim(HeroLink& link, CastChannel& casts, CastBuffer& buffer, const MoveSender& moves,
             const Targeting& targeting)
        : link_(link), casts_(casts), buffer_(buffer), moves_(moves), targeting_(targeting) {}

    /// A skill that needs no aim is cast on the press; the others on the release.
    void KeyDown(int slot, const Sim::Unit& hero);
    void KeyUp(int slot, const Sim::Unit& hero);
    void UpdateMouseAim(const Sim::Unit& hero, Vec2 mouse);

    void Begin(int slot, bool fromMouse);
    /// Nothing is sent, and nothing spent. `cause` is for the log.
    void CancelAim(std::string_view cause);
    void EndAim();

    void CastAimed(const Sim::Unit& hero, int slot);
    void Tap(const Sim::Unit& hero, int slot);
    /// Casts a press that was held back. An aim under way is not disturbed.
    void Repeat(const Sim::Unit& hero, SkillPress press);

    bool IsAiming() const { return aimSlot >= 0; }
    bool FollowsMouse() const { return IsAiming() && aimFromMouse; }
    // In battle coordinates.
    Vec2 Direction() const;
    Vec2 GroundPoint(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill) const;

    int aimSlot = -1;
    Vec2 aimDir{0};          ///< on the screen
    float aimDist01 = 1;     ///< a share of the cast range
    bool aimCancel = false;  ///< the pointer rests on the cancel button
    bool aimFromMouse = false;
    int cancels = 0;

private:
    /// Completes a tapped cast; false when it has nothing to go at.
    bool ChooseTarget(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill,
                      Data::ZarnCmd& cast) const;
    Vec2 TappedDirection(const Sim::Unit& hero, const Data::ZarnHeroSlot& skill, int target) const;
    Vec2 Toward(const Sim::Unit& hero, int building) const;

    HeroLink& link_;
    CastChannel& casts_;
    CastBuffer& buffer_;
    const MoveSender& moves_;
    const Targeting& targeting_;
};

}  // namespace Orvessa::Keepwright::Combat
