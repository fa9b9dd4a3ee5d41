/*
 * Shows one clan member as a row and asks before that member is kicked, promoted or demoted.
 * Initialize fills the row and sets its buttons by the rights that the caller worked out. Each
 * click handler words its own question and passes it to Confirm with the request to send, which
 * goes out with the member's id once the player agrees.
 */
#include "screens/clan/ui_clan_member.hpp"

#include "screens/parts/player_parts.hpp"
#include "screens/parts/prompts.hpp"
#include "services/language/localization_vi.hpp"
#include "services/translation/i18n.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

/// By `Data::ClanRank`.
constexpr std::array kRankNames{"Member", "Leader", "Co-Leader", "Elder"};

/// Its Vietnamese has no accent, so the translator would not find it.
std::string RankEnding() {
    return ZARN_I18N::EN() ? " in the clan?" : LocalizationVI::Line("`s clan rank.");
}

}  // namespace

void UI_ClanMember::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _nameText = AddName(plate, Edges{30, 16, 600, 78});
    _rankText = AddLabel(plate, "Rank", Edges{30, 86, 400, 142}, "",
                         {.align = TextAlign::Left, .color = Kit::GOLD});
    _levelText = AddLevel(plate, Edges{620, 20, 800, 74});
    _trophiesText = AddTrophies(plate, Edges{836, 20, 1040, 74});
    // The three buttons differ only in column, label and action, so one helper places them in a
    // shared strip.
    const auto add = [&](const char* name, int column, const char* label,
                         void (UI_ClanMember::*action)()) {
        constexpr Edges kButtons{408, 84, 1040, 146};
        const auto button =
            AddButton(plate, name, kButtons.Column(column, 3, 10), label, {.size = 26});
        button->clicked.Connect(this, action);
        return button;
    };
    _PromoteButton = add("ButtonPromote", 0, "Thăng chức", &UI_ClanMember::PromoteClicked);
    _demoteButton = add("ButtonDemote", 1, "Giáng chức", &UI_ClanMember::DemoteClicked);
    _kickButton = add("ButtonKick", 2, "Đuổi", &UI_ClanMember::KickClicked);
}

void UI_ClanMember::Initialize(const Data::ClanMember& member, MemberActions actions) {
    _data = member;
    _nameText->SetText(Written(member.name));
    ShowNumber(_levelText, member.level);
    ShowNumber(_trophiesText, member.trophies);
    // A rank outside the table leaves the label as it was instead of reading past the array.
    if (InRange(member.rank, kRankNames)) {
        _rankText->SetText(LocalizationVI::Line(kRankNames[member.rank]));
    }
    for (const auto& [button, allowed] : {std::pair{_kickButton, actions.kick},
                                          {_PromoteButton, actions.promote},
                                          {_demoteButton, actions.demote}}) {
        // Two separate switches: shown takes all three buttons away, while the single rights only
        // lock a button that stays visible.
        button->GetNode()->SetActive(actions.shown);
        button->interactable = allowed;
    }
}

// The message box translates only the beginning of a text, so the ends are translated here.

void UI_ClanMember::KickClicked() {
    Confirm("Are you sure that you want to kick out " + Written(_data.name) + " " +
                LocalizationVI::Line(" from the clan."),
            Requests::KickMember);
}

void UI_ClanMember::PromoteClicked() {
    // A leader who promotes a co-leader gives up the own post, so the question says so. The
    // request is the same as for any other promotion.
    const bool handsOver = Me().clanRank == static_cast<int>(Data::ClanRank::leader) &&
                           _data.rank == static_cast<int>(Data::ClanRank::coleader);
    const std::string name = Written(_data.name);
    Confirm(handsOver ? "Bạn có chắc muốn trao chức Bang Chủ cho " + name + "."
                      : "Bạn có chắc muốn thăng chức " + name + RankEnding(),
            Requests::PromoteMember);
}

void UI_ClanMember::DemoteClicked() {
    Confirm("Are you sure that you want to demote " + Written(_data.name) + RankEnding(),
            Requests::DemoteMember);
}

void UI_ClanMember::Confirm(const std::string& question, void (*request)(std::int64_t)) {
    // An answer may rebuild the rows while the box is open.
    Ask({.text = question}, [kickButton = _kickButton, memberID = id(), request] {
        // The callback holds its own copies of the button's handle, the id and the request, and
        // nothing of the row itself. The button may therefore be gone, and the request is still
        // sent.
        if (kickButton) {
            kickButton->interactable = false;
        }
        request(memberID);
    });
}

}  // namespace Orvessa::Keepwright
