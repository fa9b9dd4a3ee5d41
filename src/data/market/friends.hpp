// The friends list. It travels as plain fields, not as a record.
#pragma once

namespace Orvessa::Keepwright {

inline constexpr int kMostFriends = 50;  ///< on one list

/// The first field of a request `FRIENDS`; a text and a long follow. The answer is the operation,
/// a message, the count of friends, and for each a long id, a name and an int that is 1 online.
enum class FriendsOperation {
    List = 1,
    Add,     ///< text: the character's name
    Remove,  ///< long: the account
};

}  // namespace Orvessa::Keepwright
