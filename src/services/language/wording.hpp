// Texts with names and numbers in them, which another language may put in another order.
#pragma once

#include <fmt/format.h>

#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright {

/// The pattern in the language on show, with each {} filled in.
template <class... Parts>
std::string Worded(std::string_view pattern, const Parts&... parts) {
    return fmt::format(fmt::runtime(ZARN_I18N::T(pattern)), parts...);
}

}  // namespace Orvessa::Keepwright
