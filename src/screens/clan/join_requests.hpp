// The window of the players who ask to join the own clan.
#pragma once

#include <deque>

#include "data/clan.hpp"
#include "screens/parts/rows.hpp"

namespace Orvessa::Keepwright {

class UI_ClanJoinRequest : public Component {
public:
    static constexpr const char* kName = "UI_ClanJoinRequest";
    static constexpr float kLength = 104;

    void Initialize(const Data::JoinRequest& request, bool havePermission);
    std::int64_t id() const { return _data.id; }
    void Allow(bool allowed);

    Data::JoinRequest _data;
    Handle<Button> _acceptButton, _rejectButton;
    Handle<Label> _name, _level, _trophies;

private:
    void OnCreated() override;
};

class JoinRequestsPanel : public Component {
public:
    void OpenRequestsList(const std::vector<Data::JoinRequest>& requests);
    /// Goes back to the profile, which may have new members by now.
    void CloseRequestsList();
    /// For the oldest verdict that was sent.
    void Response(int code);

    Rows<UI_ClanJoinRequest> requestItems;
    Handle<Button> _profileRequestsClose;

private:
    void OnCreated() override;
    void Decide(Handle<UI_ClanJoinRequest> row, bool accept);

    /// Answers name no request, but come in the order of the verdicts.
    std::deque<Handle<UI_ClanJoinRequest>> awaitingAnswer_;
    Handle<Node> emptyNote_;
};

}  // namespace Orvessa::Keepwright
