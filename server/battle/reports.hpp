// Stored raids: their list, their replays, and what a defender missed while away.
#pragma once

#include <optional>

#include "server/battle/encounter.hpp"

namespace Orvessa::Keepwright::Server {

void FileReport(Realm& realm, const Outcome& outcome);

/// Nobody unless the report is a recent raid on `victim` that has not been avenged.
std::optional<AccountId> RaiderToAvenge(Realm& realm, AccountId victim, std::int64_t report);
void MarkAvenged(Realm& realm, std::int64_t report);

void InstallReports(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
