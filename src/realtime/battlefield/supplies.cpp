/*
 * Sells and uses potions, mana bottles and scrolls for the own hero. kGoods describes the three
 * goods, and widgets_ holds the button of each at the same index. A touch goes through BfTouch and
 * a key through BfKeys; both end in BuyOrUse, which picks buying or using from the match state and
 * the hero's place. A purchase or a mana bottle goes out as a room request, while a potion or a
 * scroll sets a flag in the lab's controls. RefreshHud builds the widgets on its first run in a
 * battlefield and then redraws them from the same state.
 */
#include "realtime/battlefield/supplies.hpp"

#include "combat/view/widgets.hpp"
#include "engine/input/input.hpp"
#include "engine/input/text_entry.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/events.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/hud/action_buttons.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"
#include "ui/art.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// One kind of supplies.
struct MpSupplies::Good {
    BfCodes::Item item = BfCodes::POTION;
    Key key = Key::Q;
    std::uint8_t BfState::* held = nullptr;
    BfShop::Goods goods;
    MpRoundLook look;
    std::string_view art{};  ///< none: its label says what it is
    float labelAt = -34.0f;  ///< above the button's middle
    float labelSize = 18.0f;
    float cooldownTicks = 0.0f;  ///< 0 for none
    // Null for a good without a cooldown. Where it is set, cooldownTicks must be above zero, since
    // RefreshHud divides by it.
    std::int16_t BfState::* cooldown = nullptr;
};

// RefreshHud labels the entries by number, 0 for potions, 1 for mana and 2 for scrolls, so their
// order is fixed.
const std::array<MpSupplies::Good, 3> MpSupplies::kGoods = {{
    {.item = BfCodes::POTION,
     .key = Key::Q,
     .held = &BfState::bfPot,
     .goods = BfShop::kPotion,
     .look = {"pot", {-810, 250}, 100, {0.25f, 0.05f, 0.05f, 0.88f}, {1, 0.45f, 0.4f, 0.95f}},
     .art = "ZARN_BF/bf_pot_hp",
     .cooldownTicks = ZarnMpCore::POT_CD,
     .cooldown = &BfState::bfPotCd},
    {.item = BfCodes::MANA,
     .key = Key::R,
     .held = &BfState::bfMana,
     .goods = BfShop::kMana,
     .look = {"mana", {-810, 370}, 100, {0.04f, 0.08f, 0.25f, 0.88f}, {0.45f, 0.65f, 1, 0.95f}},
     .art = "ZARN_BF/bf_pot_mp",
     .labelSize = 16.0f,
     .cooldownTicks = BfShop::kManaCooldown,
     .cooldown = &BfState::bfManaCd},
    {.item = BfCodes::SCROLL,
     .key = Key::E,
     .held = &BfState::bfScr,
     .goods = BfShop::kScroll,
     .look = {"scr", {-810, 130}, 100, {0.05f, 0.18f, 0.12f, 0.88f}, {0.55f, 1, 0.7f, 0.95f}},
     .labelAt = 0.0f,
     .labelSize = 16.0f},
}};

// ---- Buying and using

bool MpSupplies::IsInShop() const {
    return BfShop::IsNear(lab.Find<MpBattlefield>()->match, lab.link.myTeam, lab.hero.pred.Place());
}

// A badly hurt hero who can't pay for another potion is sold none, even in the shop, so that
// BuyOrUse lets him drink the one he has.
bool MpSupplies::IsForSale(const Good& good) const {
    const bool isNeeded = good.item == BfCodes::POTION && NeedsHisPotion();
    return IsInShop() && !isNeeded &&
           lab.Find<MpBattlefield>()->match.state.*good.held < good.goods.most;
}

// With 499 of 1000 health he counts as badly hurt, as 998 is below 1000; with exactly 500 he
// doesn't.
bool MpSupplies::NeedsHisPotion() const {
    const BfState& state = lab.Find<MpBattlefield>()->match.state;
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    // It gives back half of his health, so none of it is wasted.
    return state.bfPot > 0 && state.bfQl < BfShop::kPotion.price && own != nullptr &&
           2 * own->hp < own->maxHp;
}

// The item must be one of kGoods, as its position there also picks the widget.
void MpSupplies::BuyOrUse(BfCodes::Item item) {
    if (lab.hero.myDead || Stage::room.isWar) {
        return;
    }
    const auto* good = std::ranges::find(kGoods, item, &Good::item);
    PressTime& bought = widgets_.at(good - kGoods.begin()).bought;
    if (IsForSale(*good)) {
        BfBuy(item);
        // Remembered because the sale may fill the bag: the good is then no longer for sale, and a
        // hasty second press would fall through to using it.
        bought = PressTime::Now();
    } else if (lab.Find<MpBattlefield>()->match.state.*good->held == 0) {
        // With none held and no sale possible he is away from the shop, since NeedsHisPotion asks
        // for at least one potion.
        lab.Find<MpBattlefieldEvents>()->ShowPurchase(item, BfCodes::NOT_AT_HOME);
    } else if (bought.IsFresh()) {
        // One more press to buy, or the second half of one: it would use up what he has bought.
    } else if (item == BfCodes::MANA) {
        BfUseMana();
    } else {
        (item == BfCodes::POTION ? lab.controls.bfPotL : lab.controls.bfScrL) = true;
    }
}

