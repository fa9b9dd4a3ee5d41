/*
 * Keeps the tower's last known state and shows it on a panel that is torn down and built anew for
 * each view. `Pick` chooses the floor list or one floor, and `Build` has `TowerViews` fill a fresh
 * canvas from `st`. While that canvas exists its `Poller` asks for the state whenever the shared
 * timer is due, and `OnPacket` stores the answer, then rebuilds or renews just the hint line.
 * `InstallTower` has to run first, as it ties the answers to `OnPacket`.
 */
#include "screens/tower/tower.hpp"

#include "core/format.hpp"
#include "core/periodic.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "screens/tower/floors.hpp"
#include "screens/tower/tower_views.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/send.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

Periodic poll{.seconds = 20};  ///< a rebuild leaves it alone

/// Lives on the panel's canvas, and so polls only while that is open.
class Poller : public Component {
    void Update() override {
        if (poll.IsDue(Time::Unscaled())) {
            ZARN_Tower::Send(TowerOperation::State, 0);
        }
    }
};

/// Differs between two states when more than the running times has changed.
std::string Key(const ZarnTowerState& state) {
    // The times count here just as running or run out: 500 seconds falling to 480 gives the same
    // key, 20 falling to 0 another. Of the log only the front entry is compared.
    return fmt::format("{}|{}|{}|{}|{}|{}|{}|{}", state.active, state.floor, state.score,
                       state.heroKo, state.uyThacToday, state.log.empty() ? "" : state.log.front(),
                       state.paidSec > 0, state.freeLeftSec > 0);
}

}  // namespace

void InstallTower() {
    AnswerRouter::Claim(ZARN_Tower::ID, ZARN_Tower::OnPacket);
}

void ZARN_Tower::Open() {
    poll.Hurry();
    Pick(kFloorList);
}

void ZARN_Tower::Close() {
    if (cv) {
        // `Build` puts up a canvas of the same name directly after this, so the old one is hidden
        // as well as destroyed.
        cv->GetNode()->SetActive(false);
        cv->GetNode()->Destroy();
    }
    cv = nullptr;
}

void ZARN_Tower::Pick(int index) {
    pick = index;
    Build();
}

void ZARN_Tower::DevPick(int index) {
    Pick(Clamp(index, 0, Count(FLOORS) - 1));
}

void ZARN_Tower::Build() {
    Close();
    cv = Kit::MakeCanvas("~ZARN_TowerPanel", CanvasOrder::kTower);
    cv->GetNode()->Add<Poller>();
    const Handle<Node> root = TowerViews::BuildFrame(cv);
    if (pick == kFloorList) {
        TowerViews::BuildGrid(root);
    } else {
        TowerViews::BuildFloor(root, pick);
    }
}

void ZARN_Tower::Send(TowerOperation operation, int floor) {
    SendRequest(ID, operation, floor);
}

void ZARN_Tower::OnPacket(Packet& packet) {
    const int operation = packet.ReadInt();
    const auto state = ReadRecord<ZarnTowerState>(packet);
    // Worked out before `st` is overwritten, as it compares the two. The first state and one that
    // carries a result count as changed.
    const bool changed = !st || Key(*st) != Key(state) || state.hasResult;
    st = state;
    Log::Info("[ZARN_TOWER] op {} | {} | suc {}{}", operation, st->status, st->score,
              st->message.empty() ? "" : " | " + st->message);
    if (st->hasResult && !st->message.empty()) {
        Toast(st->message);
    }
    // The state is stored even with the panel closed, since `Fight`, `Sum` and `Req` read it.
    if (!cv) {
        return;
    }
    if (changed) {
        Build();
    } else if (const Handle<Label> hint = cv->GetNode()->Find<Label>("R/Hint")) {
        hint->SetText(Sum());
    }
}

void ZARN_Tower::Fight(int index) {
    if (Stage::room.isOpen) {
        return;
    }
    if (st && st->heroKo) {
        Toast(
            fmt::format("Tướng đang DƯỠNG THƯƠNG {} — chờ hồi hoặc dùng Thuốc Trị Thương trong túi "
                        "đồ, rồi vào lại.",
                        ZARN_HeroInjuryUI::Clock(ZARN_HeroInjuryUI::KoLeft())));
        return;
    }
    // The toast shows one message at a time, so the warning goes in with the greeting.
    const std::string warning =
        IsTooWeakFor(index)
            ? fmt::format("Tầng này khó: sức tướng {} / đề nghị {} — đánh không nổi thì bấm RỜI.\n",
                          st->score, Req(index))
            : "";
    Close();
    // The key joins floor and account: index 2 for player 42 gives "ttt3_42@ttt".
    HeroHooks::enterWorldRoom(
        fmt::format("ttt{}_{}@ttt", index + 1, Player::instanse ? Player::instanse->data.id : 0));
    Toast(warning +
          fmt::format("THÔNG THIÊN THÁP tầng {} — hạ quái, nhặt Bạc. Lại gần DƯỢC SƯ để mua thuốc.",
                      index + 1));
}

std::string ZARN_Tower::Sum() {
    if (!st) {
        return "Đang tải…";
    }
    return fmt::format("{}  ·  Sức tướng {}  ·  Đánh thật còn {} hôm nay  ·  Lệnh Bài {}",
                       st->active
                           ? fmt::format("<color=#9BE37A>ĐANG TREO TẦNG {}</color>", st->floor)
                           : "Chưa treo",
                       st->score, Hm(st->freeLeftSec), Hm(st->paidSec));
}

std::string ZARN_Tower::Hm(int seconds) {
    // Whole minutes, rounded down: 3900 seconds give 1 and "05", 59 seconds give 0 and "00".
    return fmt::format("{} giờ {} phút", seconds / 3600, Format::Number(seconds % 3600 / 60, "00"));
}

int ZARN_Tower::Req(int index) {
    // Gives 0 before the first state has come and for an index that the state has no entry for.
    return st && InRange(index, st->req) ? st->req[index] : 0;
}

Ref<Sprite> ZARN_Tower::Icon() {
    return HeroArt::Picture("ZARN_BF/", "ev_thongthienthap");
}

Ref<Sprite> ZARN_Tower::FloorPic(int index) {
    return HeroArt::Picture("ZARN_BF/", fmt::format("ttt_f{:02}", index + 1));
}

}  // namespace Orvessa::Keepwright
