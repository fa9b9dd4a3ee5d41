#pragma once

#include <cstdint>
#include <string>

#include "data/record.hpp"
#include "engine/scene/steps.hpp"

/// Where error reports and usage events go.
namespace Orvessa::Keepwright::ReportHost {

/// The deployment's resource "ZARN_REPORTS". The game ships without it, and so sends nothing.
struct Settings {
    std::string url;  ///< of the web host's "ping.txt"
    std::string productionDomain;
    std::string productionAddress;
};
RECORD(Settings, url, productionDomain, productionAddress);

/// Read on first use. A test may change them.
Settings& Configured();

/// There is a host, and the game server is the production one.
bool Prod();

/// A GET of the address with `?key=text`, and `more` of the query behind it. Whatever comes of it
/// is ignored.
Steps Send(std::string key, std::string text, std::string more = "");

/// 0 without a session.
std::int64_t AccountId();

}  // namespace Orvessa::Keepwright::ReportHost
