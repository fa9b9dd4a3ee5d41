/*
 * Shows a small strip during a battle with the stage, the hero's damage and his latest skill. Boot
 * adds the component, which builds its canvas hidden; SetBattleHud then shows or hides it, and the
 * closing of a battle hides it too. While it shows, Update rewrites the damage line from the live
 * battle and the tally.
 */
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
#include "ui/layout/middle_page.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

constexpr float kCastShownSeconds = 2.5f;
constexpr Color kBackground{0.05f, 0.04f, 0.035f, 0.62f};
constexpr Color kDamageInk{1.0f, 0.82f, 0.45f, 1.0f};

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
    const Handle<Node> root = MiddlePage::AddRoot(battleCanvas);
    AddPanel(root, "HudBg", {1330, 128, 1890, 236}, kBackground);
    AddBox(root, "HudEdge", {1330, 128, 1334, 236}, Kit::GOLD_D);
    hudStage = AddHeading(root, "HudStage", "", {1348, 134, 1880, 166}, 24);
    hudDmg = AddText(root, "HudDmg", "", {1348, 168, 1880, 232},
                     {.size = 18, .color = kDamageInk, .align = TextAlign::TopLeft});
    battleCanvas->SetActive(false);
}

void BattleStrip::SetBattleHud(bool on) {
    // The strip can be switched before it has been created; the call then has no effect.
    if (!instance) {
        return;
    }
    instance->battleCanvas->SetActive(on);
    if (on) {
        // Each showing starts a new tally. The title is written right after, so battleStage has to
        // be set before this call.
        instance->tally = {};
        instance->RefreshBattleHud();
    }
}

void BattleStrip::RefreshBattleHud() {
    if (ZARN_SliceClient::battleStage == GBOSS_STAGE) {
        return hudStage->SetText("BOSS BANG");
    }
    // The name stays empty if no state is held or the stage is not in it; the number is shown
    // either way.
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

void BattleStrip::Update() {
    if (!battleCanvas->ActiveSelf()) {
        return;
    }
    // The tally knows only the blows that had a number, and skills mostly have none.
    const std::shared_ptr<Battle> battle = Stage::LiveBattle();
    // The live battle's own figures come first, and the tally stands in when there is none. The
    // skill count below is taken from the tally in both cases.
    const double damage = battle ? Sim::HeroDealt(battle->stats) : tally.heroDamageShown;
    std::string line =
        fmt::format("Sát thương (tạm tính): {}   ·   chiêu ×{}", WrittenNumber(RoundToInt(damage)),
                    tally.heroSkillShown + tally.heroSkill2Shown);
    // Empty until the first skill. One cast at 10.0 is shown until just before 12.5.
    if (tally.lastSkillT && Time::Now() - *tally.lastSkillT < kCastShownSeconds) {
        line += "\n<color=#FFD27A>Vừa ra:  " + tally.lastSkillText + "</color>";
    }
    hudDmg->SetText(line);
}

}  // namespace Orvessa::Keepwright
