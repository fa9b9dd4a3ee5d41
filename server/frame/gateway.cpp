#include "server/frame/gateway.hpp"

#include "core/clock.hpp"
#include "core/digest.hpp"
#include "core/log.hpp"
#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kMaxPeers = 256;
constexpr std::size_t kHandshakeTokenBytes = 8;
constexpr std::int32_t kStrangersFrameBytes = 64 * 1024;  // ample for a sign-in

Bytes Greeting(const Peer& peer) {
    Packet greeting(Packet::ID::INITIALIZATION);
    greeting.Write(peer.id);
    greeting.Write(peer.handshakeToken);
    greeting.WriteLength();
    return greeting.ToArray();
}

void SeeOff(Realm& realm, int peerId) {
    const Peer peer = realm.peers.All().at(peerId);
    realm.peers.Remove(peerId);
    Guarded([&] { realm.Transact([&] { realm.peerLeft.Raise(realm, peer); }); });
}

void Serve(Realm& realm, const Peer& peer, Packet packet) {
    const std::int32_t id = packet.ReadInt();
    Request request{.realm = realm,
                    .id = static_cast<RequestsID>(id),
                    .packet = std::move(packet),
                    .peer = peer.id,
                    .account = peer.signIn.account,
                    .session = peer.signIn.session};
    try {
        if (realm.router.IsLive(request.id)) {
            realm.router.Dispatch(request);
        } else {
            realm.Transact([&] { realm.router.Dispatch(request); });
        }
    } catch (const std::exception& error) {
        Log::Warning("client {}: request {} dropped: {}", peer.id, id, error.what());
    }
}

/// Throws for a frame that no client of ours would send.
void Take(Realm& realm, const Peer& peer, Packet packet) {
    const std::int32_t kind = packet.ReadInt();
    switch (static_cast<Packet::ID>(kind)) {
        case Packet::ID::INITIALIZATION:
            if (packet.ReadString() != peer.handshakeToken) {
                throw std::runtime_error("the handshake token is wrong");
            }
            break;
        case Packet::ID::CUSTOM:
            // The client's first requests come before its echo, so they cannot wait for it.
            Serve(realm, peer, std::move(packet));
            break;
        default:
            Log::Warning("client {}: frame of kind {} dropped", peer.id, kind);
    }
}

void Receive(Realm& realm, int peerId, Bytes frame) {
    const Peer& peer = realm.peers.All().at(peerId);
    if (peer.dismissed) {
        return;
    }
    realm.peers.NoteHeard(peerId);
    try {
        Take(realm, peer, Packet(std::move(frame)));
    } catch (const std::exception& error) {
        Log::Warning("client {}: connection dropped: {}", peerId, error.what());
        realm.peers.Dismiss(peerId);
    }
}

}  // namespace

void Welcome(Realm& realm, const std::shared_ptr<Orvessa::Tidewire::FrameLink>& link) {
    if (realm.peers.All().size() >= kMaxPeers) {
        Log::Warning("connection refused: {} are open", kMaxPeers);
        link->Close();
        return;
    }
    const Peer& peer = realm.peers.Add(link, ToHex(Digest::SecureRandom(kHandshakeTokenBytes)));
    const int id = peer.id;
    link->SetFrameLimit(kStrangersFrameBytes);
    link->Start({.onFrame = [&realm, id](Bytes frame) { Receive(realm, id, std::move(frame)); },
                 .onEnd = [&realm, id] { SeeOff(realm, id); }});
    link->Send(Greeting(peer));
}

void DismissSilentPeers(Realm& realm, double seconds) {
    const double latest = Clock::MachineSeconds() - seconds;
    for (const auto& [id, peer] : realm.peers.All()) {
        if (!peer.heard && peer.connectedAt < latest) {
            realm.peers.Dismiss(id);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
