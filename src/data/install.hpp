// The start-up of the data module.
#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// Takes the process's own arguments, program path first, in which -zarnelem is looked for.
void InstallData(std::vector<std::string> commandLine);

}  // namespace Orvessa::Keepwright
