// The lobby of the 3v3 matches: an icon on the home screen, and the panel behind it.
#pragma once

#include "engine/scene/component.hpp"
#include "launch/option.hpp"
#include "realtime/party/event_icon.hpp"
#include "realtime/party/panel_refresh.hpp"
#include "realtime/party/party_lobby.hpp"
#include "realtime/party/party_panel.hpp"

namespace Orvessa::Keepwright {

/// It lives as long as the program. What it shows comes from the server, which it asks every now
/// and then; its buttons change nothing by themselves.
class ZARN_MpParty : public Component {
public:
    static inline Handle<ZARN_MpParty> I;

    /// In test mode: the icon shows at any hour, and the phase of the duel plays a 3v3 match.
    static constexpr OnWhenOne TestsQueue{"-zarnmpqueue"};

    static void Boot();
    /// The town shows, with nothing over it.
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
    void OnMatchFound(const std::string& roomKey);
    void OnNotice(const std::string& text);

    EventIcon icon_;
    PartyPanel panel_;
    bool open = false;
    PanelRefresh refresh_;
    float nextHello = 0.0f;         ///< unscaled time
    std::int64_t announcedDay = 0;  ///< on which the hours were announced last
};

}  // namespace Orvessa::Keepwright
