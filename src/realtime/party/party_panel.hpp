// The panel of the 3v3 lobby: the party, the invitations and the search.
#pragma once

#include "features/page_parts.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpParty;
struct PartyLobby;

/// Draws what the lobby knows. Its buttons call the party, or ask the server.
class PartyPanel {
public:
    /// Hidden at first.
    void Build(Handle<Node> parent);
    void Show(bool shows);
    void Rebuild(ZARN_MpParty& party);
    /// Once a frame while it shows.
    void Tick(const PartyLobby& lobby);

private:
    /// Lights the box for a name up while it has the focus.
    void ShowNameFocus() const;
    void AddHeader(const PartyLobby& lobby) const;
    void AddMembers(const PartyLobby& lobby) const;
    void AddInviting();
    /// Whoever has the name in the field.
    void Invite() const;
    void AddInvitation(ZARN_MpParty& party) const;
    void AddSearch(const PartyLobby& lobby);
    void AddPlay(ZARN_MpParty& party);

    Handle<Node> panel;
    Handle<Node> nameRoot;  ///< holds all that a rebuild replaces
    Handle<Label> search_;
    KeptField nameField{
        {.name = "~KeepName", .placeholder = "Tên người chơi", .limit = 16, .margin = {10, 4}}};
};

}  // namespace Orvessa::Keepwright
