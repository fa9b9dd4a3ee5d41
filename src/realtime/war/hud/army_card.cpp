/*
 * Draws one army's card in two stages: the constructor builds the widgets once, and later calls
 * only change their text, sprites, colours and anchors. Show() takes the army's state and
 * remembers whether it is being hit. KvCardPulse() reads that flag to colour the plate, so until
 * the next Show() the glow follows the last state given.
 */
#include "realtime/war/hud/army_card.hpp"

#include "realtime/war/hud/press_hold.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "services/translation/i18n_runner.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kUsual{0.14f, 0.1f, 0.06f, 0.92f};
constexpr Color kSelected{0.58f, 0.37f, 0.06f, 0.97f};  // dark enough for small letters
constexpr Color kHit{0.85f, 0.1f, 0.08f, 0.95f};

Color HealthColor(float share) {
    return share > 0.5f    ? Color{0.35f, 0.85f, 0.4f}
           : share > 0.25f ? Color{0.95f, 0.75f, 0.2f}
                           : Color{0.95f, 0.3f, 0.25f};
}

Handle<Image> AddPicture(Handle<Node> parent, std::string name, const Placement& placement) {
    const auto picture = AddWidget<Image>(parent, std::move(name), placement);
    picture->keepAspect = true;
    // The picture lies on the plate, which holds the press handler, so it must let presses
    // through.
    picture->catchesPointer = false;
    return picture;
}

}  // namespace

KvArmyCard::KvArmyCard(Handle<Node> bar, int place, Action onTap, Action onHold) {
    constexpr Vec2 kSize{200, 116};
    // The step from card to card, not the space between: 8 stay free beside a width of 200, and
    // place 2 starts at 416.
    constexpr float kGap = 208;
    plate_ = AddWarPlate(bar, fmt::format("army{}", place),
                         Placement::At(Anchor::kBottomLeft, {kGap * static_cast<float>(place), 0},
                                       kSize, Anchor::kBottomLeft),
                         kUsual);
    plate_->GetNode()->Add<KvHold>(std::move(onTap), std::move(onHold));
    picture_ = AddPicture(
        plate_, "p", {.anchorMax = Anchor::kTopLeft, .offsetMin = {4, 14}, .offsetMax = {66, -4}});
    text_ = Kit::Text(plate_, "n", "", 19, WarColor::kTitle, TextAlign::TopLeft,
                      {.offsetMin = {70, 14}, .offsetMax = {-4, -4}});
    text_->SetWrap(false);
    text_->SetOverflow(TextOverflow::Ellipsis);
    text_->GetNode()->Add<Untranslated>();  // it is worded in the language on show

    const auto frame = AddWidget<Image>(
        plate_, "hpbg",
        Placement{.anchorMax = Anchor::kBottomRight, .offsetMin = {6, 4}, .offsetMax = {-6, 11}},
        kBlack.WithAlpha(0.7f));
    frame->catchesPointer = false;
    health_ = AddWidget<Image>(frame, "hp");
    health_->catchesPointer = false;
    swords_ = AddPicture(plate_, "sw",
                         Placement::At(Anchor::kTopLeft, {2, -2}, {36, 36}, Anchor::kTopLeft));
    swords_->sprite = ZARN_Art::U("ui2_attack_swords");
}

void KvArmyCard::Show(const KvArmy& army, const WarCard& card) {
    plate_->GetNode()->SetActive(true);
    isHit_ = card.isHit;
    text_->SetText(KvCardText(army, card));
    picture_->sprite = KvIcon(card.MainKind());
    picture_->SetEnabled(picture_->sprite != nullptr);
    // The right anchor sets the bar's length: a health of 0.4 fills the left 40% of the frame.
    // Nothing clamps the share here, so it has to be from 0 to 1.
    health_->GetRect()->SetAnchors(Anchor::kBottomLeft, {card.health, 1});
    health_->color = HealthColor(card.health);
    swords_->GetNode()->SetActive(card.fights);
}

void KvArmyCard::KvCardPulse(bool selected, float pulse) {
    const Color base = selected ? kSelected : kUsual;
    plate_->color = isHit_ ? Lerp(base, kHit, pulse) : base;
    // At pulse 0 the swords keep an opacity of 0.6, so they fade but do not vanish.
    swords_->color = kWhite.WithAlpha(0.6f + 0.4f * pulse);
}

}  // namespace Orvessa::Keepwright
