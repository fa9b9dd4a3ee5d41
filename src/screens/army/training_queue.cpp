/*
 * Keeps a row of tiles in step with the troops that the server has in training. A tap adds a
 * pending tile and a waiting entry, which the next answer takes off again. A sync first drops the
 * tiles of troops no longer in training, then gives each remaining troop a tile and its record. In
 * between, every frame sorts the tiles, moves the first unfinished one forward and folds
 * neighbours of one kind into a single shown tile with a count.
 */
#include "screens/army/training_queue.hpp"

#include <limits>

#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/parts/prompts.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {
namespace {

using Item = Handle<UI_UnitsTraining>;

/// Takes a tile out of the row without hiding it: a hidden tile is a cancelled or finished one.
void ZarnShow(const Item& item, bool show) {
    // The two flags are opposites when the tile is already as wanted, so a frame without a change
    // edits nothing. Scaling to 0 leaves the node active, which IsWaiting relies on.
    const Handle<LayoutElement> element = item->GetNode()->GetOrAdd<LayoutElement>();
    if (element->GetOptions().ignoreLayout == show) {
        element->Edit().ignoreLayout = !show;
        item->GetNode()->SetLocalScale(show ? 1.0f : 0.0f);
    }
}

// A cancelled tile is inactive and a finished one is done, so neither holds up the troop behind
// it. A tile without a record never waits, and so is neither advanced nor shown.
bool IsWaiting(const Item& item) {
    return item->GetNode()->ActiveSelf() && item->_unit && !item->done();
}

/// Null for a troop that is ready, or no longer there.
const Data::Unit* InTraining(std::int64_t troop) {
    // The pointer goes into the player's own list and must not be kept past a change to it.
    const auto& units = Player::instanse->data.units;
    const auto unit = std::ranges::find(units, troop, &Data::Unit::databaseID);
    return unit != units.end() && !unit->ready ? &*unit : nullptr;
}

/// What the stores have no room for when the troop's price comes back.
int LostRefund(const Data::Unit& unit) {
    const Player& player = *Player::instanse;
    const Data::ServerUnit* row = RowAt(unit.id, unit.level);
    // With a price of 100 and stores at 950 of 1000, 50 fit and 50 are lost. At 800 the result is
    // -100, which means that all of it fits. Stores above their limit count as having no room, so
    // the whole price is lost.
    return row ? row->requiredElixir - std::max(0, player.maxElixir - player.elixir) : 0;
}

}  // namespace

void UI_UnitsTraining::OnCreated() {
    QueueTile::OnCreated();
    _zarnCnt = Kit::Text(GetNode(), "~ZARN_TrainCnt", "", 26, {1, 0.9f, 0.55f, 1}, TextAlign::Left,
                         {.anchorMin = {0, 1},
                          .anchorMax = {0.6f, 1},
                          .offsetMin = {10, -40},
                          .offsetMax = {10, -6}},
                         Kit::kBold);
    _zarnCnt->SetAutoSize(12, 28);
    _zarnCnt->SetOutline(0.3f, Color32{0, 0, 0, 230}.ToColor());

    _zarnPct = Kit::Text(_bar->GetNode()->Parent(), "~ZARN_TrainPct", "", 18, kWhite,
                         TextAlign::Center, Placement::Inset(6, -2), Kit::kBold);
    _zarnPct->SetAutoSize(10, 22);
    _zarnPct->SetOutline(0.25f, Color32{0, 0, 0, 220}.ToColor());
}

void UI_UnitsTraining::Initialize(Data::UnitID kind) {
    id = kind;
    _icon->sprite = AssetsBank::GetUnitIcon(kind);
    if (const Data::ServerUnit* row = RowAt(kind, ResearchedLevel(kind))) {
        // A blank record with only kind, level and time has no server number yet, so the tile
        // stays unconfirmed until a sync hands it the real one.
        _unit = Data::Unit();
        _unit->id = kind;
        _unit->level = row->level;
        _unit->trainTime = row->trainTime;
    }
}

// The server's record replaces the local one whole, along with the training time that UpdateStatus
// had added by itself.
void UI_UnitsTraining::Initialize(const Data::Unit& unit) {
    _unit = unit;
    id = unit.id;
    _icon->sprite = AssetsBank::GetUnitIcon(id);
    ZarnPct(Progress());
    // It may have finished too early here, or the server may have kept it.
    GetNode()->SetActive(cancelled_ < Player::instanse->lastUpdateSent);
}

