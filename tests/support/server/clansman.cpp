#include "tests/support/server/clansman.hpp"

#include "data/player_text.hpp"
#include "server/clan/clans.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

int Clansman::Submit(RequestsID id, const Data::Clan& form) {
    return Status(id, Data::EncodeString(form.name), form.minTrophies, form.minTownhallLevel,
                  form.pattern, form.background, form.patternColor, form.backgroundColor,
                  form.joinType);
}

std::optional<Data::Clan> Clansman::Open(std::int64_t clan) {
    Packet answer = Ask(RequestsID::OPENCLAN, std::int64_t{0}, clan);
    return answer.ReadBool() ? std::optional(ReadRecord<Data::Clan>(answer)) : std::nullopt;
}

int Clansman::ActOn(RequestsID id, const TownPlayer& member) {
    Send(id, member.Account());
    // Notices of what was done to this player come under the same id.
    int response = -1;
    while (response == -1) {
        Packet answer = Receive(id);
        answer.ReadLong();
        response = answer.ReadInt();
    }
    return response;
}

Data::Clan ClanForm(std::string name, Data::ClanJoinType joinType) {
    return {.name = std::move(name),
            .joinType = joinType,
            .patternColor = "FFFFFF",
            .backgroundColor = "8B1A1A"};
}

std::int64_t ArrangeClan(TestServer& server, const Data::Clan& form,
                         const std::vector<Server::AccountId>& members) {
    Server::ClanId clan = 0;
    server.Do([&](Server::Realm& realm) {
        clan = Server::FoundClan(realm, members.front(), form);
        for (const Server::AccountId member : std::span(members).subspan(1)) {
            Server::AddMember(realm, clan, member, Data::ClanRank::member);
        }
    });
    return clan;
}

}  // namespace Orvessa::Testing
