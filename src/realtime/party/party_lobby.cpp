/*
 * Answers questions about the state of the 3v3 lobby and words it for the panel. It reads no clock
 * of its own: callers pass the time, which is compared with waitAt and announcedAt, so both must
 * come from the same clock. Apart from ShouldAnnounce, which keeps the list of announced hosts,
 * nothing here changes the lobby.
 */
#include "realtime/party/party_lobby.hpp"

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/text/rich_text.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kBotsAfter = 60;  // seconds of searching
constexpr double kAnnouncementGap = 60.0;

/// Minutes of the day at "HH:mm". Anything else is midnight.
int MinutesAt(std::string_view time) {
    const std::vector<std::string> parts = Strings::Split(time, ':');
    if (parts.size() != 2) {
        return 0;
    }
    // "21:40" gives 21 * 60 + 40 = 1300. A part that is no number counts as 0.
    return Parse::Int(parts[0]).value_or(0) * 60 + Parse::Int(parts[1]).value_or(0);
}

}  // namespace

bool PartyLobby::ShouldAnnounce(const std::string& host, double clockSeconds) {
    // Must come before emplace, which refuses a host who is still listed. Announced at 10, he is
    // refused at 69 and announced anew at 70.
    std::erase_if(announcedAt, [clockSeconds](const auto& announced) {
        return clockSeconds - announced.second >= kAnnouncementGap;
    });
    return announcedAt.emplace(host, clockSeconds).second;
}

bool PartyLobby::IsOpenAt(DateTime local) const {
    const CalendarDate date = local.Date();
    const int minutes = date.hour * 60 + date.minute;
    // At 21:39 it is still open, at 21:40 no longer.
    return minutes >= MinutesAt(status.reg) && minutes < MinutesAt(status.cls);
}

int PartyLobby::WaitedAt(double clockSeconds) const {
    // Adds the time since the status came to the seconds that the server had counted by then.
    return ToInt(status.waitSec + (clockSeconds - waitAt));
}

std::string PartyLobby::DescribeWindow() const {
    const std::string rewards = rewardN < 0
                                    ? fmt::format("tối đa {} trận có thưởng", rewardCap)
                                    : fmt::format("thưởng hôm nay {}/{}", rewardN, rewardCap);
    std::string window;
    // Whatever is neither registering nor playing gets the plain hours of the evening.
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
    // A search comes before a registration, and both before the advice about the party.
    if (status.queued) {
        const int waited = WaitedAt(clockSeconds);
        // 65 seconds read as 1:05, with the remark about bots that begins at 60.
        return fmt::format("Đang tìm trận… {}:{:02}{}", waited / 60, waited % 60,
                           waited >= kBotsAfter ? "  (đang thêm máy cho đủ 3v3)" : "");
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
    // Slots beyond the members are worded as empty, so callers may go through all slots of a
    // party.
    if (!InRange(slot, status.members)) {
        return "— trống —";
    }
    const PartyMember& member = status.members[slot];
    const std::string rank =
        member.isLeader ? "   <color=#FFD45A>" + ZARN_I18N::T("(đội trưởng)") + "</color>" : "";
    return Literal(member.name) + rank;
}

}  // namespace Orvessa::Keepwright
