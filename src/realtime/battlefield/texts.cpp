/*
 * Turns the battlefield's state into the Vietnamese wording of its HUD. The free functions name
 * structures, streaks and heroes, those in BfTexts make the HUD's texts from the values they are
 * given, and BfGlory formats its rows as a line, a board or a log entry. Nothing here changes the
 * match. BfGlory takes a row's position as its rank, so bfGlory must be sorted before its methods
 * are called.
 */
#include "realtime/battlefield/texts.hpp"

#include <algorithm>
#include <ranges>

#include "core/numbers.hpp"
#include "services/language/i18n.hpp"
#include "services/language/wording.hpp"
#include "sim/rooms/mp_core.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

// Indexed by lane, like kGates. BfBldName caps the lane at kBfLanes - 1, so both tables need
// kBfLanes entries.
constexpr std::string_view kTowers[] = {"THÁP TRÊN", "THÁP GIỮA", "THÁP DƯỚI"};
constexpr std::string_view kGates[] = {"CỔNG TRÊN", "CỔNG GIỮA", "CỔNG DƯỚI"};

constexpr std::string_view BF_TITLES[] = {"NGUYÊN SOÁI", "PHÓ TƯỚNG", "THỐNG LĨNH", "HIỆU ÚY",
                                          "BINH SĨ"};
/// The rank behind the number of a `BfGloryRow`.
std::string_view BfTitle(int title) {
    // A number out of range gets the nearest rank: 9 gives the last title, -1 the first.
    return BF_TITLES[std::clamp<int>(title, 0, std::size(BF_TITLES) - 1)];
}

struct StreakWord {
    int from = 0;
    std::string_view word;
};
// From the highest to the lowest, because BfStreakWord takes the first that fits: 8 misses 10 and
// stops at 7. The entry from 0 catches the rest, so a streak must not be negative.
constexpr StreakWord kStreakWords[] = {
    {10, "ĐỘC BÁ VÕ LÂM"}, {7, "VÔ ĐỊCH THIÊN HẠ"}, {5, "SÁT KHÍ NGẬP TRỜI"}, {0, "TAM LIÊN TRẢM"}};

}  // namespace

std::string_view BfBldName(const BfStructure& structure) {
    const int lane = std::min<int>(structure.lane, kBfLanes - 1);
    switch (structure.kind) {
        case BfCodes::BB_OUTER:
            return kTowers[lane];
        case BfCodes::BB_GATE:
            return kGates[lane];
        case BfCodes::BB_INNER:
            return "NỘI THÁP";
        default:
            return "NHÀ CHÍNH";
    }
}

std::string_view BfLockWhy(int kind) {
    switch (kind) {
        case BfCodes::BB_GATE:
            return "PHÁ THÁP ĐƯỜNG NÀY TRƯỚC";
        case BfCodes::BB_INNER:
            return "PHÁ 1 CỔNG TRƯỚC";
        default:
            return "HẠ ĐẠI TƯỚNG + VỠ 1 CỔNG";
    }
}

std::string BfGloryName(const Ent* hero) {
    return hero != nullptr ? BfName(*hero) : "?";
}

std::string_view BfStreakWord(int streak) {
    return std::ranges::find_if(kStreakWords,
                                [=](const StreakWord& word) { return streak >= word.from; })
        ->word;
}

