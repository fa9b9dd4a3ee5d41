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

}  // namespace

void InstallGuildCompany(Realm& realm) {
    for (const Duty& duty : kDuties) {
        realm.jobs.Every(duty.seconds, [work = duty.work](Realm& lively) {
            if (lively.seeds.IsPlanted("clans") && !lively.seeds.IsPlanted("quiet")) {
                work(lively);
            }
        });
    }
}

}  // namespace Orvessa::Keepwright::Server
