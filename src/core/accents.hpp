#pragma once

#include <string>
#include <string_view>

namespace Orvessa {

/// A text as it is typed on a keyboard that has no Vietnamese letters.
std::string WithoutAccents(std::string_view text);

}  // namespace Orvessa
