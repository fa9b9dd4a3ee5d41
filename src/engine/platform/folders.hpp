#pragma once

#include <filesystem>

/// Where the game's files are on this machine.
namespace Orvessa::Folders {

/// The folder that holds the running program.
std::filesystem::path Program();

/// Where preferences, the log and downloads are kept: `$XDG_DATA_HOME/keepwright` until it is set.
const std::filesystem::path& Data();
void SetData(const std::filesystem::path& folder);

}  // namespace Orvessa::Folders
