/*
 * Points an arrow at each side's supply cart, labelled with its distance in whole metres and, once
 * it is hurt, its health. RefreshHud relies on Prepare having hidden both arrows first: it points
 * those of the carts in the war's list and then pushes the labels apart.
 */
#include "realtime/war/hud/cart_arrows.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/war.hpp"
#include "services/language/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string TextOf(const WarCartsTail::Cart& cart, bool isOwn, float metres) {
    constexpr int kUnhurt = 100;
    // A cart at 100 gets no health text; at 99 the label ends in "99% máu".
    const std::string health = cart.hp < kUnhurt ? Worded(" · {}% máu", cart.hp) : "";
    return Worded(isOwn ? "XE LƯƠNG TA · {} m" : "XE LƯƠNG ĐỊCH · {} m", RoundToInt(metres)) +
           health;
}

}  // namespace

MpPointerArrow::Style MpCartArrows::StyleOf(int team) {
    return {.name = "kvCartArrow" + std::to_string(team),
            .side = 90,
            .top = 140,
            .lowestEdge = 230,
            .alwaysNamed = true,
            .over = 14,
            .swing = 6,
            .phase = static_cast<float>(team)};
}

void MpCartArrows::Prepare() {
    std::ranges::for_each(kvCartArr, &MpPointerArrow::Hide);
}

void MpCartArrows::RefreshHud() {
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    const bool isOver = lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER;
    // Leaving here keeps both arrows as Prepare left them, hidden.
    if (own == nullptr || own->IsDown() || isOver) {
        return;
    }
    for (const WarCartsTail::Cart& cart : lab.Find<MpWar>()->kvCarts) {
        KvCartArrow(cart);
    }
    const Rect goal = lab.Find<MpObjectiveArrow>()->Arrow().Box();
    // The order matters: the second arrow must avoid the first one's box after that has been moved
    // clear of the objective.
    kvCartArr.front().KeepClearOf({goal});
    kvCartArr.back().KeepClearOf({goal, kvCartArr.front().Box()});
}

void MpCartArrows::KvCartArrow(const WarCartsTail::Cart& cart) {
    constexpr float kOverTheLoad = 3.4f;  // metres
    constexpr Color kOwn{0.45f, 0.8f, 1.0f};
    constexpr Color kFoe{1.0f, 0.4f, 0.32f};
    const bool isOwn = cart.team == lab.link.myTeam;
    const Color color = isOwn ? kOwn : kFoe;
    // The team is the index, so at() throws for a team other than 0 or 1.
    kvCartArr.at(cart.team).PointAt(
        lab, {.at = InRoom(cart.at),
              .up = kOverTheLoad,
              .text = TextOf(cart, isOwn, Distance(lab.hero.pred.Place(), cart.at)),
              .arrow = color,
              .textColor = color,
              .left = WarPanels()});
}

}  // namespace Orvessa::Keepwright
