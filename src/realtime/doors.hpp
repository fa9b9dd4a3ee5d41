// The ways into a room.
#pragma once

#include <string>

#include "engine/scene/component.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// Enters the room of that key, in the town's 3D scene. Nothing while another is open.
void EnterWorldRoom(const std::string& roomKey);

/// Opens the rooms to the game's other screens.
void OpenRoomDoors();

/// Leads straight into a new war once the town has loaded, for developers.
class ZARN_KvAutoEnter : public Component {
public:
    /// Only with "-zarnkventer 1".
    static void Boot();

private:
    void Start() override;
    Steps EnterOnceHome();
};

}  // namespace Orvessa::Keepwright
