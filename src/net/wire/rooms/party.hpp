// `PARTY` and `QUEUE`: parties of players and their search for a 3v3 match, and the queues of the
// battlefield and of the war.
#pragma once

#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

inline constexpr int kPartySize = 3;

/// What a `PARTY` asks for. The other queues have operations of their own.
struct PartyRequest {
    enum Operation : std::int32_t {
        STATUS = 0,  ///< with the own name
        CREATE = 1,
        INVITE_NAME = 2,     ///< with the name
        ACCEPT = 3,          ///< with the invitation's number
        LEAVE = 4,           //
        INVITE_ACCOUNT = 5,  ///< with the account, as a long
    };
};

/// What a `QUEUE` asks for.
struct QueueRequest {
    enum Operation : std::int32_t {
        SEARCH = 1,  ///< or to register, before the matches begin
        CANCEL = 2,
    };
};

/// What a `PARTY` from the server tells.
struct PartyAnswer {
    enum Operation : std::int32_t {
        STATUS = 10,       ///< a `PartyStatus`
        INVITATION = 11,   ///< a `PartyInvitation`
        MATCH_FOUND = 12,  ///< the key of the room
        REWARD = 13,       ///< a `MatchReward`
        NOTICE = 14,       ///< a text
        BATTLEFIELD = 30,  ///< a `BfQueueStatus`
        WAR = 31,          ///< a `WarQueueStatus`
    };
};

struct PartyMember {
    std::string name;
    bool isLeader = false;

    static auto Fields(auto& member) { return std::tie(member.name, member.isLeader); }
};

struct PartyInvitation {
    std::int32_t invitePid = 0;  ///< sent back to accept it; 0 is none
    std::string inviteFrom;      ///< a player's name

    static auto Fields(auto& invitation) {
        return std::tie(invitation.invitePid, invitation.inviteFrom);
    }
};

struct PartyStatus {
    enum Window : std::int32_t { CLOSED = 0, REGISTERING = 1, PLAYING = 2 };

    std::int32_t window = CLOSED;
    std::string reg;           ///< as "HH:mm": registration begins
    std::string opn;           ///< matches begin
    std::string cls;           ///< the last one may begin
    std::int32_t partyId = 0;  ///< 0 outside a party
    bool leader = false;
    bool queued = false;
    bool registered = false;
    std::int32_t waitSec = 0;  ///< for which the party has searched
    std::vector<PartyMember> members;
    std::string rejoinKey;  ///< of a running match that the player has left; else empty

    // An older server tells nothing of these.
    std::int32_t rewardN = -1;  ///< rewarded matches today; below 0 when it is not told
    std::int32_t rewardCap = 0;
    PartyInvitation invitation;  ///< that waits for the player's answer

    /// All up to the lists.
    static auto Fields(auto& status) {
        return std::tie(status.window, status.reg, status.opn, status.cls, status.partyId,
                        status.leader, status.queued, status.registered, status.waitSec);
    }
};

void WritePartyStatus(Packet& packet, const PartyStatus& status);
PartyStatus ReadPartyStatus(Packet& packet);

struct MatchReward {
    std::int32_t unused = 0;
    std::int32_t rewardN = 0;  ///< rewarded matches today
    std::int32_t rewardCap = 0;
    std::string text;

    static auto Fields(auto& reward) {
        return std::tie(reward.unused, reward.rewardN, reward.rewardCap, reward.text);
    }
};

// ---- The battlefield's queue: registration, practice and the way back into a match

/// Nothing follows the operation.
struct BfQueueRequest {
    enum Operation : std::int32_t { STATUS = 20, REGISTER = 21, CANCEL = 22, PRACTICE = 23 };
};

struct BfQueueStatus {
    enum Stage : std::int32_t { CLOSED = 0, REGISTERING = 1, PLAYING = 2 };

    std::int32_t window = CLOSED;
    std::string reg;  ///< as "HH:mm": registration begins; while a match runs, for the next one
    std::string opn;  ///< the match begins
    std::string cls;  ///< it ends
    bool registered = false;
    std::int32_t count = 0;  ///< registered players
    std::string rejoinKey;   ///< of a running match that the player has left; else empty
    std::int32_t secs = 0;   ///< left of the stage
    bool practice = false;   ///< whether practice is offered

    /// An older server ends here.
    static auto FirstFields(auto& status) {
        return std::tie(status.window, status.reg, status.opn, status.cls, status.registered,
                        status.count, status.rejoinKey, status.secs);
    }
    static auto Fields(auto& status) {
        return std::tuple_cat(FirstFields(status), std::tie(status.practice));
    }
};

// ---- The war's queue: that of the battlefield, with numbers of its own

/// Nothing follows the operation.
struct WarQueueRequest {
    enum Operation : std::int32_t { STATUS = 24, REGISTER = 25, CANCEL = 26, PRACTICE = 27 };
};

/// What a `PartyAnswer::WAR` tells.
struct WarQueueStatus {
    BfQueueStatus queue;
    std::string slots;  ///< when the day's wars begin, as "12:00,20:00"

    static auto Fields(auto& status) {
        return std::tuple_cat(BfQueueStatus::Fields(status.queue), std::tie(status.slots));
    }
};

}  // namespace Orvessa::Keepwright
