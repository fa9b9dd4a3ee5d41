// The boss whom all members of a clan wear down together.
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/views.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright {
using namespace GuildWarColors;
using namespace HeroParts;
namespace {

using enum TextAlign;

constexpr Color kTrack{0.18f, 0.12f, 0.10f, 1};
constexpr Color kHealth{0.78f, 0.18f, 0.12f, 1};

// A defeated boss is announced one level up: after level 4 the text names level 5. The health is
// then left out.
std::string HealthText(const ZarnGwarState& state) {
    return state.bossDefeated
               ? fmt::format("ĐÃ BỊ HẠ — tuần sau có boss mới (cấp {})", state.bossLevel + 1)
               : fmt::format("Máu chung của bang: {} / {}", WrittenNumber(state.bossHp),
                             WrittenNumber(state.bossHpMax));
}

void AddHealth(Handle<Node> root, const ZarnGwarState& state) {
    // The bar lies 4 units inside its track on each side and is 1512 wide when full. Half the
    // health gives 756, measured from the left edge at 204.
    constexpr Edges kBar{204, 274, 1716, 310};
    AddBox(root, "BBarBg", {200, 270, 1720, 314}, kTrack);
    // At a share of zero no bar is added, rather than one without width.
    if (const float share = Share(state.bossHp, state.bossHpMax); share > 0) {
        AddBox(root, "BBar", Edges::Sized(kBar.l, kBar.t, share * kBar.Width(), kBar.Height()),
               kHealth);
    }
    AddLine(root, "BHp", HealthText(state), {200, 274, 1720, 310},
            {.size = 24, .color = INK, .align = Center, .bold = true});
}

// Shows at most ten, in the order in which the state lists them. The first has the gold colour,
// and ranks count from 1 while the node names count from 0. An empty list puts its notice where
// the first row would be.
void AddContributors(Handle<Node> root, const ZarnGwarState& state) {
    constexpr int kShown = 10;
    constexpr Edges kFirst{200, 456, 1200, 488};
    AddHeading(root, "BTopH", "GÓP SỨC TUẦN NÀY", {200, 420, 900, 450}, 22);
    if (state.bossTop.empty()) {
        AddLine(root, "BTop0", "Chưa ai đánh — hãy là người đầu tiên.", kFirst, {.color = DIM});
    }
    for (int i = 0; i < std::min(kShown, Count(state.bossTop)); ++i) {
        AddLine(root, fmt::format("BTop{}", i),
                fmt::format("{}.  {}", i + 1, Untagged(state.bossTop[i])), kFirst.Row(i, 2),
                {.color = i == 0 ? Kit::GOLD : INK});
    }
}

}  // namespace

// Needs a state, which AddBody has tested before it calls this.
void GuildWarViews::RenderBoss(Handle<Node> root) {
    const ZarnGwarState& state = *ZARN_GuildWarUI::war.state;
    // The same condition as in FightBoss. That one tests again at the press, because a newer
    // answer may have come while the drawn page was waiting for the pointer to be released.
    const bool mayFight = !state.bossDefeated && state.bossTries > 0;
    AddLine(root, "BName", fmt::format("Hắc Phong Ma Tôn  ·  cấp {}", state.bossLevel),
            {200, 210, 1100, 256}, {.size = 34, .color = INK, .bold = true});
    AddLine(root, "BTries", fmt::format("Lượt hôm nay: {}/{}", state.bossTries, state.bossDaily),
            {1100, 212, 1720, 254},
            {.size = 26, .color = state.bossTries > 0 ? OK : DIM, .align = Right});
    AddHealth(root, state);
    AddText(root, "BRule",
            fmt::format("Mọi thành viên cùng đánh một boss: mỗi lượt trừ đúng sát thương bạn gây "
                        "ra. Hạ boss: mỗi người góp sức +{} Bạc + cơ hội đồ Tím / Cam / Vàng; "
                        "người gây nhiều nhất chắc 1 món Tím.",
                        WrittenNumber(state.bossSilver)),
            {200, 330, 1720, 400}, {.size = 21, .color = DIM, .align = TopLeft});
    AddContributors(root, state);
    AddLine(root, "BLoss", "Lính thả ra trận không trở về.", {780, 900, 1340, 970},
            {.size = 20, .color = DIM, .align = Right});
    // The button stays in place when fighting is not possible and carries the reason. Defeat is
    // named before a lack of tries, so a player with neither boss nor tries reads that the boss
    // has fallen.
    AddButton(root, "BGo", "ĐÁNH BOSS", {1360, 900, 1720, 970},
              {.size = 30,
               .primary = mayFight,
               .enabled = mayFight,
               .whyNot = state.bossDefeated ? "ĐÃ BỊ HẠ — tuần sau có boss mới"
                                            : "Hôm nay hết lượt đánh boss. Mai lại có."},
              ZARN_GuildWarUI::FightBoss);
    AddMessage(root, {160, 972, 1760, 1012}, 24);
}

}  // namespace Orvessa::Keepwright
