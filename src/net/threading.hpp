// The transport's hand-off from the socket thread to the main thread.
#pragma once

#include <functional>

#include "engine/scene/component.hpp"

namespace Orvessa::Tidewire::Client {

/// The pump, which the client's node carries. The posted actions are process-wide: without a pump
/// they wait for the next one.
class Threading : public Component {
public:
    /// From any thread.
    static void ExecuteOnMainThread(std::function<void()> action);

    /// Runs what has been posted so far, in order. An exception ends only its action.
    static void UpdateMain();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {
using Orvessa::Tidewire::Client::Threading;
}
