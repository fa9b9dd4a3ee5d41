/*
 * Answers what a player asks about clan wars: the present state, starting and cancelling a search,
 * an attack, the list of past wars and a single report. RouteWarRequests ties the request ids to
 * their handlers and puts one step before them, which concludes wars whose time is up. The
 * handlers keep no state of their own. They find the player's clan through the realm and leave the
 * rules of war to the functions they call.
 */
#include "net/wire/clan.hpp"
#include "server/clan/handlers.hpp"
#include "server/clan/war_search.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// 0 outside a clan, which has no war and no history.
ClanId OwnClan(const Request& request) {
    return MembershipOf(request.realm, request.account).value_or(Membership()).clan;
}

void HandleView(Request& request) {
    const Data::ClanWarData war = WarView(request.realm, OwnClan(request));
    request.Answer(war.id != 0 ? war : WarSearchView(request.realm, OwnClan(request)));
}

void HandleStart(Request& request) {
    const auto members = ReadPlainRecord<std::vector<AccountId>>(request.packet);
    request.Answer(PlainStatusOf(StartWarSearch(request.realm, request.account, members)));
}

void HandleCancel(Request& request) {
    request.Answer(PlainStatusOf(CancelWarSearch(request.realm, request.account)));
}

void HandleAttack(Request& request) {
    const AccountId defender = request.packet.ReadLong();
    // Holds just the two ids and takes the realm as a parameter, so it depends on nothing of this
    // request when it travels with the offered battle. The same check decides here whether a
    // target is named at all.
    const auto mayStart = [attacker = request.account, defender](Realm& realm) {
        return MayAttackInWar(realm, attacker, defender);
    };
    if (!mayStart(request.realm)) {
        return request.Answer(TargetAnswer());
    }
    const Data::OpponentData opponent = OpponentFor(request.realm, defender, Data::BattleType::war);
    OfferBattle(request.realm, request.account,
                {.defender = defender,
                 .type = Data::BattleType::war,
                 .buildings = opponent.buildings.value(),
                 .elementProfile = opponent.zarnElemProfile,
                 .mayStart = mayStart,
                 .settle = SettleWarAttack});
    request.Answer(TargetAnswer{.target = defender, .opponent = opponent});
}

/// It travels uncompressed, so the clans come without their members.
void HandleHistory(Request& request) {
    std::vector<Data::ClanWarData> wars = PastWars(request.realm, OwnClan(request));
    for (Data::ClanWarData& war : wars) {
        war.clan1->members.clear();
        war.clan2->members.clear();
    }
    request.Answer(Data::Serialize(wars));
}

void HandleReport(Request& request) {
    const std::vector<Data::ClanWarData> wars = PastWars(request.realm, OwnClan(request));
    // The search covers only the listed wars of the player's own clan. The id of a war between
    // other clans, or of one that has dropped off the list, is answered as not found.
    const auto war = std::ranges::find(wars, request.packet.ReadLong(), &Data::ClanWarData::id);
    if (war == wars.end()) {
        return request.Answer(WarReportAnswer());
    }
    request.Answer(WarReportAnswer{.found = true, .war = *war});
}

}  // namespace

void RouteWarRequests(Router& router) {
    const std::pair<RequestsID, void (*)(Request&)> routes[] = {
        {RequestsID::OPENWAR, HandleView},          {RequestsID::STARTWAR, HandleStart},
        {RequestsID::CANCELWAR, HandleCancel},      {RequestsID::WARATTACK, HandleAttack},
        {RequestsID::WARREPORTLIST, HandleHistory}, {RequestsID::WARREPORT, HandleReport}};
    for (const auto& [id, handler] : routes) {
        router.On(id, [handler](Request& request) {
            ConcludeDueWars(request.realm);
            handler(request);
        });
    }
}

}  // namespace Orvessa::Keepwright::Server
