/*
 * Answers what a client asks about the guild war: registering a team, attacking or scouting a
 * base, or just seeing the state. Each request carries an operation and a text argument, is
 * checked for a reason to refuse, and is answered with the player's fresh view of the war plus the
 * outcome.
 */
#include "server/guildwar/requests.hpp"

#include <fmt/format.h>

#include "server/battle/encounter.hpp"
#include "server/guildwar/attacks.hpp"
#include "server/guildwar/teams.hpp"
#include "server/guildwar/view.hpp"
#include "server/guildwar/wars.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void Answer(Request& request, GuildWarOperation operation, const OrderResult& result) {
    // Built after the operation has run, so a team that was just registered already shows in it.
    ZarnGwarState state = GuildWarView(request.realm, request.account);
    state.ok = result.ok;
    state.message = result.message;
    request.Answer(operation, state);
}

OrderResult Register(Realm& realm, AccountId officer, const std::string& ids) {
    const std::vector<AccountId> members = IdsIn(ids);
    if (std::string reason = WhyNoTeam(realm, officer, members); !reason.empty()) {
        return Refused(std::move(reason));
    }
    RegisterTeam(realm, MembershipOf(realm, officer).value().clan, members);
    return Done(fmt::format("Đã đăng ký đội {} người. Đang tìm đối thủ.", members.size()));
}

/// The answer comes first: it makes the client ready for the base that follows.
void GoTo(Request& request, GuildWarOperation operation, AccountId base) {
    const bool attacks = operation == GuildWarOperation::Attack;
    if (attacks) {
        SettleLeftBattle(request.realm, request.account);  // It may have used the last order.
    }
    // Both checks give an empty text when the player may go ahead.
    const auto whyNot = attacks ? WhyNoAttack : WhyNoScouting;
    if (const std::string reason = whyNot(request.realm, request.account, base); !reason.empty()) {
        return Answer(request, operation, Refused(reason));
    }
    Answer(request, operation, Done(""));
    (attacks ? OfferAttack : ShowBase)(request, base);
}

void Handle(Request& request) {
    const auto operation = static_cast<GuildWarOperation>(request.packet.ReadInt());
    // Read for each operation, also for those that ignore it.
    const std::string argument = request.packet.ReadString();
    switch (operation) {
        case GuildWarOperation::Register:
            return Answer(request, operation, Register(request.realm, request.account, argument));
        case GuildWarOperation::Attack:
        case GuildWarOperation::Scout:
            return GoTo(request, operation, IdIn(argument));
        default:
            // An operation not listed above changes nothing and is answered as State, whatever
            // number the client sent.
            return Answer(request, GuildWarOperation::State, Done(""));
    }
}

}  // namespace

void RouteGuildWarRequests(Router& router) {
    router.On(RequestsID::GUILDWAR, [](Request& request) {
        // Comes first, so that the request is judged after wars that are due have been concluded.
        ConcludeDueGuildWars(request.realm);
        Handle(request);
    });
}

}  // namespace Orvessa::Keepwright::Server
