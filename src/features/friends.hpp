// The player's friends. Each of two friends is in the other's list.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/signal.hpp"
#include "data/market_state.hpp"
#include "engine/scene/handle.hpp"
#include "engine/scene/node.hpp"
#include "net/wire/packet.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// The server decides who may be added, and answers every request with the whole list.
class ZARN_Friends {
public:
    static constexpr RequestsID ID = RequestsID::FRIENDS;
    static constexpr int MAX = kMostFriends;

    struct Friend {
        std::int64_t id = 0;
        std::string name;
        bool online = false;
    };
    using InviteAction = std::function<void(std::int64_t id, const std::string& name)>;

    /// Empty until the server has sent the list.
    static inline OfAccount<std::vector<Friend>> List;
    /// Raised after each answer.
    static inline Signal<> Changed;

    static void Request() { Send(FriendsOperation::List); }
    /// By the name of the character.
    static void Add(std::string_view name);
    /// One at a time: the answer moves the next friend up under the pointer.
    static void Remove(std::int64_t id);
    static void OnPacket(Packet& packet);

    /// Shows the list. With an action, each friend has a button for it.
    static void Open(InviteAction onInvite = {});
    static void Close();
    static bool IsOpen();

private:
    static void Send(FriendsOperation operation, std::string_view text = "", std::int64_t id = 0);
};

/// Puts the button of the friends list beside the chat's, on the home screen.
void BuildFriendsButton();

}  // namespace Orvessa::Keepwright
