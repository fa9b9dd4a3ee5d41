#include "home/villagers/crowd.hpp"

#include <algorithm>

#include "home/doors/action_world.hpp"
#include "home/villagers/pastimes.hpp"

namespace Orvessa::Keepwright {

Vec2 Crowd::ThreatDir(Vec2 from) const {
    const auto nearest = std::ranges::min_element(
        enemies, {}, [from](const Enemy& enemy) { return Distance(enemy.pos, from); });
    return nearest == enemies.end() ? from + Vec2(0, -1) : nearest->pos;
}

void Crowd::Go(Civ& civ, St state, Vec2 destination) const {
    EndLife(civ);
    civ.st = state;
    civ.t = 0;
    civ.dur = state == St::SOCIAL_IDLE ? 0 : civ.dur;
    civ.hidden = false;
    civ.act = C_IDLE;
    civ.pi = 0;
    if (!doors) {
        civ.path = town.WayTo(destination, civ.pos, town.grid);
        return;
    }
    doors->Drop(civ);
    civ.path = town.WayTo(doors->Beside(destination), civ.pos, doors->GridFor(town.grid, civ.kind));
    doors->Annotate(civ);
}

bool Crowd::Enter(Civ& civ, const SitePtr& building) {
    return !doors || doors->EnterBuilding(*this, civ, building);
}

}  // namespace Orvessa::Keepwright
