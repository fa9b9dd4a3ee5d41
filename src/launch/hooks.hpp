#pragma once

#include <string>
#include <string_view>

#include "core/hook.hpp"

/// What `launch` asks of the modules above it.
namespace Orvessa::Keepwright::LaunchHooks {

/// The text of a resource, patched content first; empty when there is none.
inline Hook<std::string(std::string_view path)> loadText{"launch.loadText"};

/// The parts of the graphics report that the quality levels decide.
struct QualityReport {
    std::string levelName = "Default";
    int textureMipLimit = 0;
    std::string anisotropy = "Disable";
};
inline Hook<QualityReport()> qualityReport{"launch.qualityReport"};

/// Drops the connection to the server without raising its disconnect event.
inline Hook<void()> disconnectQuietly{"launch.disconnectQuietly"};

}  // namespace Orvessa::Keepwright::LaunchHooks
