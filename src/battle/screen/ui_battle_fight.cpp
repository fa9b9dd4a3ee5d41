// The battle screen from the first deployment to the result.
#include "battle/presentation/check_logs.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/search/ui_search.hpp"
#include "core/log.hpp"
#include "services/audio/sound_manager.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kHowToDeploy =
    "Chọn tướng hoặc lính ở góc dưới, rồi bấm xuống đất để thả quân.";

}  // namespace

// `_active` must imply a battle: `session.battle` is read below without a null check. The two
// timeout checks don't return, so the frame goes on after the way home is offered and a late
// answer can still be taken.
void UI_Battle::Update() {
    if (!_active) {
        return;
    }
    if (session.ResultTimedOut()) {
        OfferWayHome(
            "Chưa nhận được kết quả trận từ máy chủ — bấm nút đóng để về làng (kết quả sẽ cập nhật "
            "khi đồng bộ lại).");
        Log::Warning("[ZARN_NET] BATTLEEND khong ve sau 12 s -> hien nut ve lang");
    }
    if (session.StartTimedOut() || session.SearchTimedOut()) {
        OfferWayHome("Máy chủ chưa trả lời. Bấm RỜI TRẬN để về làng.");
    }
    // A `selectedUnit` below zero means that no troop is chosen, for example while a spell is
    // selected.
    heldDeployment_.Update(/*troopChosen=*/bar.selectedUnit >= 0 && !session.battle->end);
    zarnStartButton->GetNode()->SetActive(CanStartEarly() && !Stage::guildWar.viewOnly);
    if (session.battle->end) {
        // The figures stay where they are, but the last numbers are still on their way.
        Stage::RaidEvents::figuresPlaced.Raise();
        return;
    }
    // A session that is neither started nor ready gets no clock, yet its figures are still placed
    // below.
    if (session.isStarted()) {
        Fight();
    } else if (session.readyToStart()) {
        CountDown();
    }
    field.UpdateUnits();
    field.UpdateBuildings();
}

// Running out of time isn't enough to start: until the opponent's bytes are there, the last branch
// keeps running, even with `left` at or below zero.
void UI_Battle::CountDown() {
    const double left = Data::battlePrepDuration - session.Elapsed();
    if (Stage::guildWar.viewOnly) {
        ShowViewOnly();
    } else if (left <= 0 && session.HasOpponentBytes()) {
        StartBattle();
    } else {
        _timerText->SetText(MinutesAndSeconds(left));
    }
}

void UI_Battle::Fight() {
    // A slow device falls behind the wall clock: what is left is what the battle still has.
    _timerText->SetText(MinutesAndSeconds(Data::battleDuration - session.battle->Time()));
    // One step at most, and it catches up when it can.
    if (!session.IsStepDue()) {
        return;
    }
    session.Step();
    CheckLogs::Probe(*session.battle);
    // The bar is asked after the step, because troops still to be placed bear on whether the
    // battle is over.
    session.EndIfOver(bar.HaveUnitLeftToPlace());
    // `Update` calls this method only for a started battle, so a false here means that it ended
    // during this call.
    if (!session.isStarted()) {
        HideButtons();
    }
}

