// One member on a clan's profile.
#pragma once

#include "screens/clan/clan_rights.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

// A row that keeps its member's data, so the click handlers can name the player and send the id
// long after Initialize.
class UI_ClanMember : public Component {
public:
    static constexpr const char* kName = "UI_ClanMember";
    static constexpr float kLength = 0.15f * kReferenceSize.y;

    void Initialize(const Data::ClanMember& member, MemberActions actions);
    std::int64_t id() const { return _data.id; }

    // Each asks the player first.
    void KickClicked();
    void PromoteClicked();
    void DemoteClicked();

    Data::ClanMember _data;
    Handle<Button> _kickButton, _PromoteButton, _demoteButton;
    Handle<Label> _nameText, _rankText, _levelText, _trophiesText;

private:
    void OnCreated() override;
    // Takes a plain function pointer, so a request is passed by name and receives the member's id
    // only after consent.
    void Confirm(const std::string& question, void (*request)(std::int64_t memberID));
};

}  // namespace Orvessa::Keepwright
