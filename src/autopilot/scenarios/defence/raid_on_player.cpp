#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/garrison.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/manuals.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/replay.hpp"
#include "base/pieces/building_points.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

const BattleTally& Shown() {
    return ZARN_SliceBattle::tally;
}

int DefenderCasts() {
    return ZARN_SliceBattle::totals.defenderSkillShown;
}

Steps LearnFirstSkill(Autopilot& run) {
    if (Autopilot::S()->tangKinhLevel > 0 && !KnowsSkill("SKILL_SL_DAO_21")) {
        co_await BuyAndLearn(run, "MANUAL_SL_DAO_21");
        co_await CloseToHome(run);
    }
}

/// What stands in the town, each kind with its number, in the order of the grid.
std::string Census() {
    std::vector<std::pair<std::string, int>> kinds;
    for (const BuildingOnGrid& each : UI_Battle::instanse->field.buildingsOnGrid) {
        const std::string kind =
            each.building ? fmt::format("{}/t{}", Data::ToString(each.building->data().id),
                                        each.building->data().zarnTag)
                          : "null";
        const auto known = std::ranges::find(kinds, kind, &std::pair<std::string, int>::first);
        if (known == kinds.end()) {
            kinds.emplace_back(kind, 1);
        } else {
            ++known->second;
        }
    }
    std::vector<std::string> texts;
    for (const auto& [kind, count] : kinds) {
        texts.push_back(fmt::format("{}={}", kind, count));
    }
    return Strings::Join(texts, ", ");
}

void LogDefender(Autopilot& run, const Data::Building& figure) {
    run.L(
        "SNAPSHOT: tag {} {} | hinh {} | HP {} Cong {} | chieu1 {} (hoi {} x{}) chieu2 {} (hoi {} "
        "x{} lan {})",
        figure.zarnTag, figure.zarnOwner, figure.zarnVisual, figure.health,
        Format::Number(figure.damage), figure.zarnSkillName,
        Format::Number(figure.zarnSkillCooldown), Format::Number(figure.zarnSkillMult),
        figure.zarnSkill2Name, Format::Number(figure.zarnSkill2Cooldown),
        Format::Number(figure.zarnSkill2Mult), Format::Number(figure.zarnSkill2Splash));
}

/// Logs the defending figures, and gives the owner's; empty without one.
Handle<Building> LogDefenders(Autopilot& run) {
    Handle<Building> master;
    for (const BuildingOnGrid& each : UI_Battle::instanse->field.buildingsOnGrid) {
        if (each.building && each.building->data().id == Data::BuildingID::guard) {
            const Data::Building& figure = each.building->data();
            LogDefender(run, figure);
            if (!master && figure.zarnTag == Data::BuildingTag::kDefendingMaster) {
                master = each.building;
            }
        }
    }
    return master;
}

Steps LookOverTown(Autopilot& run) {
    const std::vector<Data::Building>& town = UI_Battle::instanse->session.startbuildings;
    run.L("DIAG buildingsOnGrid: {} | startbuildings {} guard {}", Census(), town.size(),
          DefendersIn(town).size());
    if (const Handle<Building> master = LogDefenders(run)) {
        co_await Cam(run, VisualCenter(*master), /*zoom=*/1.7f, /*settle=*/1.2f);
        co_await run.Shot("09_DEFENDER_REAL_CHARACTER");
    }
    co_await Cam(run, Cell(22, 22), /*zoom=*/3.6f, /*settle=*/0.8f);
    co_await run.Shot("11a_GARRISON_BEFORE_BATTLE");
}

Steps DeployArmy(Autopilot& run, int swordsmen, int archers) {
    if (!PlaceHero({22, 4})) {
        run.Abort("KHONG CO O NHAN VAT (PvP)");
    }
    co_await run.Require(BattleStarted, 15, "server xac nhan tran PvP");
    co_await Seconds(0.3f);
    int placed =
        co_await DeployRows(Data::UnitID::barbarian, swordsmen, {19, 3}, RowShape{.length = 8});
    placed += co_await DeployRows(Data::UnitID::archer, archers, {19, 1},
                                  RowShape{.length = std::max(1, archers)});
    run.L("da tha nhan vat + {} quan", placed);
}

Steps WatchDefence(Autopilot& run) {
    if (const Handle<Node> hero = Stage::HeroNode()) {
        co_await Cam(run, hero->Position(), /*zoom=*/1.8f, /*settle=*/0.3f);
        co_await run.Shot("08_ATTACKER_CHARACTER");
    }
    co_await run.Wait([] { return Shown().guardAttacks > 0 || Shown().masterAttacks > 0; }, 45,
                      "tru quan / nhan vat thu danh", /*fatal=*/false);
    co_await Cam(run, Cell(22, 20), /*zoom=*/2.6f, /*settle=*/0.3f);
    co_await run.Shot("11_GARRISON_BATTLE");

    co_await run.Wait([casts = DefenderCasts()] { return DefenderCasts() > casts; }, 60,
                      "nhan vat chu thanh dung vo cong DA HOC", /*fatal=*/false);
    if (const Handle<Node> master = MasterFigure()) {
        co_await Cam(run, master->Position(), /*zoom=*/1.8f, /*settle=*/0.05f);
    }
    co_await run.Shot("12_DEFENDER_USES_LEARNED_SKILL");
    run.L("client: tru quan ban {} | thu danh {} | vo cong thu {} | chieu cong {}",
          Shown().guardAttacks, Shown().masterAttacks, DefenderCasts(), Shown().heroSkillShown);
}

Steps TakeResult(Autopilot& run) {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    co_await run.Wait([screen] { return screen->_endPanel->ActiveInHierarchy(); }, 170,
                      "man ket qua tran", /*fatal=*/true);
    co_await Seconds(1.5f);
    co_await run.Shot("13_RESULT");
    if (screen->_okButton->GetNode()->ActiveInHierarchy()) {
        screen->_okButton->clicked.Raise();
    }
    co_await run.Wait(Autopilot::Home, 20, "ve thanh", /*fatal=*/true);
}

}  // namespace

Steps AttackDefender(Autopilot& run) {
    const int swordsmen = RoundToInt(run.NumberOption("-zarnbarb", 16));
    const int archers = RoundToInt(run.NumberOption("-zarnarch", 8));
    co_await LearnFirstSkill(run);
    run.L("NGUOI DANH: {}", S3());
    co_await FindDefender(run, {.tries = 40,
                                .pause = 0.8f,
                                .notFound = "KHONG DO DUOC THANH NGUOI THU",
                                .logsEveryTry = true});
    co_await Seconds(1.5f);
    co_await LookOverTown(run);

    const FixedStep frames = FightFrames();
    co_await DeployArmy(run, swordsmen, archers);
    run.Run(GifFrames(run, "gif_DEFENSE_REAL_PLAYER", /*count=*/45, /*every=*/0.12f));
    co_await Seconds(1);
    co_await WatchDefence(run);
    co_await TakeResult(run);
}

}  // namespace Orvessa::Keepwright
