// Loading and storing a town, and what other topics hear of it.
#pragma once

#include <functional>

#include "data/player.hpp"
#include "server/frame/request.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<TownEvents>()`. A listener may edit the town.
struct TownEvents {
    /// A construction has ended. Time is caught up with lazily, so this may come long after.
    Listeners<Realm&, AccountId, Data::BuildingID> built;
    /// An upgrade has ended, with the level reached. It may come long after, too.
    Listeners<Realm&, AccountId, Data::BuildingID, int> upgraded;
    Listeners<Realm&, AccountId, const Goods&> collected;
    /// The owner asks for a sync: the moment for a topic to settle what time has brought about.
    Listeners<Town&> syncing;
    /// `LoadPlayer` lets each topic fill in its own fields.
    Listeners<Realm&, Data::Player&> describing;
};

/// A copy, as the town is now. Throws for an account that does not exist.
Town LoadTown(Realm& realm, AccountId account);

/// Lets `change` work on the town as it is now, and stores it. An edit inside an edit of the same
/// town gets the same object, so neither loses the other's change.
void EditTown(Realm& realm, AccountId account, const std::function<void(Town&)>& change);

/// Edits the sender's town by `rule(town, arguments...)`, and gives the rule's result.
template <class Rule, class... Arguments>
auto ApplyToTown(Request& request, Rule rule, const Arguments&... arguments) {
    std::invoke_result_t<Rule, Town&, const Arguments&...> result{};
    EditTown(request.realm, request.account,
             [&](Town& town) { result = rule(town, arguments...); });
    return result;
}

/// `Town::Spend` and `Town::Grant`, for a rule that needs nothing else of the town.
[[nodiscard]] bool SpendGoods(Realm& realm, AccountId account, const Goods& price);
Goods GrantGoods(Realm& realm, AccountId account, const Goods& goods);

/// The table `towns`. Other topics may search it by `account`, `hall_level`, `level`, `xp`,
/// `trophies` and `shield_end`, but change it only through `EditTown`.
void AddTownSchema(Realm& realm);
/// Stores a town without buildings.
void CreateTown(Realm& realm, AccountId account);

}  // namespace Orvessa::Keepwright::Server
