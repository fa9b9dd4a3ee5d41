/*
 * Shows the player's armies as a row of cards, with a line of text above them. RefreshHud builds
 * the widgets once; a timer then refills cards and text, while the pulse of colours runs at each
 * call. KvHold turns presses on a card into a tap or a hold, which taps_ interprets, and the
 * answer goes to the toast and, for some taps, to the camera. Cards are bound to places in the row
 * and not to armies, so Note keeps track of which army a card shows.
 */
#include "realtime/war/hud/army_bar.hpp"

#include <optional>

#include "engine/scene/time.hpp"
#include "engine/ui/pointer_handlers.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Tells a short press from a long one, which is told while it lasts. Leaving the widget ends it.
class KvHold : public Component, public PressHandler, public HoverHandler {
public:
    KvHold(Action tap, Action hold) : onTap(std::move(tap)), onHold(std::move(hold)) {}

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

private:
    void Update() override;
    // Hiding a card in the middle of a press drops it, so it cannot end as a hold when the card
    // comes back.
    void OnDisabled() override { t0_.reset(); }

    Action onTap;
    Action onHold;
    std::optional<float> t0_;  ///< when the press began, in unscaled time
};

void KvHold::OnPointerDown(const PointerEvent& /*event*/) {
    t0_ = Time::Unscaled();
}

void KvHold::Update() {
    constexpr float kLong = 0.4f;  // seconds
    if (t0_ && Time::Unscaled() - *t0_ > kLong) {
        // Cleared before the call, so a hold is told once and the release after it finds no press
        // and gives no tap.
        t0_.reset();
        onHold();
    }
}

void KvHold::OnPointerUp(const PointerEvent& /*event*/) {
    // Taps only if the press is still open. Released after 0.3 s it is a tap; kept for 0.5 s it
    // has already been told as a hold, and leaving the card has cleared it too.
    if (std::exchange(t0_, std::nullopt)) {
        onTap();
    }
}

void KvHold::OnPointerExit(const PointerEvent& /*event*/) {
    t0_.reset();
}

constexpr Color kUsual{0.14f, 0.1f, 0.06f, 0.92f};
constexpr Color kSelected{0.85f, 0.62f, 0.15f, 0.95f};
constexpr Color kHit{0.85f, 0.1f, 0.08f, 0.95f};

// The limits belong to the lower colour: exactly 0.5 is yellow and exactly 0.25 is red.
Color HealthColor(float share) {
    return share > 0.5f    ? Color{0.35f, 0.85f, 0.4f}
           : share > 0.25f ? Color{0.95f, 0.75f, 0.2f}
                           : Color{0.95f, 0.3f, 0.25f};
}

Handle<Image> AddPicture(Handle<Node> parent, std::string name, const Placement& placement) {
    const auto picture = AddWidget<Image>(parent, std::move(name), placement);
    picture->keepAspect = true;
    // Lets a press on the picture reach the plate, where KvHold sits.
    picture->catchesPointer = false;
    return picture;
}

}  // namespace

KvArmyCard::KvArmyCard(Handle<Node> bar, int place, Action onTap, Action onHold) {
    constexpr Vec2 kSize{200, 116};
    // Leaves 8 between cards 200 wide: card 2 begins at 416. The bar is 1040 wide, room for five.
    constexpr float kGap = 208;
    plate_ = AddWarPlate(bar, fmt::format("army{}", place),
                         Placement::At(Anchor::kBottomLeft, {kGap * static_cast<float>(place), 0},
                                       kSize, Anchor::kBottomLeft),
                         kUsual);
    plate_->GetNode()->Add<KvHold>(std::move(onTap), std::move(onHold));
    picture_ = AddPicture(
        plate_, "p", {.anchorMax = Anchor::kTopLeft, .offsetMin = {4, 14}, .offsetMax = {84, -4}});
    swords_ = AddPicture(plate_, "sw",
                         Placement::At(Anchor::kTopRight, {-4, -4}, {36, 36}, Anchor::kTopRight));
    swords_->sprite = ZARN_Art::U("ui2_attack_swords");
    text_ = Kit::Text(plate_, "n", "", 19, {1, 0.86f, 0.45f}, TextAlign::TopLeft,
                      {.offsetMin = {88, 14}, .offsetMax = {-4, -4}});
    text_->SetWrap(false);
    text_->SetOutline(0.4f);  // the card may be golden, too
    text_->SetOverflow(TextOverflow::Ellipsis);
    text_->GetNode()->Add<Untranslated>();  // it is worded in the language on show

    const auto frame = AddWidget<Image>(
        plate_, "hpbg",
        Placement{.anchorMax = Anchor::kBottomRight, .offsetMin = {6, 4}, .offsetMax = {-6, 11}},
        kBlack.WithAlpha(0.7f));
    frame->catchesPointer = false;
    // Fills the frame; Show moves its right anchor to the share of health.
    health_ = AddWidget<Image>(frame, "hp");
    health_->catchesPointer = false;
}

// Keeps the army shown before and the moment of the change. Showing the same army again leaves
// that moment as it was, though Show runs at each refill.
void KvArmyCard::Note(int id) {
    if (id != shown_) {
        former_ = std::exchange(shown_, id);
        changed_ = PressTime::Now();
    }
}

void KvArmyCard::Hide() {
    // 0 is noted for a card without an army, so emptying a card counts as a change like any other.
    Note(0);
    plate_->GetNode()->SetActive(false);
}

