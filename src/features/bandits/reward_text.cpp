/*
 * Builds the text that tells the player how a raid went and what it brought. RewardText joins the
 * tactic, the course of the fight, the gains and the item, in that order; the helpers read the
 * same result and return their parts with line breaks and colour tags already in them.
 */
#include "features/bandits/reward_text.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/numbers.hpp"
#include "features/bandits/tactics.hpp"

namespace Orvessa::Keepwright {
namespace {

std::size_t TacticOf(const ZarnBanditResult& result) {
    // Forced into the table's range, so that at() finds a name for any number: -1 becomes 0, and
    // one too large becomes the last index.
    return Clamp(result.tactic, 0, Count(TACTIC_NAME) - 1);
}

std::string TacticLine(const ZarnBanditResult& result) {
    std::string line = fmt::format("Thế trận: <b>{}</b>", TACTIC_NAME.at(TacticOf(result)));
    // At 100 or less the bandits' strength goes unmentioned; 150 is shown as ×1.5.
    if (result.powerPct > 100) {
        line += "  ·  Sơn Tặc mạnh ×" + Format::Number(result.powerPct / 100.0, "0.0");
    }
    return line + "\n";
}

std::string FightLines(const ZarnBanditResult& result) {
    const std::string troops = result.troopsOut < 1
                                   ? "Không có quân sẵn sàng để ra nghênh chiến"
                                   : fmt::format("{} quân ra nghênh chiến, quân gây {}% sát thương",
                                                 result.troopsOut, result.troopDamagePct);
    return fmt::format(
        "Hạ {}/{} Sơn Tặc  ·  {} giây  ·  làng hư hại {}% (chỉ trong trận)\n"
        "Nhân vật môn phái gây {}% sát thương\n{}\n\n",
        result.killed, result.total, result.seconds, result.destructionPct, result.heroDamagePct,
        troops);
}

const char* AdviceFor(const ZarnBanditResult& result) {
    constexpr int kGoodHeroPct = 25;
    // The first shortcoming found decides. With troops out and the hero at 25% or more, neither of
    // the two applies, and the advice is to try the other tactic.
    if (result.troopsOut < 1) {
        return "Chưa có quân ra trận: huấn luyện quân trước đợt sau.";
    }
    if (result.heroDamagePct < kGoodHeroPct) {
        return "Tướng gây ít sát thương: nâng võ công, trang bị cho tướng.";
    }
    return TacticOf(result) == static_cast<std::size_t>(BanditTactic::Intercept)
               ? "Thử THỦ QUANH SẢNH CHÍNH: đứng gần trụ phòng thủ."
               : "Thử ĐÓN ĐẦU BÌA RỪNG: chặn địch trước khi vào làng.";
}

std::string ItemLines(const ZarnBanditResult& result) {
    // An item is shown whatever victory says. The advice at the end is reached only by a raid that
    // was lost and brought no item.
    if (result.item) {
        return fmt::format("Trang bị: <b>{}</b> ({}){}", result.item->name, result.item->rarityName,
                           result.itemPending ? "\n<color=#E0A060>Túi đầy — phần thưởng đang được "
                                                "giữ, sẽ vào túi khi có chỗ.</color>"
                                              : "");
    }
    if (result.victory) {
        return "<color=#B8B0A0>Không rơi trang bị.</color>";
    }
    return fmt::format(
        "<color=#E0A060>Thua nên không rơi đồ. Làng không mất gì thật, đợt sau đánh lại.</color>\n"
        "<color=#9BE37A>Lần sau: {}</color>",
        AdviceFor(result));
}

}  // namespace

std::string RewardText(const ZarnBanditResult& result) {
    std::string gains = fmt::format("<b>Phần thưởng</b>\n+{} Bạc", result.silver);
    // Silver is listed even when it is 0, a stone only from tier 1 up.
    if (result.stoneTier > 0) {
        gains += fmt::format("  ·  +1 Đá Tẩy Luyện bậc {}", result.stoneTier);
    }
    return TacticLine(result) + FightLines(result) + gains + "\n" + ItemLines(result);
}

}  // namespace Orvessa::Keepwright
