/*
 * Tells the server which build and data this client has, keeps the server's answer, and draws a
 * warning while the two differ. The answer lands in static fields, which the banner reads anew in
 * each update. A mismatch creates the banner if there is none yet; a later match leaves it in
 * place but silent.
 */
#include "session/version.hpp"

#include "core/numbers.hpp"
#include "data/release_table.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/node.hpp"
#include "engine/text/overlay.hpp"
#include "engine/text/rich_text.hpp"
#include "net/sender.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A red strip across the top of the screen.
class ZarnVersionBanner : public Component {
public:
    static inline Handle<ZarnVersionBanner> I;

private:
    void OnCreated() override {
        I = this;
        // The banner has to outlive scene changes, since it is created when an answer arrives and
        // not when a scene loads.
        GetNode()->KeepAcrossScenes();
    }

    void Update() override {
        // The banner is not destroyed on a match, so a later mismatch shows it again without a new
        // node.
        if (ZarnVersion::Match) {
            return;
        }
        constexpr Color kRed{0.85f, 0.1f, 0.1f, 0.95f};
        const Vec2 screen = Screen::Size();
        // The side margins are equal: on a screen 1000 wide the strip runs from 150 to 850.
        const Rect area{
            .x = screen.x * 0.15f, .y = 4, .width = screen.x * 0.7f, .height = screen.y * 0.06f};
        const Overlay overlay;
        overlay.Fill(area, kRed);
        overlay.Label(area, ZARN_I18N::T(ZarnVersion::BannerText()),
                      {.size = Round(screen.y * 0.022f), .align = TextAlign::Center});
    }
};

}  // namespace

// A missing key keeps the member's default, so an empty map gives kind "DEV" and commit "editor".
BuildInfo BuildInfo::From(const BuildValues& values) {
    BuildInfo info;
    if (const auto kind = values.find("kind"); kind != values.end()) {
        info.kind = kind->second;
    }
    if (const auto commit = values.find("commit"); commit != values.end()) {
        info.commit = commit->second;
    }
    return info;
}

// The fingerprint is computed on the first call and kept, so the request, the log and the banner
// all quote the same value.
const std::string& ZarnVersion::MarkerHash() {
    static const std::string marker = ZarnReleaseTable::Fingerprint();
    return marker;
}

const BuildInfo& ZarnVersion::LoadInfo() {
    static const BuildInfo info = BuildInfo::From(LoadBuildInfo());
    return info;
}

void ZarnVersion::Send() {
    SendRequest(ID, VersionRequest{.marker = MarkerHash(), .build = Kind(), .commit = Commit()});
    Log::Info(
        "[ZARN_VERSION] client gui: kind {} commit {} protocol {} data {} CLIENT_MARKER_HASH {} "
        "({} chieu)",
        Kind(), Commit(), PROTOCOL, DATA, MarkerHash(), ZarnReleaseTable::SKILL.size());
}

// Overwrites the whole previous answer, so after a reconnect the fields describe the latest server
// reply. `Match` starts out true, which keeps the banner away until an answer says otherwise.
void ZarnVersion::OnPacket(Packet& packet) {
    const auto answer = ReadLayout<VersionAnswer>(packet);
    Match = answer.match;
    Blocked = answer.blocked;
    ServerProtocol = answer.protocol;
    ServerData = answer.data;
    ServerMarker = answer.marker;
    Checked = true;

    Log::Info(
        "[ZARN_VERSION] CLIENT_MARKER_HASH={} SERVER_MARKER_HASH={} | CLIENT_DATA={} SERVER_DATA={}"
        " | CLIENT_PROTOCOL={} SERVER_PROTOCOL={} | MATCH={}{}",
        MarkerHash(), ServerMarker, DATA, ServerData, PROTOCOL, ServerProtocol,
        Match ? "YES" : "NO", Blocked ? fmt::format(" | BI CHAN (ban {})", Kind()) : "");
    // The handle check keeps repeated mismatches from stacking several banners.
    if (!Match && !ZarnVersionBanner::I) {
        Node::Create("~ZARN_VersionBanner")->Add<ZarnVersionBanner>();
    }
}

// `Match` is tested first, so a matching answer gives no text even if `Blocked` is set. A blocked
// client is told to update; otherwise the text also shows both markers, for developers.
std::string ZarnVersion::BannerText() {
    if (Match) {
        return "";
    }
    if (Blocked) {
        return fmt::format(
            "Phiên bản game không khớp máy chủ — hãy cập nhật bản mới nhất. (dữ liệu {} / máy chủ "
            "{})",
            DATA, Literal(ServerData));
    }
    return fmt::format(
        "DEV: phiên bản lệch máy chủ — mốc ra chiêu client {} ≠ server {} (dữ liệu {} / {})",
        MarkerHash(), Literal(ServerMarker), DATA, Literal(ServerData));
}

}  // namespace Orvessa::Keepwright
