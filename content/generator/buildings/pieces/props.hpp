#pragma once

#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/builder.hpp"

// The small things that stand about a building. Each is about half a cell across.

namespace Orvessa::Keepwright::Content::Models {

void Crate(const Builder& site);
void Barrel(const Builder& site);
void Bucket(const Builder& site);
void Basket(const Builder& site, const Finish& goods);
/// A round-shouldered jar, full to the brim.
void Jar(const Builder& site, const Finish& glaze, const Finish& contents);
/// A heap of grain or coin.
void Heap(const Builder& site, float radius, const Finish& finish);
void Haystack(const Builder& site);
/// A rough stone, sunk a little into the ground.
void Boulder(const Builder& site, glm::vec3 at, glm::vec3 radii, const Finish& finish);
/// Three logs along x.
void LogPile(const Builder& site);
/// Hangs from its builder's origin.
void Lantern(const Builder& site);
void Flames(const Builder& site);
/// A short, wide cylinder about the z axis: a wheel, a coin, a drum.
void Wheel(const Builder& hub, float radius, float thickness, const Finish& finish);
/// A spear or an arrow.
void Shaft(const Builder& site, glm::vec3 from, glm::vec3 to, const Finish& head);
void SpearRack(const Builder& site, const Style& style);
/// A great festival drum on its stand.
void Drum(const Builder& site);
/// A black powder pot with a lit fuse.
void FirePot(const Builder& site, const Finish& finish);

}  // namespace Orvessa::Keepwright::Content::Models
