// Matches that the server has put together, which admit only their players.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "server/frame/realm.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

/// Who plays in each. For everybody else the room of such a key holds a match that is over. Found
/// at `realm.State<ArrangedMatches>()`. See `GameModes::IsArranged`. Clients leave such a room by
/// themselves when its match is over.
class ArrangedMatches {
public:
    /// Gives the key of the new room, which its players are then to be told. It replaces one that
    /// the same players have not entered.
    std::string Arrange(Realm& realm, std::string_view mode, RoomTeams teams,
                        bool isOfficial = false);
    /// Whether people had registered for that match, so that it pays.
    bool IsOfficial(const RoomKey& key) const;
    /// Whether such a match of that mode runs, or is about to.
    bool HasOfficial(Realm& realm, std::string_view mode);
    /// For the one room that opens under a key. None when that match is over.
    std::optional<RoomTeams> TakeTeams(Realm& realm, const RoomKey& key);
    /// Nobody can come back to it.
    void End(const RoomKey& key) { matches_.erase(key.instance); }

    /// The key of a match of that mode that runs without its player; empty when there is none. Any
    /// match counts, arranged or not, or official ones alone.
    std::string RejoinKeyOf(Realm& realm, AccountId account, std::string_view mode,
                            bool isOfficial = false);

private:
    struct Match {
        RoomKey key;
        RoomTeams teams;
        DateTime arrangedAt;
        bool isOfficial = false;
        bool hasOpened = false;
    };

    void ForgetEnded(Realm& realm);

    std::map<std::string, Match> matches_;  ///< by instance
};

}  // namespace Orvessa::Keepwright::Server
