/*
 * Keeps the player's army within its slots and draws the controls that command it. Gather fills
 * the army, and the controls built afterwards offer its kinds for sale. Clicks change the selected
 * squad, buy troops or raise a signal for the owner to act on. Tick then reads the fight and the
 * army afresh, so cards, ring and counts follow a change without being told of it.
 */
#include "devtools/war_prototype/kharu_controls.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/format.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"
#include "figures/troops/troop_library.hpp"
#include "session/player.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kMarkSeconds = 1.6f;
constexpr float kToastSeconds = 2.5f;

}  // namespace

void KharuArmy::Gather(std::span<const Data::Unit> units, int capacity) {
    struct Troops {
        int count = 0;
        int level = 0;
    };
    OrderedMap<Data::UnitID, Troops> kinds;
    cap = capacity;
    int used = 0;
    for (const Data::Unit& unit : units) {
        if (!unit.ready && !unit.trained) {
            continue;
        }
        const int slots = std::max(unit.hosing, 1);
        hosOf_[unit.id] = slots;
        // Noted before the check for room, so a kind whose units did not fit can still be bought
        // later.
        if (std::ranges::count(owned, unit.id) == 0) {
            owned.push_back(unit.id);
        }
        if (used + slots <= cap) {
            used += slots;
            Troops& troops = kinds[unit.id];
            ++troops.count;
            troops.level = std::max(troops.level, unit.level);
        }
    }
    for (const auto& [kind, troops] : kinds) {
        // A squad that AddSquad refuses still takes its room: 5 troops of 2 slots add 10 to
        // besides_. Without this, Used() would report less than was filled here, and BuyOne would
        // sell that room again.
        besides_ += AddSquad(kind, troops.count, troops.level) ? 0 : troops.count * SlotsOf(kind);
    }
    armyLog = fmt::format("quan that: {} loai, {} doi, {}/{} cho", Count(kinds), fight_.mine.size(),
                          used, cap);
    if (fight_.mine.empty()) {
        AddSquad(Data::UnitID::barbarian, Squad::kMostFigures, 1);
    }
    fight_.sel = fight_.mine.front();
}

Squad* KharuArmy::AddSquad(Data::UnitID kind, int count, int level) {
    // A kind without figures of its own is shown as SOLDIER, but keeps its own name and slots.
    const std::string* figures = TroopLibrary::KIND.Find(kind);
    return fight_.AddMine({.kind = figures ? *figures : "SOLDIER",
                           .label = ZARN_TempArt::TroopName(kind),
                           .uid = kind,
                           .count = count,
                           .level = level,
                           .hosing = SlotsOf(kind)});
}

int KharuArmy::SlotsOf(Data::UnitID kind) const {
    return hosOf_.ValueOr(kind, 1);
}

// Summed anew on each call from the squads now in the fight, so there is no running total to keep
// in step when a squad grows.
int KharuArmy::Used() const {
    int used = besides_;
    for (const Squad* squad : fight_.mine) {
        used += squad->slots;
    }
    return used;
}

// Room is checked before anything changes, so a refusal leaves the army as it was. A kind already
// in the field grows its squad; only a new kind needs a place among the MAX_MINE squads, and only
// that path can fail for lack of one.
std::string KharuArmy::BuyOne(Data::UnitID kind) {
    const std::string name = ZARN_TempArt::TroopName(kind);
    const int slots = SlotsOf(kind);
    if (Used() + slots > cap) {
        return fmt::format("Hết chỗ: mỗi trận mang tối đa {} chỗ (đang {})", cap, Used());
    }
    const auto own = std::ranges::find(fight_.mine, kind, &Squad::uid);
    if (own != fight_.mine.end()) {
        constexpr float kLeastHealth = 0.5f;
        Squad& squad = **own;
        const float health = std::max(squad.Health(), kLeastHealth);
        ++squad.count;
        squad.slots += slots;
        squad.Stats();
        squad.hp = squad.maxHp * health;
        return "+1 " + name;
    }
    Squad* const raised = AddSquad(kind, 1, 1);
    if (!raised) {
        return fmt::format("Đã đủ {} đội quân", SquadFight::MAX_MINE);
    }
    // Selects the new squad, so the next order goes to it; adding to an existing squad leaves the
    // selection alone.
    fight_.sel = raised;
    return fmt::format("+1 {} ra cổng làng", name);
}

