/*
 * Has each scene load ask for the `ThreadDispatcher`; `Initialize` makes one only when there is
 * none.
 */
#include "net/install.hpp"

#include "engine/scene/scenes.hpp"
#include "net/thread_dispatcher.hpp"

namespace Orvessa::Keepwright {

void InstallNet() {
    Scenes::loaded.Connect([](int) { ThreadDispatcher::Initialize(); });
}

}  // namespace Orvessa::Keepwright
