#include "server/frame/gateway.hpp"

#include <algorithm>
#include <limits>
#include <map>
#include <ranges>

#include "core/clock.hpp"
#include "core/digest.hpp"
#include "core/log.hpp"
#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kMaxPeers = 256;
constexpr std::size_t kHandshakeTokenBytes = 8;
constexpr std::int32_t kLongestFrame = 64 * 1024;  ///< bytes; the start of a battle takes 25 KB
constexpr std::int32_t kLongestText = 16 * 1024;
constexpr std::size_t kMostUnsent = 4 * 1024 * 1024;  ///< bytes for a peer that does not read
constexpr std::size_t kMostWaiting = 16;  ///< requests of a peer, before it is heard no more

Bytes Greeting(const Peer& peer) {
    Packet greeting(Packet::ID::INITIALIZATION);
    greeting.Write(peer.id);
    greeting.Write(peer.handshakeToken);
    greeting.WriteLength();
    return greeting.ToArray();
}

/// Strangers each have a share of the time. Only their requests about accounts are dear, by the
/// hash of a password, and after one of those all strangers rest from them: there may be any number
/// of strangers.
Turns::Sender SenderOf(const Peer& peer, RequestsID request) {
    constexpr std::int64_t kStrangers = std::numeric_limits<std::int64_t>::min();
    if (peer.signIn.account != 0) {
        return {.user = peer.signIn.account, .rester = peer.signIn.account, .since = peer.place};
    }
    return {.user = -peer.id,
            .rester = request == RequestsID::ACCOUNT ? kStrangers : 0,
            .since = peer.place};
}

RequestsID IdOf(Packet& request) {
    return static_cast<RequestsID>(request.ReadInt(/*moveReadPos=*/false));
}

/// The player who has been silent longest, unless all are about. A game that is open speaks every
/// few seconds, but for one in a battle. Null when there is none.
const Peer* SilentPlayer(Realm& realm) {
    constexpr double kSilence = 5.0 * 60.0;  // seconds
    const Peer* silent = nullptr;
    double heardAt = Clock::MachineSeconds() - kSilence;
    for (const Peer& peer : realm.peers.All() | std::views::values) {
        if (!peer.dismissed && peer.heardAt < heardAt && !realm.isFighting(peer.signIn.account)) {
            silent = &peer;
            heardAt = peer.heardAt;
        }
    }
    return silent;
}

/// Gives the seconds for which the request is postponed, or 0.
double Serve(Realm& realm, const Peer& peer, Packet packet) {
    const std::int32_t id = packet.ReadInt();
    Request request{.realm = realm,
                    .id = static_cast<RequestsID>(id),
                    .packet = std::move(packet),
                    .peer = peer.id,
                    .account = peer.signIn.account,
                    .session = peer.signIn.session,
                    .wasPostponed = peer.postponedTo > 0.0};
    try {
        if (realm.router.IsLive(request.id)) {
            realm.router.Dispatch(request);
        } else {
            realm.Transact([&] { realm.router.Dispatch(request); });
        }
    } catch (const Postponed& postponed) {
        return postponed.seconds;
    } catch (const std::exception& error) {
        Log::Warning("client {}: request {} dropped: {}", request.peer, id, error.what());
    }
    return 0.0;
}

}  // namespace

void Gateway::Welcome(const std::shared_ptr<Orvessa::Tidewire::FrameLink>& link) {
    if (!MakeRoom()) {
        Log::Warning("connection refused: {} are open", kMaxPeers);
        link->Close();
        return;
    }
    const Peer& peer = realm_.peers.Add(link, ToHex(Digest::SecureRandom(kHandshakeTokenBytes)));
    link->SetLimits({.frameBytes = kLongestFrame, .unsentBytes = kMostUnsent});
    link->Start({.onFrame = [this, id = peer.id](Bytes frame) { Receive(id, std::move(frame)); },
                 .onEnd = [this, id = peer.id] { NoteEnd(id); }});
    link->Send(Greeting(peer));
}

/// When all places are taken, the stranger who has been silent longest gives way; without a
/// stranger, the oldest connection of whichever account has the most; and where all have but one,
/// whoever seems to have gone.
bool Gateway::MakeRoom() {
    std::size_t open = 0;
    std::map<AccountId, std::vector<const Peer*>> byAccount;
    for (const Peer& peer : realm_.peers.All() | std::views::values) {
        if (!peer.dismissed) {
            ++open;
            byAccount[peer.signIn.account].push_back(&peer);
        }
    }
    if (open < kMaxPeers) {
        return true;
    }
    if (const auto strangers = byAccount.find(0); strangers != byAccount.end()) {
        realm_.peers.Dismiss(
            (*std::ranges::min_element(strangers->second, {}, &Peer::heardAt))->id);
        return true;
    }
    const auto& most = std::ranges::max_element(byAccount, {}, [](const auto& entry) {
                           return entry.second.size();
                       })->second;
    const Peer* leaving = most.size() > 1 ? most.front() : SilentPlayer(realm_);
    if (leaving != nullptr) {
        realm_.peers.Dismiss(leaving->id);
    }
    return leaving != nullptr;
}

