/*
 * Takes a scripted client through guild war attacks and the guild boss fight. The hero and the
 * army are grown directly in the realm, and `Silver` is read there too; everything else goes
 * through requests. Results of attacks share a message id with the answers, so `Guild` has to pass
 * over them, while `Attack` waits for one.
 */
#include "tests/support/server/guild_fighter.hpp"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "data/constants.hpp"
#include "server/army/seeds.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/seeds.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

constexpr int kHallLevel = 3;
constexpr std::string_view kRoute = "SECT_01_R1";

}  // namespace

GuildFighter::GuildFighter(TestServer& server, std::string_view name)
    : Clansman(server, name), host_(server) {
    server.Do([this](Server::Realm& realm) {
        Server::GrowAccount(realm, Account(), kHallLevel);
        Server::GrowHero(realm, Account(), kRoute);
    });
}

ZarnGwarState GuildFighter::Guild(GuildWarOperation operation, const std::string& argument) {
    Packet answer = Ask(RequestsID::GUILDWAR, operation, argument);
    // Only results are skipped. The first message with another operation is taken as the answer,
    // and reading that number leaves the packet at its record.
    while (answer.ReadInt() == static_cast<int>(GuildWarOperation::Result)) {
        answer = Receive(RequestsID::GUILDWAR);
    }
    return ReadRecord<ZarnGwarState>(answer);
}

ZarnGwarState GuildFighter::Register(const std::vector<Server::AccountId>& members) {
    // Accounts 4 and 7 become "4,7".
    return Guild(GuildWarOperation::Register, fmt::format("{}", fmt::join(members, ",")));
}

std::string GuildFighter::Attack(std::int64_t base) {
    // When the server refuses, its message is returned and no fight is started.
    if (const ZarnGwarState answer = Guild(GuildWarOperation::Attack, std::to_string(base));
        !answer.ok) {
        return answer.message;
    }
    // `Base` takes the message that follows an accepted attack, so it must be read before the
    // start.
    EXPECT_TRUE(Start(Base()));
    DeployHeroToo();
    End();
    Packet result = Receive(RequestsID::GUILDWAR);
    // A mismatch fails the test but doesn't stop it; the record is still read.
    EXPECT_EQ(result.ReadInt(), static_cast<int>(GuildWarOperation::Result));
    return ReadRecord<ZarnGwarState>(result).message;
}

bool GuildFighter::OpenBoss() {
    return Status(RequestsID::PVEOPEN, GBOSS_STAGE) == 1;
}

bool GuildFighter::StartBoss() {
    // The negated stage number stands where an attack passes its base.
    return Start(-GBOSS_STAGE, Data::BattleType::quest, "");
}

ZarnBattleResult GuildFighter::EndBoss() {
    End();
    Packet result = Receive(RequestsID::PVERESULT);
    return ReadRecord<ZarnBattleResult>(result);
}

void GuildFighter::DeployHeroToo() {
    Data::BattleFrame frame{.frame = 1, .zarnSeq = 1};
    // The hero is sent first, in a frame of its own, ahead of the troops.
    frame.units.push_back({.id = Data::zarnHeroDatabaseID, .x = 3, .y = 1});
    Send(RequestsID::BATTLEFRAME, frame);
    DeployAll();
}

int GuildFighter::Silver() {
    int silver = 0;
    host_.Do([&](Server::Realm& realm) { silver = Server::LoadHero(realm, Account()).silver; });
    return silver;
}

}  // namespace Orvessa::Testing
