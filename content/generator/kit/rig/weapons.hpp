// What figures hold. The fist is at the origin, the weapon runs along +y, its edge faces +z.
#pragma once

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/rig/outfit.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// One of the functions below in two colours; without one, an empty hand.
struct Weapon {
    void (*draw)(const Builder& grip, const Finish& main, const Finish& accent) = nullptr;
    Finish main = kSilver;
    Finish accent = kBrass;
    float scale = 1;

    Mesh Made() const;
};

void Sword(const Builder& grip, const Finish& blade, const Finish& hilt);
void Sabre(const Builder& grip, const Finish& blade, const Finish& hilt);
/// A broad sabre with rings on its back.
void GreatSabre(const Builder& grip, const Finish& blade, const Finish& hilt);
void Dagger(const Builder& grip, const Finish& blade, const Finish& hilt);
void Spear(const Builder& grip, const Finish& head, const Finish& tassel);
void Glaive(const Builder& grip, const Finish& blade, const Finish& collar);
void Axe(const Builder& grip, const Finish& head, const Finish& collar);
void Maul(const Builder& grip, const Finish& head, const Finish& bands);
/// A studded ball on a long handle.
void Mace(const Builder& grip, const Finish& head, const Finish& studs);
void Cudgel(const Builder& grip, const Finish& ends, const Finish& wood);
/// A staff with a ring and an orb.
void Wand(const Builder& grip, const Finish& orb, const Finish& ring);
void Bow(const Builder& grip, const Finish& limbs, const Finish& wrap);
void Crossbow(const Builder& grip, const Finish& limbs, const Finish& stock);
/// Three throwing blades, fanned out.
void Darts(const Builder& grip, const Finish& blades, const Finish& tails);
void Claws(const Builder& grip, const Finish& blades, const Finish& mount);
void Gauntlet(const Builder& grip, const Finish& plates, const Finish& studs);
void Bomb(const Builder& grip, const Finish& shell, const Finish& spark);
void RoundShield(const Builder& grip, const Finish& face, const Finish& boss);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
