/*
 * Finds the player's 3D figure through the battle's hero node or else by a scene search, and may
 * come back empty.
 */
#include "stage/hero_figure.hpp"

#include "engine/scene/registry.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

Handle<HeroFigure> ZARN_TLSkillFx::Hero() {
    if (const Handle<Node> unit = Stage::HeroNode()) {
        // Taken even if it is a sect instance.
        if (const Handle<HeroFigure> figure = unit->GetInTree<HeroFigure>()) {
            return figure;
        }
    }
    for (const Handle<HeroFigure>& figure : FindAll<HeroFigure>()) {
        if (!figure->IsSectInstance()) {
            return figure;
        }
    }
    return {};
}

}  // namespace Orvessa::Keepwright