float UI_UnitsTraining::Progress() const {
    // Needs a record, which done() checks before it asks. 15 of 60 seconds give 0.25; a total of 0
    // gives 1 without dividing.
    const float total = static_cast<float>(_unit->trainTime);
    return total > 0 ? std::min(_unit->trainedTime / total, 1.0f) : 1;
}

void UI_UnitsTraining::UpdateStatus(float seconds) {
    _unit->trainedTime =
        std::min(_unit->trainedTime + seconds, static_cast<float>(_unit->trainTime));
    ZarnPct(Progress());
    // Update passes in only tiles that still wait, so this is reached in the frame in which the
    // time runs out and does not ask for a sync again in each later one.
    if (done() && isTrained()) {
        Player::RushSync();
        GetNode()->SetActive(false);
    }
}

void UI_UnitsTraining::ZarnPct(float fill) {
    _bar->fillAmount = fill;
    _zarnPct->SetText(fill >= 1 ? "XONG" : fmt::format("{}%", std::max(0, ToInt(100 * fill))));
}

void UI_UnitsTraining::ZarnCount(int count) {
    _zarnCnt->SetText("x" + std::to_string(count));
}

void UI_UnitsTraining::Remove() {
    // A pending troop has no server number to cancel by.
    if (!IsConfirmed()) {
        return;
    }
    SoundManager::Click();
    // Holds the troop's number and not the tile, because a sync may destroy the tile while the
    // question is still open.
    const auto cancel = [troop = databaseID()] { UI_Train::instanse->queue->Cancel(troop); };
    if (const int lost = LostRefund(*_unit); lost > 0) {
        AskFirst({.text = fmt::format("Huỷ luyện? Kho Lương không đủ chỗ: mất {} Lương thực.",
                                      WrittenNumber(lost))},
                 cancel);
    } else {
        cancel();
    }
}

void UI_UnitsTraining::Cancel() {
    Requests::CancelTrain(databaseID());
    // A sync sent before this moment may still list the troop and must not bring the tile back.
    // Cancelled at 20, the tile stays hidden for a sync sent at 19, but returns if one sent at 21
    // lists the troop.
    cancelled_ = Clock::Steady();
    GetNode()->SetActive(false);
}

void TrainingQueue::Cancel(std::int64_t troop) {
    const auto tile = std::ranges::find(trainigItems, troop, &UI_UnitsTraining::databaseID);
    if (tile != trainigItems.end()) {  // else it has been trained by now
        (*tile)->Cancel();
    }
}

/// The tile is named after its kind: whoever presses the X of one kind until it is gone does not
/// mean the next, which then moves under his finger.
Item TrainingQueue::Append(Data::UnitID kind) {
    return trainigItems.emplace_back(
        strip_.AddTile<UI_UnitsTraining>("UI_UnitsTraining_" + Data::ToString(kind)));
}

void TrainingQueue::OnCreated() {
    Answers::trainAnswered.Connect(this, &TrainingQueue::TrainAnswered);
    // Taps still unanswered at sign-in are treated as refused. Each call takes one entry off
    // awaited_, which ends the loop.
    SessionEvents::signedIn.Connect(this, [this] {
        while (!awaited_.empty()) {
            TrainAnswered(false);  // what was accepted comes with the sync
        }
    });
}

void TrainingQueue::StartTrainUnit(Data::UnitID kind) {
    // The tile and the entry in awaited_ belong together: without the entry, a later answer would
    // be matched to the wrong tap.
    Append(kind)->Initialize(kind);
    awaited_.push_back(kind);
}

void TrainingQueue::TrainAnswered(bool accepted) {
    if (awaited_.empty()) {
        return;
    }
    // An answer does not name its kind, so it belongs to the oldest tap. After taps on A, B and A,
    // a first refusal removes the last pending A. An accepted tile just stays pending until a sync
    // confirms it.
    const Data::UnitID kind = awaited_.front();
    awaited_.pop_front();
    const auto pending = LastPending(kind);
    if (!accepted && pending != trainigItems.rend()) {
        RemoveTrainingItem(*pending);
    }
}

/// Pending tiles of a kind are alike, and the last one is always the next to change.
std::vector<Item>::reverse_iterator TrainingQueue::LastPending(Data::UnitID kind) {
    return std::find_if(trainigItems.rbegin(), trainigItems.rend(), [kind](const Item& item) {
        return item->id == kind && !item->IsConfirmed();
    });
}

