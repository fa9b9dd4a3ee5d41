#pragma once

#include "world3d/city/building_icon_3d.hpp"

namespace Orvessa::Keepwright {

/// A base's town hall; null when it has no picture. Its server may not know the level yet.
inline Ref<Sprite> HallIcon(int level) {
    return ZARN_BuildingIcon3D::Icon(Data::BuildingID::townhall, std::max(level, 1));
}

}  // namespace Orvessa::Keepwright
