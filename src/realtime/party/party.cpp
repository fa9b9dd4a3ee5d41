/*
 * Runs the client's side of the 3v3 lobby from one lasting component. Packets from the server
 * change its PartyLobby, and Update turns that state into an icon, an open panel and a daily
 * announcement, while a STATUS request goes out every 15 seconds at home. Packet handlers don't
 * draw the panel themselves but mark it through Redraw, and Update remakes it when that is due.
 * Boot has to come first, since packets are dropped until the instance exists.
 */
#include "realtime/party/party.hpp"

#include <fmt/format.h>

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "data/player_text.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "launch/device.hpp"
#include "net/sender.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/event_queue.hpp"
#include "realtime/party/match_call.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Minutes of the day at "HH:mm". Anything else is midnight.
int MinutesAt(std::string_view time) {
    const std::vector<std::string> parts = Strings::Split(time, ':');
    if (parts.size() != 2) {
        return 0;
    }
    // "20:45" gives 20 * 60 + 45 = 1245. A part that is no number counts as 0.
    return Parse::Int(parts[0]).value_or(0) * 60 + Parse::Int(parts[1]).value_or(0);
}

}  // namespace

void PartyLobby::Take(PartyStatus told, double clockSeconds) {
    status = std::move(told);
    // Noted together with the status, because WaitedAt counts on from its waitSec until the next
    // one comes.
    waitAt = clockSeconds;
    // With a negative rewardN, the reward counts and the invitation stay as they were. Otherwise
    // the status also decides on the invitation, except one that was declined: after
    // ForgetInvitation on party 7, a status with invitePid 7 leaves none, while one with 8 is
    // shown.
    if (status.rewardN >= 0) {
        rewardN = status.rewardN;
        rewardCap = status.rewardCap;
        // The party of an earlier one may be gone by now.
        invitation =
            status.invitation.invitePid != forgotten ? status.invitation : PartyInvitation();
    }
}

void PartyLobby::Invite(PartyInvitation told) {
    invitation = std::move(told);
    // A fresh invitation overrides an earlier refusal, even from the same party, so later statuses
    // may bring it again.
    forgotten = 0;
}

bool PartyLobby::ShouldAnnounce(const std::string& host, double clockSeconds) {
    constexpr double kAnnouncementGap = 60.0;
    // Returns before the host is noted, so an invitation that went unannounced doesn't start his
    // minute.
    if (!status.rejoinKey.empty()) {
        return false;
    }
    // Old entries go first, so that emplace fails only for a host announced less than 60 seconds
    // ago. Told at 100, he is refused at 130, which leaves the 100 standing, and is announced
    // again at 160. It also keeps the map from growing.
    std::erase_if(announcedAt, [clockSeconds](const auto& announced) {
        return clockSeconds - announced.second >= kAnnouncementGap;
    });
    return announcedAt.emplace(host, clockSeconds).second;
}

bool PartyLobby::IsOpenAt(DateTime local) const {
    const CalendarDate date = local.Date();
    const int minutes = date.hour * 60 + date.minute;
    // The start belongs to the window, the end doesn't: 20:45 to 21:40 is 1245 up to 1299. Both
    // times must lie on the same day, the start before the end.
    return minutes >= MinutesAt(status.reg) && minutes < MinutesAt(status.cls);
}

int PartyLobby::WaitedAt(double clockSeconds) const {
    // A status with waitSec 20 that came at 100 gives 32 at 112, so the display runs on between
    // statuses.
    return ToInt(status.waitSec + (clockSeconds - waitAt));
}

std::string PartyLobby::DescribeWindow() const {
    const std::string rewards = rewardN < 0
                                    ? fmt::format("tối đa {} trận có thưởng", rewardCap)
                                    : fmt::format("thưởng hôm nay {}/{}", rewardN, rewardCap);
    std::string window;
    if (status.window == PartyStatus::REGISTERING) {
        window = fmt::format("<color=#FFD45A>ĐANG BÁO DANH</color> · trận mở lúc {}", status.opn);
    } else if (status.window == PartyStatus::PLAYING) {
        window = fmt::format("<color=#7CF27C>ĐANG MỞ TRẬN</color> tới {}", status.cls);
    } else {
        window =
            fmt::format("Báo danh {} · mở trận {}–{} mỗi tối", status.reg, status.opn, status.cls);
    }
    return window + "   ·   " + rewards;
}

std::string PartyLobby::SearchWord() const {
    return status.window == PartyStatus::REGISTERING ? "BÁO DANH" : "TÌM TRẬN";
}

