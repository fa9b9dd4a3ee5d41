/*
 * Runs the battle screen, from the first look at a town to the result. Display fills the deploy
 * bar, writes the labels and opens the town in the field and the session, which share one battle.
 * Update then drives the countdown or the fight, PlaceUnit turns taps into queued troops and
 * spells, and the server's answers arrive as signals that confirm, refuse or end the battle. When
 * an answer is overdue, the player is offered a way home, which a late answer takes back. Close
 * ends all of this and clears the shared guild war state.
 */
#include "battle/screen/ui_battle.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/leave_pages.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/deploy_advice.hpp"
#include "battle/ui_search.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "session/hero_injury.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BattleType;

constexpr std::string_view kNobodyFound = "Không tìm thấy đối thủ khác lúc này. Hãy thử lại sau.";
constexpr std::string_view kNoGoldToSearch =
    "Không đủ VÀNG để tìm trận (mỗi lần tìm / KẾ TIẾP đều tốn Vàng). Thu Vàng từ Mỏ Vàng rồi tìm "
    "lại.";
constexpr const char* kNoRoom =
    "Chỗ này có cây, tường, công trình hoặc lính gác. Hãy thả quân xuống đất trống.";

constexpr const char* kTooFar = "Chỗ này quá xa. Hãy thả quân gần hơn một chút.";

/// Troops can also be put down in a margin around the town's cells.
bool IsOnField(Int2 cell) {
    constexpr int kMargin = Data::battleGridOffset;
    constexpr int kSide = Data::gridSize + 2 * kMargin;
    return Footprint{-kMargin, -kMargin, kSide, kSide}.Contains(cell);
}

/// The view goes to him at once. Nothing happens unless he lives.
void FindHero() {
    constexpr float kAbove = 0.15f;    // of the way to the upper edge: a foe above him is seen, too
    constexpr float kFarthest = 3.6f;  // from where he stands out among his troops
    const Sim::Unit* hero = Stage::HeroUnit();
    if (hero != nullptr && hero->IsAlive()) {
        CameraController& camera = *CameraController::instanse;
        // A closer view is kept: 2.5 stays, while 5 comes in to 3.6, where the rise is 0.15 times
        // 3.6, or 0.54.
        const float zoom = std::min(camera.ZarnZoom(), kFarthest);
        const Vec3 rise(0, kAbove * zoom, 0);
        camera.FocusCamera(Stage::SimToWorld(hero->position) + rise, zoom);
        camera.AdjustBounds();
    }
}

/// For whoever has left the raid before its result, in the words that the server keeps for those
/// who have lost the connection.
std::string AccountOfLeft(const Answers::BattleEnd& raid) {
    std::vector<std::string> parts{fmt::format("Trận vừa rồi: {} sao", raid.stars)};
    if (raid.lootedGold > 0) {
        parts.push_back(fmt::format("+{} Vàng", WrittenNumber(raid.lootedGold)));
    }
    if (raid.lootedElixir > 0) {
        parts.push_back(fmt::format("+{} Lương", WrittenNumber(raid.lootedElixir)));
    }
    // A loss of trophies is no reward either, so a raid that brought nothing and cost 8 says both:
    // that there is no reward, and then Uy Danh -8.
    if (raid.lootedGold <= 0 && raid.lootedElixir <= 0 && raid.trophies <= 0) {
        parts.emplace_back("không có thưởng");
    }
    if (raid.trophies != 0) {
        parts.push_back(fmt::format("Uy Danh {:+}", raid.trophies));
    }
    return Strings::Join(parts, ", ");
}

void Tell(std::string_view text, std::string_view persianText) {
    const bool persian = Language::IsPersian();
    MessageBox::Open(MessageBox::kNotice, MessageBox::kUsualAlpha, true, Player::MessageResponded,
                     {std::string(persian ? persianText : text)}, {persian ? "باشه" : "OK"});
}

}  // namespace

// ---- Opening and leaving

