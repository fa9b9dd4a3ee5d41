#include "features/bandits/bandits.hpp"

#include <optional>
#include <string_view>

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/ui_scout.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/bandit_state.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/steps.hpp"
#include "engine/scene/time.hpp"
#include "features/bandits/fight_camera.hpp"
#include "features/market/rao_ticker.hpp"
#include "launch/device.hpp"
#include "net/sender.hpp"
#include "net/tidewire.hpp"
#include "session/answers/readers.hpp"
#include "session/input_lock.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPollSeconds = 30;
constexpr float kPollAfterReward = 0.5f;
constexpr float kPollAtHome = 1;  ///< a page that a battle leads to is open by then
constexpr const char* kServerFault = "Lỗi máy chủ.";

/// What the server says of a raid.
struct Answer {
    ZarnBanditStatus status;
    std::optional<ZarnBanditResult> result;  ///< only of a fight
    std::optional<Data::BattleReport> report;
};

void LogResult(const ZarnBanditResult& result) {
    std::string item = "-";
    if (result.item) {
        item = fmt::format("{} ({}){}", result.item->name, result.item->rarityName,
                           result.itemPending ? " HANG CHO" : "");
    }
    Log::Info("[ZARN_BANDIT] ket qua: {} | ha {}/{} | nhan vat {}% | Bac +{} | do {}",
              result.message, result.killed, result.total, result.heroDamagePct, result.silver,
              item);
}

/// Throws when any part cannot be read.
Answer ReadAnswer(Packet& packet) {
    const auto operation = static_cast<BanditOperation>(packet.ReadInt());
    Answer answer{.status = ReadRecord<ZarnBanditStatus>(packet)};
    if (operation == BanditOperation::Fight) {
        answer.result = ReadRecord<ZarnBanditResult>(packet);
        // A refusal has none.
        if (const int bytes = packet.ReadInt(); bytes > 0) {
            answer.report =
                Data::Desrialize<Data::BattleReport>(Data::Decompress(packet.ReadBytes(bytes)));
        }
    }
    return answer;
}

/// For tests that watch the log.
void LogAnswer(const Answer& answer) {
    const ZarnBanditStatus& status = answer.status;
    Log::Info(
        "[ZARN_BANDIT] trang thai: co dot {} | {} ten, ben {} | luot {}/{} | lan toi {}s | {}",
        Format::Bool(status.active), status.bandits, status.side, status.usedToday, status.perDay,
        status.nextInSeconds, status.message);
    if (answer.result) {
        LogResult(*answer.result);
    }
}

/// Before it begins: the hero, and some of the ground over which the bandits come.
void LookAtFight(const Data::BattleReport& report) {
    constexpr float kZoom = 6;
    constexpr float kTowardTheForest = 0.1f;
    const auto hero = std::ranges::find(report.buildings, Data::BuildingTag::kDefendingMaster,
                                        &Data::Building::zarnTag);
    const auto attack = std::ranges::find_if(
        report.frames, [](const Data::BattleFrame& frame) { return !frame.units.empty(); });
    if (hero == report.buildings.end() || attack == report.frames.end()) {
        return;
    }
    const Vec2 post = Vec2(hero->x, hero->y) - Vec2(Data::battleGridOffset);
    const Vec2 edge(attack->units.front().x, attack->units.front().y);
    const Vec3 middle = UI_Main::instanse->_grid->PointToWorld(Lerp(post, edge, kTowardTheForest));
    CameraController::instanse->FocusCamera(middle, kZoom);
}

