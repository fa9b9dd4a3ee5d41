/*
 * Gives a hero's own name as literal text or, where it is empty, the translated sect name.
 */
#include "realtime/entities/hero_name.hpp"

#include "engine/text/rich_text.hpp"
#include "realtime/entities/sects.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {

std::string BfName(const Ent& hero) {
    return hero.name.empty() ? ZARN_I18N::T(SectViName(hero.sect)) : Literal(hero.name);
}

}  // namespace Orvessa::Keepwright
