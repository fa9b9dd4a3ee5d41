/*
 * Plays a finished battle report in the scout viewer, as a coroutine. It opens the viewer, aims
 * the camera between the hero and the arriving bandits, starts the playback, then waits until the
 * viewer is closed or a deadline passes. Without a viewer it ends at once.
 */
#include "features/bandits/fight_replay.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The hero, and some of the ground over which the bandits come.
void LookAtFight(const Data::BattleReport& report) {
    constexpr float kZoom = 7;
    constexpr float kTowardTheForest = 0.25f;
    const auto hero = std::ranges::find(report.buildings, Data::BuildingTag::kDefendingMaster,
                                        &Data::Building::zarnTag);
    // The first frame that has units tells where the attack comes from; its first unit stands for
    // them all.
    const auto attack = std::ranges::find_if(
        report.frames, [](const Data::BattleFrame& frame) { return !frame.units.empty(); });
    if (hero == report.buildings.end() || attack == report.frames.end()) {
        return;
    }
    // The battle grid's offset is taken off the building's position before it is mixed with a
    // unit's, which is used as it is. With the post at (20, 20) and the edge at (20, 0), a quarter
    // of the way gives (20, 15).
    const Vec2 post = Vec2(hero->x, hero->y) - Vec2(Data::battleGridOffset);
    const Vec2 edge(attack->units.front().x, attack->units.front().y);
    const Vec3 middle = UI_Main::instanse->_grid->PointToWorld(Lerp(post, edge, kTowardTheForest));
    CameraController::instanse->FocusCamera(middle, kZoom);
}

}  // namespace

Steps ReplayFight(Data::BattleReport report) {
    constexpr float kGraceSeconds = 6;
    const Handle<UI_Scout> viewer = UI_Scout::instanse;
    if (!viewer) {
        co_return;
    }
    viewer->Open(Player::instanse->data, Data::BattleType::normal, report);
    viewer->_reportTitle->SetText("Đánh Sơn Tặc");  // it has just been fought, and is news
    co_await NextFrame();
    LookAtFight(report);
    viewer->PlayReplyFirstTime();
    Log::Info("[ZARN_BANDIT] phat lai tran Son Tac ({} khung)", report.totalFrames);

    const float seconds = Data::battleFrameRate * static_cast<float>(report.totalFrames);
    // The lambda keeps its own copy of the deadline, hence mutable. For a fight of 30 seconds it
    // starts 36 seconds from now; while isStarted holds it is at least 6 seconds away, so time can
    // run out only when isStarted is false.
    co_await Until([=, latest = Time::Now() + seconds + kGraceSeconds]() mutable {
        // A slow machine plays it slower than the clock, and shows it to its end all the same.
        if (viewer && viewer->isStarted) {
            latest = std::max(latest, Time::Now() + kGraceSeconds);
        }
        return !viewer || !viewer->isActive() || Time::Now() >= latest;
    });
    // Asked again because the viewer may have been closed or destroyed during the wait.
    if (viewer && viewer->isActive()) {
        viewer->Back();
    }
    Log::Info("[ZARN_BANDIT] phat lai: nhan vat/tru quan ra don tren hinh {} lan (master)",
              ZARN_SliceBattle::tally.masterAttacks);
}

}  // namespace Orvessa::Keepwright