// Builds the controls once. Gather must have run before, since the buy panel lists the kinds owned
// at this moment. The scene, fight and army are kept by reference and must outlive this object.
KharuControls::KharuControls(const KharuScene& scene, SquadFight& fight, KharuArmy& army)
    : scene_(scene),
      fight_(fight),
      army_(army),
      selRing_(Disc(scene.root, "SEL_RING", 4)),
      moveMark_(Disc(scene.root, "MOVE_MARK", 3)) {
    moveMark_->SetActive(false);
    BuildButtons();
    BuildBuyPanel();
    cardBar_ = AddRect(scene.ui, "CARDS",
                       Placement::At(Anchor::kBottom, {120, 16}, {1000, 96}, Anchor::kBottom));
    const auto resources =
        Img(scene.ui, "RES", {0.1f, 0.07f, 0.04f, 0.85f},
            Placement::At(Anchor::kTopLeft, {14, -14}, {760, 56}, Anchor::kTopLeft));
    resTxt_ = Txt(resources, "", 26);
    resTxt_->SetWrap(false);
    resTxt_->SetAutoSize(16, 26);
    toast_ = Txt(
        AddRect(scene.ui, "TOAST", Placement::At(Anchor::kTop, {0, -90}, {900, 50}, Anchor::kTop)),
        "", 30);
    toast_->color = {1, 0.85f, 0.35f};
    toast_->SetOutline(0.25f);
}

void KharuControls::BuildButtons() {
    // The actions capture `this`, so the object must stay at its address for as long as its
    // buttons can be clicked.
    const struct {
        const char* label;
        float down;
        Color color;
        std::function<void()> action;
    } buttons[] = {
        {"NHÀ TÔI", 240, {0.55f, 0.12f, 0.1f}, [this] { home.Raise(); }},
        {"MUA LÍNH",
         312,
         {0.2f, 0.32f, 0.16f},
         [this] { buyPanel_->GetNode()->SetActive(!buyPanel_->GetNode()->ActiveSelf()); }},
        {"THỦ",
         384,
         {0.22f, 0.24f, 0.36f},
         [this] {
             // There may be no squad selected, and the button then does nothing.
             if (fight_.sel) {
                 fight_.sel->hold = true;
             }
         }},
        {"BẢN ĐỒ", 456, {0.35f, 0.26f, 0.1f}, [this] { bigMap.Raise(); }},
    };
    for (const auto& button : buttons) {
        Btn(scene_.ui, button.label, {-14, -button.down}, Anchor::kTopRight, button.color,
            button.action);
    }
}

void KharuControls::BuildBuyPanel() {
    constexpr int kMostKinds = 8;
    constexpr float kRow = 72;
    buyPanel_ =
        AddRect(scene_.ui, "BUY",
                Placement::At(Anchor::kTopRight, {-204, -312}, {220, 300}, Anchor::kTopRight));
    // Shows at most the first eight kinds, in the order Gather met them. The kind is captured by
    // value, and the slots in the label are those known now.
    for (int i = 0; i < std::min(Count(army_.owned), kMostKinds); ++i) {
        const Data::UnitID kind = army_.owned[i];
        Btn(buyPanel_,
            fmt::format("{} +1 ({} chỗ)", ZARN_TempArt::TroopName(kind), army_.SlotsOf(kind)),
            {0, -kRow * static_cast<float>(i)}, Anchor::kTopRight, {0.3f, 0.22f, 0.12f},
            [this, kind] { Buy(kind); })
            ->repeats = true;
    }
    buyPanel_->GetNode()->SetActive(false);
}

