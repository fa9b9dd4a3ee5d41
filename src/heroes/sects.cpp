/*
 * Finds a hero's row in `kSectHeroes` by code or by route. An unknown code yields a shared row of
 * defaults, an unknown route a null pointer.
 */
#include "heroes/sects.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {

const SectHero& SectHeroOf(std::string_view code) {
    static constexpr SectHero kPlain{};
    const auto found = std::ranges::find(kSectHeroes, code, &SectHero::code);
    return found == std::end(kSectHeroes) ? kPlain : *found;
}

const SectHero* SectHeroOfRoute(std::string_view route) {
    const auto found = std::ranges::find(kSectHeroes, route, &SectHero::route);
    return found == std::end(kSectHeroes) ? nullptr : found;
}

}  // namespace Orvessa::Keepwright
