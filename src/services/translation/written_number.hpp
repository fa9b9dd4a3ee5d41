#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// "12,500.5" as the display language writes it: "12.500,5" in Vietnamese.
std::string WrittenNumber(std::string number);

}  // namespace Orvessa::Keepwright
