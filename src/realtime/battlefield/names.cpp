/*
 * Chooses the fixed words for structures, ranks and streaks, and the names of heroes. Numbers
 * outside a table fall back to an entry at its edge or to a general word.
 */
#include "realtime/battlefield/names.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kTowers[] = {"THÁP TRÊN", "THÁP GIỮA", "THÁP DƯỚI"};
constexpr std::string_view kGates[] = {"CỔNG TRÊN", "CỔNG GIỮA", "CỔNG DƯỚI"};

constexpr std::string_view BF_TITLES[] = {"NGUYÊN SOÁI", "PHÓ TƯỚNG", "THỐNG LĨNH", "HIỆU ÚY",
                                          "BINH SĨ"};

struct StreakWord {
    int from = 0;
    std::string_view word;
};
// Must stay sorted from high to low, because the first row that fits is taken.
constexpr StreakWord kStreakWords[] = {
    {10, "ĐỘC BÁ VÕ LÂM"}, {7, "VÔ ĐỊCH THIÊN HẠ"}, {5, "SÁT KHÍ NGẬP TRỜI"}, {0, "TAM LIÊN TRẢM"}};

}  // namespace

std::string_view BfBldName(const BfStructure& structure) {
    // A lane past the last one counts as the last, which keeps the index inside the tables. Inner
    // towers and halls ignore it.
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

std::string_view BfTitle(int title) {
    // Held within the table: -1 gives the first rank, 9 the last.
    return BF_TITLES[std::clamp<int>(title, 0, std::size(BF_TITLES) - 1)];
}

std::string_view BfStreakWord(int streak) {
    // A streak of 6 passes the rows of 10 and 7 and stops at 5. The row of 0 catches the smaller
    // ones.
    return std::ranges::find_if(kStreakWords,
                                [=](const StreakWord& word) { return streak >= word.from; })
        ->word;
}

}  // namespace Orvessa::Keepwright
