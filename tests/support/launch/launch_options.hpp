#pragma once

#include <string>
#include <vector>

namespace Orvessa::Testing {

/// Makes the process look as if it had just been started with these words after its name.
void LaunchWith(std::vector<std::string> words);

}  // namespace Orvessa::Testing