std::string PartyLobby::DescribeSearch(double clockSeconds) const {
    constexpr int kBotsAfter = 60;  // seconds of searching
    constexpr int kPairing = 5;     // and so many later a match has begun, if all can play
    // The order decides: a running search hides a registration, and both hide the advice about the
    // party.
    if (status.queued) {
        const int waited = WaitedAt(clockSeconds);
        // From 65 seconds on, and only with company. A party of two reads about added bots at 64
        // seconds and about an absent member at 65; a lone player goes on reading about bots.
        const bool awaitsMember = status.members.size() > 1 && waited >= kBotsAfter + kPairing;
        const char* why = awaitsMember           ? "  (chờ đồng đội đang vắng hoặc bận)"
                          : waited >= kBotsAfter ? "  (đang thêm máy cho đủ 3v3)"
                                                 : "";
        return fmt::format("Đang tìm trận… {}{}", Tools::MinutesAndSeconds(waited), why);
    }
    if (status.registered) {
        return fmt::format("Đã BÁO DANH — trận tự bắt đầu lúc {}", status.opn);
    }
    if (!IsInParty()) {
        return "Có thể vào một mình (hệ thống ghép đồng đội) hoặc lập đội với bạn bè.";
    }
    return status.leader ? fmt::format("Bạn là đội trưởng — bấm {} khi sẵn sàng.", SearchWord())
                         : "Chờ đội trưởng bấm tìm trận.";
}

std::string PartyLobby::DescribeMember(int slot) const {
    if (!InRange(slot, status.members)) {
        return "— trống —";
    }
    const PartyMember& member = status.members[slot];
    // The rank is translated here because the panel marks the label of a filled slot as
    // Untranslated, for the sake of the name in it.
    const std::string rank =
        member.isLeader ? "   <color=#FFD45A>" + ZARN_I18N::T("(đội trưởng)") + "</color>" : "";
    return Literal(member.name) + rank;
}

// ---- The icon and the panel

void ZARN_MpParty::Boot() {
    // A second call changes nothing, so there is one lobby for the whole program.
    if (!I) {
        I = CreatePersistent<ZARN_MpParty>("~ZARN_MpParty");
    }
}

bool ZARN_MpParty::HomeShown() {
    const bool isSignedIn = Player::instanse && Player::instanse->connected;
    return isSignedIn && !ZARN_MpLab::Active() && ZARN_SliceUI::AtHome() &&
           !Kit::TemplatePopupOpen();
}

void ZARN_MpParty::OnCreated() {
    // One button serves two ends. The key is looked at on each click, not when the icon is built,
    // so the click follows the latest status.
    icon_.Build(GetNode(),
                {.canvas = "~ZARN_TAHome",
                 .name = "TAIcon",
                 .order = CanvasOrder::kEventIcon,
                 .anchor = Anchor::kTopLeft,
                 .position = {110, -450},
                 .size = 150,
                 .buttonSize = 118,
                 .glow = {1.0f, 0.75f, 0.25f, 0.55f},
                 .disc = {0.55f, 0.12f, 0.08f, 1.0f},
                 .art = "ZARN_BF/ev_thuai",
                 .ink = {1.0f, 0.9f, 0.6f},
                 .textSize = 19,
                 .textPlace = Fractions({-0.2f, -0.32f}, {1.2f, 0.02f})},
                [this] { lobby.status.rejoinKey.empty() ? Open() : Rejoin(); });
    panel_.Build(GetNode());
    // Back to the default hours, an unknown reward count and no invitation or refusal. The day of
    // the last announcement lies outside the lobby and stays, so another account isn't told the
    // hours again on the same day.
    SessionEvents::accountChanged.Connect(this, [this] { lobby = {}; });
}

void ZARN_MpParty::Update() {
    constexpr float kHelloSeconds = 15.0f;
    const bool isHome = HomeShown();
    const float now = Time::Unscaled();
    // The panel goes as soon as the town is covered or the player is no longer signed in.
    if (open && !isHome) {
        Close();
    }
    ShowIcon(isHome);
    if (open) {
        // In each frame, for the running seconds and the focus of the name box. Remaking the
        // contents waits for IsDue, which also holds it back during a press.
        panel_.Tick(lobby);
    }
    if (open && refresh_.IsDue()) {
        panel_.Rebuild(*this);
    }
    if (isHome) {
        AnnounceWindow();
    }
    // The first request goes out at once, since nextHello starts at 0, and so does one that fell
    // due away from home.
    if (isHome && now >= nextHello) {
        nextHello = now + kHelloSeconds;
        Hello();
    }
}

void ZARN_MpParty::ShowIcon(bool isHome) {
    const bool canRejoin = !lobby.status.rejoinKey.empty();
    // A match to return to shows the icon outside the hours too.
    const bool shows = isHome && !open && (InWindow() || canRejoin);
    icon_.Show(shows);
    if (shows) {
        icon_.Tick(canRejoin ? "VÀO LẠI TRẬN" : "THỦ ẢI 3v3");
        // No mark while a click would lead into the match instead of to the panel with the
        // invitation.
        icon_.newMark->SetActive(lobby.HasInvitation() && !canRejoin);
    }
}

bool ZARN_MpParty::InWindow() const {
    // Any one of the three is enough. The clock alone opens the window at 20:50 with the default
    // hours, before the server has said anything.
    return (ZARN_Device::TestMode() && TestsQueue()) || lobby.status.window > PartyStatus::CLOSED ||
           lobby.IsOpenAt(Clock::Now());
}

