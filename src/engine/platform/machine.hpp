#pragma once

#include <filesystem>

#include "engine/platform/platform_facts.hpp"

namespace Orvessa {

/// Fills in what the operating system tells of the machine. The device id is drawn at random on
/// the first start and kept in `dataFolder`, so each data folder is a device of its own.
void DescribeMachine(PlatformFacts& facts, const std::filesystem::path& dataFolder);

}  // namespace Orvessa
