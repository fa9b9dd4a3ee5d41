/*
 * Draws the lobby panel by clearing its contents and making them again from PartyLobby, while the
 * name box is carried over from one remaking to the next. Between these, Tick updates just the
 * search line and the look of that box. Buttons send a request or call ZARN_MpParty, and mostly
 * the panel changes only once the server's answer has changed the lobby. Build comes first, and
 * Rebuild works only on a panel that is shown.
 */
#include "realtime/party/party_panel.hpp"

#include "core/clock.hpp"
#include "core/strings.hpp"
#include "engine/text/rich_text.hpp"
#include "engine/ui/widget_effects.hpp"
#include "features/friends.hpp"
#include "net/sender.hpp"
#include "realtime/party/party.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/canvas_order.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

constexpr Color kCard{0.1f, 0.08f, 0.06f, 0.97f};
constexpr Color kSearching{0.5f, 0.95f, 0.55f, 1.0f};
constexpr Color kInvitationCard{0.25f, 0.18f, 0.06f, 0.9f};

// The box for a name.
constexpr Color kResting{0.05f, 0.04f, 0.03f, 1.0f};
constexpr Color kFocused{0.13f, 0.1f, 0.06f, 1.0f};
constexpr Color kRim{1.0f, 0.86f, 0.45f, 0.35f};

Action Ask(RequestsID request, std::int32_t operation) {
    // Captured by value, because the action runs on a click, long after this call has returned.
    return [=] { SendRequest(request, operation); };
}

// The friends list calls this with the friend picked, and closes after that one invitation.
void InviteToParty(std::int64_t account, const std::string&) {
    ZARN_MpParty::InviteFriend(account);
    ZARN_Friends::Close();
}

}  // namespace

void PartyPanel::Build(Handle<Node> parent) {
    panel =
        Kit::MakePage("~ZARN_TAPanel", CanvasOrder::kEventPanel, [] { ZARN_MpParty::I->Close(); });
    panel->SetParent(parent);
    // Connected here and not in AddInviting, which runs at each remaking: there, one press of the
    // key would send as many invitations as there had been remakings.
    nameField.submitted.Connect([this](const std::string&) { Invite(); });
    // Hidden until ZARN_MpParty::Open shows it.
    Show(false);
}

void PartyPanel::Show(bool shows) {
    panel->SetActive(shows);
}

void PartyPanel::Rebuild(ZARN_MpParty& party) {
    if (!panel->ActiveSelf()) {
        return;
    }
    // Before the clearing, or the box would go with the old root it hangs under.
    nameField.Rescue(panel);
    KeptField::ClearAround(panel);
    Kit::Veil(panel, "Dim", kBlack.WithAlpha(0.66f));
    // The parts below all hang on this node, so it has to be replaced before any of them is added.
    nameRoot = MiddlePage::AddRoot(panel)->GetNode();
    ZARN_NoTheme::Mark(nameRoot);

    AddHeader(party.lobby);
    AddMembers(party.lobby);
    AddInviting();
    // The card and the button to the friends list take the same place from {1000, 440}, so only
    // one of them is made.
    if (party.lobby.HasInvitation()) {
        AddInvitation(party);
    } else {
        AddButton(nameRoot, "Fr", "CHỌN TỪ HẢO HỮU", {1000, 440, 1520, 500}, {.size = 22},
                  [] { ZARN_Friends::Open(InviteToParty); });
    }
    AddSearch(party.lobby);
    AddPlay(party);
    // Fills the search line in the same frame, since AddSearch leaves it empty.
    Tick(party.lobby);
}

void PartyPanel::Tick(const PartyLobby& lobby) {
    ShowNameFocus();
    // There is no label before the first Rebuild.
    if (search_) {
        search_->SetText(lobby.DescribeSearch(Clock::Seconds()));
    }
}

void PartyPanel::ShowNameFocus() const {
    // The same holds for the box, which comes with the first placing.
    if (const Handle<Node> box = nameField.Box()) {
        const bool isFocused = nameField.IsFocused();
        box->Get<Image>()->color = isFocused ? kFocused : kResting;
        box->Get<Outline>()->color = kRim.WithAlpha(isFocused ? 1.0f : kRim.a);
    }
}

void PartyPanel::AddHeader(const PartyLobby& lobby) const {
    AddCard(nameRoot, "Card", {360, 120, 1560, 960}, kCard);
    AddBox(nameRoot, "Edge", {360, 120, 1560, 126}, Kit::GOLD_D);
    AddHeading(nameRoot, "Title", "THỦ ẢI 3v3", {400, 140, 1100, 210}, 50);
    AddText(nameRoot, "Sub", lobby.DescribeWindow(), {402, 212, 1520, 252}, {.size = 24});
    AddText(nameRoot, "Rule",
            "Mang rương về cờ nhà để ghi điểm · 2 lượt đổi công/thủ · đội thiếu người: hệ thống "
            "ghép thêm, quá 60 giây thêm máy cho đủ 3v3.",
            {402, 256, 1520, 290}, {.size = 20, .color = Palette::DIM});
}

void PartyPanel::AddMembers(const PartyLobby& lobby) const {
    AddHeading(nameRoot, "MemT", "ĐỘI CỦA BẠN", {402, 312, 900, 350}, 26);
    for (int slot = 0; slot < kPartySize; ++slot) {
        constexpr float kGap = 10;
        const Edges row = Edges{402, 360, 960, 420}.Row(slot, kGap);
        // With two members, slots 0 and 1 are filled and those after them are drawn paler. The
        // signed size suits the comparison with an int.
        const bool isFilled = slot < std::ssize(lobby.status.members);
        AddPanel(nameRoot, fmt::format("Slot{}", slot), row,
                 kWhite.WithAlpha(isFilled ? 0.09f : 0.04f));
        const Handle<Label> name = AddText(
            nameRoot, fmt::format("SlotT{}", slot), lobby.DescribeMember(slot), row.Inset(20, 8),
            {.size = 26, .color = isFilled ? Palette::INK : Palette::DIM});
        // A player's name must not be taken for a text to translate. The word for an empty slot
        // still may be.
        if (isFilled) {
            name->GetNode()->Add<Untranslated>();
        }
    }
}

