/*
 * Runs the training screen, where each card either trains its kind, learns it, or explains what is
 * missing. UI_Unit::Initialize settles which of these applies and leaves the answer in learnMode
 * and lockMsg; Clicked and Update then act on those two alone. UI_Train builds the cards and the
 * queue, and on every sync sets the cards up again before it redraws counts, housing and queue.
 * Its riskier parts run as named steps, so that a failure in one is logged and the others still
 * run.
 */
#include "screens/army/ui_train.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/progression.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "data/progression.hpp"
#include "data/troop_tables.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/ui_info.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/template_texts.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "ui/assets_bank.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kLockedText{1, 0.8f, 0.35f, 1};
constexpr Color kLearnText{1, 0.85f, 0.4f, 1};

std::string WhyLearningIsTooDear(const Price& price) {
    const Player& player = *Player::instanse;
    return fmt::format(
        "Học loại quân này tốn {} Lương thực + {} Vàng (trả 1 lần). Đang có {} Lương thực, {} Vàng"
        " — thiếu {}. Nâng Kho Lương / Kho Vàng nếu kho chứa không đủ.",
        WrittenNumber(price.elixir), WrittenNumber(price.gold), WrittenNumber(player.elixir),
        WrittenNumber(player.gold), MissingGoods(price));
}

// Draws the lock pixel by pixel: a half ring between radius 6 and 9 on the higher rows, and a
// block below it with the keyhole left out. Pixel (15, 25) is about 7 from the centre and so part
// of the ring; (15, 10) falls in the keyhole and is not painted. Ring and block share row 17, so
// no gap shows between them.
Bitmap Padlock() {
    constexpr int kSide = 32;
    constexpr Color32 kBrass{242, 196, 108, 255};
    constexpr Vec2 kShackleCentre{15.5f, 18};
    Bitmap pixels(kSide, kSide);
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float radius = glm::distance(Vec2(x, y), kShackleCentre);
            const bool shackle = y > 16 && radius >= 6 && radius <= 9;
            const bool body = x >= 6 && x <= 25 && y >= 3 && y <= 17;
            const bool keyhole = x >= 14 && x <= 17 && y >= 7 && y <= 12;
            if (shackle || (body && !keyhole)) {
                pixels.At(x, y) = kBrass;
            }
        }
    }
    return pixels;
}

/// See `ZarnTrainRows`.
constexpr OnWhenOne PrefersRows{"-zarnui3train"};

using Data::UnitID;

/// The two first troops, the siege engines and the recruits, as far as they can be drawn.
std::vector<UnitID> KindsOnOffer() {
    // The order here is the order of the cards.
    std::vector<UnitID> kinds{UnitID::barbarian, UnitID::archer};
    std::ranges::transform(Data::ZARN_SIEGE, std::back_inserter(kinds), &Data::ZarnSiegeDef::id);
    std::ranges::transform(Data::ZARN_CA_TROOPS, std::back_inserter(kinds),
                           &Data::ZarnSiegeDef::id);
    // A kind without an entry in TROOP_VISUAL gets no card at all.
    std::erase_if(kinds, [](UnitID kind) { return !ZARN_TempArt::TROOP_VISUAL.Contains(kind); });
    return kinds;
}

}  // namespace

Ref<Sprite> UI_Unit::LockSprite() {
    // Drawn on the first call and then shared by all locked cards.
    static const auto lockSpr = std::make_shared<Sprite>(std::make_shared<Texture>(Padlock()));
    return lockSpr;
}

std::string UI_Unit::ZarnK(int amount) {
    if (amount < 1000) {
        return std::to_string(amount);
    }
    // Dividing by 1000.0 keeps the fraction: 1540 becomes 1.5 and is written "1,5k", where
    // whole-number division would give 1.
    return WrittenNumber(Format::Number(amount / 1000.0, "0.#")) + "k";
}

void UI_Unit::OnCreated() {
    StockCard::OnCreated();
    // Every card listens, so a refusal stops whichever one is being held. Otherwise it would go on
    // sending requests that the server turns down.
    Answers::trainAnswered.Connect(this, [this](bool accepted) {
        if (!accepted) {
            held_.Stop();
        }
    });
}

