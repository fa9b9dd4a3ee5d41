/*
 * Connects the hero screens' requests to the rules that change a hero. Handling wraps an action so
 * that it runs inside EditHero, and then sends the state along with the action's message. The
 * small adapters read each request's fields from the packet and pass them to a rule, whose text
 * becomes that message.
 */
#include "server/hero/requests.hpp"

#include "server/hero/bag.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/loadout.hpp"
#include "server/hero/muster.hpp"
#include "server/hero/state.hpp"
#include "server/hero/training.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Reads the rest of a request, changes the hero, and gives the answer's message.
using Action = std::string (*)(Hero&, Packet&);

// What must hold before an action may run; Handling checks it.
enum class Needs { Sect, Nothing };

/// Every action, also a refused one, is answered by the whole state.
Router::Handler Handling(Action action, Needs needs = Needs::Sect) {
    return [action, needs](Request& request) {
        // This stands as the answer when the hero has no sect. In that case the action is not
        // called and the rest of the packet stays unread. Otherwise the action's own text replaces
        // it, empty on success.
        std::string message = "Hãy gia nhập một môn phái trước.";
        EditHero(request.realm, request.account, [&](Hero& hero) {
            if (needs == Needs::Nothing || hero.HasSect()) {
                message = action(hero, request.packet);
            }
        });
        // Comes after the edit has ended, so the answer is not built in the middle of a change.
        AnswerWithState(request, message);
    };
}

// The rule is a template argument, so each use becomes a plain function that fits Action, with
// nothing to capture.
template <auto Rule>
std::string ByText(Hero& hero, Packet& packet) {
    return Rule(hero, packet.ReadString());
}

template <auto Rule>
std::string ByKindAndCount(Hero& hero, Packet& packet) {
    // The names bind to the layout's fields by position, so their order here must follow that of
    // TroopsRequest.
    const auto [kind, count] = ReadLayout<TroopsRequest>(packet);
    return Rule(hero, kind, count);
}

std::string OnEquip(Hero& hero, Packet& packet) {
    const auto [item, slot] = ReadLayout<EquipRequest>(packet);
    return Wear(hero, item, slot);
}

std::string OnSectUp(Hero& hero, Packet&) {
    return RaiseSect(hero);
}

std::string OnLearn(Hero& hero, Packet& packet) {
    return StudyManual(hero, packet.ReadLong());
}

std::string OnLoadout(Hero& hero, Packet& packet) {
    return ChangeLoadout(hero, ReadLayout<LoadoutChange>(packet));
}

std::string OnBag(Hero& hero, Packet& packet) {
    return HandleBag(hero, ReadLayout<BagOrder>(packet));
}

}  // namespace

void RouteHeroRequests(Router& router) {
    // Only asks for the state, so it edits no hero and brings no message.
    router.On(RequestsID::STATE, [](Request& request) { AnswerWithState(request); });
    router.On(RequestsID::EQUIP, Handling(OnEquip));
    router.On(RequestsID::UNEQUIP, Handling(ByText<TakeOff>));
    router.On(RequestsID::SECTUP, Handling(OnSectUp));
    // A hero without a sect must get through here, or none could ever join one.
    router.On(RequestsID::SECTCHOOSE, Handling(ByText<ChooseSect>, Needs::Nothing));
    router.On(RequestsID::SKILLUP, Handling(ByText<RaiseSkill>));
    router.On(RequestsID::LEARN, Handling(OnLearn));
    router.On(RequestsID::MANUALBUY, Handling(ByText<BuyManual>));
    router.On(RequestsID::GARRISON, Handling(ByKindAndCount<SetGarrison>, Needs::Nothing));
    router.On(RequestsID::FORMATION, Handling(ByKindAndCount<SetFormation>, Needs::Nothing));
    router.On(RequestsID::LOADOUT, Handling(OnLoadout));
    router.On(RequestsID::INV, Handling(OnBag));
}

}  // namespace Orvessa::Keepwright::Server
