#include "devtools/install.hpp"

#include "devtools/war_prototype/kharu_proto.hpp"
#include "engine/scene/scenes.hpp"

namespace Orvessa::Keepwright {

void InstallDevtools() {
    // The first scene is the start screen, which the wait for the town outlives.
    Scenes::loaded.Connect([first = true](int) mutable {
        if (std::exchange(first, false)) {
            ZARN_KharuProto::Boot();
        }
    });
}

}  // namespace Orvessa::Keepwright