void UI_Unit::Initialize(const Data::ServerUnit& row) {
    _housingUnit = row.housing;
    _housingText->SetText(fmt::format("{} chỗ", row.housing));
    const std::string name = Language::GetUnitName(id);
    const int level = ZARN_TroopLab::Level(id);
    // The level is named from 2 upwards; a kind at level 1 shows its bare name.
    ShowKind(level > 1 ? fmt::format("{} · Cấp {}", ZARN_VI::Or(name), level) : name,
             AssetsBank::GetUnitIcon(id));

    const Player& player = *Player::instanse;
    const int townHall = ZARN_BaseProgression::TownHallLevel();
    const Data::ZarnTroopUnlock* rule = Data::ZarnUnlockRule(id);
    // The barracks must allow the kind and, if it has an unlock rule, the town hall must have
    // reached the rule's level too.
    canTrain = Data::IsUnitUnlocked(id, player.barracksLevel, player.darkBarracksLevel) &&
               (!rule || townHall >= rule->townHall);
    // Cards are set up again on each sync, so the last answer has to go first, or an old reason
    // would still block a tap.
    learnMode = false;
    lockMsg.clear();

    // Must come before the branches below: ShowLock and OfferLearning write over the cost text
    // that this puts on the card.
    const ShownCost cost = ShowCost(Price::ToMake(row));
    const std::optional<Price> learning = ZARN_TroopLab::Cost(id);
    // The first obstacle wins: locked, then not learned, then too dear. A kind that is not learned
    // but has no learning price goes on to the cost test. If none applies, lockMsg stays empty and
    // a tap trains.
    if (!canTrain) {
        ShowLock(townHall);
    } else if (!ZARN_TroopLab::Learned(id) && learning) {
        OfferLearning(*learning);
    } else if (!cost.IsMet()) {
        lockMsg = fmt::format("Không đủ {} để luyện.", cost.currencyName);
    }
    _button->repeats = !learnMode;  // or the second half of a double click would train one
}

void UI_Unit::ShowLock(int townHall) {
    std::string label = "Chưa mở";
    lockMsg = "Loại quân này chưa có trong bản thử.";
    if (const Data::ZarnTroopUnlock* rule = Data::ZarnUnlockRule(id)) {
        // Names the hall while that is too low, else the barracks. If the rule asks for hall 5, a
        // town at 3 reads "N.Chính 5"; at 5 the label turns to the barracks level.
        label = townHall < rule->townHall ? fmt::format("N.Chính {}", rule->townHall)
                                          : fmt::format("D.Trại {}", rule->barracks);
        lockMsg = ZARN_TroopLab::WhyLocked(id);
        // WhyLocked may give nothing, but an empty lockMsg would mean that the kind can be
        // trained, so a general reason fills in.
        lockMsg = lockMsg.empty() ? "Chưa đủ điều kiện mở." : lockMsg;
    }
    _resourceText->SetText(label);
    _resourceText->color = kLockedText;
    _resourceIcon->sprite = LockSprite();
}

void UI_Unit::OfferLearning(const Price& price) {
    // True only if the price can be paid now. Otherwise the card stays out of learn mode, and
    // lockMsg tells a tap what is missing.
    learnMode = CanAfford(price);
    _resourceText->SetText("HỌC " + BothGoods(ZarnK(price.elixir), ZarnK(price.gold)));
    _resourceText->color = learnMode ? kLearnText : kShortOfResources;
    if (!learnMode) {
        lockMsg = WhyLearningIsTooDear(price);
    }
}

void UI_Unit::Sync() {
    CountReady(Player::instanse->data.units, id);
}

void UI_Unit::Update() {
    if (_button->State() != ControlState::Pressed) {
        // Restarted on each frame without a press, so a hold is timed from the moment the press
        // began. Unscaled time keeps it independent of the game's speed.
        held_.Begin(Time::Unscaled());
    } else if (!learnMode && lockMsg.empty() && held_.IsDue(Time::Unscaled())) {
        Train();
    }
}

void UI_Unit::Train() const {
    SoundManager::Click();
    // The queue shows the troop before the server has answered.
    UI_Train::instanse->StartTrainUnit(id);
    Requests::Train(id);
}

void UI_Unit::Clicked() {
    // A press that has already trained by repeating must not count as a tap as well, or it would
    // train one more.
    if (held_.HasRepeated()) {
        return;
    }
    // Both tests are needed, since lockMsg is also empty while the card offers learning.
    if (!learnMode && lockMsg.empty()) {
        Train();
        return;
    }
    SoundManager::Click();
    if (learnMode) {
        ZARN_TroopLab::Learn(id);
    } else {
        MessageBox::Notice(_titleText->Text() + ": " + lockMsg);
    }
}

void UI_Unit::Info() {
    SoundManager::Click();
    UI_Info::instanse->OpenUnitInfo(id);
}

