// A thread for each look-up of a host's name.
#pragma once

#include <future>
#include <thread>
#include <type_traits>

namespace Orvessa::Tidewire {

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
