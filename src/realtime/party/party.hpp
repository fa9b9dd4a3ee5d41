// The lobby of the 3v3 matches: an icon on the home screen, and the panel behind it.
#pragma once

#include <map>

#include "core/date_time.hpp"
#include "engine/scene/component.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/party.hpp"
#include "realtime/party/event_icon.hpp"
#include "realtime/party/party_panel.hpp"

namespace Orvessa::Keepwright {

/// What the client knows of the 3v3 matches, the own party and its search, and how it words that.
struct PartyLobby {
    PartyStatus status = {.reg = "20:45", .opn = "21:00", .cls = "21:40"};
    double waitAt = 0.0;  ///< of `Clock::Seconds`, when the status came
    PartyInvitation invitation;
    int forgotten = 0;  ///< the number of an invitation that each status may still bring
    std::map<std::string, double> announcedAt;  ///< by host, of `Clock::Seconds`
    int rewardN = -1;  ///< rewarded matches today; below 0 until the server tells
    int rewardCap = 5;

    void Take(PartyStatus told, double clockSeconds);

    void Invite(PartyInvitation told);
    /// Until the same party invites anew. The server does not hear of it.
    void ForgetInvitation() { forgotten = std::exchange(invitation.invitePid, 0); }
    bool HasInvitation() const { return invitation.invitePid > 0; }
    bool IsInParty() const { return status.partyId > 0; }
    bool MaySearch() const { return !IsInParty() || status.leader; }

    /// However often a host invites, the player is told once a minute. Who can only return to his
    /// match finds the mark on the icon later.
    bool ShouldAnnounce(const std::string& host, double clockSeconds);

    /// Whether a time of the day lies between the beginning of registration and the end.
    bool IsOpenAt(DateTime local) const;
    /// Seconds for which the party has searched.
    int WaitedAt(double clockSeconds) const;

    // ---- In rich text

    std::string DescribeWindow() const;
    std::string DescribeSearch(double clockSeconds) const;
    std::string DescribeMember(int slot) const;
    std::string SearchWord() const;
};

/// The lobby lives as long as the program, and asks the server every now and then how its party and
/// its match stand. It reads every `PARTY`, and hands on what concerns another event.
class ZARN_MpParty : public Component {
public:
    static inline Handle<ZARN_MpParty> I;

    /// In test mode: the icon shows at any hour, and the phase of the duel plays a 3v3 match.
    static constexpr OnWhenOne TestsQueue{"-zarnmpqueue"};

    static void Boot();
    /// Somebody is signed in, and his town shows with nothing over it.
    static bool HomeShown();
    /// A `PARTY` from the server, positioned at its operation.
    static void OnPacket(Packet& packet);
    static void InviteFriend(std::int64_t account);

    void Open();
    void Close();
    /// Goes back into a match that still runs.
    void Rejoin();
    /// A room of one's own, against bots.
    void Practise();
    /// Shows the panel anew in the next frame.
    void Redraw() { refresh_.Soon(); }

    PartyLobby lobby;

private:
    void OnCreated() override;
    void Update() override;

    static void Hello();
    bool InWindow() const;
    void ShowIcon(bool isHome);
    void AnnounceWindow();
    void OnNotice(const std::string& text);

    EventIcon icon_;
    PartyPanel panel_;
    bool open = false;
    PanelRefresh refresh_;
    float nextHello = 0.0f;         ///< unscaled time
    std::int64_t announcedDay = 0;  ///< on which the hours were announced last
};

}  // namespace Orvessa::Keepwright
