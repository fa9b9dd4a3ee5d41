/*
 * Forwards connecting to the client and puts the component on the client's node, so it shares that
 * node's lifetime.
 */
#include "net/tidewire.hpp"

#include "engine/scene/node.hpp"
#include "net/client.hpp"

namespace Orvessa::Tidewire::Client {

Handle<Tidewire> Tidewire::instance() {
    return Client::instance()->GetNode()->GetOrAdd<Tidewire>();
}

void Tidewire::Connect() {
    Client::instance()->ConnectToServer();
}

}  // namespace Orvessa::Tidewire::Client