// Taken by value, since the caller may pass an element of the very list that is erased from here.
void TrainingQueue::RemoveTrainingItem(Item item) {
    std::erase(trainigItems, item);
    item->GetNode()->SetActive(false);
    item->GetNode()->Destroy();
}

void TrainingQueue::ClearTrainingItems() {
    strip_.grid->GetNode()->DestroyChildren();
    trainigItems.clear();
}

void TrainingQueue::RemoveTrainedItems() {
    // Walks a copy, because RemoveTrainingItem erases from the list itself. Pending tiles are
    // skipped, as the server's list cannot know them yet.
    for (const Item& item : std::vector(trainigItems)) {
        if (item->IsConfirmed() && !InTraining(item->databaseID())) {
            RemoveTrainingItem(item);
        }
    }
}

void TrainingQueue::UpdateTrainingList() {
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (!unit.ready) {
            TileFor(unit)->Initialize(unit);
        }
    }
}

/// Its own, or else one that waits for its kind, or else a new one.
Item TrainingQueue::TileFor(const Data::Unit& unit) {
    // With tile 7 and one pending tile of the same kind, a sync listing 7, 8 and 9 gives 7 its
    // own, 8 the pending one and 9 a new one. Initialize numbers each tile before the next troop
    // looks for one.
    const auto own =
        std::ranges::find(trainigItems, unit.databaseID, &UI_UnitsTraining::databaseID);
    if (own != trainigItems.end()) {
        return *own;
    }
    const auto pending = LastPending(unit.id);
    return pending != trainigItems.rend() ? *pending : Append(unit.id);
}

void TrainingQueue::Update() {
    // Sorting comes first, so that the time goes to the waiting troop with the lowest number.
    // Grouping comes last, so that a tile finished in this frame already makes way.
    SortByServerOrder();
    const auto first = std::ranges::find_if(trainigItems, IsWaiting);
    if (first != trainigItems.end()) {
        (*first)->UpdateStatus(Time::Delta());
    }
    ZarnGroupQueue();
}

void TrainingQueue::SortByServerOrder() {
    const auto place = [](const Item& item) {
        // Pending tiles go behind all confirmed ones: 12, pending, 9 becomes 9, 12, pending. The
        // stable sort keeps pending tiles in the order of their taps.
        return item->IsConfirmed() ? item->databaseID() : std::numeric_limits<std::int64_t>::max();
    };
    if (std::ranges::is_sorted(trainigItems, {}, place)) {
        return;
    }
    std::ranges::stable_sort(trainigItems, {}, place);
    // The layout places tiles by their order among siblings, so the nodes have to follow the list.
    for (int i = 0; i < Count(trainigItems); ++i) {
        trainigItems[i]->GetNode()->SetSiblingIndex(i);
    }
}

void TrainingQueue::ZarnGroupQueue() {
    std::vector<std::pair<Item, int>> runs;  // each with its first tile and its length
    for (const Item& item : trainigItems) {
        // Waiting tiles A, A, B, A show as three: x2, x1 and x1. A finished or cancelled tile
        // neither leads nor breaks a run, so an A on either side of it still makes x2.
        const bool leads = IsWaiting(item) && (runs.empty() || runs.back().first->id != item->id);
        ZarnShow(item, leads);
        if (leads) {
            runs.emplace_back(item, 1);
        } else if (IsWaiting(item)) {
            ++runs.back().second;
        }
    }
    for (const auto& [head, length] : runs) {
        head->ZarnCount(length);
    }
    FitStrip(Count(runs));
}

void TrainingQueue::FitStrip(int shownTiles) {
    constexpr float kUsableShare = 0.97f;
    constexpr float kSmallestScale = 0.6f;
    const Handle<Node> grid = strip_.grid;
    const float spacing = grid->Get<HorizontalLayout>()->GetOptions().spacing;
    // There is one gap fewer than there are tiles. Three tiles of 100 with gaps of 10 take 320; a
    // parent 300 wide leaves 291, so the scale is about 0.91. Below 0.6 it shrinks no further.
    // With no tiles the width is not positive and the scale is 1.
    const float width = static_cast<float>(shownTiles) * (strip_.tileSide + spacing) - spacing;
    const float room = kUsableShare * strip_.grid->ParentRect()->Width();
    const float scale = width > 1 ? Clamp(room / width, kSmallestScale, 1) : 1;
    if (std::abs(grid->LocalScale().x - scale) > 0.01f) {
        grid->SetLocalScale({scale, scale, 1});
    }
}

}  // namespace Orvessa::Keepwright