namespace BfTexts {

int SecondsOf(int ticks) {
    // A started second counts as a whole one, so the text doesn't show 0 while ticks remain.
    return CeilToInt(static_cast<float>(ticks) * ZarnMpCore::DT);
}

std::string Clock(const BfState& state) {
    switch (state.bfPhase) {
        case BfCodes::OVER:
            return "HẾT TRẬN";
        case BfCodes::PREPARING:
            return fmt::format("CHUẨN BỊ {}", state.bfLeft);
        default:
            return Tools::MinutesAndSeconds(state.bfLeft);
    }
}

std::string Record(const BfState& state) {
    return Worded("HẠ {} · CHẾT {} · HỖ TRỢ {}", state.bfK, state.bfD, state.bfA);
}

std::string Hall(bool own, int seconds) {
    const std::string open = seconds >= 1 ? fmt::format(" · MỞ {}s", seconds) : "";
    return (own ? "NHÀ CHÍNH TA" : "NHÀ CHÍNH ĐỊCH") + open;
}

std::string Bottle(int held, const BfShop::Goods& bottles, bool inShop) {
    // A full bag hides the price even in the shop. Otherwise 2 held at a price of 90 read "MUA 90
    // · x2".
    if (!inShop || held >= bottles.most) {
        return fmt::format("x{}", held);
    }
    return Worded("MUA {}", bottles.price) + (held > 0 ? fmt::format(" · x{}", held) : "");
}

std::string Scroll(const BfState& state, bool inShop) {
    // The price shows only in the shop with no scroll held; otherwise come the count and, while
    // bfSpd is at least 1, its seconds.
    if (inShop && state.bfScr == 0) {
        return Worded("MUA\n{}", BfShop::kScroll.price);
    }
    const std::string running =
        state.bfSpd >= 1 ? fmt::format(" · {}", SecondsOf(state.bfSpd)) : "";
    return fmt::format("THẦN HÀNH\n{}{}", state.bfScr, running);
}

std::string_view Shop(const BfState& state, bool inShop) {
    if (inShop) {
        return "QUÂN NHU: CHẠM BÌNH ĐỂ MUA (QUÂN LƯƠNG)";
    }
    // Scrolls don't count here: the hint to go home comes when both kinds of bottles are out, and
    // only during the fight.
    const bool hasNone = state.bfPot == 0 && state.bfMana == 0;
    return hasNone && state.bfPhase == BfCodes::FIGHTING
               ? "HẾT THUỐC — VỀ SÂN NHÀ (VÒNG XANH) ĐỂ MUA"
               : "";
}

}  // namespace BfTexts

std::string BfGlory::RankLine(int ownEnt) const {
    const auto own = std::ranges::find(bfGlory, ownEnt, &BfGloryRow::ent);
    if (own == bfGlory.end()) {
        return "";
    }
    const std::string streak = own->streak >= 2 ? fmt::format(" · chuỗi {}", own->streak) : "";
    return fmt::format("{} · {} điểm · hạng {}/{}{}", BfTitle(own->title), own->points,
                       own - bfGlory.begin() + 1, bfGlory.size(), streak);
}

std::string BfGlory::Board(int ownEnt, const Find& find) const {
    constexpr int kBest = 5;
    std::string board = fmt::format("<color=#FFD980>{}</color>\n", ZARN_I18N::T("BẢNG CHIẾN CÔNG"));
    for (int rank = 0; rank < Count(bfGlory); ++rank) {
        const BfGloryRow& row = bfGlory[rank];
        const bool isOwn = row.ent == ownEnt;
        // Skips instead of stopping, as the own row may come later: ranked 8th, he is shown under
        // the first five with his true number.
        if (rank >= kBest && !isOwn) {
            continue;
        }
        const std::string line =
            fmt::format("{}. {}  {}  {} {}  {}/{}/{}", rank + 1, ZARN_I18N::T(BfTitle(row.title)),
                        BfGloryName(find(row.ent)), row.points, ZARN_I18N::T("điểm"), row.kills,
                        row.deaths, row.assists);
        board += isOwn ? fmt::format("<color=#FFE680>{}</color>\n", line) : line + "\n";
    }
    return board;
}

std::string BfGlory::Describe(int ownEnt, const Find& find) const {
    std::string rows;
    // Unlike Board it stops after four rows, so the own hero is missing when he ranks lower.
    for (const BfGloryRow& row : bfGlory | std::views::take(4)) {
        rows += fmt::format(" {} {}d {}/{}/{} chuoi {}{}", BfGloryName(find(row.ent)), row.points,
                            row.kills, row.deaths, row.assists, row.streak,
                            row.ent == ownEnt ? " (TOI)" : "");
    }
    return rows;
}

}  // namespace Orvessa::Keepwright
