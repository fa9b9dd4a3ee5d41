/*
 * Holds the player's seat through three flags that `Tick` acts on. `wantJoin` repeats the join
 * until `TakePlace` accepts an answer and sets `joined`, without which `Say` sends nothing.
 * `OnLost` clears `joined` and sets `reconnecting`; then `TryReconnect` dials until `OnConnResult`
 * reports success, signs in again and raises `wantJoin`, so the way back ends in the same
 * `TakePlace`. `WatchForSilence` closes a connection that is open but has gone quiet.
 */
#include "realtime/link.hpp"

#include <fmt/format.h>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "data/player_text.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n.hpp"
#include "services/quality/web_env.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "session/version.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In test mode: the model code of the player's sect.
constexpr TextOption ForcedSect{"-zarnmpsect"};

/// The room to join.
constexpr TextOption RoomKey{"-zarnmpkey", "lab"};

constexpr double kJoinGapMs = 1000.0;
constexpr int kLoggedJoins = 5;

int loggedJoins = 0;

// The forced code counts only in test mode. Without a known state the result is empty, and the
// join goes out with an empty sect.
std::string OwnSectCode() {
    const std::string chosen = ForcedSect();
    if (ZARN_Device::TestMode() && !chosen.empty()) {
        return chosen;
    }
    const auto& state = ZARN_SliceClient::state;
    return state ? HeroModels::SectOf(state->sectId, state->routeId) : "";
}

}  // namespace

// ---- Joining

void MpLink::SendJoin() {
    const auto& skills = lab_.controls.mySkills;
    const RoomJoin join{
        .mode = ZARN_MpLab::World ? "world" : "lab",
        .sect = OwnSectCode(),
        .key = ZARN_MpLab::KeyOverride.value_or(RoomKey()),
        .skills = fmt::format("{}|{}|{}|{}", skills[0], skills[1], skills[2], skills[3]),
        .name = Player::instanse ? Data::DecodeString(Player::instanse->data.name) : "",
        .isIosWeb = ZARN_WebEnv::IOS() ? 1 : 0};
    SendRequest(RequestsID::ROOM_JOIN, join);
    joinSentMs_ = ZARN_MpLab::Now();
    if (++loggedJoins <= kLoggedJoins) {
        Log::Info("[MP] gui JOIN {} sect '{}' key '{}'", join.mode, join.sect, join.key);
    }
}

// A refusal leaves `wantJoin` as it was, so `Tick` asks again a second after the last request.
bool MpLink::TakePlace(const RoomJoined& place) {
    if (place.room < 1) {
        lab_.log.L("JOINFAIL," + F(ZARN_MpLab::Now()));
        ++refusals;
        return false;
    }
    refusals = 0;
    room = place.room;
    myEnt = place.ent;
    myTeam = place.team;
    joined = true;
    wantJoin = false;
    if (IsReturning()) {
        const double now = ZARN_MpLab::Now();
        ++reconnects;
        lab_.log.L(fmt::format("RECON,{},down_ms={},reconnect_ms={},server_reconnect={}",
                               F(lab_.SrvNow()), F(now - discMs_), F(now - reconStartMs_),
                               place.resumed ? 1 : 0));
        discMs_ = reconStartMs_ = -1.0;
    }
    lab_.log.L(fmt::format("JOINED,{},room={},ent={},team={},re={},lastSeq={}",
                           F(ZARN_MpLab::Now()), room, myEnt, myTeam, place.resumed ? 1 : 0,
                           place.lastSeq));
    // Must follow `joined = true`, or `Say` would drop it.
    SendPing();
    return true;
}

void MpLink::SendLeave() {
    if (Say(RequestsID::ROOM_LEAVE)) {
        joined = false;
        lostSinceMs_ = heardMs_;
    }
    hasLeft_ = true;
}

void MpLink::SendPing() {
    const double now = ZARN_MpLab::Now();
    if (Say(RequestsID::ROOM_PING, RoomPing{.clientMs = MpServerClock::OnWire(now),
                                            .roundTripMs = ToInt(lab_.clock.rttLast)})) {
        lastPingMs_ = now;
    }
}