void UI_Battle::Build(Handle<Node> canvas) {
    const auto [root, elements] = Template::AddScreen(canvas, "Battle");
    root->Add<UI_Battle>(elements);
}

UI_Battle::UI_Battle(Handle<Node> elements)
    : InfoPanel(InfoPanel::Build(elements)),
      EndPanel(EndPanel::Build(elements)),
      _elements(elements) {}

void UI_Battle::OnCreated() {
    instanse = this;
    _elements->SetActive(false);
    Stage::raid.damagePanel = _damagePanel;

    _closeButton->clicked.Connect(this, &UI_Battle::Close);
    _okButton->repeats = true;  // or the next press would be the second half of one ignored here
    _okButton->clicked.Connect(this, [this] {
        if (resultLook_.IsOver()) {
            Close();
        }
    });
    _findButton->clicked.Connect(this, &UI_Battle::Find);
    _findButton->refused.Connect([] { Toast(kNoGoldToSearch); });
    _surrenderButton->clicked.Connect(this, &UI_Battle::Surrender);
    zarnStartButton->clicked.Connect(this, &UI_Battle::ZarnEarlyStart);

    field.scoreChanged.Connect([this] {
        score.Show(*field.battle);
        loot.UpdateLoots(*field.battle);  // a clan war's line tells the same share
        // The first star frees the player of the cost: with 14 at stake, 14 is shown at 0 stars
        // and nothing from 1 on.
        ShowCostOfDefeat(field.battle->stars() > 0 ? 0 : trophiesAtStake_);
    });
    bar.heroSought.Connect([] {
        const Sim::Unit* hero = Stage::HeroUnit();
        if (hero != nullptr && !hero->IsAlive()) {
            Toast("Nhân vật đã trọng thương");
        }
        FindHero();
    });
    field.lootChanged.Connect([this] { loot.UpdateLoots(*field.battle); });

    Answers::findReceipt.Connect(this, &UI_Battle::FindAnswered);
    Answers::battleStarted.Connect(this, &UI_Battle::StartBattleConfirm);
    Answers::battleEnded.Connect(this, &UI_Battle::BattleEnded);
}

void UI_Battle::OnDestroyed() {
    field.LeaveStage();
    // The shared raid record holds a handle to this screen's damage panel, so it is emptied when
    // the screen goes.
    Stage::raid = {};
    Stage::SetShowing(Stage::View::Battle, false);
}

// Opens the screen on a town, or on the next one while it is already open. Gives false, and closes
// an open screen, when a room is open or there is no army to send. Stage::guildWar must be set
// beforehand: the deploy bar, the loot table and the stakes below all read it.
bool UI_Battle::Display(const Data::Player& player, std::vector<Data::Building> buildings,
                        std::int64_t defender, BattleType battleType) {
    // A match may have begun since the player asked.
    if (Stage::room.isOpen || !FillDeployBar(battleType)) {
        // Left set, this would make the next raid count as part of the guild war.
        Stage::guildWar = {};
        if (_active) {
            Close();
        }
        return false;
    }
    field.LeaveStage();  // which may open the page that the last raid was begun from
    UI_Search::instanse->SetStatus(false);  // closed as a page, it would click
    LeavePages();
    ShowPlayerName(_playerNameText, player.name);
    if (battleType == BattleType::quest) {
        // A stronghold is named by the game, and not by a player.
        _playerNameText->SetText(ZARN_I18N::T(Data::DecodeString(player.name)));
    }
    // Needs the list while it is whole; OpenTown below takes it by move.
    ZarnOpponentSect(*this, buildings, battleType);
    ShowPreparation(battleType);
    loot.ZarnLootLayout(/*inBattle=*/false);
    const int held = Player::instanse->data.trophies;
    Data::BattleTrophies stakes = Data::GetBattleTrophies(held, player.trophies);
    stakes.lost = std::min(stakes.lost, held);  // nobody loses more than he has
    loot.ShowStakes(stakes, battleType);
    const bool isRaid = battleType == BattleType::normal && !Stage::guildWar.attacking;
    // Settled now and kept, because Close clears Stage::guildWar and BattleEnded may still need
    // the answer after the player has left.
    takesGoods_ = battleType != BattleType::quest && !Stage::guildWar.attacking;
    trophiesAtStake_ = isRaid ? stakes.lost : 0;
    ShowCostOfDefeat(trophiesAtStake_);
    // Only when coming from outside a battle: for a next opponent the camera already has the
    // battle's zoom, and Close is to bring back the earlier one.
    if (!_active) {
        homeZoom_ = CameraController::instanse->ZarnZoom();
    }
    SetStatus(true);
    if (UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(false);
    }
    OpenTown(std::move(buildings), defender, battleType);
    ZARN_SliceBattle::OnBattleDisplayed(*this, battleType);
    Stage::RaidEvents::displayed.Raise();
    return true;
}

