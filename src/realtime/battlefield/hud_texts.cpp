/*
 * Turns the state of a match and a few counts into the short lines of the HUD. The functions store
 * nothing, so they can be called in any order. Those that return a view hand out literals, which
 * stay valid for good, while the others build a new string.
 */
#include "realtime/battlefield/hud_texts.hpp"

#include "core/numbers.hpp"
#include "realtime/battlefield/shop.hpp"
#include "realtime/battlefield/wording.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::BfTexts {

int SecondsOf(int ticks) {
    // A started second counts as a whole one: 2.1 s give 3, so a running time does not show 0
    // before its last tick is gone.
    return CeilToInt(static_cast<float>(ticks) * ZarnMpCore::DT);
}

std::string Clock(const BfState& state) {
    switch (state.bfPhase) {
        case BfCodes::OVER:
            return "HẾT TRẬN";
        case BfCodes::PREPARING:
            return fmt::format("CHUẨN BỊ {}", state.bfLeft);
        default:
            // `bfLeft` is in seconds: 125 gives 2:05, with the seconds padded to two digits.
            return fmt::format("{}:{:02}", state.bfLeft / 60, state.bfLeft % 60);
    }
}

std::string Record(const BfState& state) {
    return Worded("HẠ {} · CHẾT {} · HỖ TRỢ {}", state.bfK, state.bfD, state.bfA);
}

std::string_view BfWinWhy(int reason) {
    switch (reason) {
        case BfCodes::BY_HALL:
            return "NHÀ CHÍNH BỊ PHÁ";
        case BfCodes::BY_POINTS:
            return "HẾT GIỜ — THẮNG ĐIỂM";
        case BfCodes::BY_STRUCTURES:
            return "HOÀ ĐIỂM — CÔNG TRÌNH CÒN NHIỀU HƠN";
        case BfCodes::BY_DELIVERIES:
            return "HOÀ ĐIỂM — GIAO LƯƠNG NHIỀU HƠN";
        default:
            return "HOÀ";
    }
}

std::string WarEnd(const BfState& state, int team) {
    // The asking team's share comes first: with `bfS0` 40 and `bfS1` 25, team 0 reads 40 then 25,
    // and team 1 reads 25 then 40.
    const bool isFirst = team == 0;
    return fmt::format("{}Phá địch: {}% · Bị phá: {}%",
                       state.bfWinReason == BfCodes::BY_HALL ? "" : "HẾT GIỜ — ",
                       isFirst ? state.bfS0 : state.bfS1, isFirst ? state.bfS1 : state.bfS0);
}

std::string Hall(bool own, int seconds) {
    const std::string open = seconds >= 1 ? fmt::format(" · MỞ {}s", seconds) : "";
    return (own ? "NHÀ CHÍNH TA" : "NHÀ CHÍNH ĐỊCH") + open;
}

std::string Bottle(int held, int price, bool inShop) {
    // A full bag shows its count even in the shop, because nothing more can be bought.
    if (!inShop || held >= BfShop::kMostBottles) {
        return fmt::format("x{}", held);
    }
    // With price 30 and 2 held, the count follows the price as " · x2"; with none held the price
    // stands alone.
    return Worded("MUA {}", price) + (held > 0 ? fmt::format(" · x{}", held) : "");
}

std::string Scroll(const BfState& state, bool inShop) {
    if (inShop && state.bfScr == 0) {
        return Worded("MUA\n{}", BfShop::kScrollPrice);
    }
    // `bfSpd` is in ticks, hence the conversion; at 0 the suffix is left out.
    const std::string running =
        state.bfSpd >= 1 ? fmt::format(" · {}", SecondsOf(state.bfSpd)) : "";
    return fmt::format("THẦN HÀNH\n{}{}", state.bfScr, running);
}

std::string_view Shop(const BfState& state, bool inShop) {
    if (inShop) {
        return "QUÂN NHU: CHẠM BÌNH ĐỂ MUA (QUÂN LƯƠNG)";
    }
    // The reminder needs both kinds to be used up and the fight to be on; otherwise the line is
    // empty.
    const bool hasNone = state.bfPot == 0 && state.bfMana == 0;
    return hasNone && state.bfPhase == BfCodes::FIGHTING
               ? "HẾT THUỐC — VỀ SÂN NHÀ (VÒNG XANH) ĐỂ MUA"
               : "";
}

}  // namespace Orvessa::Keepwright::BfTexts
