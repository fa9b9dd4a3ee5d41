/*
 * Keeps the player's list of friends in step with the server and owns the panel that shows it.
 * Requests leave through Send, and OnPacket replaces the whole list with each answer, then
 * rebuilds the panel if it is open and raises Changed. Nothing is altered locally when a friend is
 * added; the list changes only with the answer.
 */
#include "features/social/friends.hpp"

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/text/rich_text.hpp"
#include "features/social/friends_panel.hpp"
#include "session/send.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<FriendsPanel> panel;

std::vector<ZARN_Friends::Friend> ReadFriends(Packet& packet) {
    std::vector<ZARN_Friends::Friend> friends;
    // A count of zero or less gives an empty list. The fields must be read in the order in which
    // they lie in the packet: id, name, online.
    for (int left = packet.ReadInt(); left > 0; --left) {
        ZARN_Friends::Friend& added = friends.emplace_back();
        added.id = packet.ReadLong();
        added.name = packet.ReadString();
        added.online = packet.ReadInt() != 0;
    }
    return friends;
}

}  // namespace

void ZARN_Friends::Send(FriendsOperation operation, std::string_view text, std::int64_t id) {
    SendRequest(ID, operation, std::string(text), id);
}

void ZARN_Friends::Add(std::string_view name) {
    const std::string_view trimmed = Strings::Trim(name);
    if (trimmed.empty()) {
        Toast("Gõ tên nhân vật muốn kết bạn.");
    } else {
        Send(FriendsOperation::Add, trimmed);
    }
}

void ZARN_Friends::OnPacket(Packet& packet) {
    const int operation = packet.ReadInt();
    const std::string message = packet.ReadString();
    // Replaced before the panel is built and Changed is raised, so that both find the new list.
    List = ReadFriends(packet);
    Log::Info("[ZARN_FRIENDS] op {} | {} bạn{}", operation, Count(*List),
              message.empty() ? "" : " | " + message);
    if (!message.empty()) {
        // With a list that nobody asked for the server tells what somebody else did.
        const bool isNews = FriendsOperation{operation} == FriendsOperation::List;
        isNews ? News(Untagged(message)) : Toast(Untagged(message));
    }
    if (panel) {
        panel->Build();
    }
    Changed.Raise();
}

void ZARN_Friends::Open(InviteAction onInvite) {
    if (!panel) {
        panel = FriendsPanel::Make();
    }
    // Set on a panel that is already open too, so the latest caller decides what an invitation
    // does.
    panel->onInvite = std::move(onInvite);
    panel->Build();
    // The panel shows the list known so far at once, and OnPacket builds it again when the answer
    // comes.
    Request();
}

void ZARN_Friends::Close() {
    if (panel) {
        panel->GetNode()->SetActive(false);
        panel->GetNode()->Destroy();
        // From here on IsOpen is false, and the next Open makes a new panel.
        panel = nullptr;
    }
}

bool ZARN_Friends::IsOpen() {
    return static_cast<bool>(panel);
}

}  // namespace Orvessa::Keepwright