void MpSupplies::BfBuy(BfCodes::Item item) const {
    // Whoever sees nothing happen presses again, and would pay for each of them later.
    if (!lab.link.TellsOfSilence() && lab.link.Say(RequestsID::ROOM_CMD, BfCodes::CMD_BUY, item)) {
        lab.log.L(fmt::format("BF_BUY,{},{}", F(lab.SrvNow()), static_cast<int>(item)));
    }
}

// No request goes out with an empty bag or while at least one tick of cooldown is left, and the
// log gets a line only if Say returns true.
void MpSupplies::BfUseMana() const {
    const BfState& state = lab.Find<MpBattlefield>()->match.state;
    if (state.bfMana > 0 && state.bfManaCd < 1 &&
        lab.link.Say(RequestsID::ROOM_CMD, BfCodes::CMD_MANA, 0)) {
        lab.log.L("BF_MANA," + F(lab.SrvNow()));
    }
}

// The test is also the press: a hit buys or uses at once, so asking twice for one press would act
// twice.
MpButton MpSupplies::PressButtonAt(Vec2 point) {
    return {.kind = BfTouch(point) ? MpButton::Other : MpButton::None};
}

bool MpSupplies::BfTouch(Vec2 point) {
    for (std::size_t i = 0; i < kGoods.size(); ++i) {
        if (widgets_[i].button && Combat::InRect(widgets_[i].button, point)) {
            BuyOrUse(kGoods[i].item);
            return true;
        }
    }
    return false;
}

void MpSupplies::Steer(MpControls& /*controls*/) {
    // While text is being entered, Q, R and E belong to the text and must not spend supplies.
    if (lab.Find<MpBattlefield>()->bf && !TextEntry::IsActive()) {
        BfKeys();
    }
}

void MpSupplies::BfKeys() {
    for (const Good& good : kGoods) {
        if (Input::Pressed(good.key)) {
            BuyOrUse(good.item);
        }
    }
}

// ---- The HUD

void MpSupplies::Build() {
    const Handle<LayoutRect> controls = lab.Find<MpHud>()->controls;
    for (std::size_t i = 0; i < kGoods.size(); ++i) {
        const Good& good = kGoods[i];
        Widget& widget = widgets_[i];
        widget.button = AddRoundButton(controls, good.look);
        const Ref<Sprite> art =
            good.art.empty() ? nullptr : LoadWholeSprite(std::string(good.art), good.look.name);
        // A good without art, such as the scroll, gets no icon, and its label sits in the middle
        // instead.
        if (art) {
            Combat::Img(widget.button, "icon", {.sprite = art, .at = {0, 6}, .size = Vec2(84)})
                ->keepAspect = true;
        }
        if (good.cooldown != nullptr) {
            widget.cooldown = AddSweep(widget.button, good.look.size);
        }
        widget.label =
            Combat::Tx(widget.button, "t",
                       {.at = {0, good.labelAt}, .box = {120, 70}, .size = good.labelSize});
    }
    bfQlT = AddLine(controls, {.name = "ql",
                               .anchor = Anchor::kBottomRight,
                               .min = {-1180, 432},
                               .max = {-560, 468},
                               .size = 26,
                               .color = {1, 0.86f, 0.35f},
                               .align = TextAlign::Right,
                               .outline = 0.2f});
    bfShopT = AddLine(controls, {.name = "shop",
                                 .anchor = Anchor::kBottomRight,
                                 .min = {-1180, 470},
                                 .max = {-560, 506},
                                 .size = 22,
                                 .align = TextAlign::Right,
                                 .outline = 0.2f});  // on sunlit paving
}

void MpSupplies::RefreshHud() {
    const MpBattlefield& field = *lab.Find<MpBattlefield>();
    if (!field.bf) {
        return;
    }
    // bfQlT is made only in Build, so an empty handle means that nothing has been built yet.
    if (!bfQlT) {
        Build();
    }
    const BfState& state = field.match.state;
    const bool inShop = IsInShop();
    const float pulse = 1 + 0.06f * std::sin(5 * Time::Unscaled());
    for (std::size_t i = 0; i < kGoods.size(); ++i) {
        const Good& good = kGoods[i];
        const Widget& widget = widgets_[i];
        widget.button->GetNode()->SetLocalScale(IsForSale(good) ? pulse : 1.0f);
        if (widget.cooldown) {
            // With half of cooldownTicks left, half of the sweep is filled. Build makes a sweep
            // only where cooldown is set, so the member pointer isn't null here.
            widget.cooldown->fillAmount =
                static_cast<float>(state.*good.cooldown) / good.cooldownTicks;
        }
    }
    using Combat::Say;
    // The potion gets IsForSale instead of inShop: while he needs the potion he has, the button
    // shows the count and no price, as a press would use it.
    Say(widgets_[0].label, BfTexts::Bottle(state.bfPot, BfShop::kPotion, IsForSale(kGoods[0])));
    Say(widgets_[1].label, BfTexts::Bottle(state.bfMana, BfShop::kMana, inShop));
    Say(widgets_[2].label, BfTexts::Scroll(state, inShop));
    Say(bfQlT, fmt::format("QUÂN LƯƠNG {}", state.bfQl));
    Say(bfShopT, BfTexts::Shop(state, inShop));
    const float breath = 0.75f + 0.25f * std::sin(5 * Time::Unscaled());
    bfShopT->color = Color(1, 0.9f, 0.5f, inShop ? breath : 0.85f);
}

}  // namespace Orvessa::Keepwright
