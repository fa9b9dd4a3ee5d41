/*
 * Writes what a raid can still win, and what it puts at stake, into a small table. The constructor
 * builds the rows once and switches them off; ZarnLootLayout chooses which to show and how high,
 * UpdateLoots rewrites the loot line from the simulation, and ShowStakes rewrites the trophy line.
 * The wording depends on the shared state in Stage::guildWar and ZARN_SliceClient::battleStage, so
 * both must be set before these calls.
 */
#include "battle/screen/loot_table.hpp"

#include "battle/screen/score_panel.hpp"
#include "data/guild_war_state.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "stage/raid.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kCream{1, 0.93f, 0.78f, 1};

// Indexes into kRows, and so into the rows and labels that the constructor makes from it: the
// order here must be that of kRows.
enum Row { kTitleRow, kGoldRow, kFoodRow, kWinRow, kLoseRow };

struct RowLook {
    std::string_view icon;
    std::string_view text;
    Color color;
};

constexpr RowLook kRows[] = {
    {"", "CHIẾN LỢI PHẨM", Kit::GOLD},
    {"Icons/gold", "Vàng: 0", kCream},
    {"Icons/elixir", "Lương thực: 0", kCream},
    {"ZARN_UI2/ui2_hud_seal", "Uy Danh nếu thắng: +0", {0.62f, 0.95f, 0.55f, 1}},
    {"ZARN_UI2/ui2_hud_seal", "Uy Danh nếu thua: -0", {1, 0.55f, 0.5f, 1}},
};

Handle<Label> FillRow(Handle<Node> row, const RowLook& look) {
    const bool hasIcon = !look.icon.empty();
    if (hasIcon) {
        Kit::Raw(row, "Icon", Template::Art(look.icon), Fractions({0, 0.1f}, {0.17f, 0.9f}));
    }
    const Handle<Label> label =
        Kit::Text(row, "Text", look.text, 26, look.color, TextAlign::Left,
                  Fractions({hasIcon ? 0.2f : 0.02f, 0}, {0.98f, 1}), Kit::kBold);
    label->SetAutoSize(10, 18);
    label->SetWrap(false);
    return label;
}

Handle<Label> AddHiddenNumber(Handle<Node> parent, std::string name) {
    const Handle<Label> label = Template::AddLabel(parent, std::move(name), {}, "0");
    label->GetNode()->SetActive(false);
    return label;
}

std::string LootLine(int gold, int elixir, int dark) {
    std::string line =
        fmt::format("Vàng {} · Lương {}", WrittenNumber(gold), WrittenNumber(elixir));
    if (dark >= 1) {
        line += " · Hắc lương " + WrittenNumber(dark);
    }
    return line;
}

std::string GuildWarLine(const Battle& battle) {
    return fmt::format("{} · phá {}%",
                       Stage::guildWar.viewOnly ? "Bang Chiến: XEM căn cứ" : "Bang Chiến",
                       DestroyedPercent(battle));
}

// The order of the tests matters: a clan boss comes first, then a guild war, and trophies are told
// only when neither applies. The guild war's shares of 45, 45 and 10 add up to 100.
std::string StakesLine(Data::BattleTrophies trophies, Data::BattleType type) {
    if (type == Data::BattleType::quest && ZARN_SliceClient::battleStage == GBOSS_STAGE) {
        return "Boss Bang: trừ máu chung · không đổi Uy Danh";
    }
    if (Stage::guildWar.attacking) {
        return "Chiến Công: Nhà Chính 45 · % phá 45 · nhanh 10";
    }
    return fmt::format(
        "Uy Danh: thắng <color=#9EF28C>+{}</color> · thua <color=#FF8C80>-{}</color>", trophies.won,
        trophies.lost);
}

}  // namespace

