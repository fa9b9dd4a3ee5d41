#include "session/version.hpp"

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/release_table.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/node.hpp"
#include "engine/text/overlay.hpp"
#include "engine/text/rich_text.hpp"
#include "services/resources/res.hpp"
#include "services/translation/i18n.hpp"
#include "session/send.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A red strip across the top of the screen.
class ZarnVersionBanner : public Component {
public:
    static inline Handle<ZarnVersionBanner> I;

private:
    void OnCreated() override {
        I = this;
        GetNode()->KeepAcrossScenes();
    }

    void Update() override {
        if (ZarnVersion::Match) {
            return;
        }
        constexpr Color kRed{0.85f, 0.1f, 0.1f, 0.95f};
        const Vec2 screen = Screen::Size();
        const Rect area{
            .x = screen.x * 0.15f, .y = 4, .width = screen.x * 0.7f, .height = screen.y * 0.06f};
        const Overlay overlay;
        overlay.Fill(area, kRed);
        overlay.Label(area, ZARN_I18N::T(ZarnVersion::BannerText()),
                      {.size = Round(screen.y * 0.022f), .align = TextAlign::Center});
    }
};

}  // namespace

BuildInfo BuildInfo::Parse(std::string_view text) {
    BuildInfo info;
    for (const std::string& line : Strings::Split(text, '\n')) {
        const std::vector<std::string> sides = Strings::Split(Strings::Trim(line), '=');
        if (sides.size() != 2) {
            continue;
        }
        if (sides[0] == "kind") {
            info.kind = sides[1];
        } else if (sides[0] == "commit") {
            info.commit = sides[1];
        }
    }
    return info;
}

const std::string& ZarnVersion::MarkerHash() {
    static const std::string marker = ZarnReleaseTable::Fingerprint();
    return marker;
}

const BuildInfo& ZarnVersion::LoadInfo() {
    static const BuildInfo info = [] {
        const Ref<TextAsset> asset = ZARN_Res::Load<TextAsset>("ZARN_BUILD_INFO");
        return asset ? BuildInfo::Parse(asset->text) : BuildInfo();
    }();
    return info;
}

void ZarnVersion::Send() {
    SendRequest(ID, PROTOCOL, DATA, MarkerHash(), Kind(), Commit());
    Log::Info(
        "[ZARN_VERSION] client gui: kind {} commit {} protocol {} data {} CLIENT_MARKER_HASH {} "
        "({} chieu)",
        Kind(), Commit(), PROTOCOL, DATA, MarkerHash(), ZarnReleaseTable::SKILL.size());
}

void ZarnVersion::OnPacket(Packet& packet) {
    Match = packet.ReadBool();
    Blocked = packet.ReadBool();
    ServerProtocol = packet.ReadInt();
    ServerData = packet.ReadString();
    ServerMarker = packet.ReadString();
    Checked = true;

    Log::Info(
        "[ZARN_VERSION] CLIENT_MARKER_HASH={} SERVER_MARKER_HASH={} | CLIENT_DATA={} SERVER_DATA={}"
        " | CLIENT_PROTOCOL={} SERVER_PROTOCOL={} | MATCH={}{}",
        MarkerHash(), ServerMarker, DATA, ServerData, PROTOCOL, ServerProtocol,
        Match ? "YES" : "NO", Blocked ? fmt::format(" | BI CHAN (ban {})", Kind()) : "");
    if (!Match && !ZarnVersionBanner::I) {
        Node::Create("~ZARN_VersionBanner")->Add<ZarnVersionBanner>();
    }
}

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