/// Once a day.
void ZARN_MpParty::AnnounceWindow() {
    // The same day everywhere, or whoever sees midnight pass meanwhile would be called twice.
    const std::int64_t today = Clock::UtcNow().ticks / TimeSpan::kTicksPerDay;
    // Unlike InWindow, this relies on the server's word alone, not on the clock.
    const bool isOpen = lobby.status.window > PartyStatus::CLOSED;
    // The day is noted only when the toast is really shown. If the line is taken, the next frame
    // at home tries again.
    if (isOpen && today != announcedDay && ToastLine::IsFree()) {
        announcedDay = today;
        const PartyStatus& status = lobby.status;
        Toast(fmt::format("THỦ ẢI 3v3: báo danh từ {} · mở trận {}–{} — bấm nút THỦ ẢI để lập đội!",
                          status.reg, status.opn, status.cls));
    }
}

void ZARN_MpParty::Open() {
    open = true;
    // Has to come before Rebuild, which does nothing on a hidden panel. Rebuild then draws what is
    // known already, and the answer to Hello brings a newer state.
    panel_.Show(true);
    Hello();
    panel_.Rebuild(*this);
}

void ZARN_MpParty::Close() {
    open = false;
    panel_.Show(false);
}

void ZARN_MpParty::Rejoin() {
    if (lobby.status.rejoinKey.empty() || ZARN_MpLab::Active()) {
        return;
    }
    Close();
    Toast("Vào lại trận Thủ Ải đang diễn ra…");
    // The key leaves the status before the room is entered, so a second click finds none and can't
    // enter twice. A later status may bring it back.
    EnterWorldRoom(std::exchange(lobby.status.rejoinKey, ""));
}

void ZARN_MpParty::Practise() {
    // Needs no party, search or open window.
    Close();
    EnterWorldRoom(GameModes::kPassDefence.NewRoomKey("luyen"));
}

void ZARN_MpParty::Hello() {
    // Without a player the request still goes out, with an empty name.
    const std::string name =
        Player::instanse ? Data::DecodeString(Player::instanse->data.name) : "";
    SendRequest(RequestsID::PARTY, PartyRequest::STATUS, name);
}

void ZARN_MpParty::InviteFriend(std::int64_t account) {
    SendRequest(RequestsID::PARTY, PartyRequest::INVITE_ACCOUNT, account);
}

// ---- What the server tells

void ZARN_MpParty::OnPacket(Packet& packet) {
    // This drops the packets meant for the other two queues as well.
    if (!I) {
        return;
    }
    PartyLobby& lobby = I->lobby;
    switch (packet.ReadInt()) {
        case PartyAnswer::STATUS:
            lobby.Take(ReadPartyStatus(packet), Clock::Seconds());
            I->Redraw();
            // Told with every status, also when the key is empty, which means that no match runs.
            MatchCall::Follow(GameModes::kPassDefence, lobby.status.rejoinKey);
            break;
        case PartyAnswer::INVITATION:
            // Kept even if it isn't announced, so the panel and the mark on the icon still show
            // it.
            lobby.Invite(ReadLayout<PartyInvitation>(packet));
            if (lobby.ShouldAnnounce(lobby.invitation.inviteFrom, Clock::Seconds())) {
                Toast(Literal(lobby.invitation.inviteFrom) +
                      " mời bạn vào đội Thủ Ải — mở bảng THỦ ẢI để nhận lời.");
            }
            I->Redraw();
            break;
        case PartyAnswer::MATCH_FOUND:
            I->Close();
            // Cleared at once, or the lobby would claim to be searching until the next status.
            lobby.status.queued = false;
            MatchCall::Begin(packet.ReadString());
            break;
        case PartyAnswer::REWARD: {
            const auto reward = ReadLayout<MatchReward>(packet);
            // The panel picks the new counts up at its next regular remaking.
            lobby.rewardN = reward.rewardN;
            lobby.rewardCap = reward.rewardCap;
            Toast(fmt::format("{}  ({}/{} trận có thưởng hôm nay)", Untagged(reward.text),
                              reward.rewardN, reward.rewardCap));
            break;
        }
        case PartyAnswer::NOTICE:
            I->OnNotice(packet.ReadString());
            break;
        case PartyAnswer::BATTLEFIELD:
            // The operation is read already, so the queue goes on from the field behind it.
            ZARN_BfQueue::OnStatus(packet);
            break;
        case PartyAnswer::WAR:
            ZARN_KvQueue::OnStatus(packet);
            break;
        default:
            break;
    }
}

void ZARN_MpParty::OnNotice(const std::string& text) {
    // A text of several lines goes to the reward notice, a single line to a toast.
    if (text.find('\n') != std::string::npos) {
        ZARN_RewardNotice::Push(Untagged(text));
    } else {
        Toast(Untagged(text));
    }
    Redraw();
}

}  // namespace Orvessa::Keepwright
