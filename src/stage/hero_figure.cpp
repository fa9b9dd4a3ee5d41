#include "stage/hero_figure.hpp"

#include "engine/scene/registry.hpp"
#include "stage/battle.hpp"

namespace Orvessa::Keepwright {

Handle<HeroFigure> ZARN_TLSkillFx::Hero() {
    if (Stage::heroUnit) {
        if (const Handle<HeroFigure> figure = Stage::heroUnit->GetInTree<HeroFigure>()) {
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
