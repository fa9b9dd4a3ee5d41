// The home screen's icons of events against other players.
#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kPixels = 192;

/// A pass, and the chest that is fought for in it.
Emblem PassDefence() {
    return Medallion(kLacquer) + Emblems::Gate().Placed(0.66f, {50, 40}) +
           Emblems::Chest().Placed(0.46f, {50, 74});
}

/// Two sides that meet before a fort.
Emblem Battlefield() {
    return Medallion(kLacquer) + Emblems::Fort().Placed(0.6f, {50, 36}) +
           Emblems::Swords().Placed(0.6f, {50, 66});
}

/// The banner of an army, on the way to a village.
Emblem War() {
    return Medallion(kIndigo) + Emblems::Pagoda().Placed(0.5f, {36, 58}) +
           Emblems::Banner().Placed(0.7f, {62, 46});
}

}  // namespace

SpriteRecipes EventIcons() {
    return {
        {"ZARN_BF/ev_thuai", [] { return PassDefence().Painted(kPixels); }},
        {"ZARN_BF/ev_trandia", [] { return Battlefield().Painted(kPixels); }},
        {"ZARN_BF/ev_kharu", [] { return War().Painted(kPixels); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
