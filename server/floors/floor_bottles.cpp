// How the hero comes by bottles on a floor, and drinks them.
#include <algorithm>

#include "server/floors/floor_fight.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Each skill that the hero has is a while from being ready.
bool IsSpent(const RoomHero& hero) {
    // The test below is strict: a skill with 59 ticks left counts as nearly ready, one with 60 as
    // spent.
    constexpr int kWhile = 60;  // ticks
    bool hasSkill = false;
    for (int slot = 0; slot < ZarnMpCore::kSlots; ++slot) {
        if (hero.who.skills.at(slot).id.empty()) {
            continue;
        }
        hasSkill = true;
        if (ZarnMpCore::Cd(hero.mover, slot) < kWhile) {
            return false;
        }
    }
    // A hero whose slots are all empty gets false here; otherwise he would drink mana with no
    // skill to hasten.
    return hasSkill;
}

}  // namespace

void FloorFight::Drink(Field& field, RoomHero& hero) {
    // Both waits run down before the check for a fallen hero, so they go on while he lies there.
    potionTicks_ = std::max(potionTicks_ - 1, 0);
    manaTicks_ = std::max(manaTicks_ - 1, 0);
    const auto whole = static_cast<float>(hero_->health);
    Provisions& provisions = hero_->provisions;
    if (hero.IsDown()) {
        return;
    }
    // With 200 health and a potionBelow of 0.5 he drinks at 99 but not at 100.
    if (provisions.potions > 0 && potionTicks_ == 0 && life_ < whole * rules_.potionBelow) {
        --provisions.potions;
        potionTicks_ = ToTicks(rules_.potion.everySeconds);
        // The gain is a share of his whole health, however much he has left, and SetLife cuts off
        // what goes beyond the whole.
        SetLife(field, hero, life_ + whole * rules_.potionHeals);
        Announce({.kind = TowerCodes::DRANK, .b = TowerCodes::POTION});
        KeepProvisions(field);
    }
    if (provisions.mana > 0 && manaTicks_ == 0 && IsSpent(hero)) {
        --provisions.mana;
        manaTicks_ = ToTicks(rules_.mana.everySeconds);
        HalveCooldowns(hero);
        Announce({.kind = TowerCodes::DRANK, .b = TowerCodes::MANA});
        KeepProvisions(field);
    }
}

void FloorFight::KeepProvisions(Field& field) {
    field.Store([this](Realm& realm) { hero_->provisions.Store(realm, account_); });
}

void FloorFight::Command(Field& field, RoomHero& sender, int operation, Packet& /*fields*/) {
    if (operation == TowerCodes::CMD_BUY_POTION) {
        Buy(field, sender, TowerCodes::POTION);
    } else if (operation == TowerCodes::CMD_BUY_MANA) {
        Buy(field, sender, TowerCodes::MANA);
    }
}

/// The apothecary stands where the hero has come in.
void FloorFight::Buy(Field& field, const RoomHero& buyer, TowerCodes::Bottle bottle) {
    const bool isNear = Distance(buyer.Place(), field.Centre()) <= rules_.apothecaryReach;
    // A finished fight and a fallen buyer are told as TOO_FAR too, and none of the three gets as
    // far as the silver.
    if (IsOver() || buyer.IsDown() || !isNear) {
        Announce({.kind = TowerCodes::BOUGHT, .b = bottle, .c = TowerCodes::TOO_FAR});
        return;
    }
    field.Store([this, bottle](Realm& realm) {
        told_.push_back({.kind = TowerCodes::BOUGHT, .b = bottle, .c = Trade(realm, bottle)});
    });
}

TowerCodes::Purchase FloorFight::Trade(Realm& realm, TowerCodes::Bottle bottle) {
    const bool isPotion = bottle == TowerCodes::POTION;
    const BottleRules& rules = isPotion ? rules_.potion : rules_.mana;
    // A reference, so that raising it below changes the hero's own provisions, which are then
    // stored.
    int& held = isPotion ? hero_->provisions.potions : hero_->provisions.mana;
    // Checked before the silver is spent, so a hero who can carry no more pays nothing.
    if (held >= rules.most) {
        return TowerCodes::FULL;
    }
    // A priceByFloor of 5 comes to 15 silver on floor 3.
    if (!SpendSilver(realm, account_, rules.priceByFloor * floor_)) {
        return TowerCodes::TOO_POOR;
    }
    ++held;
    hero_->provisions.Store(realm, account_);
    return TowerCodes::DONE;
}

}  // namespace Orvessa::Keepwright::Server
