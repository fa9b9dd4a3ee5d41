/*
 * Plays stronghold battles through the game's own screens and logs what the server reports beside
 * what the client has shown. `Fight` goes from the stronghold list through a look at the town, the
 * landing and the clash of the two masters to the loot, while `FightHeroOnly` ends a battle after
 * a set time and checks the damage. The steps share the `Autopilot`, the battle's tally and the
 * figures on the stage. A figure can vanish between two frames, so it is asked for again after a
 * wait. `LootAndBag` takes over where `Fight` stops, at the loot panel.
 */
#include "autopilot/steps/fight.hpp"

#include <algorithm>

#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "base/home/ui_main.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "session/hero_injury.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds that each frame of a fight lasts; it goes with `-zarnsimgameclock 1`.
constexpr NumberOption FrameSeconds{"-zarnfightstep"};

constexpr int kMiddleColumn = 22;

struct CameraStop {
    Int2 cell;
    float zoom = 0;
    const char* shot = "";
};

constexpr CameraStop kWallStops[] = {
    {.cell = {16, 22}, .zoom = 2.6f, .shot = "01_WALL_STRAIGHT"},
    {.cell = {28, 21}, .zoom = 2.9f, .shot = "02_WALL_CORNER"},
    {.cell = {22, 16}, .zoom = 2.4f, .shot = "03_WALL_GATE"},
    {.cell = {22, 21}, .zoom = 4.6f, .shot = "03b_WALL_WHOLE_LAYOUT"},
};
constexpr CameraStop kGateStops[] = {
    {.cell = {22, 14}, .zoom = 2.2f, .shot = "08_GATE_X"},
    {.cell = {14, 22}, .zoom = 2.2f, .shot = "09_GATE_Y"},
};

// Counts what the client has shown; the server's own numbers come in `ZarnBattleResult`.
const BattleTally& Shown() {
    return ZARN_SliceBattle::tally;
}

Steps ShotIf(Autopilot& run, bool wanted, std::string name) {
    if (wanted) {
        co_await run.Shot(name);
    }
}

Steps Tour(Autopilot& run, std::span<const CameraStop> stops) {
    for (const CameraStop& stop : stops) {
        co_await Cam(run, Cell(stop.cell.x, stop.cell.y), stop.zoom, /*settle=*/1.2f);
        co_await run.Shot(stop.shot);
    }
}

// The name is emptied as it is used, so one picture is taken however many steps ask for it.
// Without a figure the name is kept for a later call.
Steps TakeHeroShot(Autopilot& run, float zoom) {
    if (!run.heroShot.empty() && Stage::HeroNode()) {
        co_await Cam(run, Stage::HeroNode()->Position(), zoom, /*settle=*/0.3f);
        co_await run.Shot(std::exchange(run.heroShot, {}));
    }
}

// Needs the battle screen, since it reads the cards of `UI_Battle::instanse` without a test;
// `Fight` calls it after the march. The wall tour and the picture of the bar follow the plan, the
// gate tour a switch of the run.
Steps LookOverTown(Autopilot& run, FightPlan plan) {
    const Data::Unit hero = BattleHero(run);
    run.L("Chuong Mon (server): {} HP {} Cong {} | chieu Lv{} hoi {}s x{} lan {}", hero.zarnVisual,
          hero.health, Format::Number(hero.damage), hero.zarnSkillLevel,
          Format::Number(hero.zarnSkillCooldown), Format::Number(hero.zarnSkillMult),
          Format::Number(hero.zarnSkillSplash));
    if (plan.wallShots) {
        co_await Tour(run, kWallStops);
    }
    if (run.gateShots) {
        co_await Tour(run, kGateStops);
    }
    std::vector<std::string> cards;
    for (const Handle<UI_BattleUnit>& card : UI_Battle::instanse->bar.units) {
        cards.push_back(fmt::format("{} x{}", Data::ToString(card->id), card->count()));
    }
    run.L("THANH THA QUAN: {}", Strings::Join(cards, ", "));
    co_await Cam(run, Cell(kMiddleColumn, 14), /*zoom=*/3, /*settle=*/0.6f);
    co_await ShotIf(run, plan.fullShots, "00d_DEPLOY_BAR_" + plan.tag);
}