void UI_Unit::ZarnRowLayout() {
    // Corners are fractions of the card, so the row keeps its proportions at any size.
    const auto place = [](Handle<Widget> part, Vec2 min, Vec2 max) {
        part->GetRect()->Place(Fractions(min, max));
    };
    const auto write = [&](Handle<Label> label, Vec2 min, Vec2 max, float largest) {
        place(label, min, max);
        label->SetAutoSize(10, largest);
        label->SetAlign(TextAlign::Left);
    };
    place(_icon, {0.03f, 0.08f}, {0.33f, 0.92f});
    write(_titleText, {0.37f, 0.52f}, {0.86f, 0.92f}, 34);
    // Lies over a corner of the icon, whose area it shares.
    write(_countText, {0.03f, 0.70f}, {0.16f, 0.94f}, 26);
    // Spans the price's icon and text, which are placed inside it next; those three have to move
    // together.
    place(costWell_, {0.355f, 0.1f}, {0.73f, 0.46f});
    place(_resourceIcon, {0.37f, 0.12f}, {0.44f, 0.44f});
    write(_resourceText, {0.45f, 0.10f}, {0.72f, 0.46f}, 28);
    place(housingIcon_, {0.74f, 0.14f}, {0.80f, 0.42f});
    write(_housingText, {0.81f, 0.10f}, {0.96f, 0.46f}, 28);
    place(_buttonInfo, {0.88f, 0.58f}, {0.97f, 0.92f});
}

void UI_Train::Build(Handle<Node> canvas) {
    const ArmyFrame screen = AddArmyFrame(canvas, "Train", "Huấn luyện quân", Stage::Panel::Train);
    const QueueStrip strip = AddQueueStrip(screen.elements);
    UI_Train& train = *screen.root->Add<UI_Train>();
    train._elements = screen.elements;
    train._closeButton = screen.close;
    train._housingText = strip.housingText;
    train.queue = screen.root->Add<TrainingQueue>(strip);
    // Needs _elements, set above, as the parent of the card grid.
    train.AddCards();
    screen.close->clicked.Connect(&train, &UI_Train::Close);
}

bool UI_Train::ZarnTrainRows() {
    return ZARN_Ui3::On() && PrefersRows();
}

void UI_Train::ZarnStep(const std::string& step, const Action& action) {
    // The name stays after the step ends, so it tells which step was entered last.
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
        // A closed screen can skip this, because Open sets up the cards through Sync.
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
        // The grid's row shape and the card's row layout belong together, so both follow the same
        // asRows.
        if (asRows) {
            uiUnits.back()->ZarnRowLayout();
        }
    }
}

void UI_Train::Open() {
    // Each part is a step of its own, and Show stands outside them: the screen opens even if one
    // fails. Sync fills it from the data already held, before RushSync is called.
    ZarnStep("train.clear", [this] { queue->ClearTrainingItems(); });
    ZarnStep("train.mainOff", [] { UI_Main::instanse->SetStatus(false); });
    ZarnStep("train.lab", [] { ZARN_TroopLab::Ask(true); });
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
        // Looks for the row of the troop's present level, then for any row of its kind. With
        // neither, the card keeps its earlier contents.
        const Data::ServerUnit* row = RowAt(card->id, ZARN_TroopLab::Level(card->id));
        if (!row) {
            row = FindById(Player::instanse->initializationData.serverUnits, card->id);
        }
        if (row) {
            // One step per card, so a card that throws does not keep the rest from being set up.
            ZarnStep(fmt::format("train.init {} lv{}", Data::ToString(card->id), row->level),
                     [&] { card->Initialize(*row); });
        }
    }
}

void UI_Train::Sync() {
    // A hall or a barracks may have been finished meanwhile.
    ZarnStep("train.init", [this] { Initialize(); });
    for (const Handle<UI_Unit>& card : uiUnits) {
        card->Sync();
    }
    ShowHousing();
    // Trained tiles leave before the list is brought up to date, and a failure in either step does
    // not stop the other.
    ZarnStep("train.removeTrained", [this] { queue->RemoveTrainedItems(); });
    ZarnStep("train.queue", [this] { queue->UpdateTrainingList(); });
}

void UI_Train::ShowHousing() {
    const Progress::Places places = Progress::Housing();
    std::string line = Progress::HousingLine(places.used);
    // Each addition appears only when it has something to say: with 6 places in training the line
    // gains "đang luyện: 6 chỗ", with none it gains nothing.
    if (places.training > 0) {
        line += fmt::format("  ·  đang luyện: {} chỗ", places.training);
    }
    // The state may not have arrived yet, so it is tested before its limit is read.
    if (const auto& state = ZARN_SliceClient::state; state && state->armyCarry > 0) {
        line += fmt::format(
            "  ·  Mỗi trận mang tối đa <color=#FFD660>{} chỗ</color> (số chỗ mỗi loại ghi trên "
            "thẻ)",
            state->armyCarry);
    }
    // Without camp room the hint to build a camp follows on a line of its own.
    if (CampCapacity() < 1) {
        line += "\n<color=#F2C46C>Chưa có Trại Quân — xây Trại Quân để chứa lính</color>";
    }
    _housingText->SetText(line);
}

}  // namespace Orvessa::Keepwright
