#include "screens/army/training_queue.hpp"

#include <limits>

#include "engine/scene/time.hpp"
#include "engine/ui/layout_element.hpp"
#include "engine/ui/linear_layout.hpp"
#include "session/answers/town.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using Item = Handle<UI_UnitsTraining>;

/// Takes a tile out of the row without hiding it: a hidden tile is a cancelled or finished one.
void ZarnShow(const Item& item, bool show) {
    const Handle<LayoutElement> element = item->GetNode()->GetOrAdd<LayoutElement>();
    if (element->GetOptions().ignoreLayout == show) {
        element->Edit().ignoreLayout = !show;
        item->GetNode()->SetLocalScale(show ? 1.0f : 0.0f);
    }
}

bool IsWaiting(const Item& item) {
    return item->GetNode()->ActiveSelf() && item->_unit && !item->done();
}

}  // namespace

Item TrainingQueue::Append() {
    return trainigItems.emplace_back(strip_.AddTile<UI_UnitsTraining>("UI_UnitsTraining"));
}

void TrainingQueue::OnCreated() {
    Answers::trainAnswered.Connect(this, &TrainingQueue::TrainAnswered);
}

void TrainingQueue::StartTrainUnit(Data::UnitID kind) {
    Append()->Initialize(kind);
    awaited_.push_back(kind);
}

void TrainingQueue::TrainAnswered(bool accepted) {
    if (awaited_.empty()) {
        return;
    }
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
    const std::vector<Data::Unit>& units = Player::instanse->data.units;
    for (const Item& item : std::vector(trainigItems)) {
        if (std::ranges::count(units, item->databaseID(), &Data::Unit::databaseID) > 0) {
            RemoveTrainingItem(item);
        }
    }
}

void TrainingQueue::UpdateTrainingList() {
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (unit.ready) {
            continue;
        }
        const auto pending = LastPending(unit.id);
        (pending == trainigItems.rend() ? Append() : *pending)->Initialize(unit);
    }
}

void TrainingQueue::Update() {
    SortByServerOrder();
    const auto first = std::ranges::find_if(trainigItems, IsWaiting);
    if (first != trainigItems.end()) {
        (*first)->UpdateStatus(Time::Delta());
    }
    ZarnGroupQueue();
}

void TrainingQueue::SortByServerOrder() {
    const auto place = [](const Item& item) {
        return item->IsConfirmed() ? item->databaseID() : std::numeric_limits<std::int64_t>::max();
    };
    if (std::ranges::is_sorted(trainigItems, {}, place)) {
        return;
    }
    std::ranges::stable_sort(trainigItems, {}, place);
    for (int i = 0; i < Count(trainigItems); ++i) {
        trainigItems[i]->GetNode()->SetSiblingIndex(i);
    }
}

void TrainingQueue::ZarnGroupQueue() {
    std::vector<std::pair<Item, int>> runs;  // each with its first tile and its length
    for (const Item& item : trainigItems) {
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
    const float width = static_cast<float>(shownTiles) * (strip_.tileSide + spacing) - spacing;
    const float room = kUsableShare * strip_.grid->ParentRect()->Width();
    const float scale = width > 1 ? Clamp(room / width, kSmallestScale, 1) : 1;
    if (std::abs(grid->LocalScale().x - scale) > 0.01f) {
        grid->SetLocalScale({scale, scale, 1});
    }
}

}  // namespace Orvessa::Keepwright