void MpLink::Tick() {
    constexpr double kPingGapMs = 1000.0;
    const double now = ZARN_MpLab::Now();
    WatchForSilence();
    if (reconnecting) {
        TryReconnect();
    } else if (wantJoin && now - joinSentMs_ > kJoinGapMs) {
        SendJoin();
    }
    if (now - lastPingMs_ > kPingGapMs) {
        SendPing();
    }
}

void MpLink::Heard() {
    heardMs_ = ZARN_MpLab::Now();
    silence_ = 0.0;
}

bool MpLink::TellsOfSilence() const {
    constexpr double kMoment = 1.0;  // snapshots come 33 ms apart
    // A second is about 30 missed snapshots, so plain jitter does not count as silence. A player
    // without a seat is told at once.
    if (joined && silence_ < kMoment) {
        return false;
    }
    Toast(ZARN_I18N::T(joined ? "Máy chủ chưa trả lời." : "ĐANG NỐI LẠI…"));
    return true;
}

void MpLink::WatchForSilence() {
    constexpr double kInRoom = 5.0;
    constexpr double kOnReturn = 10.0;
    constexpr double kMostOfFrame = 0.25;  // what came during a longer halt is read only now
    const double now = Clock::MachineSeconds();
    // One frame adds 0.25 s at most. A halt of 3 s thus leaves time to read the waiting messages
    // before the line is judged, and passing the 5 s limit takes more than 20 frames. The cap also
    // covers the first call, when `watchedAt_` is still 0.
    const double passed = std::min(now - std::exchange(watchedAt_, now), kMostOfFrame);
    silence_ = joined || IsReturning() ? silence_ + passed : 0.0;
    if (silence_ > (joined ? kInRoom : kOnReturn)) {
        // Starts the count over before closing, or the next frame would find the limit passed
        // again.
        silence_ = 0.0;
        Log::Warning("[MP] the server is silent: closing the connection");
        Client::instance()->Disconnect();
    }
}

// ---- Coming back

bool MpLink::OnLost() {
    constexpr double kFirstTryMs = 300.0;
    if (reconnecting) {
        return false;
    }
    const double now = ZARN_MpLab::Now();
    // Read before `joined` is cleared. A second cut before the seat is won back finds it false and
    // keeps the older time, as `Say` has sent nothing in between.
    lostSinceMs_ = joined ? heardMs_ : lostSinceMs_;
    joined = false;
    reconnecting = true;
    discMs_ = reconStartMs_ = now;
    nextConnTry_ = now + kFirstTryMs;
    lab_.log.L("DISC," + F(lab_.SrvNow()));
    Log::Info("[MP] mat ket noi -> tu noi lai");
    return true;
}

void MpLink::TryReconnect() {
    constexpr double kTryGapMs = 2000.0;
    const double now = ZARN_MpLab::Now();
    if (now < nextConnTry_ || Client::instance()->isConnected()) {
        return;
    }
    nextConnTry_ = now + kTryGapMs;
    // Gives this try a full stretch of silence of its own. It moves `heardMs_` too, which `OnLost`
    // ignores while `joined` is false.
    Heard();
    // Removes what an earlier, unanswered try left connected, so that one result is not handled
    // twice.
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    Tidewire::OnConnectingToServerResult.Connect(this, &MpLink::OnConnResult);
    Tidewire::Connect();
}

void MpLink::OnConnResult(bool ok) {
    // The sign-in goes ahead of the first JOIN after a cut.
    constexpr double kJoinAfterSignInMs = 200.0;
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    // `reconnecting` stays true, so `TryReconnect` dials again once its 2 s gap is over.
    if (!ok) {
        return;
    }
    reconnecting = false;
    Heard();
    ZarnVersion::Send();
    Requests::Auth();
    const double now = ZARN_MpLab::Now();
    wantJoin = true;
    // Backdated by 800 ms: `Tick` joins when more than 1000 ms have passed since `joinSentMs_`,
    // which now takes just over 200 ms.
    joinSentMs_ = now - (kJoinGapMs - kJoinAfterSignInMs);
    lab_.log.L(fmt::format("CONN,{},tcp_ms={}", F(now), F(now - discMs_)));
}

// Stops listening first, so that a result arriving late cannot start the return after all.
void MpLink::Abandon() {
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    if (reconnecting && Player::instanse) {
        Player::instanse->DisconnectedFromServer();  // shows the usual dialog
    }
}

}  // namespace Orvessa::Keepwright
