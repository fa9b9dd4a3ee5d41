#pragma once

#include <string>

namespace Orvessa::Tidewire::Client::Tools {

/// Eleven unpredictable lower-case letters and digits.
std::string GenerateToken();

}  // namespace Orvessa::Tidewire::Client::Tools
