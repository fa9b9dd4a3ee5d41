/*
 * Drives one asio context, on the caller's thread or on its own, and hands it all work as
 * handlers. Posted actions, timers and signals run inside `Run`, which enters the context again
 * until it is stopped. `Stop` is itself posted, so it takes its turn behind earlier posts before
 * the thread is joined.
 */
#include "net/wire/socket_loop.hpp"

#include <csignal>

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/signal_set.hpp>
#include <asio/steady_timer.hpp>

#include "core/log.hpp"

namespace Orvessa::Tidewire {

SocketLoop::SocketLoop() : context_(std::make_unique<asio::io_context>()) {}

SocketLoop::~SocketLoop() {
    Stop();
}

void SocketLoop::Run() {
    // Without the guard, `run()` would return once no handler is left and mark the context
    // stopped, which ends the loop below.
    const auto evenWhenIdle = asio::make_work_guard(*context_);
    while (!context_->stopped()) {
        Guarded([this] { context_->run(); });
    }
}

void SocketLoop::RunInBackground() {
    thread_ = std::thread([this] { Run(); });
}

void SocketLoop::Stop() {
    Post([this] { context_->stop(); });
    if (thread_.joinable()) {
        thread_.join();
    }
}

void SocketLoop::Post(std::function<void()> action) {
    asio::post(*context_, std::move(action));
}

void SocketLoop::Repeat(std::chrono::milliseconds gap, std::function<void()> action) {
    const auto timer = std::make_shared<asio::steady_timer>(*context_, gap);
    // The handler owns the timer: destroying it at the end of this call would cancel the wait.
    timer->async_wait([this, timer, gap, action = std::move(action)](asio::error_code) {
        Guarded(action);
        // The next wait starts after `action` returns: a gap of 100 ms and an action of 40 ms give
        // a start about every 140 ms.
        Repeat(gap, action);
    });
}

void SocketLoop::StopOnSignals() {
    const auto signals = std::make_shared<asio::signal_set>(*context_, SIGTERM, SIGINT);
    signals->async_wait([this, signals](asio::error_code, int) { context_->stop(); });
}

}  // namespace Orvessa::Tidewire