// The hero lands first, and the troops wait until the battle has started. On stage 1 he stands at
// (22,12), with the swordsmen's rows starting from (19,11) and the archers' from (19,8); on other
// stages these are (22,10), (19,9) and (19,6).
Steps DeployArmy(Autopilot& run, int stage) {
    const Int2 hero{kMiddleColumn, stage == 1 ? 12 : 10};
    if (!PlaceHero(hero)) {
        run.Abort("KHONG CO O CHUONG MON");
    }
    run.L("tha CHUONG MON ({},{})", hero.x, hero.y);
    co_await run.Require(BattleStarted, 15, "server xac nhan tran");
    co_await Seconds(0.3f);

    const RowShape rows{.length = 6, .pause = 0.08f};
    int placed =
        co_await DeployRows(Data::UnitID::barbarian, run.deployBarb, hero - Int2(3, 1), rows);
    placed += co_await DeployRows(Data::UnitID::archer, run.deployArch, hero - Int2(3, 4), rows);
    run.L("da tha {} quan (Dao Binh + Cung Thu)", placed);
}

// Neither wait is fatal: if the guards never shoot or the hero never lands a blow, that costs up
// to 40 seconds each and the fight goes on.
Steps WatchFirstBlows(Autopilot& run, bool fullShots) {
    co_await run.Wait([] { return Shown().guardAttacks > 0; }, 40, "cung thu thu thanh ban",
                      /*fatal=*/false);
    co_await ShotIf(run, fullShots, "05_ARCHER_DEFENDING");

    co_await run.Wait([] { return Shown().heroDamageShown > 0; }, 40, "Chuong Mon danh trung",
                      /*fatal=*/false);
    if (const Handle<Node> hero = Stage::HeroNode()) {
        co_await Cam(run, hero->Position(), /*zoom=*/2, /*settle=*/0.35f);
    }
    co_await ShotIf(run, fullShots, "06_PLAYER_SECT_MASTER");
    co_await TakeHeroShot(run, /*zoom=*/1.7f);
}

Steps WatchMasters(Autopilot& run, FightPlan plan) {
    // A missing master ends the wait too, so a stronghold without one does not use up the 45
    // seconds.
    co_await run.Wait([] { return Shown().masterAttacks > 0 || !ZARN_SliceBattle::masterSkin; }, 45,
                      "Chuong Mon phong thu danh", /*fatal=*/false);
    if (const Handle<Node> master = MasterFigure()) {
        co_await Cam(run, master->Position(), /*zoom=*/2, /*settle=*/0.3f);
        co_await ShotIf(run, plan.fullShots, "07_DEFENDER_SECT_MASTER");
    }

    co_await run.Wait([] { return MastersClose(2.2f) || !MasterFigure(); }, 30,
                      "hai Chuong Mon giao chien", /*fatal=*/false);
    // Wider than the 2.2 cells waited for, so that a pair that has drifted apart a little still
    // gets its picture. The test also guards `Mid`, which needs both figures; no frame passes
    // between the two calls.
    if (MastersClose(3)) {
        co_await Cam(run, Mid(), /*zoom=*/1.9f, /*settle=*/0.3f);
        co_await run.Shot("08_MASTER_VS_MASTER_" + plan.tag);
    }

    // Noted here so that a cast shown earlier does not end the wait. The hero's fall and the loot
    // panel end it as well, since no cast may follow them.
    const int casts = Shown().heroSkillShown;
    const auto hasCast = [casts] {
        return Shown().heroSkillShown > casts || !Stage::HeroNode() || LootVisible();
    };
    co_await run.Wait(hasCast, 30, "chieu Dao thi trien", /*fatal=*/false);
    if (Stage::HeroNode()) {
        co_await Seconds(0.12f);
        co_await run.Shot("09_DAO_SKILL_" + plan.tag);
    }
}

