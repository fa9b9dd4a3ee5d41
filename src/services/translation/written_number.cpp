/*
 * Rewrites a number for the display language, swapping comma and point in one pass so neither swap
 * undoes the other.
 */
#include "services/translation/written_number.hpp"

#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {

std::string WrittenNumber(std::string number) {
    if (!ZARN_I18N::EN()) {
        for (char& sign : number) {
            sign = sign == ',' ? '.' : sign == '.' ? ',' : sign;
        }
    }
    return number;
}

}  // namespace Orvessa::Keepwright
