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

}  // namespace

SpriteRecipes EventIcons() {
    return {{"ZARN_BF/ev_thuai", [] { return PassDefence().Painted(kPixels); }}};
}

}  // namespace Orvessa::Keepwright::Content::Paint