// Gives whether there is an army to send, and tells the player when there is not. A normal raid
// sets the hero and clears inPve; other types use the hero already in battleHero.
bool UI_Battle::FillDeployBar(BattleType battleType) {
    if (battleType == BattleType::normal) {
        ZARN_SliceClient::battleHero = ZARN_SliceClient::PvpHero();
        ZARN_SliceClient::inPve = false;
    }
    bar.Clear();
    if (Stage::guildWar.viewOnly) {
        return true;  // nobody is deployed
    }
    if (battleType != BattleType::war && ZARN_SliceClient::battleHero) {
        bar.AddHero();
    }
    bar.AddArmy(Player::instanse->data);
    const bool heroFights = !ZARN_HeroInjuryUI::IsOutOfAction();
    // The card of a hero who is out of action does not make an army by itself; another card does.
    // With him fit, one card of any kind is enough.
    const bool hasArmy = std::ranges::any_of(bar.units, [&](const auto& card) {
        return heroFights || card->id != Data::UnitID::chuongmon;
    });
    if (!hasArmy) {
        Tell("You do not have any units for battle.", "هیچ سربازی برای حمله ندارید.");
    }
    return hasArmy;
}

// Answers through FillDeployBar, so it also shows that method's message and sets the raid's hero;
// then it empties the bar again.
bool UI_Battle::HasArmyToSend() {
    const bool hasArmy = FillDeployBar(BattleType::normal);
    bar.Clear();
    return hasArmy;
}

void UI_Battle::OpenTown(std::vector<Data::Building> buildings, std::int64_t defender,
                         BattleType battleType) {
    std::optional<int> hallLevel;
    if (battleType == BattleType::war) {
        // A war is fought on the war layout, so the places in this copy of the records are
        // overwritten before the conversion below and before the session takes the list. For other
        // types the level stays unset.
        hallLevel = LastTownHallLevel(buildings);
        for (Data::Building& record : buildings) {
            record.x = record.warX;
            record.y = record.warY;
        }
    }
    Stage::raid.type = battleType;
    // Comes first, because the session is given the battle that the field holds after this call,
    // and because the list is moved away next.
    field.Open(Data::BuildingsToBattleBuildings(buildings, battleType, hallLevel));
    session.Open({.battle = field.battle,
                  .type = battleType,
                  .target = defender,
                  .buildings = std::move(buildings),
                  .unitCallbacks = field.UnitCallbacks(),
                  .spellCallbacks = field.SpellCallbacks()});
}

void UI_Battle::SetStatus(bool status) {
    _active = status;
    _elements->SetActive(status);
    // Set on closing as well as on opening, since a result leaves this panel hidden; the next town
    // then starts with the right ones.
    _infoPanel->SetActive(true);
    _endPanel->SetActive(false);
    Player::instanse->inBattle = status;
    Stage::SetShowing(Stage::View::Battle, status);
}

void UI_Battle::Find() {
    session.Search();
    HideButtons();
    UI_Search::instanse->Find(session.target);
}