/// Shows the fight for the player's own town in the viewer, and leaves that when it is over or the
/// player has left. Begin it at home.
Steps ReplayFight(Data::BattleReport report) {
    constexpr float kGraceSeconds = 6;
    const Handle<UI_Scout> viewer = UI_Scout::instanse;
    if (!viewer) {
        co_return;
    }
    viewer->Open(Player::instanse->data, Data::BattleType::normal, report);
    viewer->_reportTitle->SetText("Đánh Sơn Tặc");  // it has just been fought, and is news
    co_await NextFrame();
    if (!viewer || !viewer->isActive()) {
        co_return;  // a match has called the player away
    }
    LookAtFight(report);
    viewer->PlayReplyFirstTime();
    Log::Info("[ZARN_BANDIT] phat lai tran Son Tac ({} khung)", report.totalFrames);

    const float seconds = Data::battleFrameRate * static_cast<float>(report.totalFrames);
    co_await Until(
        [=, latest = Time::Now() + seconds + kGraceSeconds, camera = FightCamera()]() mutable {
            // A slow machine plays it slower than the clock, and shows it to its end all the same.
            if (viewer && viewer->isStarted) {
                camera.Follow(*viewer->field.battle);
                latest = std::max(latest, Time::Now() + kGraceSeconds);
            }
            return !viewer || !viewer->isActive() || Time::Now() >= latest;
        });
    if (viewer && viewer->isActive()) {
        viewer->Back();
    }
    Log::Info("[ZARN_BANDIT] phat lai: nhan vat/tru quan ra don tren hinh {} lan (master)",
              ZARN_SliceBattle::tally.masterAttacks);
}

Data::VillageExtent OwnVillage() {
    Data::VillageExtent village;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building) {
            const Footprint plot = building->GetFootprint();
            village.Include(building->id, plot.x, plot.y, plot.columns, plot.rows);
        }
    }
    return village;
}

}  // namespace

void ZARN_Bandit::Install() {
    AnswerRouter::Claim(ID, OnPacket);
    Application::started.Connect(Boot);
}

void ZARN_Bandit::Boot() {
    if (!I) {
        CreatePersistent<ZARN_Bandit>("~ZARN_Bandit");
    }
}

void ZARN_Bandit::OnCreated() {
    I = this;
    SessionEvents::ended.Connect(this, &ZARN_Bandit::Reset);
    SessionEvents::accountChanged.Connect(this, [this] { fighting = false; });
    Tidewire::OnDisconnectedFromServer.Connect(this, &ZARN_Bandit::DropFight);
}

bool ZARN_Bandit::Home() {
    const Handle<UI_Main> home = UI_Main::instanse;
    return Player::instanse && home && home->isActive() && home->_grid &&
           !home->_grid->buildings.empty() && !Stage::room.inWorld &&
           !Stage::AnyShowing({Stage::View::Battle, Stage::View::Scout});
}

void ZARN_Bandit::Request(BanditOperation operation, std::string_view uid, int tactic) {
    SendRequest(ID, operation, uid, tactic);
}

void ZARN_Bandit::OnPacket(Packet& packet) {
    Answer answer;
    try {
        answer = ReadAnswer(packet);
    } catch (...) {
        if (I) {
            I->DropFight();
        }
        throw;  // the router logs it
    }
    if (ZARN_Device::TestMode()) {
        LogAnswer(answer);
    }
    status = std::move(answer.status);
    if (answer.result && I) {
        lastResult = std::move(answer.result);
        I->OnResult(std::move(answer.report));
    }
}

void ZARN_Bandit::Update() {
    if (answerDue_ && Time::Unscaled() >= *answerDue_) {
        DropFight();
        Toast(kServerFault);
    }
    const bool home = Home();
    if (home) {
        Poll();
    } else if (status) {
        status.reset();  // or he would read, on coming home, of a raid that may be over
        poll = kPollAtHome;
    }
    if (home && status && status->active && !fighting) {
        if (shownUid != status->uid) {
            Spawn();
        }
        guard.Update();
    } else if (!shownUid.empty()) {
        Clear();
    }
    const bool announced = gang.IsShown() && !Stage::IsHomeCovered();
    panels.SetBanner(announced);
    // Whoever comes home from a match has to read first what becomes of his place there.
    const bool mayTell = announced && ToastLine::IsFree();
    if (mayTell && std::exchange(toldUid_, shownUid) != shownUid) {
        BanditPanels::TellNews(*status);
    }
    if (Stage::IsHomeCovered()) {
        panels.CloseTactics();
    }
    ZARN_RaoTicker::GivesWay = announced;
    gang.StepGang(Time::Delta());
    if (home && fighting && lastResult && !pendingReport && !rewardVisible) {
        ShowReward();
    }
    if (rewardVisible) {
        panels.SetReward(home);
    }
}

