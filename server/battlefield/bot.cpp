#include "server/battlefield/bot.hpp"

#include "server/battlefield/shop.hpp"
#include "server/battlefield/soldiers.hpp"
#include "server/rooms/bot.hpp"
#include "sim/rooms/mp_steering.hpp"

namespace Orvessa::Keepwright::Server {

using namespace ZarnMpCore;

namespace {

constexpr int kOrderTicks = 12;
constexpr int kWaypointTicks = 8;
constexpr int kShoppingTicks = 15;
constexpr float kSight = 7.0f;
constexpr float kBesideFoe = 1.4f;  ///< from its edge: within reach of a blow

/// Its stock for one sortie.
void GoShopping(const BfView& view, RoomHero& hero) {
    constexpr int kPotions = 2;
    BfRecord& record = view.ledger.Of(hero.ent);
    const BfShopRules& shop = view.ground.rules.shop;
    const auto buy = [&](int item, int held, int wanted, const BfGoodsRules& goods) {
        if (held < wanted && record.supplies >= goods.price) {
            Buy(view.ground, hero, record, item);
        }
    };
    buy(BfCodes::POTION, hero.mover.pot, kPotions, shop.potion);
    buy(BfCodes::SCROLL, hero.mover.scr, 1, shop.scroll);
    buy(BfCodes::MANA, record.mana, 1, shop.mana);
}

/// Nobody behind a wall.
const RoomTarget* FoeOf(const Battleground& ground, const Field& field, const RoomHero& hero) {
    const auto mayFight = [&](const RoomTarget& foe) {
        return Battleground::IsOpen(foe) && ground.Find(field, foe.code) &&
               (BfCodes::IsStructure(foe.code) ||
                field.Grid()->Clear(hero.Place(), foe.place, hero.Team()));
    };
    return NearestFoe(ground.FoesOf(hero.Team()), hero.Place(), kSight, mayFight);
}

/// Mates who walk together do not walk in one another.
MpPoint Aside(const RoomHero& hero, MpPoint way) {
    constexpr int kAbreast = 5;
    constexpr float kGap = 1.0f;
    const MpPoint direction = Direction(way);
    const int place = hero.ent / 2 % kAbreast - kAbreast / 2;
    return MpPoint{direction.z, -direction.x} * (kGap * static_cast<float>(place));
}

/// Only heroes are spared for the sake of the people among them. Soldiers and walls meet all that a
/// bot can do, or no hall would fall.
BotPractice PracticeAgainst(const RoomTarget* foe, const Field& field, const RoomHero& hero) {
    const bool isHero = foe != nullptr && foe->code < BfCodes::CODE_NPC;
    return isHero ? PracticeOf(field, hero) : BotPractice();
}

int CoolingSkills(const Mover& mover) {
    int cooling = 0;
    for (int slot = 0; slot < kSlots; ++slot) {
        cooling += Cd(mover, slot) > 0 ? 1 : 0;
    }
    return cooling;
}

}  // namespace

Input BfBot::Think(const BfView& view, Field& field, BfWays& ways, RoomHero& hero) {
    if (hero.IsDown()) {
        return {};
    }
    if (--orderTicks_ <= 0) {
        orderTicks_ = kOrderTicks;
        order_ = OrderFor(view, field, hero);
    }
    const std::uint8_t items = ItemsFor(view, field, hero);
    if (const std::optional<MpPoint> away = AwayFromSlam(view, hero)) {
        return PushStick(*away, items | Button::kDash);
    }

    const RoomTarget* foe = FoeOf(view.ground, field, hero);
    const float foeDistance =
        foe != nullptr ? Distance(hero.Place(), foe->place) - foe->radius : 1e9f;
    const std::uint8_t buttons =
        PressForFoe(field.random, hero, foeDistance, PracticeAgainst(foe, field, hero)) | items;
    if ((buttons & ~(items | Button::kAttack)) != 0) {
        return PushStick(Direction(foe->place - hero.Place()), buttons);
    }
    const bool turns = foe != nullptr && order_.mayTurn;
    const MpPoint target = turns ? foe->place : order_.place;
    const float near = turns ? foe->radius + kBesideFoe : order_.near;
    if (Distance(hero.Place(), target) <= near) {
        return {.btn = buttons};
    }
    return PushStick(WayTo(field, ways, hero, target), buttons);
}

/// Buys, and gives the buttons of what it uses.
std::uint8_t BfBot::ItemsFor(const BfView& view, const Field& field, RoomHero& hero) const {
    constexpr float kFarAway = 30.0f;
    constexpr int kManaWorthIt = 3;
    const Battleground& ground = view.ground;
    if ((ground.tick + hero.ent) % kShoppingTicks == 0 && IsAtShop(ground, hero)) {
        GoShopping(view, hero);
    }
    const bool isFar = Distance(hero.Place(), order_.place) > kFarAway;
    if (CoolingSkills(hero.mover) >= kManaWorthIt && FoeOf(ground, field, hero) != nullptr) {
        DrinkMana(view.ground, hero, view.ledger.Of(hero.ent));
    }
    return static_cast<std::uint8_t>((IsHurt(hero) ? Button::kPotion : 0) |
                                     (isFar ? Button::kScroll : 0));
}

/// Out of the circle that the enemy's general has announced.
std::optional<MpPoint> BfBot::AwayFromSlam(const BfView& view, const RoomHero& hero) const {
    constexpr float kSafe = 0.5f;
    const std::optional<BfSlam>& slam = view.generals.SlamOf(1 - hero.Team());
    if (!slam ||
        Distance(hero.Place(), slam->place) > view.ground.rules.general.slamRadius + kSafe) {
        return std::nullopt;
    }
    const MpPoint way = Direction(hero.Place() - slam->place);
    return way == MpPoint() ? MpPoint{0.0f, 1.0f} : way;
}

MpPoint BfBot::WayTo(Field& field, BfWays& ways, const RoomHero& hero, MpPoint target) {
    constexpr float kSameTarget = 3.0f;
    if (const std::optional<MpPoint> away = detour_.Way(field.random, hero.Place())) {
        return *away;
    }
    const bool isThere = Distance(hero.Place(), waypoint_) < 0.3f;
    if (--waypointTicks_ <= 0 || isThere || Distance(target, target_) > kSameTarget) {
        waypointTicks_ = kWaypointTicks;
        target_ = target;
        waypoint_ = ways.Next(*field.Grid(), hero.Place(), target, hero.Team());
        const MpPoint aside = waypoint_ + Aside(hero, waypoint_ - hero.Place());
        if (field.Grid()->Clear(hero.Place(), aside, hero.Team())) {
            waypoint_ = aside;
        }
    }
    return Direction(waypoint_ - hero.Place());
}

}  // namespace Orvessa::Keepwright::Server