void UI_Battle::FindAnswered(const Answers::FindReceipt& receipt) {
    if (receipt.status == UI_Search::kIgnored &&
        session.phase() == BattleSession::Phase::Searching) {
        OfferWayHome(kNobodyFound);
    }
}

void UI_Battle::NoTarget() {
    Stage::guildWar = {};
    if (_active) {
        Close();
    }  // else the search is still open, and stays
    if (!Stage::room.isOpen) {
        Tell(UI_Search::lastFindStatus == UI_Search::kNoGold ? kNoGoldToSearch : kNobodyFound,
             "در حال حاضر هدفی برای حمله پیدا نشد.");
    }
}

void UI_Battle::Close() {
    UI_Search::instanse->GiveUp();
    ZARN_SliceBattle::OnBattleClosed();
    session.Close();
    field.Close();
    bar.Clear();
    Stage::guildWar = {};
    SetStatus(false);
    ShowOwnTown();
    CameraController& camera = *CameraController::instanse;
    // The stored zoom is used once and emptied. If none was kept, the camera comes home with the
    // zoom it has.
    camera.ComeHome(std::exchange(homeZoom_, std::nullopt).value_or(camera.ZarnZoom()));
}

// ---- The fight

void UI_Battle::Update() {
    if (!_active) {
        return;
    }
    // Comes before the return for an ended battle below, since the result is looked at after that
    // end.
    resultLook_.Pass(_endPanel->ActiveSelf());
    if (session.ResultTimedOut()) {
        OfferWayHome(
            "Chưa nhận được kết quả trận từ máy chủ — bấm nút đóng để về làng (kết quả sẽ cập nhật "
            "khi đồng bộ lại).");
        Log::Warning("[ZARN_NET] BATTLEEND khong ve sau 12 s -> hien nut ve lang");
    }
    if (session.StartTimedOut() || session.SearchTimedOut()) {
        OfferWayHome("Máy chủ chưa trả lời. Bấm RỜI TRẬN để về làng.");
    }
    // Only troops repeat while the press is held: selectedUnit is negative when a spell is chosen.
    heldDeployment_.Update(/*chosen=*/bar.Selected() && !session.battle->end,
                           /*repeats=*/bar.selectedUnit >= 0 && !session.battle->end);
    zarnStartButton->GetNode()->SetActive(CanStartEarly() && !Stage::guildWar.viewOnly);
    if (session.battle->end) {
        // The figures stay where they are, but the last numbers are still on their way.
        Stage::RaidEvents::figuresPlaced.Raise();
        return;
    }
    if (session.isStarted()) {
        Fight();
    } else if (session.readyToStart()) {
        CountDown();
    }
    field.UpdateUnits();
    field.UpdateBuildings();
}

// The clock alone does not start the fight: without the opponent's data it stands at 00:00, and
// the test is repeated at the next update. A base that is only viewed does not start at all.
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
    _timerText->SetText(MinutesAndSeconds(Data::battleDuration - session.battle->Time()));
    // One step at most: a slow device falls behind the clock, and catches up when it can.
    if (!session.IsStepDue() || !session.Step()) {
        return;
    }
    CheckLogs::Probe(*session.battle);
    // Cards not yet placed are known to the bar and not to the session, so they are passed in.
    session.EndIfOver(HasHeroToPlace(bar) || bar.HaveTroopLeftToPlace());
    if (!session.isStarted()) {
        HideButtons();
    }
}

