// The room client's place at the server: joining, staying in touch, and coming back after a cut.
#pragma once

#include "core/signal.hpp"
#include "net/wire/rooms/joined.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// Asks to join once a second until it is let in. A lost connection is made again by itself, and
/// the seat with it. Times are in milliseconds of `ZARN_MpLab::Now`.
class MpLink : public Subscriber {
public:
    explicit MpLink(ZARN_MpLab& lab) : lab_(lab) {}

    bool wantJoin = false;
    bool joined = false;
    bool reconnecting = false;  ///< the connection is down
    int room = 0;
    int myEnt = 0;
    int myTeam = 0;
    int reconnects = 0;  ///< seats won back

    void SendJoin();
    /// Nothing unless joined.
    void SendLeave();
    void SendPing();
    /// Whatever is due in this frame.
    void Tick();

    /// Takes a place. False when the server gave none.
    bool TakePlace(const RoomJoined& place);
    /// The place was lost by a cut, and is not won back yet.
    bool IsReturning() const { return reconStartMs_ >= 0.0; }

    /// The connection is gone. False when that was known.
    bool OnLost();
    /// Gives up on a connection that is still down, for good.
    void Abandon();

private:
    void TryReconnect();
    void OnConnResult(bool ok);

    ZARN_MpLab& lab_;
    double joinSentMs_ = 0.0;
    double lastPingMs_ = 0.0;
    double discMs_ = -1.0;        ///< when the connection was lost
    double reconStartMs_ = -1.0;  ///< when the connection was lost, until the place is won back
    double nextConnTry_ = 0.0;
};

}  // namespace Orvessa::Keepwright
