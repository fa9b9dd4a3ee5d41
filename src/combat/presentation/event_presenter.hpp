// Shows the simulation's combat events as statuses, words and numbers.
#pragma once

#include <map>

#include "combat/controls/hero_controls.hpp"
#include "effects/vfx_host.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Combat {

/// Where effects on a building belong: at a guard's figure, who may have left the post.
Handle<Node> FigureOf(Handle<Node> building);
/// A building's effect host, no taller than effects look good on. Empty for no node.
Handle<ZARN_VfxHost> BuildingHost(Handle<Node> building);

/// Lays the sign of a `Sim::HeroEvent` on somebody for so long, such as the stars of a stun. Some
/// have none.
void WearSign(int event, Handle<ZARN_VfxHost> host, float seconds);

class EventPresenter {
public:
    explicit EventPresenter(const HeroLink& link) : link_(link) {}

    void OnEvent(const CombatEvent& event);

    std::map<int, int> counts;  ///< by kind, in this battle

private:
    void ShowPlainly(const CombatEvent& event);
    void ShowCritical(const CombatEvent& event) const;
    void ShowReflection(const CombatEvent& event);
    void ShowOnUnit(const CombatEvent& event, Handle<Node> unit);
    void ShowAutoHeal(Handle<Node> unit, float amount) const;
    void ShowBuff(Handle<Node> unit, float seconds) const;
    void ShowUnitWord(const CombatEvent& event, Handle<Node> unit);

    bool IsHero(Handle<Node> unit) const;
    Vec3 CentreOf(int building) const;
    /// True, and starts a new wait, when the kind's last word is more than `gap` seconds old.
    bool IsDue(int kind, float gap);

    const HeroLink& link_;
    std::map<int, float> lastWordAt_;
};

}  // namespace Orvessa::Keepwright::Combat