void UI_Battle::PlaceUnit(int x, int y) {
    if (Stage::guildWar.viewOnly || !session.HasOpponentBytes()) {
        return;
    }
    if (!bar.Selected()) {
        // The hint is for a player who can still act: in the preparation, or in a battle where
        // nothing has been sent or a hero is left. Otherwise a tap without a selection is silent.
        if (session.readyToStart() ||
            (session.isStarted() && (!session.HasSent() || bar.HaveHeroLeftToPlace()))) {
            Toast(kHowToDeploy);
        }
        return;
    }
    // Kept from before `TakeSelected`, so that the choice of queue below doesn't depend on what
    // the bar has selected afterwards.
    const bool isTroop = bar.selectedUnit >= 0;
    // The cell is tested before the battle starts and before the item leaves the bar, so a bad tap
    // costs neither.
    if (!(isTroop ? session.battle->CanAddUnit(x, y) : session.battle->CanAddSpell(x, y))) {
        Toast("Chỗ này có cây hoặc công trình. Hãy thả quân xuống đất trống.");
        return;
    }
    if (isTroop) {
        SoundManager::instanse->PlayZarn("ui_troop_deploy", /*volume=*/0.75f, /*minGap=*/0.09f);
    }
    // The first valid placement starts the battle and then goes on to queue the same item. Any
    // other state returns before `TakeSelected`, which leaves the item in the bar.
    if (session.readyToStart()) {
        StartBattle();
    } else if (!session.isStarted()) {
        return;
    }
    const ItemToAdd item{.id = bar.TakeSelected(), .x = x, .y = y};
    if (isTroop) {
        session.QueueUnit(item);
    } else {
        session.QueueSpell(item);
    }
}

// Both the button's visibility and its press go through this test, so a press is judged by the
// state at that moment.
bool UI_Battle::CanStartEarly() {
    return session._battleType == Data::BattleType::normal && session.readyToStart() &&
           session.HasOpponentBytes();
}

void UI_Battle::ZarnEarlyStart() {
    if (CanStartEarly()) {
        StartBattle();
        Toast(kHowToDeploy);
    } else {
        ++zarnEarlyIgnored;
    }
}

void UI_Battle::StartBattle() {
    if (Stage::guildWar.viewOnly) {
        return;
    }
    SoundManager& sound = *SoundManager::instanse;
    // The clip is compared first, so a battle track that is already set doesn't begin again.
    if (sound.musicSource->Clip() != sound.battleMusic) {
        sound.PlayMusic(sound.battleMusic);
    }
    ShowBattle();
    ++zarnStartCalls;
    session.Start(UI_Search::lastMatchId);
}

void UI_Battle::StartBattleConfirm(const Answers::BattleStart& answer) {
    // False means that the session didn't accept the answer, and the screen stays as it is. After
    // a true, a session that isn't started means that the server refused.
    if (!session.Confirm(answer)) {
        return;
    }
    if (session.isStarted()) {
        // A late answer takes back the way home that its delay brought.
        ShowBattle();
        loot.ZarnLootLayout(/*inBattle=*/true);
        loot.UpdateLoots(*session.battle);
    } else {
        OfferWayHome("Máy chủ không cho bắt đầu trận này. Bấm RỜI TRẬN để về làng.");
    }
}

void UI_Battle::OfferWayHome(std::string_view message) {
    ShowOnlyLeave();
    Toast(message);
}

void UI_Battle::BattleEnded(const Answers::BattleEnd& answer) {
    if (!session.TakeResult()) {
        return;
    }
    HideButtons();
    field.bars.RemoveAll();
    _infoPanel->SetActive(false);
    // The server's figures win where it sent them; a negative one falls back on what is known
    // here. With `serverVictory` at -1 and 2 stars the raid counts as won, but with 0 and the same
    // stars it is lost. A percentage of 0 is a real figure, while a battle type below 1 gives way
    // to the session's. The exchange empties the guild merit, so that the next result can't show
    // it again.
    ShowResult({.victory = answer.serverVictory >= 0 ? answer.serverVictory == 1 : answer.stars > 0,
                .stars = answer.stars,
                .percentage = answer.serverPercentage >= 0 ? answer.serverPercentage
                                                           : DestroyedPercent(*session.battle),
                .lootGold = answer.lootedGold,
                .lootElixir = answer.lootedElixir,
                .lootDark = answer.lootedDark,
                .trophyDelta = answer.trophies,
                .type = answer.serverBattleType >= 1
                            ? static_cast<Data::BattleType>(answer.serverBattleType)
                            : session._battleType,
                .guildMerit = std::exchange(Stage::guildWar.merit, "")});
}

}  // namespace Orvessa::Keepwright
