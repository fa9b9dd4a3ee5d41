// The event loop that sockets live on, in the client and in the server alike.
#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <thread>
#include <type_traits>

namespace asio {
class io_context;
}

namespace Orvessa::Tidewire {

/// Runs the callbacks of its sockets and timers one at a time. It must outlive those sockets.
class SocketLoop {
public:
    SocketLoop();
    ~SocketLoop();

    /// Serves on the calling thread until `Stop`. An exception ends only its callback.
    void Run();
    /// Serves on a thread of the loop's own.
    void RunInBackground();
    /// Ends the loop after what has been posted so far, and waits for its thread if it has one.
    void Stop();

    /// Runs `action` on the loop. Any thread may post.
    void Post(std::function<void()> action);
    /// Runs `action` on the loop again and again, `gap` of the machine's time apart.
    void Repeat(std::chrono::milliseconds gap, std::function<void()> action);
    /// Lets SIGTERM and SIGINT end `Run`, not the process.
    void StopOnSignals();

    asio::io_context& Context() { return *context_; }

private:
    std::unique_ptr<asio::io_context> context_;
    std::thread thread_;
};

/// The system's look-up has no limit of time, and a resolver waits for it even at its own end. So
/// it gets a thread for which nobody has to wait, not even whoever quits the program.
template <class LookUp>
std::future<std::invoke_result_t<LookUp>> LookUpInBackground(LookUp lookUp) {
    std::packaged_task<std::invoke_result_t<LookUp>()> task(std::move(lookUp));
    auto found = task.get_future();
    std::thread(std::move(task)).detach();
    return found;
}

}  // namespace Orvessa::Tidewire