void LogResult(Autopilot& run, const ZarnBattleResult& result) {
    std::vector<std::string> drops;
    for (const ZarnItem& item : result.items) {
        drops.push_back(item.name);
    }
    run.L(
        "KET QUA (server): cu diem {} thang={} sao={} do={} | Chuong Mon Cong {} ST {} ({} don, {} "
        "chieu) | CM phong thu {} bi ha={} ST {} ({} chieu) | client: cung thu ban {}, CM thu danh "
        "{}, trung don {}, chet {}, hieu ung {}",
        result.stage, Format::Bool(result.victory), result.stars,
        drops.empty() ? "-" : Strings::Join(drops, "+"), result.heroAttack, result.heroDamage,
        result.heroHits, result.heroSkillHits, result.defenderMaster,
        Format::Bool(result.masterKilled), result.masterDamage, result.masterSkillHits,
        Shown().guardAttacks, Shown().masterAttacks, Shown().unitHits, Shown().unitDeaths,
        Shown().fxPlayed);
}

// Takes `heroHits` as ordinary blows and skill hits together. With attack 100, multiplier 2 and 10
// hits, 3 of them by skill, 7 are ordinary; the skills account for 600 and the expected total is
// 1300. A reported total of 1300 then gives (1300 - 600) / 7 = 100 for an ordinary blow. Without
// ordinary blows a "-" is logged, which avoids a division by zero.
void LogDamage(Autopilot& run, std::string_view tag, const ZarnBattleResult& result,
               float skillMult) {
    const int normal = result.heroHits - result.heroSkillHits;
    const float bySkills = skillMult * result.heroAttack * result.heroSkillHits;
    run.L(
        "KET QUA {} (server): Cong {} | {} don ({} thuong + {} chieu x{}) | tong ST {} | du kien "
        "tu Cong: {} | ST moi don thuong = {}",
        tag, result.heroAttack, result.heroHits, normal, result.heroSkillHits,
        Format::Number(skillMult), result.heroDamage,
        Format::Number(bySkills + normal * result.heroAttack),
        normal > 0 ? Format::Number((result.heroDamage - bySkills) / normal, "0.0") : "-");
}

}  // namespace

FixedStep FightFrames() {
    return FixedStep(FrameSeconds.Or(Time::CaptureStep()));
}

void TakeLargeArmy(Autopilot& run) {
    run.deployBarb = 30;
    run.deployArch = 14;
}

Steps Fight(Autopilot& run, FightPlan plan) {
    constexpr float kRecovery = 310;
    // Felled in the last fight, he would sit out this one.
    co_await run.Require([] { return ZARN_HeroInjuryUI::KoLeft() < 1; }, kRecovery,
                         "Chuong Mon lanh vet thuong");
    // Has to be a named local: the fixed frame length holds while it lives, here to the end of the
    // fight.
    const FixedStep frames = FightFrames();
    co_await OpenStrongholds(run, plan.stage);
    co_await Seconds(0.8f);
    co_await ShotIf(run, plan.fullShots, "00c_PVE_SELECT_" + plan.tag);
    co_await MarchOn(run, plan.stage);
    co_await Seconds(1.5f);
    co_await LookOverTown(run, plan);

    co_await DeployArmy(run, plan.stage);
    if (plan.fullShots) {
        co_await Seconds(0.9f);
        co_await Cam(run, Cell(kMiddleColumn, 12), /*zoom=*/2, /*settle=*/0.5f);
        co_await run.Shot("04_MORVALE_TROOPS");
        // Not awaited, so the 40 pictures, 0.11 seconds apart, are taken over some 4.4 seconds
        // while the next steps already move the camera.
        run.Run(GifFrames(run, "gif_" + plan.tag, /*count=*/40, /*every=*/0.11f));
    }
    co_await WatchFirstBlows(run, plan.fullShots);
    co_await WatchMasters(run, plan);
    co_await Cam(run, Cell(kMiddleColumn, 20), /*zoom=*/4.2f, /*settle=*/0.6f);
    co_await run.Shot("10_BATTLE_OVERVIEW_" + plan.tag);

    // Asks for the result as well as the panel, since `LogResult` is handed the dereferenced
    // result.
    co_await run.Require([] { return LootVisible() && ZARN_SliceClient::lastResult; }, 170,
                         "man CHIEN LOI PHAM");
    LogResult(run, *ZARN_SliceClient::lastResult);
    co_await Seconds(1.2f);
    co_await run.Shot("11_LOOT_" + plan.tag);
}

