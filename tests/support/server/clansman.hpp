// A scripted client that founds, joins and looks at clans.
#pragma once

#include "data/clan.hpp"
#include "tests/support/server/raider.hpp"

namespace Orvessa::Testing {

class Clansman : public Raider {
public:
    using Raider::Raider;

    /// The status of the form, sent as `CREATECLAN` or `EDITCLAN`. The name is plain text.
    int Submit(RequestsID id, const Keepwright::Data::Clan& form);
    /// Without an id, the own clan.
    std::optional<Keepwright::Data::Clan> Open(std::int64_t clan = 0);
    /// The response to a kick, a promotion or a demotion.
    int ActOn(RequestsID id, const TownPlayer& member);
};

/// A form that the server accepts.
Keepwright::Data::Clan ClanForm(std::string name, Keepwright::Data::ClanJoinType joinType = {});

/// Makes a clan of these players behind the rules' back. The first leads it.
std::int64_t ArrangeClan(TestServer& server, const Keepwright::Data::Clan& form,
                         const std::vector<Keepwright::Server::AccountId>& members);

}  // namespace Orvessa::Testing
