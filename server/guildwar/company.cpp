/*
 * Runs the computers' duties on timers and has them use up their orders when a war concludes, each
 * time only if the world is lively.
 */
#include "server/guildwar/company.hpp"

#include "server/guildwar/bot_fights.hpp"
#include "server/guildwar/pairing.hpp"
#include "server/guildwar/recruits.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct Duty {
    double seconds;  ///< between two turns
    void (*work)(Realm&);
};

constexpr Duty kDuties[] = {{7.0, SendRecruits}, {5.0, AdmitApplicants}, {5.0, RegisterBotTeams},
                            {1.0, MusterRivals}, {1.0, AttackInWars},    {1800.0, StrikeABoss}};

bool IsLively(const Realm& realm) {
    return realm.seeds.IsPlanted("clans") && !realm.seeds.IsPlanted("quiet");
}

}  // namespace

void InstallGuildCompany(Realm& realm) {
    for (const Duty& duty : kDuties) {
        realm.jobs.Every(duty.seconds, [work = duty.work](Realm& now) {
            // Asked at every turn and not once at installation, so a seed planted later still
            // switches the duties on or off.
            if (IsLively(now)) {
                work(now);
            }
        });
    }
    realm.State<GuildWarEvents>().concluding.Add([](Realm& now, const GuildWar& war) {
        if (IsLively(now)) {
            UseUpOrders(now, war);
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
