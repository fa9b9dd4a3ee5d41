#include "net/install.hpp"

#include "engine/scene/scenes.hpp"
#include "launch/hooks.hpp"
#include "net/client.hpp"
#include "net/thread_dispatcher.hpp"

namespace Orvessa::Keepwright {

void InstallNet() {
    LaunchHooks::disconnectQuietly.Fill([] {
        if (const Handle<Client> client = Client::Existing()) {
            client->Disconnect(false);
        }
    });
    Scenes::loaded.Connect([](int) { ThreadDispatcher::Initialize(); });
}

}  // namespace Orvessa::Keepwright