void ZARN_Bandit::Poll() {
    poll -= Time::Delta();
    // While a fight is awaited, a look would only bring its result a second time.
    if (poll <= 0 && !answerDue_) {
        poll = kPollSeconds;
        SendRequest(ID, BanditOperation::Status, "", 0, resultUid_.value_or(""));
    }
}

void ZARN_Bandit::Spawn() {
    Clear();
    shownUid = status->uid;
    const GangPlan plan = PlanGang(OwnVillage(), *status);
    guard.TakePost(plan);
    gang.Spawn(plan.ways);
    visibleBandits = gang.Size();
    panels.Announce(*status);
    Log::Info("[ZARN_BANDIT] hien {} Son Tac ben {}", visibleBandits, status->side);
}

void ZARN_Bandit::Clear() {
    gang.Clear();
    shownUid.clear();
    visibleBandits = 0;
    HeroGuard::Dismiss();
    panels.CloseTactics();
}

bool ZARN_Bandit::MayFight() const {
    return status && status->active && !fighting;
}

void ZARN_Bandit::Fight() {
    ZARN_Funnel::Ev("bandit_open");
    if (MayFight()) {
        panels.EnsureUi();
        panels.OpenTactics(*status);
    }
}

void ZARN_Bandit::FightWith(BanditTactic tactic) {
    if (!MayFight()) {
        return;
    }
    panels.CloseTactics();
    panels.SetMayFight(false);
    lastResult.reset();
    fighting = true;
    answerDue_ = Time::Unscaled() + kLostAfter;
    Request(BanditOperation::Fight, status->uid, static_cast<int>(tactic));
    Log::Info("[ZARN_BANDIT] nghenh chien uid {} the {}", status->uid, static_cast<int>(tactic));
}

void ZARN_Bandit::OnResult(std::optional<Data::BattleReport> report) {
    answerDue_.reset();
    panels.SetMayFight(true);
    Clear();
    fighting = lastResult->ok;
    if (!fighting) {
        Toast(lastResult->message.empty() ? kServerFault : lastResult->message);
        return;
    }
    resultUid_ = lastResult->uid;
    if (report) {  // else the fight's own answer was lost, and the reward shows at once
        Answers::AdoptBattleRules(report->zarnElemProfile, "bandit", report->zarnMoveLock > 0);
        pendingReport = std::move(report);
        Run(PlayReplay());
    }
}

void ZARN_Bandit::DropFight() {
    if (answerDue_) {
        answerDue_.reset();
        fighting = false;
        panels.SetMayFight(true);
        poll = 0;  // only the server knows whether it was fought
    }
}

/// A reward that the player has not closed shows again in the next session.
void ZARN_Bandit::Reset() {
    DropFight();
    pendingReport.reset();
    poll = kPollAfterReward;
    rewardVisible = false;
    panels.HideReward();
    Clear();
}

/// The reward follows as soon as the player is home again.
Steps ZARN_Bandit::PlayReplay() {
    // The player may have gone elsewhere before the answer came.
    if (Home()) {
        co_await ReplayFight(*pendingReport);
    }
    pendingReport.reset();
}

void ZARN_Bandit::ShowReward() {
    panels.ShowReward(*lastResult);
    rewardVisible = true;
    ZARN_SliceClient::RequestState();
}

void ZARN_Bandit::CloseReward() {
    panels.HideReward();
    rewardVisible = false;
    fighting = false;
    lastResult.reset();
    poll = kPollAfterReward;
}

}  // namespace Orvessa::Keepwright