void KvArmyCard::Show(const KvArmy& army, const WarCard& card) {
    Note(army.id);
    plate_->GetNode()->SetActive(true);
    // Kept for KvCardPulse, which runs between two refills and does not see the WarCard.
    isHit_ = card.isHit;
    text_->SetText(KvCardText(army, card));
    picture_->sprite = KvIcon(card.MainKind());
    picture_->SetEnabled(picture_->sprite != nullptr);
    // At a health of 0.6 the bar covers the left 60 percent of its frame.
    health_->GetRect()->SetAnchors(Anchor::kBottomLeft, {card.health, 1});
    health_->color = HealthColor(card.health);
    swords_->GetNode()->SetActive(card.fights);
}

// Expects a pulse of 0..1. Only a card that is hit swings towards red, from its selected or usual
// colour; the swords swing between 0.6 and 1 in opacity.
void KvArmyCard::KvCardPulse(bool selected, float pulse) {
    const Color base = selected ? kSelected : kUsual;
    plate_->color = isHit_ ? Lerp(base, kHit, pulse) : base;
    swords_->color = kWhite.WithAlpha(0.6f + 0.4f * pulse);
}

void MpArmyBar::RefreshHud() {
    const MpWar& war = *lab.Find<MpWar>();
    if (!war.kv) {
        return;
    }
    // Has to come before the rest, which uses the text and, through the cards, taps_.
    if (!kvCards) {
        Build();
    }
    if (kvCardT.IsDue(Time::Unscaled())) {
        ShowCards();
        kvArmyT->SetText(KvArmyLine(war.squads));
        TellFirstStep();
    }
    kvArmyT->GetNode()->SetActive(!lab.Find<MpTroopMarket>()->IsOpen());

    // Swings between 0 and 1 about every 0.63 s.
    const float pulse = 0.5f + 0.5f * std::sin(10 * Time::Unscaled());
    const std::vector<KvArmy>& armies = war.armies.kvArmies;
    // Armies may come or go between two refills, so the two lists can differ in length here.
    for (std::size_t i = 0; i < std::min(armies.size(), kvCardGo.size()); ++i) {
        kvCardGo[i].KvCardPulse(armies[i].sel, pulse);
    }
}

void MpArmyBar::Build() {
    const Handle<LayoutRect> controls = lab.Find<MpHud>()->controls;
    // Made before the cards, whose callbacks dereference it.
    taps_.emplace(lab.Find<MpWar>()->armies);
    kvCards = AddRect(controls, "kvCards",
                      {.anchorMin = Anchor::kBottom,
                       .anchorMax = Anchor::kBottom,
                       .offsetMin = {-520, 12},
                       .offsetMax = {520, 128}});
    kvArmyT = AddLine(controls, {.name = "kvArmyT",
                                 .anchor = Anchor::kBottom,
                                 .min = {-520, 132},
                                 .max = {880, 230},
                                 .size = 22,
                                 .align = TextAlign::BottomLeft});
    kvArmyT->SetAutoSize(18, 22);  // there may be many kinds
    kvArmyT->SetWrap(true);
    kvArmyT->GetNode()->Add<Untranslated>();  // it is worded in the language on show
    AddTextStrip(kvArmyT);
}

void MpArmyBar::ShowCards() {
    const MpWar& war = *lab.Find<MpWar>();
    const std::vector<KvArmy>& armies = war.armies.kvArmies;
    // Cards are added when there are more armies than before and are never removed; those left
    // over are hidden and used again later.
    while (kvCardGo.size() < armies.size()) {
        const std::size_t card = kvCardGo.size();
        // The callbacks keep the card's index and look it up at the press, since a reference could
        // go stale as kvCardGo grows. They ask Meant() then, because the army on the card may have
        // changed since it was made.
        kvCardGo.emplace_back(
            kvCards, static_cast<int>(card), [this, card] { Tap(kvCardGo[card].Meant()); },
            [this, card] {
                lab.Find<MpWarToast>()->KvToast(taps_->Hold(kvCardGo[card].Meant()));
                Refresh();
            });
    }
    for (std::size_t i = 0; i < kvCardGo.size(); ++i) {
        if (i < armies.size()) {
            kvCardGo[i].Show(armies[i], KvCardOf(armies[i], war.squads));
        } else {
            kvCardGo[i].Hide();
        }
    }
}

void MpArmyBar::TellFirstStep() {
    const bool isOver = lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER;
    // Waits until the villages are uncovered and speaks once at most, never after the end. The
    // advice is chosen at that moment, by whether any army is left.
    if (!isOver && !hasCalled_ && lab.Find<MpWarVillages>()->IsUncovered()) {
        hasCalled_ = true;
        lab.Find<MpBattlefieldHud>()->BfCall({.text = FirstStep(), .prio = BfNews::STREAK});
    }
}

std::string MpArmyBar::FirstStep() const {
    return ZARN_I18N::T(lab.Find<MpWar>()->armies.kvArmies.empty()
                            ? "BẠN KHÔNG CÒN QUÂN — CHẠM MUA QUÂN"
                            : "CHẠM THẺ ĐẠO QUÂN, RỒI CHẠM ĐẤT HOẶC NHÀ ĐỊCH");
}

void MpArmyBar::Tap(int id) {
    MpWar& war = *lab.Find<MpWar>();
    const WarCardTaps::Tapped tapped = taps_->Tap(id, Time::Unscaled());
    lab.Find<MpWarToast>()->KvToast(tapped.told);
    if (tapped.looks) {
        // An army need not have a place, and then the camera stays where it is.
        if (const auto place = KvArmyPlace(*war.armies.Find(id), war.squads)) {
            lab.Find<MpWarCamera>()->LookAt(*place);
        }
    }
    // Comes last, so what is shown follows the tap and need not wait for the card timer.
    Refresh();
}

}  // namespace Orvessa::Keepwright
