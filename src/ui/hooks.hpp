// What `ui` asks of the modules above it.
#pragma once

#include <string>

#include "core/hook.hpp"
#include "data/kinds.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::UiHooks {

/// The node of the home screen, while there is one.
inline Hook<Handle<Node>()> homeScreen{"ui.homeScreen"};

/// Leaves the game and loads the start scene.
inline Hook<void()> restartGame{"ui.restartGame"};

// The icons of a building at a level, in the order in which they are asked for.
inline Hook<Ref<Sprite>(Data::BuildingID, int)> buildingIcon3D{"ui.buildingIcon3D"};
inline Hook<Ref<Sprite>(Data::BuildingID)> addedBuildingIcon{"ui.addedBuildingIcon"};
inline Hook<Ref<Sprite>(Data::BuildingID, int)> visualTierIcon{"ui.visualTierIcon"};

/// The kind of a troop's 3D figure; empty when it has none or those figures are off.
inline Hook<std::string(Data::UnitID)> troopFigureKind{"ui.troopFigureKind"};

/// The first standing frame ("st01") of a troop's sprite visual.
inline Hook<Ref<Sprite>(Data::UnitID)> troopStandingFrame{"ui.troopStandingFrame"};

/// The texture of the player's sect seal; empty while seals are off or there is no sect.
inline Hook<std::string()> sectSealPath{"ui.sectSealPath"};

/// Makes the image on a node a seal that stamps itself in.
inline Hook<void(Handle<Node>)> animateSeal{"ui.animateSeal"};

}  // namespace Orvessa::Keepwright::UiHooks
