#include "screens/army/ui_train.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/town_queries.hpp"
#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "data/troop_tables.hpp"
#include "launch/option.hpp"
#include "screens/army/army_rows.hpp"
#include "screens/army/troop_lab.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright {
namespace {

/// See `ZarnTrainRows`.
constexpr OnWhenOne PrefersRows{"-zarnui3train"};

using Data::UnitID;

/// The two first troops, the siege engines and the recruits, as far as they can be drawn.
std::vector<UnitID> KindsOnOffer() {
    std::vector<UnitID> kinds{UnitID::barbarian, UnitID::archer};
    std::ranges::transform(Data::ZARN_SIEGE, std::back_inserter(kinds), &Data::ZarnSiegeDef::id);
    std::ranges::transform(Data::ZARN_CA_TROOPS, std::back_inserter(kinds),
                           &Data::ZarnSiegeDef::id);
    std::erase_if(kinds, [](UnitID kind) { return !ZARN_TempArt::TROOP_VISUAL.Contains(kind); });
    return kinds;
}

}  // namespace

void UI_Train::Build(Handle<Node> canvas) {
    const ArmyFrame screen = AddArmyFrame(canvas, "Train", "Huấn luyện quân");
    const QueueStrip strip = AddQueueStrip(screen.elements);
    UI_Train& train = *screen.root->Add<UI_Train>();
    train._elements = screen.elements;
    train._closeButton = screen.close;
    train._housingText = strip.housingText;
    train.queue = screen.root->Add<TrainingQueue>(strip);
    train.AddCards();
    screen.close->clicked.Connect(&train, &UI_Train::Close);
}

bool UI_Train::ZarnTrainRows() {
    return ZARN_Ui3::On() && PrefersRows();
}

void UI_Train::ZarnStep(const std::string& step, const Action& action) {
    CameraController::zarnClickStep = step;
    try {
        action();
    } catch (const std::exception& error) {
        Log::Error("[ZARN] HUAN LUYEN loi o buoc '{}': {} {} | {}", step, TypeName(typeid(error)),
                   error.what(), Log::StackTrace());
    }
}

void UI_Train::OnCreated() {
    instanse = this;
    SessionEvents::trainSynced.Connect(this, &UI_Train::Sync);
    ZARN_TroopLab::changed.Connect(this, [this] {
        if (isActive()) {
            ZarnRefreshUnits();
        }
    });
}

void UI_Train::AddCards() {
    const std::vector<UnitID> kinds = KindsOnOffer();
    const bool asRows = ZarnTrainRows();
    const Handle<Node> grid = AddCardGrid(
        _elements, asRows ? CardGridOptions{.cards = Count(kinds), .rows = 3, .aspect = 3.1f}
                          : CardGridOptions{.cards = Count(kinds)});
    for (const UnitID kind : kinds) {
        uiUnits.push_back(AddWidget<UI_Unit>(grid, "UI_Unit_" + Data::ToString(kind), {}, kind));
        if (asRows) {
            uiUnits.back()->ZarnRowLayout();
        }
    }
}

void UI_Train::Open() {
    ZarnStep("train.clear", [this] { queue->ClearTrainingItems(); });
    ZarnStep("train.mainOff", [] { UI_Main::instanse->SetStatus(false); });
    ZarnStep("train.lab", [] { ZARN_TroopLab::Ask(true); });
    ZarnStep("train.init", [this] { Initialize(); });
    ZarnStep("train.sync", [this] { Sync(); });
    Show(true);
    Player::RushSync();
}

void UI_Train::Close() {
    SoundManager::Click();
    queue->ClearTrainingItems();
    Show(false);
    UI_Main::instanse->SetStatus(true);
}

void UI_Train::Initialize() {
    for (const Handle<UI_Unit>& card : uiUnits) {
        const Data::ServerUnit* row = RowAt(card->id, ZARN_TroopLab::Level(card->id));
        if (!row) {
            row = FindById(Player::instanse->initializationData.serverUnits, card->id);
        }
        if (row) {
            ZarnStep(fmt::format("train.init {} lv{}", Data::ToString(card->id), row->level),
                     [&] { card->Initialize(*row); });
        }
    }
}

void UI_Train::Sync() {
    int used = 0;
    for (const Handle<UI_Unit>& card : uiUnits) {
        card->Sync();
        used += card->housing();
    }
    ShowHousing(used);
    ZarnStep("train.removeTrained", [this] { queue->RemoveTrainedItems(); });
    ZarnStep("train.queue", [this] { queue->UpdateTrainingList(); });
}

void UI_Train::ShowHousing(int used) {
    const int capacity = CampCapacity();
    std::string line = fmt::format("Sức chứa đội công {}/{}", used, capacity);
    if (const auto& state = ZARN_SliceClient::state; state && state->armyCarry > 0) {
        line += fmt::format(
            "  ·  Mỗi trận mang tối đa <color=#FFD660>{} chỗ</color> (số chỗ mỗi loại ghi trên "
            "thẻ)",
            state->armyCarry);
    }
    if (capacity < 1) {
        line += "\n<color=#F2C46C>Chưa có Trại Quân — xây Trại Quân để chứa lính</color>";
    }
    _housingText->SetText(line);
}

}  // namespace Orvessa::Keepwright
