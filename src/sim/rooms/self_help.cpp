/*
 * Lets a room hero decide on a helping skill by the rule in Sim::IsWorthCastingOnSelf, handing it
 * the hero's state through a small adapter, and counts the skill slots still cooling down.
 */
#include "sim/rooms/self_help.hpp"

#include "sim/hero/self_cast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In a room a helping skill is its caster's alone, and over before it is ready again.
class Caster {
public:
    explicit Caster(const MpSelf& self) : self_(self) {}

    // Strict: a hero at exactly the given share does not count as below it.
    bool IsBelow(float share) const { return self_.health < share; }
    bool IsWorthHealing() const { return IsBelow(Sim::kWounded); }
    bool IsEngaged() const { return self_.isEngaged; }
    bool IsSpent() const { return self_.isSpent; }
    bool IsWorthBuffing() const { return self_.isEngaged; }
    static bool Has(Sim::Guard /*guard*/) { return false; }
    static bool HasInjuredAllies() { return false; }
    static bool IsInAHurry() { return false; }

private:
    // Borrowed, so a Caster must not outlive its MpSelf; here it lasts for one call.
    const MpSelf& self_;
};

}  // namespace

bool IsWorthCastingOnSelf(const MpSelf& hero, const Data::ZarnHeroSlot& skill) {
    return Sim::IsWorthCastingOnSelf(Caster(hero), skill);
}

int CoolingSkills(const ZarnMpCore::Mover& mover) {
    int cooling = 0;
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        cooling += ZarnMpCore::Cd(mover, slot) > 0 ? 1 : 0;
    }
    return cooling;
}

}  // namespace Orvessa::Keepwright
