/*
 * Holds the connections in a map by number, and hands sends, sign-ins and dismissals to the
 * database as callbacks for after the commit. The callbacks find their connections only when they
 * run, so one that was removed meanwhile is skipped. Lookups and `Add` work on the map directly.
 */
#include "server/frame/peers.hpp"

#include <algorithm>

#include "core/clock.hpp"
#include "net/wire/framing.hpp"

namespace Orvessa::Keepwright::Server {

void Peers::Send(int peerId, Packet message) {
    db_.AfterCommit([this, peerId, frame = Orvessa::Tidewire::FrameOfMessage(std::move(message))] {
        if (const Peer* peer = Find(peerId)) {
            peer->link->Send(frame);
        }
    });
}

void Peers::Push(AccountId account, Packet message) {
    db_.AfterCommit([this, account, message = std::move(message)] {
        for (const auto& [id, peer] : peers_) {
            // Connections that are not signed in have account 0, so a push to 0 must reach nobody.
            if (account != 0 && peer.signIn.account == account) {
                Send(id, message);
            }
        }
    });
}

void Peers::SetSignIn(int peerId, SignIn signIn) {
    db_.AfterCommit([this, peerId, signIn] {
        if (const auto found = peers_.find(peerId); found != peers_.end()) {
            // Stored before the count, so that `KeepFew` sees this connection under its new
            // account.
            found->second.signIn = signIn;
            KeepFew(signIn.account);
        }
    });
}

void Peers::KeepFew(AccountId account) {
    constexpr int kMostOfAnAccount = 8;
    const auto isOpen = [account](const Peer& peer) {
        return peer.signIn.account == account && !peer.dismissed;
    };
    if (account != 0 && std::ranges::count_if(Everyone(), isOpen) > kMostOfAnAccount) {
        // The map is sorted by number, so the first match is the oldest. A ninth open connection
        // ends the one with the lowest number, even if that one has just signed in.
        Dismiss((*std::ranges::find_if(Everyone(), isOpen)).id);
    }
}

void Peers::Dismiss(int peerId) {
    db_.AfterCommit([this, peerId] {
        if (const auto found = peers_.find(peerId); found != peers_.end()) {
            // The entry itself stays in the map until `Remove`.
            found->second.dismissed = true;
            found->second.waiting.clear();
            found->second.link->Abort();
        }
    });
}

bool Peers::IsOnline(AccountId account) const {
    const auto isOfAccount = [&](const auto& entry) {
        return entry.second.signIn.account == account && !entry.second.hasLeft;
    };
    return account != 0 && std::ranges::any_of(peers_, isOfAccount);
}

const Peer* Peers::Find(int peerId) const {
    const auto found = peers_.find(peerId);
    return found != peers_.end() ? &found->second : nullptr;
}

const Peer& Peers::Add(std::shared_ptr<Orvessa::Tidewire::FrameLink> link,
                       std::string handshakeToken) {
    // Numbers start at 1 and rise, so the map's order is the order of coming.
    const int id = ++lastId_;
    return peers_[id] = {.id = id,
                         .handshakeToken = std::move(handshakeToken),
                         .heardAt = Clock::MachineSeconds(),
                         .link = std::move(link)};
}

}  // namespace Orvessa::Keepwright::Server
