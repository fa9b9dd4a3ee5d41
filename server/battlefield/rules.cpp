/*
 * Finds the numbers for a kind of soldier or structure and gives a reference into the rules
 * themselves, which must outlive it.
 */
#include "server/battlefield/rules.hpp"

namespace Orvessa::Keepwright::Server {

const BfSoldierRules& BfSoldiersRules::Of(int kind) const {
    switch (kind) {
        case BfCodes::BK_ARCHER:
            return archer;
        case BfCodes::BK_SIEGE:
            return siege;
        case BfCodes::BK_ELITE:
            return elite;
        case BfCodes::BK_CART:
            return cart;
        case BfCodes::BK_GEN:
            return general;
        // Melee, and also any kind that is not listed: nothing fails here.
        default:
            return melee;
    }
}

const BfStructureRules& BfStructuresRules::Of(int kind) const {
    switch (kind) {
        case BfCodes::BB_GATE:
            return gate;
        case BfCodes::BB_INNER:
            return innerTower;
        case BfCodes::BB_HALL:
            return hall;
        // Towers come this way, with any unlisted kind.
        default:
            return tower;
    }
}

}  // namespace Orvessa::Keepwright::Server
