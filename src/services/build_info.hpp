#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

using BuildValues = std::map<std::string, std::string>;

/// The lines key=value. Lines without exactly one "=" are ignored, and the last of a key wins.
BuildValues ParseBuildInfo(std::string_view text);
/// What the resource "ZARN_BUILD_INFO" says; nothing when it is missing.
BuildValues LoadBuildInfo();

}  // namespace Orvessa::Keepwright
