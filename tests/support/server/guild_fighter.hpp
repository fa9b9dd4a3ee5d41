// A scripted client that takes part in the guild war and fights the guild boss.
#pragma once

#include "data/guild_war_state.hpp"
#include "data/hero_state.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Testing {

/// Has a hero and an army.
class GuildFighter : public Clansman {
public:
    explicit GuildFighter(TestServer& server, std::string_view name = "Tester");

    Keepwright::ZarnGwarState Guild(Keepwright::GuildWarOperation operation,
                                    const std::string& argument = "");
    Keepwright::ZarnGwarState Guild() { return Guild(Keepwright::GuildWarOperation::State); }
    Keepwright::ZarnGwarState Register(const std::vector<Keepwright::Server::AccountId>& members);

    /// The base that follows an attack or a visit that was accepted.
    Found Base() { return ReadFound(Receive(RequestsID::BATTLEFIND)); }
    /// Attacks with all troops and the hero, and gives the message of the result.
    std::string Attack(std::int64_t base);

    /// False when the server refuses.
    bool OpenBoss();
    /// Starts the fight in the camp that was opened.
    bool StartBoss();
    Keepwright::ZarnBattleResult EndBoss();

    void DeployHeroToo();
    int Silver();

private:
    TestServer& host_;
};

}  // namespace Orvessa::Testing
