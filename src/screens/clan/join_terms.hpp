// What a clan asks of those who would join it.
#pragma once

#include "data/clan.hpp"

namespace Orvessa::Keepwright {

/// Throws for a type that this version does not know.
std::string JoinTypeText(Data::ClanJoinType type);

/// A line for each term.
std::string JoinTermsText(const Data::Clan& clan);

}  // namespace Orvessa::Keepwright
