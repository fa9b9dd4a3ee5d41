#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// One value of the resource "ZARN_BUILD_INFO", whose lines are key=value. The last line of a key
/// wins; without one the value is empty.
std::string BuildInfoValue(const std::string& key);

}  // namespace Orvessa::Keepwright