void KharuControls::Buy(Data::UnitID kind) {
    Toast(army_.BuyOne(kind));
}

// A new message replaces the one on show and starts its time again. Tick does the showing and
// hiding.
void KharuControls::Toast(std::string_view text) {
    toast_->SetText(text);
    toastT_ = kToastSeconds;
}

// Sets only the place and the time; the ring appears at the next Tick. A second order moves the
// same ring and restarts it.
void KharuControls::Mark(Vec3 place) {
    moveMark_->SetLocalPosition(place + kUp * 0.15f);
    markT_ = kMarkSeconds;
}

void KharuControls::Tick(float seconds) {
    Cards();
    ShowResources();
    toastT_ -= seconds;
    // Hides the parent, the rectangle that holds the label. The time may run on below zero, as
    // only its sign matters.
    toast_->GetNode()->Parent()->SetActive(toastT_ > 0);

    selRing_->SetActive(fight_.sel != nullptr);
    if (fight_.sel) {
        selRing_->SetLocalPosition(fight_.sel->at + kUp * 0.12f);
    }
    markT_ -= seconds;
    moveMark_->SetActive(markT_ > 0);
    // The ring widens as its time runs out, from 3 when the order is given to 6.2 after 1.6 s,
    // when it is hidden.
    const float width = 3 + 2 * (kMarkSeconds - markT_);
    moveMark_->SetLocalScale({width, 0.03f, width});
}

void KharuControls::Cards() {
    constexpr Color kUsual{0.15f, 0.11f, 0.07f, 0.9f};
    constexpr Color kSelected{0.85f, 0.62f, 0.15f, 0.95f};
    std::vector<std::string> texts;
    for (const Squad* squad : fight_.mine) {
        texts.push_back(
            fmt::format("{}\n{} lính · {} chỗ", squad->label, squad->count, squad->slots));
    }
    // The joined text serves as the key: cards are rebuilt only when a name, a count, the slots or
    // the list of squads changes. Rebuilding on each tick would keep replacing the buttons while
    // the player presses them.
    if (std::string all = fmt::format("{}", fmt::join(texts, "|")); all != cardsShown_) {
        cardsShown_ = std::move(all);
        cardBar_->GetNode()->DestroyChildren();
        cardBg_.clear();
        for (int i = 0; i < Count(texts); ++i) {
            const auto card =
                Img(cardBar_, "CARD", kUsual,
                    Placement::At(Anchor::kBottomLeft, {124 * static_cast<float>(i), 0}, {118, 92},
                                  Anchor::kBottomLeft));
            card->catchesPointer = true;
            card->GetNode()->Add<Button>()->clicked.Connect([this, squad = fight_.mine[i]] {
                // Selected before the signal is raised, so whoever listens already finds this
                // squad in fight_.sel.
                fight_.sel = squad;
                looked.Raise(*squad);
            });
            const auto text = Txt(card, texts[i], 20);
            text->SetWrap(false);
            text->SetAutoSize(12, 20);
            cardBg_.push_back(card);
        }
    }
    // The selection is not part of the key, so colours are set on each tick. Each squad has its
    // own entry in the key, which keeps cardBg_ and fight_.mine in the same order and number.
    for (int i = 0; i < Count(cardBg_); ++i) {
        cardBg_[i]->color = fight_.mine[i] == fight_.sel ? kSelected : kUsual;
    }
}

void KharuControls::ShowResources() const {
    // Without a player the line keeps what it last showed. The slots come from the army here, not
    // from the player.
    if (const Handle<Player> player = Player::instanse) {
        resTxt_->SetText(
            fmt::format("Vàng {}  ·  Lương {}  ·  Bạc {}  ·  <color=#FFD660>Quân {}/{} chỗ</color>",
                        Grouped(player->gold), Grouped(player->elixir), Grouped(player->darkElixir),
                        army_.Used(), army_.cap));
    }
}

}  // namespace Orvessa::Keepwright