LootTable::LootTable(Handle<Node> parent)
    : _lootGoldText(AddHiddenNumber(parent, "gold")),
      _lootElixirText(AddHiddenNumber(parent, "elixir")),
      _lootDarkText(AddHiddenNumber(parent, "dark")),
      _winTrophiesText(AddHiddenNumber(parent, "winTrophies")),
      _looseTrophiesText(AddHiddenNumber(parent, "looseTrophies")) {
    zarnLootRoot =
        Kit::Panel(parent, "~ZARN_LootTable", "", {}, {0.06f, 0.05f, 0.04f, 0.5f})->GetRect();
    ZARN_NoTheme::Mark(zarnLootRoot);
    std::vector<Handle<Label>> labels;
    for (int row = 0; row < Count(kRows); ++row) {
        zarnLootRows[row] = AddRect(zarnLootRoot, fmt::format("Row{}", row));
        // Off until the layout asks for it: a row that ZarnLootLayout does not name stays hidden.
        zarnLootRows[row]->GetNode()->SetActive(false);
        labels.push_back(FillRow(zarnLootRows[row], kRows[row]));
    }
    zarnLootGold = labels[kGoldRow];
    zarnLootFood = labels[kFoodRow];
    zarnCupWin = labels[kWinRow];
    zarnCupLose = labels[kLoseRow];
    // The mode is still unset here, so even false counts as a change and the first layout is
    // carried out.
    ZarnLootLayout(false);
}

void LootTable::ZarnLootLayout(bool inBattle) {
    if (std::exchange(zarnLootMode, inBattle) == inBattle) {
        return;
    }
    // The table takes 0.08 of its parent's height for two rows and 0.04 for one, so a line keeps
    // its height when the battle starts.
    zarnLootRoot->Place(inBattle ? Fractions({0.012f, 0.795f}, {0.16f, 0.835f})
                                 : Fractions({0.012f, 0.755f}, {0.2f, 0.835f}));
    const auto show = [this](Row row, float bottom, float top) {
        zarnLootRows[row]->GetNode()->SetActive(top > bottom);
        zarnLootRows[row]->Place({.anchorMin = {0, bottom},
                                  .anchorMax = {1, top},
                                  .offsetMin = {6, 1},
                                  .offsetMax = {-6, -1}});
    };
    // At 0.5 the two rows share the table. At 0 the gold row fills it, and the win row, spanning 0
    // to 0, is switched off by the test above.
    const float divide = inBattle ? 0 : 0.5f;
    show(kGoldRow, divide, 1);
    show(kWinRow, 0, divide);
}

void LootTable::UpdateLoots(const Battle& battle) const {
    const Sim::LootedResources loot = battle.GetlootedResources();
    // What is left, and not what was taken: 5000 lootable with 1200 looted shows 3800.
    const int gold = loot.lootableGold - loot.lootedGold;
    const int elixir = loot.lootableElixir - loot.lootedElixir;
    const int dark = loot.lootableDark - loot.lootedDark;
    _lootGoldText->SetText(std::to_string(gold));
    _lootElixirText->SetText(std::to_string(elixir));
    _lootDarkText->SetText(std::to_string(dark));
    zarnLootGold->SetText(Stage::guildWar.attacking ? GuildWarLine(battle)
                                                    : LootLine(gold, elixir, dark));
    zarnLootFood->SetText("");
}

void LootTable::ShowStakes(Data::BattleTrophies trophies, Data::BattleType type) const {
    const bool stronghold = type == Data::BattleType::quest;
    // The parameter is a copy, so a stronghold's zeros reach the labels below without touching the
    // caller's stakes.
    if (stronghold) {
        trophies = {};
    }
    const bool isForClan =
        Stage::guildWar.attacking || (stronghold && ZARN_SliceClient::battleStage == GBOSS_STAGE);
    zarnLootRoot->GetNode()->SetActive(!stronghold || isForClan);  // a fort's reward comes later
    _winTrophiesText->SetText(std::to_string(trophies.won));
    _looseTrophiesText->SetText(stronghold ? "0" : fmt::format("-{}", trophies.lost));
    zarnCupWin->SetText(StakesLine(trophies, type));
    // The row was built in green. With cream as the base, only the two figures that carry a colour
    // of their own stand out.
    zarnCupWin->color = kCream;
    zarnCupLose->SetText("");
}

}  // namespace Orvessa::Keepwright