Steps FightHeroOnly(Autopilot& run, int stage, std::string tag, float seconds) {
    const FixedStep frames = FightFrames();
    co_await EnterStronghold(run, stage, " (chi Chuong Mon)");
    const Data::Unit hero = BattleHero(run);
    run.L("{} Chuong Mon (server gui): Cong {} Mau {} hinh {}", tag, Format::Number(hero.damage),
          hero.health, hero.zarnVisual);
    if (!PlaceHero({kMiddleColumn, 12})) {
        run.Abort("KHONG CO O CHUONG MON");
    }
    co_await run.Wait(BattleStarted, 15, "server xac nhan tran", /*fatal=*/true);
    co_await Cam(run, Cell(kMiddleColumn, 15), /*zoom=*/2.2f, /*settle=*/0.4f);

    const float end = Time::Now() + seconds;
    // Ends at whichever comes first: with 20 seconds allowed and the loot on show after 12, it
    // stops at 12.
    co_await Until([end] { return Time::Now() >= end || !InBattle() || LootVisible(); });
    // Comes before the surrender, while the hero's figure may still be on the stage.
    co_await TakeHeroShot(run, /*zoom=*/1.8f);
    if (SurrenderUnlessOver(run)) {
        run.L("dau hang sau {}s", Format::Number(seconds));
    }
    co_await WaitForLoot(run);
    if (ZARN_SliceClient::lastResult) {
        LogDamage(run, tag, *ZARN_SliceClient::lastResult, hero.zarnSkillMult);
    }
    co_await TakeLoot(run, /*pause=*/1);
    co_await Seconds(1);
}

// Moves on once a frame and asks for the chest anew, so that several drops are closed one after
// another. Without a chest it returns at once.
Steps PutChestAside() {
    while (ZARN_LootChest::I) {
        ZARN_LootChest::I->Next();
        co_await NextFrame();
    }
}

Steps LootAndBag(Autopilot& run, std::string tag) {
    // A copy, as the wait below still reads it frames later.
    const std::optional<ZarnBattleResult> result = ZARN_SliceClient::lastResult;
    std::vector<std::string> drops;
    for (const ZarnItem& item : result ? result->items : std::vector<ZarnItem>()) {
        drops.push_back(fmt::format("{}#{} icon {}", item.key, item.id, item.iconId));
    }
    run.L("CHIEN LOI PHAM {}: {}", tag, result ? Strings::Join(drops, ", ") : "-");
    // True when a result came without items. Without a result it is false, and the wait below
    // cannot be met.
    run.lastNoDrop = result && drops.empty();
    if (run.lastNoDrop) {
        run.L("CHIEN LOI PHAM {}: tran nay khong roi do (ti le) -> bo qua kiem tui", tag);
        co_return;
    }
    run.Click(LootVisible() ? LootScreen::instance->btnLootBag : Handle<Button>(), "MO TUI DO");
    // Matched by id, so an older piece with the same key does not pass for the new drop.
    const auto isInBag = [](const ZarnItem& item) {
        return GearScreen::FindItem(item.id) != nullptr;
    };
    const auto showsDrops = [&] {
        return IsPanelOpen(GearScreen::kName) && result &&
               std::ranges::all_of(result->items, isInBag);
    };
    co_await run.Wait(showsDrops, 15, "tui do co do moi", /*fatal=*/true);
    co_await PutChestAside();
    co_await Seconds(1);
}

Handle<Node> MasterFigure() {
    const Handle<ZARN_GuardSkin> skin = ZARN_SliceBattle::masterSkin;
    return skin && skin->ds ? skin->ds->GetNode() : Handle<Node>();
}

bool MastersClose(float cells) {
    const Handle<Node> hero = Stage::HeroNode();
    const Handle<Node> master = MasterFigure();
    return hero && master &&
           glm::distance(hero->Position(), master->Position()) <=
               cells * UI_Main::instanse->_grid->cellSize;
}

// Dereferences both figures, so call it right after `MastersClose` has said yes, with no wait
// between.
Vec3 Mid() {
    return (Stage::HeroNode()->Position() + MasterFigure()->Position()) / 2.0f;
}

}  // namespace Orvessa::Keepwright
