#include "realtime/party/party.hpp"

#include "core/clock.hpp"
#include "core/random.hpp"
#include "data/player_text.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/send.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHelloSeconds = 15.0f;

/// Nothing that a room would break off, such as a raid.
bool IsFree() {
    return !ZARN_MpLab::Active() && ZARN_SliceUI::AtHome();
}

}  // namespace

void ZARN_MpParty::Boot() {
    if (!I) {
        I = CreatePersistent<ZARN_MpParty>("~ZARN_MpParty");
    }
}

bool ZARN_MpParty::HomeShown() {
    return IsFree() && !Kit::TemplatePopupOpen();
}

void ZARN_MpParty::OnCreated() {
    icon_.Build(GetNode(),
                {.canvas = "~ZARN_TAHome",
                 .name = "TAIcon",
                 .order = CanvasOrder::kEventIcon,
                 .anchor = Anchor::kTopLeft,
                 .position = {110, -425},
                 .glow = {1.0f, 0.75f, 0.25f, 0.55f},
                 .disc = {0.55f, 0.12f, 0.08f, 1.0f},
                 .art = "ZARN_BF/ev_thuai"},
                [this] { lobby.status.rejoinKey.empty() ? Open() : Rejoin(); });
    panel_.Build(GetNode());
    SessionEvents::accountChanged.Connect(this, [this] { lobby = {}; });
}

void ZARN_MpParty::Update() {
    const bool isHome = HomeShown();
    const float now = Time::Unscaled();
    if (open && !isHome) {
        Close();
    }
    ShowIcon(isHome);
    if (open) {
        panel_.Tick(lobby);
    }
    if (open && refresh_.IsDue()) {
        panel_.Rebuild(*this);
    }
    if (isHome) {
        AnnounceWindow();
        if (now >= nextHello) {
            nextHello = now + kHelloSeconds;
            Hello();
        }
    }
}

void ZARN_MpParty::ShowIcon(bool isHome) {
    const bool canRejoin = !lobby.status.rejoinKey.empty();
    const bool shows = isHome && !open && (InWindow() || canRejoin);
    icon_.Show(shows);
    if (shows) {
        icon_.Tick(canRejoin ? "VÀO LẠI TRẬN" : "THỦ ẢI\n3v3");
    }
}

bool ZARN_MpParty::InWindow() const {
    return (ZARN_Device::TestMode() && TestsQueue()) || lobby.status.window > PartyStatus::CLOSED ||
           lobby.IsOpenAt(Clock::Now());
}

/// Once a day.
void ZARN_MpParty::AnnounceWindow() {
    const DateTime now = Clock::Now();
    const std::int64_t today = now.ticks / TimeSpan::kTicksPerDay;
    const bool knowsHours = lobby.waitAt > 0.0;
    if (knowsHours && today != announcedDay && lobby.IsOpenAt(now)) {
        announcedDay = today;
        const PartyStatus& status = lobby.status;
        News(fmt::format("THỦ ẢI 3v3: báo danh từ {} · mở trận {}–{} — bấm nút THỦ ẢI để lập đội!",
                         status.reg, status.opn, status.cls));
    }
}

void ZARN_MpParty::Open() {
    open = true;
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
    EnterWorldRoom(std::exchange(lobby.status.rejoinKey, ""));
}

void ZARN_MpParty::OnMatchFound(const std::string& roomKey) {
    Close();
    lobby.status.queued = false;
    Toast(roomKey.find("@bf") != std::string::npos ? "TRẬN ĐỊA bắt đầu — vào trận!"
                                                   : "Đã ghép trận Thủ Ải — vào trận!");
    if (IsFree()) {
        EnterWorldRoom(roomKey);
    } else if (!ZARN_MpLab::Active()) {
        lobby.status.rejoinKey = roomKey;  // the icon leads there once the player is back home
    }
}

void ZARN_MpParty::Practise() {
    Close();
    EnterWorldRoom(fmt::format("luyen{}@thuai", Random::Shared().Range(1000, 9999)));
}

void ZARN_MpParty::Hello() {
    const std::string name =
        Player::instanse ? Data::DecodeString(Player::instanse->data.name) : "";
    SendRequest(RequestsID::PARTY, PartyRequest::STATUS, name);
}

void ZARN_MpParty::InviteFriend(std::int64_t account) {
    SendRequest(RequestsID::PARTY, PartyRequest::INVITE_ACCOUNT, account);
}

}  // namespace Orvessa::Keepwright
