/*
 * Checks the text shown after a fight by looking for fragments of what RewardText makes of a
 * result. A defeat ends in one piece of advice, and a victory lists the winnings.
 */
#include "features/bandits/reward_text.hpp"

#include <gmock/gmock.h>

namespace Orvessa::Keepwright {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

TEST(BanditReward, AdvisesAfterADefeatByWhatWasWeak) {
    // The order of the checks matters: missing troops come first, even when the hero did 90
    // percent. Next comes a hero below 25 percent, with 24 and 25 on either side of the limit.
    // After that the advice is to try the other tactic.
    const struct {
        ZarnBanditResult result;
        const char* advice;
    } cases[] = {{{.heroDamagePct = 90}, "huấn luyện quân"},
                 {{.heroDamagePct = 24, .troopsOut = 5}, "nâng võ công"},
                 {{.heroDamagePct = 25, .troopsOut = 5, .tactic = 0}, "Thử THỦ QUANH SẢNH CHÍNH"},
                 {{.heroDamagePct = 30, .troopsOut = 5, .tactic = 1}, "Thử ĐÓN ĐẦU BÌA RỪNG"}};
    for (const auto& [result, advice] : cases) {
        EXPECT_THAT(RewardText(result), AllOf(HasSubstr("Lần sau: "), HasSubstr(advice)));
    }
}

TEST(BanditReward, NamesTheGangsStrengthAndWhatWasWon) {
    ZarnBanditResult won{.victory = true, .silver = 40, .powerPct = 150, .stoneTier = 2};
    EXPECT_THAT(RewardText(won), AllOf(HasSubstr("Sơn Tặc mạnh ×1.5"),
                                       HasSubstr("+40 Bạc  ·  +1 Đá Tẩy Luyện bậc 2"),
                                       HasSubstr("Không rơi trang bị.")));
    // At 100 percent the gang has its usual strength, and the line with the factor is dropped.
    won.powerPct = 100;
    won.item = ZarnItem{.name = "Đao", .rarityName = "Xanh"};
    // A pending item is still named, with a note that the bag is full.
    won.itemPending = true;
    EXPECT_THAT(RewardText(won),
                AllOf(Not(HasSubstr("mạnh ×")), HasSubstr("Trang bị: <b>Đao</b> (Xanh)"),
                      HasSubstr("Túi đầy"), Not(HasSubstr("Không rơi"))));
}

}  // namespace
}  // namespace Orvessa::Keepwright