/// What a player has asked for before leaving still happens. A stranger only asks for answers.
void Gateway::NoteEnd(int peerId) {
    Peer& peer = realm_.peers.At(peerId);
    peer.hasLeft = true;
    if (peer.signIn.account == 0) {
        peer.waiting.clear();
    }
    SeeOffIfDone(peerId);
}

void Gateway::SeeOffIfDone(int peerId) {
    const Peer& gone = realm_.peers.At(peerId);
    if (!gone.hasLeft || !gone.waiting.empty()) {
        return;
    }
    const Peer peer = gone;
    realm_.peers.Remove(peerId);
    Guarded([&] { realm_.Transact([&] { realm_.peerLeft.Raise(realm_, peer); }); });
}

// ---- What comes in

void Gateway::Receive(int peerId, Bytes frame) {
    Peer& peer = realm_.peers.At(peerId);
    if (peer.dismissed) {
        return;
    }
    peer.hasSpoken = true;
    peer.heardAt = Clock::MachineSeconds();
    try {
        Take(peer, Packet(std::move(frame)));
    } catch (const std::exception& error) {
        Log::Warning("client {}: connection dropped: {}", peerId, error.what());
        realm_.peers.Dismiss(peerId);
    }
}

/// Throws for a frame that no client of ours would send.
void Gateway::Take(Peer& peer, Packet packet) {
    const std::int32_t kind = packet.ReadInt();
    switch (static_cast<Packet::ID>(kind)) {
        case Packet::ID::INITIALIZATION:
            if (packet.ReadString() != peer.handshakeToken) {
                throw std::runtime_error("the handshake token is wrong");
            }
            break;
        case Packet::ID::CUSTOM:
            // The client's first requests come before its echo, so they cannot wait for it.
            TakeRequest(peer, std::move(packet));
            break;
        default:
            Log::Warning("client {}: frame of kind {} dropped", peer.id, kind);
    }
}

void Gateway::TakeRequest(Peer& peer, Packet packet) {
    packet.LimitTexts(kLongestText);
    if (realm_.router.IsLive(IdOf(packet))) {
        Serve(realm_, peer, std::move(packet));
        return;
    }
    if (peer.waiting.empty()) {
        peer.place = turns_.Reached();
    }
    peer.waiting.push_back(std::move(packet));
    if (peer.waiting.size() == kMostWaiting) {
        peer.link->Hold(true);
    }
    ServeWaiting();
}

// ---- Turns

void Gateway::ServeWaiting() {
    // One that was dismissed after it had left has no end to come.
    std::vector<int> done;
    for (const Peer& peer : realm_.peers.Everyone()) {
        if (peer.hasLeft && peer.dismissed) {
            done.push_back(peer.id);
        }
    }
    std::ranges::for_each(done, [this](int peerId) { SeeOffIfDone(peerId); });
    if (!isServing_ && NextPeer() != nullptr) {
        isServing_ = true;
        loop_.Post([this] { GoOn(); });
    }
}

Peer* Gateway::NextPeer() {
    Peer* next = nullptr;
    double place = 0.0;
    const double now = Clock::MachineSeconds();
    for (Peer& peer : realm_.peers.Everyone()) {
        if (peer.dismissed || peer.waiting.empty() || Clock::Seconds() < peer.postponedTo) {
            continue;
        }
        const Turns::Sender sender = SenderOf(peer, IdOf(peer.waiting.front()));
        if (turns_.IsResting(sender, now)) {
            continue;
        }
        if (next == nullptr || turns_.PlaceOf(sender) < place) {
            next = &peer;
            place = turns_.PlaceOf(sender);
        }
    }
    return next;
}

void Gateway::GoOn() {
    Peer* peer = NextPeer();
    isServing_ = peer != nullptr;
    if (peer == nullptr) {
        return;
    }
    Packet packet = std::move(peer->waiting.front());
    peer->waiting.pop_front();
    if (peer->waiting.size() == kMostWaiting - 1) {
        peer->link->Hold(false);
    }
    const RequestsID request = IdOf(packet);
    const Turns::Sender sender = SenderOf(*peer, request);
    const double start = ProcessorSeconds();
    const double delay = Serve(realm_, *peer, packet);
    peer->postponedTo = delay > 0.0 ? Clock::Seconds() + delay : 0.0;
    if (delay > 0.0 && !peer->dismissed) {
        peer->waiting.push_front(std::move(packet));
        peer->link->Hold(peer->waiting.size() >= kMostWaiting);
    }
    const double cost = ProcessorSeconds() - start;
    peer->place = turns_.Charge(sender, cost, Clock::MachineSeconds());
    // A player who has become another one has to pay as that, too.
    const Turns::Sender next = SenderOf(*peer, request);
    if (sender.user > 0 && next.user != sender.user) {
        turns_.Burden(next, cost, Clock::MachineSeconds());
    }
    SeeOffIfDone(peer->id);
    // In two steps, between which the loop runs due ticks and hears who else has a request.
    loop_.Post([this] { loop_.Post([this] { GoOn(); }); });
}

void DismissSilentPeers(Realm& realm, double seconds) {
    const double latest = Clock::MachineSeconds() - seconds;
    for (const auto& [id, peer] : realm.peers.All()) {
        if (!peer.hasSpoken && peer.heardAt < latest) {
            realm.peers.Dismiss(id);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
