// The room client's place at the server: joining, staying in touch, and coming back after a cut.
#pragma once

#include "core/signal.hpp"
#include "net/sender.hpp"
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
    int refusals = 0;    ///< to let the player in, since he was last in the room

    /// The one way to speak to the room. False while the player is not in it: then nothing was
    /// sent, and nothing is kept for later.
    template <class... Fields>
    [[nodiscard]] bool Say(RequestsID id, const Fields&... fields) const {
        if (joined) {
            SendRequest(id, fields...);
        }
        return joined;
    }

    /// Asked before orders that the player pays for, or takes as done. True, and he reads why,
    /// while the room has said nothing for a moment: it may hear no more either.
    [[nodiscard]] bool TellsOfSilence() const;

    void SendJoin();
    void SendLeave();
    void SendPing();
    /// A snapshot or another answer has come: the line still carries.
    void Heard();
    /// When the room was last heard before the player left it, or the link was lost: what was said
    /// later may not have arrived.
    double LostSinceMs() const { return lostSinceMs_; }
    /// Whatever is due in this frame.
    void Tick();

    /// Takes a place. False when the server gave none.
    bool TakePlace(const RoomJoined& place);
    /// The link was cut, and the player has not been let in since.
    bool IsReturning() const { return reconStartMs_ >= 0.0; }
    /// The player has gone. The room is still on show for a frame, which lasts while his town is
    /// built again.
    bool HasLeft() const { return hasLeft_; }

    /// The connection is gone. False when that was known.
    bool OnLost();
    /// Gives up on a connection that is still down, for good.
    void Abandon();

private:
    /// Ends a connection that carries nothing any more, though nobody has closed it.
    void WatchForSilence();
    void TryReconnect();
    void OnConnResult(bool ok);

    ZARN_MpLab& lab_;
    double joinSentMs_ = 0.0;
    double lastPingMs_ = 0.0;
    double discMs_ = -1.0;        ///< when the connection was lost
    double reconStartMs_ = -1.0;  ///< when the connection was lost, until the place is won back
    double nextConnTry_ = 0.0;

    double heardMs_ = 0.0;  ///< the room's last word
    double lostSinceMs_ = 0.0;
    bool hasLeft_ = false;
    double silence_ = 0.0;    ///< seconds of the machine since that word
    double watchedAt_ = 0.0;  ///< the machine's time in the last frame
};

}  // namespace Orvessa::Keepwright
