// Scripted clients that found, join and look at clans, and take part in the guild war.
#pragma once

#include "data/clan.hpp"
#include "data/guild_war_state.hpp"
#include "data/hero_state.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Testing {

/// Founds, joins and looks at clans.
class Clansman : public Raider {
public:
    using Raider::Raider;

    /// The status of the form, sent as `CREATECLAN` or `EDITCLAN`. The name is plain text.
    int Submit(RequestsID id, const Keepwright::Data::Clan& form);
    /// Without an id, the own clan.
    std::optional<Keepwright::Data::Clan> Open(std::int64_t clan = 0);
    /// Who ask to join the own clan now.
    std::vector<Keepwright::Data::JoinRequest> Applicants();
    /// The response to a kick, a promotion or a demotion.
    int ActOn(RequestsID id, const TownPlayer& member);
};

/// A form that the server accepts.
Keepwright::Data::Clan ClanForm(std::string name, Keepwright::Data::ClanJoinType joinType = {});

/// Makes a clan of these players behind the rules' back. The first leads it.
std::int64_t ArrangeClan(TestServer& server, const Keepwright::Data::Clan& form,
                         const std::vector<Keepwright::Server::AccountId>& members);

/// The next message about the guild war with that operation. Others are skipped: the result of an
/// attack comes unasked.
Keepwright::ZarnGwarState NextGuildWar(TestClient& client, Keepwright::GuildWarOperation operation);

/// Takes part in the guild war and fights the guild boss, with a hero and an army.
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
