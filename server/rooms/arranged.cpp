/*
 * Keeps the matches that the server has arranged, from the key handed to the players until the
 * match is over. `Arrange` stores the teams, the room that opens under the key collects them once
 * through `TakeTeams`, and `RejoinKeyOf` leads a player back. `hasOpened` divides the life of an
 * entry: before it, age decides whether the match is forgotten, and after it, whether its room
 * still runs. Ended entries are cleared on the way, at the start of the calls that take a realm
 * and search the list.
 */
#include "server/rooms/arranged.hpp"

#include <algorithm>

#include "core/digest.hpp"
#include "server/rooms/rooms.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A player who was busy may still come: a raid takes half that time. There are only two wars a
/// day, and a 3v3 match or the tower may hold him for longer.
double OpensWithinSeconds(const RoomKey& key) {
    return key.mode == GameModes::kWar.key ? 600.0 : 300.0;
}

constexpr int kNameBytes = 8;

bool IsRunning(Realm& realm, const RoomKey& key) {
    return std::ranges::any_of(realm.State<Rooms>().All(),
                               [&](const auto& room) { return room->Key() == key; });
}

}  // namespace

std::string ArrangedMatches::Arrange(Realm& realm, std::string_view mode, RoomTeams teams,
                                     bool isOfficial) {
    ForgetEnded(realm);
    // Asking again for the same match leaves one entry, not several. Both the players and their
    // sides must be the same, and a match that has opened is kept.
    std::erase_if(matches_, [&](const auto& entry) {
        const Match& earlier = entry.second;
        return !earlier.hasOpened && earlier.key.mode == mode && earlier.teams == teams;
    });
    // The random name keeps entries apart in `matches_`, where the instance alone is the key.
    const RoomKey key = {.instance = GameModes::kArranged + ToHex(Digest::SecureRandom(kNameBytes)),
                         .mode = std::string(mode),
                         .inWorld = true};
    matches_[key.instance] = {.key = key,
                              .teams = std::move(teams),
                              .arrangedAt = realm.clock.Now(),
                              .isOfficial = isOfficial};
    return key.Text();
}

bool ArrangedMatches::IsOfficial(const RoomKey& key) const {
    const auto found = matches_.find(key.instance);
    return found != matches_.end() && found->second.isOfficial;
}

// Clearing first matters here: an official match that nobody entered in time would still count
// otherwise.
bool ArrangedMatches::HasOfficial(Realm& realm, std::string_view mode) {
    ForgetEnded(realm);
    return std::ranges::any_of(matches_, [mode](const auto& entry) {
        return entry.second.isOfficial && entry.second.key.mode == mode;
    });
}

std::optional<RoomTeams> ArrangedMatches::TakeTeams(Realm& realm, const RoomKey& key) {
    const auto found = matches_.find(key.instance);
    // The instance finds the entry, but the whole key must agree, so a key with the right name and
    // another mode gets no teams.
    if (found == matches_.end() || found->second.hasOpened || found->second.key != key) {
        return std::nullopt;
    }
    // Marked only once the transaction commits; if it fails, the teams can be taken again. The
    // entry is looked up anew by name, because it may have been erased in the meantime.
    realm.db.AfterCommit([this, instance = key.instance] {
        if (const auto opened = matches_.find(instance); opened != matches_.end()) {
            opened->second.hasOpened = true;
        }
    });
    return found->second.teams;
}

std::string ArrangedMatches::RejoinKeyOf(Realm& realm, AccountId account, std::string_view mode,
                                         bool isOfficial) {
    ForgetEnded(realm);
    // A player who still sits in a running game has nothing to come back to.
    if (const auto place = realm.State<Rooms>().PlaceOf(account);
        place && place->seat->IsPlayed()) {
        return "";
    }
    // A practice that he has left may still be open when the match begins that he registered for.
    const Match* latest = nullptr;
    // Matches that have not opened yet count as well, so this also finds one whose players were
    // told but have not come.
    for (const auto& [instance, match] : matches_) {
        if (match.key.mode == mode && match.teams.contains(account) &&
            (match.isOfficial || !isOfficial) &&
            (latest == nullptr || match.arrangedAt > latest->arrangedAt)) {
            latest = &match;
        }
    }
    if (latest != nullptr) {
        return latest->key.Text();
    }
    if (isOfficial) {
        return "";  // all others are open to everybody
    }
    // Arranged matches go first; only without one is a room of that mode searched that waits for
    // the player.
    const auto& rooms = realm.State<Rooms>().All();
    const auto waiting = std::ranges::find_if(rooms, [&](const auto& room) {
        return room->Key().mode == mode && room->WaitsFor(account);
    });
    return waiting != rooms.end() ? (*waiting)->Key().Text() : "";
}

void ArrangedMatches::ForgetEnded(Realm& realm) {
    std::erase_if(matches_, [&](const auto& entry) {
        const Match& match = entry.second;
        const double age = (realm.clock.Now() - match.arrangedAt).TotalSeconds();
        // An unopened war is dropped after more than 600 seconds, another match after more than
        // 300. Once opened, age no longer counts.
        return match.hasOpened ? !IsRunning(realm, match.key) : age > OpensWithinSeconds(match.key);
    });
}

}  // namespace Orvessa::Keepwright::Server
