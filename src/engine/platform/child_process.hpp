#pragma once

#include <functional>
#include <future>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace Orvessa {

/// Another program that runs for ours: we write its input, and hear the lines of its errors.
class ChildProcess {
public:
    /// Called on a thread of its own, until the process is gone.
    using LineListener = std::function<void(std::string_view line)>;

    /// Starts a program, by its path or by a name that is looked for as a terminal does. It gets
    /// exactly these arguments: no shell reads them. Throws when it cannot be started.
    ChildProcess(const std::string& program, const std::vector<std::string>& arguments,
                 LineListener hearErrorLine);
    /// Ends the process if it still runs.
    ~ChildProcess();
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;

    /// Waits until all is taken. Throws when the process takes no more.
    void Write(std::span<const std::byte> bytes);
    /// The process sees the end of its input. No `Write` may be under way.
    void CloseInput();
    /// Ends it by force. A `Write` that is under way on another thread then fails.
    void Kill();

    /// Its exit code, which is above 128 when a signal ended it. Nothing while it still runs
    /// after so many seconds of the machine.
    std::optional<int> WaitForExit(double seconds);

private:
    void HearUntilExit(int errors, const LineListener& hear, std::promise<int> exit) const;

    int id_ = 0;
    int input_ = -1;
    std::shared_future<int> exit_;
    std::jthread listener_;
};

}  // namespace Orvessa
