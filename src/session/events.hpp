// What the session announces, and what the game remembers of an account.
#pragma once

#include <vector>

#include "core/checked_optional.hpp"
#include "core/signal.hpp"
#include "data/building.hpp"

namespace Orvessa::Keepwright {

/// What a sync announces, in this order, and the end. Listeners read the values from
/// `Player::instanse`.
namespace SessionEvents {

/// The buildings of the new record, while the session still holds the old one.
inline Signal<const std::vector<Data::Building>&> buildingsArriving;
/// At a sign-in, to another account than the run's last. Keep what belongs to one in `OfAccount`.
inline Signal<> accountChanged;
/// Gold, elixir, dark elixir, gems or a capacity may differ. Also raised between syncs.
inline Signal<> resourcesChanged;
/// The name, trophies, level or experience may differ.
inline Signal<> profileChanged;

/// At most one of these four, by what `Stage` says is on show.
inline Signal<> townSynced;
inline Signal<> warLayoutSynced;
inline Signal<> trainSynced;
inline Signal<> spellSynced;
/// Only while the store is open.
inline Signal<> storeSynced;

/// After every sync, whatever is on show.
inline Signal<> synced;
/// Before `synced`, when the sync's local date is another than the last one's: daily limits begin
/// anew.
inline Signal<> dayChanged;

/// The server has let the player in: at the start, and again after a lost connection.
inline Signal<> signedIn;

/// The game goes back to the start screen: after a lost connection, a sign-out, or to begin anew. A
/// screen that outlives scenes closes, and drops the questions that it has asked.
inline Signal<> ended;

/// At sign-in, after a raid, and when the list of reports has been seen.
inline Signal<int> unreadReportsChanged;

}  // namespace SessionEvents

/// What the game remembers of the account that is signed in. It is an optional, empty before the
/// first value, which empties itself when another account signs in.
///
///     static inline OfAccount<ZarnTowerState> st;
template <class Value>
class OfAccount : public CheckedOptional<Value> {
public:
    OfAccount() {
        SessionEvents::accountChanged.Connect(&subscriber_, [this] { this->reset(); });
    }
    OfAccount(const OfAccount&) = delete;
    OfAccount& operator=(const OfAccount&) = delete;

    using CheckedOptional<Value>::operator=;

private:
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
