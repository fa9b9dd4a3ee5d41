// What a figure looks like, as a row of a table.
#pragma once

#include "content/generator/kit/rig/dyes.hpp"
#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// A hat, a head of hair, a piece of armour: one of `headgear.hpp` or `gear.hpp` in two colours.
struct Piece {
    void (*draw)(Skin& skin, const Finish& main, const Finish& accent) = nullptr;
    Finish main;
    Finish accent = kGold;
};

enum class Cut {
    Tunic,  ///< to the thigh, with narrow sleeves
    Vest,   ///< leaves the arms and the chest bare
    Robe,   ///< to the shin, with wide sleeves
};

enum class Look { Calm, Fierce, Woman };

struct Outfit {
    Cut cut = Cut::Tunic;
    Finish coat;
    Finish trim = kHemp;  ///< collar, cuffs and hem
    Finish sash = kUmber;
    Finish trousers = kCharcoal;  ///< a robe hides them
    Finish skin = kTan;
    Look look = Look::Fierce;
    std::vector<Piece> pieces;
};

/// A woman's robe.
Outfit Gown(const Finish& coat, const Finish& trim, const Finish& sash, std::vector<Piece> pieces);

/// The whole body with all that it wears, bound to the humanoid.
Mesh Dress(const Outfit& outfit, Detail detail);

/// Pieces alone, to be worn over a body.
Mesh Dress(const std::vector<Piece>& pieces, Detail detail);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
