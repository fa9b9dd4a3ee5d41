#include "screens/hero/battle/battle_strip.hpp"

#include "data/guild_war_state.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/language/i18n.hpp"
#include "sim/battle.hpp"
#include "sim/damage/hits.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/canvas_order.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

constexpr float kCastShownSeconds = 2.5f;
constexpr Color kBackground{0.05f, 0.04f, 0.035f, 0.62f};
constexpr Color kDamageInk{1.0f, 0.82f, 0.45f, 1.0f};
constexpr Color kBossTrack{0.10f, 0.08f, 0.07f, 0.95f};
constexpr Color kBossRed{0.78f, 0.18f, 0.12f, 1.0f};

}  // namespace

void BattleStrip::Boot() {
    ZARN_SliceUI::I->GetNode()->GetOrAdd<BattleStrip>();
}

void BattleStrip::OnCreated() {
    instance = this;
    Stage::battleClosed.Connect(this, [] { SetBattleHud(false); });
    BuildBattleHud();
}

void BattleStrip::BuildBattleHud() {
    battleCanvas = ZARN_SliceUI::I->AddCanvas("~ZARN_SliceBattleHud", CanvasOrder::kBattleStrip);
    const Handle<Node> root = Kit::Root(battleCanvas);
    AddPanel(root, "HudBg", {1330, 128, 1890, 236}, kBackground);
    AddBox(root, "HudEdge", {1330, 128, 1334, 236}, Kit::GOLD_D);
    hudStage = AddHeading(root, "HudStage", "", {1354, 141, 1870, 173}, 24);
    hudDmg = AddText(root, "HudDmg", "", {1354, 174, 1870, 232},
                     {.size = 18, .color = kDamageInk, .align = TextAlign::TopLeft});
    constexpr Edges kBossBar{1330, 244, 1890, 284};
    boss_ = AddRow(root, "HudBoss", kBossBar, kBossTrack);
    bossFill_ = AddBox(boss_, "HudBossFill",
                       Edges{0, 0, kBossBar.Width(), kBossBar.Height()}.Inset(4, 4), kBossRed);
    bossFill_->SetFill({});
    bossHealth_ = AddLine(boss_, "HudBossHealth", "", {0, 0, kBossBar.Width(), kBossBar.Height()},
                          {.size = 22, .color = kWhite, .align = TextAlign::Center, .bold = true});
    bossHealth_->SetOutline(0.2f);
    battleCanvas->SetActive(false);
}

void BattleStrip::SetBattleHud(bool on) {
    if (!instance) {
        return;
    }
    instance->battleCanvas->SetActive(on);
    if (on) {
        instance->tally = {};
        instance->RefreshBattleHud();
    }
}

void BattleStrip::RefreshBattleHud() {
    const bool isBoss = ZARN_SliceClient::battleStage == GBOSS_STAGE;
    boss_->SetActive(isBoss);
    if (isBoss) {
        return hudStage->SetText("BOSS BANG");
    }
    std::string name;
    if (const auto& state = ZARN_SliceClient::state) {
        for (const ZarnStage& stage : state->stages) {
            if (stage.id == ZARN_SliceClient::battleStage) {
                name = stage.name;
            }
        }
    }
    hudStage->SetText(fmt::format("CỨ ĐIỂM {}  ·  {}", ZARN_SliceClient::battleStage, name));
}

/// The fight begins with what the clan's boss had left. What others take meanwhile shows only in
/// the report.
void BattleStrip::ShowBossHealth() {
    const std::shared_ptr<Battle> battle = Stage::LiveBattle();
    if (!battle || !boss_->ActiveSelf()) {
        return;
    }
    for (const Battle::Building& placed : battle->_buildings) {
        if (placed.building.zarnTag == Data::BuildingTag::kDefendingMaster) {
            const float left = std::max(0.0f, placed.health);
            bossFill_->fillAmount = left / std::max(1.0f, placed.MaxHealth());
            bossHealth_->SetText(
                fmt::format("Máu boss trong trận của bạn: {}", WrittenNumber(RoundToInt(left))));
        }
    }
}

void BattleStrip::Update() {
    if (!battleCanvas->ActiveSelf()) {
        return;
    }
    ShowBossHealth();
    // The tally knows only the blows that had a number, and skills mostly have none. At a clan's
    // boss the whole try counts, as its bar shows.
    const std::shared_ptr<Battle> battle = Stage::LiveBattle();
    const bool isBoss = boss_->ActiveSelf();
    const double damage = !battle  ? tally.heroDamageShown
                          : isBoss ? Sim::LostByMaster(*battle)
                                   : Sim::HeroDealt(battle->stats);
    std::string line = fmt::format(
        "{} {}   ·   chiêu ×{}", isBoss ? "Sát thương (tạm tính):" : "Nhân vật gây (tạm tính):",
        WrittenNumber(RoundToInt(damage)), tally.heroSkillShown + tally.heroSkill2Shown);
    if (tally.lastSkillT && Time::Now() - *tally.lastSkillT < kCastShownSeconds) {
        line += "\n<color=#FFD27A>Vừa ra:  " + tally.lastSkillText + "</color>";
    }
    hudDmg->SetText(line);
}

}  // namespace Orvessa::Keepwright
