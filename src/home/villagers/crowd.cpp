#include "home/villagers/crowd.hpp"

#include <algorithm>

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
    civ.path = town.WayTo(destination, civ.pos);
    civ.pi = 0;
}

}  // namespace Orvessa::Keepwright
