/*
 * Sends clan and guild war requests as a scripted client and turns the answers into plain values.
 * `ArrangeClan`, the constructor of `GuildFighter` and `Silver` work on the realm directly
 * instead. Guild war messages share one id and begin with their operation, by which `NextGuildWar`
 * picks them out. An attack runs from the request through the base, the start, the troops and the
 * end to the result.
 */
#include "tests/support/server/clansman.hpp"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "server/army/seeds.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/seeds.hpp"

namespace Orvessa::Testing {
using namespace Keepwright;
namespace {

constexpr int kHallLevel = 3;
constexpr std::string_view kRoute = "SECT_01_R1";

}  // namespace

int Clansman::Submit(RequestsID id, const Data::Clan& form) {
    return Status(id, Data::EncodeString(form.name), form.minTrophies, form.minTownhallLevel,
                  form.pattern, form.background, form.patternColor, form.backgroundColor,
                  form.joinType);
}

std::optional<Data::Clan> Clansman::Open(std::int64_t clan) {
    Packet answer = Ask(RequestsID::OPENCLAN, std::int64_t{0}, clan);
    // The answer begins with a flag. Only when it is true does a clan follow.
    return answer.ReadBool() ? std::optional(ReadRecord<Data::Clan>(answer)) : std::nullopt;
}

std::vector<Data::JoinRequest> Clansman::Applicants() {
    Packet answer = Ask(RequestsID::JOINREQUESTS);
    return ReadRecord<std::vector<Data::JoinRequest>>(answer);
}

int Clansman::ActOn(RequestsID id, const TownPlayer& member) {
    Send(id, member.Account());
    // Notices of what was done to this player come under the same id.
    int response = -1;
    // A notice carries -1 in place of a response, so the loop reads on until another number comes.
    // The long before it is read only to get past it.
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
        // `members` must not be empty, as its first entry founds the clan. With 4, 7 and 9, player
        // 4 founds it, and 7 and 9 are added as plain members.
        clan = Server::FoundClan(realm, members.front(), form);
        for (const Server::AccountId member : std::span(members).subspan(1)) {
            Server::AddMember(realm, clan, member, Data::ClanRank::member);
        }
    });
    return clan;
}

GuildFighter::GuildFighter(TestServer& server, std::string_view name)
    : Clansman(server, name), host_(server) {
    // The base class is built first, so `Account()` can be used here.
    server.Do([this](Server::Realm& realm) {
        Server::GrowAccount(realm, Account(), kHallLevel);
        Server::GrowHero(realm, Account(), kRoute);
    });
}

ZarnGwarState NextGuildWar(TestClient& client, GuildWarOperation operation) {
    Packet answer = client.Receive(RequestsID::GUILDWAR);
    // Reading the operation also moves the packet on to its record. Messages with another
    // operation are dropped and can't be received later.
    while (answer.ReadInt() != static_cast<int>(operation)) {
        answer = client.Receive(RequestsID::GUILDWAR);
    }
    return ReadRecord<ZarnGwarState>(answer);
}

ZarnGwarState GuildFighter::Guild(GuildWarOperation operation, const std::string& argument) {
    Send(RequestsID::GUILDWAR, operation, argument);
    return NextGuildWar(*this, operation);
}

ZarnGwarState GuildFighter::Register(const std::vector<Server::AccountId>& members) {
    // Accounts 4 and 7 are sent as "4,7", and an empty list as an empty string.
    return Guild(GuildWarOperation::Register, fmt::format("{}", fmt::join(members, ",")));
}

std::string GuildFighter::Attack(std::int64_t base) {
    // A refusal ends here with its own message, before any base is awaited.
    if (const ZarnGwarState answer = Guild(GuildWarOperation::Attack, std::to_string(base));
        !answer.ok) {
        return answer.message;
    }
    EXPECT_TRUE(Start(Base()));
    DeployHeroToo();
    End();
    // The result is awaited only after `End`, since `Guild` would drop one that came before the
    // answer it waits for.
    return NextGuildWar(*this, GuildWarOperation::Result).message;
}

bool GuildFighter::OpenBoss() {
    return Status(RequestsID::PVEOPEN, GBOSS_STAGE) == 1;
}

bool GuildFighter::StartBoss() {
    // The guild boss is addressed by its negated stage number, where an attack passes the base it
    // found.
    return Start(-GBOSS_STAGE, Data::BattleType::quest, "");
}

ZarnBattleResult GuildFighter::EndBoss() {
    End();
    Packet result = Receive(RequestsID::PVERESULT);
    return ReadRecord<ZarnBattleResult>(result);
}

void GuildFighter::DeployHeroToo() {
    // The hero goes ahead in a frame of its own, and `DeployAll` then sends the troops.
    Data::BattleFrame frame{.frame = 1, .zarnSeq = 1};
    frame.units.push_back({.id = Data::zarnHeroDatabaseID, .x = 3, .y = 1});
    Send(RequestsID::BATTLEFRAME, frame);
    DeployAll();
}

int GuildFighter::Silver() {
    int silver = 0;
    // Read from the realm, so it doesn't depend on a state that the client received earlier.
    host_.Do([&](Server::Realm& realm) { silver = Server::LoadHero(realm, Account()).silver; });
    return silver;
}

}  // namespace Orvessa::Testing