// The refusals come before TakeSelected, so a tap that is turned down costs no card. The first
// accepted one, troop or spell, also starts the fight.
void UI_Battle::PlaceUnit(int x, int y) {
    if (Stage::guildWar.viewOnly || !session.HasOpponentBytes()) {
        return;
    }
    if (bar.HasJustRunOut()) {
        bar.StillTaps();
        Toast("Loại quân này đã thả hết.");
        return;
    }
    if (!bar.Selected()) {
        TellWhatToPress(session, bar);
        return;
    }
    if (!IsOnField({x, y})) {
        HeldDeployment::Refuse(kTooFar);
        return;
    }
    const bool isTroop = bar.selectedUnit >= 0;
    if (!(isTroop ? session.battle->CanAddUnit(x, y) : session.battle->CanAddSpell(x, y))) {
        HeldDeployment::Refuse(kNoRoom);
        return;
    }
    if (isTroop) {
        SoundManager::instanse->PlayZarn("ui_troop_deploy", /*volume=*/0.75f, /*minGap=*/0.09f);
    }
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
    // StartBattle has set the cost to 0; once something is put down, the stake counts again until
    // the first star.
    ShowCostOfDefeat(session.battle->stars() > 0 ? 0 : trophiesAtStake_);
}

bool UI_Battle::CanStartEarly() {
    return session._battleType == Data::BattleType::normal && session.readyToStart() &&
           session.HasOpponentBytes();
}

void UI_Battle::ZarnEarlyStart() {
    if (CanStartEarly()) {
        StartBattle();
    } else {
        ++zarnEarlyIgnored;
    }
}

// Starts on this side at once and leaves the server's word to StartBattleConfirm, which may still
// close the battle again.
void UI_Battle::StartBattle() {
    if (Stage::guildWar.viewOnly) {
        return;
    }
    SoundManager& sound = *SoundManager::instanse;
    if (sound.musicSource->Clip() != sound.battleMusic) {
        sound.PlayMusic(sound.battleMusic);
    }
    ShowBattle();
    ShowCostOfDefeat(0);  // who has put nobody down loses nothing
    ++zarnStartCalls;
    session.Start(UI_Search::lastMatchId);
}

// A refusal closes the battle. A confirmation counts only if the session accepts it, and only then
// does the loot table go over to the battle's single line; other answers change nothing here.
void UI_Battle::StartBattleConfirm(const Answers::BattleStart& answer) {
    if (session.IsRefusedBy(answer)) {
        TakeRefusal();
    } else if (answer.confirmed && session.Confirm(answer)) {
        // A late answer takes back the way home that its delay brought.
        ShowBattle();
        TakeBack(wayHome_);
        loot.ZarnLootLayout(/*inBattle=*/true);
        loot.UpdateLoots(*session.battle);
    }
}

void UI_Battle::TakeRefusal() {
    Log::Info("Battle is not confirmed by the server.");
    Close();
    Player::RushSync();  // the price of the search has come back
    // The server's reason follows with the hero's state, and takes the place of this.
    MessageBox::Notice("Máy chủ không cho bắt đầu trận này.");
}

void UI_Battle::OfferWayHome(std::string_view message) {
    ShowOnlyLeave();
    ToastOfFight(message);
    // Kept so that TakeBack can withdraw the message once a late answer arrives.
    wayHome_ = message;
}

void UI_Battle::BattleEnded(const Answers::BattleEnd& answer) {
    // When the session was not waiting for a result, the answer belongs to a raid that the player
    // has already left, and can become a short notice but not the result page.
    if (!session.TakeResult()) {
        // Else the server no longer knows of the battle.
        const bool wasFought = answer.frame != 0 || answer.unitsDeployed != 0 ||
                               answer.stars != 0 || answer.lootedGold != 0 ||
                               answer.lootedElixir != 0 || answer.lootedDark != 0 ||
                               answer.trophies != 0;
        if (takesGoods_ && wasFought) {
            ZARN_RewardNotice::Push(AccountOfLeft(answer));
        }
        return;
    }
    HideButtons();
    TakeBack(wayHome_);
    field.bars.RemoveAll();
    _infoPanel->SetActive(false);
    // Below zero, the server's victory and percentage count as absent and are worked out here: a
    // serverVictory of -1 with 2 stars is a victory, while 0 with 2 stars is a defeat. For the
    // battle type, anything below 1 is absent and the session's own is used.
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
                .takesGoods = takesGoods_});
}

}  // namespace Orvessa::Keepwright