void PartyPanel::AddInviting() {
    AddText(nameRoot, "InvT", "Mời bạn (gõ đúng tên trong game):", {1000, 312, 1520, 350},
            {.size = 22, .color = Palette::DIM});
    nameField.Place(nameRoot, {1000, 360, 1330, 420});
    // The box outlives the remaking and brings its rim along, so without this test each Rebuild
    // would add another.
    if (!nameField.Box()->Get<Outline>()) {
        nameField.Box()->Add<Outline>(kRim, Vec2(2, -2));
    }
    AddButton(nameRoot, "Inv", "MỜI", {1345, 360, 1520, 420}, {.size = 22, .primary = false},
              [this] { Invite(); });
}

void PartyPanel::Invite() const {
    // Both the button and the field's own submitting end here. A name of nothing but spaces is
    // empty after trimming, and gets the hint instead of a request.
    if (const std::string name(Strings::Trim(nameField.Text())); !name.empty()) {
        SendRequest(RequestsID::PARTY, PartyRequest::INVITE_NAME, name);
    } else {
        Toast("Hãy gõ tên người chơi.");
    }
}

void PartyPanel::AddInvitation(ZARN_MpParty& party) const {
    const PartyInvitation& invitation = party.lobby.invitation;
    AddPanel(nameRoot, "InvBox", {1000, 440, 1520, 560}, kInvitationCard);
    AddText(nameRoot, "InvFrom", Literal(invitation.inviteFrom) + " mời bạn vào đội",
            {1020, 452, 1500, 492}, {.size = 24});
    AddButton(nameRoot, "Acc", "VÀO ĐỘI", {1020, 500, 1250, 548}, {.size = 22}, [&party] {
        PartyInvitation& accepted = party.lobby.invitation;
        // Sent before the next line clears the invitation, which takes the number with it.
        SendRequest(RequestsID::PARTY, PartyRequest::ACCEPT, accepted.invitePid);
        // The card goes without waiting for the server. Unlike a refusal this leaves `forgotten`
        // alone, so a later status may still bring the invitation.
        accepted = {};
        party.Redraw();
    });
    AddButton(nameRoot, "Dec", "BỎ QUA", {1270, 500, 1500, 548}, {.size = 22, .primary = false},
              [&party] {
                  // Remembers the number, or the next status would put the card back.
                  party.lobby.ForgetInvitation();
                  party.Redraw();
              });
}

void PartyPanel::AddSearch(const PartyLobby& lobby) {
    const bool isSearching = lobby.status.queued || lobby.status.registered;
    // Beside the button that leads back into a match.
    const Edges place =
        lobby.status.rejoinKey.empty() ? Edges{402, 590, 1520, 640} : Edges{402, 590, 980, 660};
    // The shorter place ends at 980, clear of the button that begins at 1000.
    search_ = AddText(nameRoot, "St", "", place,
                      {.size = 26, .color = isSearching ? kSearching : Palette::INK});
    constexpr Edges kPlace{402, 680, 760, 760};
    // One place, three cases: whoever searches or is registered may cancel, leader or not; a
    // leader or a lone player may start; another member gets no button.
    if (isSearching) {
        AddButton(nameRoot, "Q", lobby.status.queued ? "HUỶ TÌM" : "HUỶ BÁO DANH", kPlace,
                  {.primary = false}, Ask(RequestsID::QUEUE, QueueRequest::CANCEL));
    } else if (lobby.MaySearch()) {
        AddButton(nameRoot, "Q", lobby.SearchWord(), kPlace, {.size = 26},
                  Ask(RequestsID::QUEUE, QueueRequest::SEARCH));
    }
}

void PartyPanel::AddPlay(ZARN_MpParty& party) {
    // This second way back, next to the icon, works while the panel covers it.
    if (!party.lobby.status.rejoinKey.empty()) {
        AddButton(nameRoot, "Rj", "VÀO LẠI TRẬN ĐANG DIỄN RA", {1000, 590, 1520, 650}, {.size = 26},
                  [&party] { party.Rejoin(); });
    }
    // Fixed when the button is made. After joining or leaving, it changes with the Rebuild that
    // follows the new status.
    const bool isInParty = party.lobby.IsInParty();
    AddButton(nameRoot, isInParty ? "Lv" : "Mk", isInParty ? "RỜI ĐỘI" : "LẬP ĐỘI",
              {780, 680, 1060, 760}, {.primary = false},
              Ask(RequestsID::PARTY, isInParty ? PartyRequest::LEAVE : PartyRequest::CREATE));
    // Offered in every state, also during a search or a registration, which it doesn't cancel
    // here.
    AddButton(nameRoot, "Pr", "LUYỆN ẢI (đánh với máy)", {1080, 680, 1520, 760},
              {.size = 22, .primary = false}, [&party] { party.Practise(); });
    AddText(nameRoot, "Note",
            "Luyện Ải mở mọi lúc, không có thưởng. Giao tiếp trong trận: nút câu nói nhanh + chat "
            "đội.\nKho đầy thì mất phần thưởng dư.",
            {402, 776, 1280, 846}, {.size = 20, .color = Palette::DIM});
    AddButton(nameRoot, "X", "ĐÓNG", {1300, 860, 1520, 935}, {.primary = false},
              [&party] { party.Close(); });
}

}  // namespace Orvessa::Keepwright
