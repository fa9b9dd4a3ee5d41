// The trees of the town, which can be felled into a store and planted again.
#pragma once

#include "data/premium_state.hpp"
#include "engine/math/vectors.hpp"
#include "features/channel/feature_channel.hpp"

namespace Orvessa::Keepwright::ZarnClosedAlpha {

inline FeatureChannel<ZarnTreeState> trees{RequestsID::TREE};

void AskTrees();
/// The town shows the cleared ground as soon as the server agrees.
void ChopTree(std::int64_t building);
/// On the 2 by 2 cells from this one on.
void PlantTree(std::int64_t storedTree, Int2 cell);

void InstallTrees();

}  // namespace Orvessa::Keepwright::ZarnClosedAlpha
