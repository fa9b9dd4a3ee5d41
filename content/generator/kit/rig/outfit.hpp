// What a figure looks like, as a row of a table.
#pragma once

#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

// The colours of figures.
inline constexpr Finish kTan{Rgb(0xe9b184)};
inline constexpr Finish kFair{Rgb(0xf6cba6)};
inline constexpr Finish kWeathered{Rgb(0xcf9163)};
inline constexpr Finish kBlack{Rgb(0x2b2630)};
inline constexpr Finish kCharcoal{Rgb(0x45434f)};
inline constexpr Finish kAsh{Rgb(0x8f939c)};
inline constexpr Finish kWhite{Rgb(0xf1ede4)};
inline constexpr Finish kHemp{Rgb(0xdccaa0)};
inline constexpr Finish kStraw{Rgb(0xe0bd6c)};
inline constexpr Finish kLeather{Rgb(0x8d5a32)};
inline constexpr Finish kUmber{Rgb(0x573823)};
inline constexpr Finish kRed{Rgb(0xcf3a2a)};
inline constexpr Finish kWine{Rgb(0x82222c)};
inline constexpr Finish kOrange{Rgb(0xec8626)};
inline constexpr Finish kYellow{Rgb(0xf2c84a)};
inline constexpr Finish kGreen{Rgb(0x4c9444)};
inline constexpr Finish kMoss{Rgb(0x5f6e38)};
inline constexpr Finish kMint{Rgb(0x7cd6ac)};
inline constexpr Finish kTeal{Rgb(0x238c8c)};
inline constexpr Finish kIce{Rgb(0x9cd6f0)};
inline constexpr Finish kBlue{Rgb(0x3a6cc0)};
inline constexpr Finish kNavy{Rgb(0x2b3a6c)};
inline constexpr Finish kPurple{Rgb(0x7644a8)};
inline constexpr Finish kPink{Rgb(0xf094b0)};
inline constexpr Finish kGold{Rgb(0xf0bc38)};
inline constexpr Finish kBrass{Rgb(0xbc8a3e)};
inline constexpr Finish kDarkIron{Rgb(0x666e7c)};
inline constexpr Finish kBluedSteel{Rgb(0x5c8ac0)};
inline constexpr Finish kPlainSteel{Rgb(0xa6b0bc)};
inline constexpr Finish kSilver{Rgb(0xc6d0da)};

/// A hat, a head of hair, a piece of armour: one of `head.hpp` or `gear.hpp` in two colours.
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
