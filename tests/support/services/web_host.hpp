#pragma once

#include <atomic>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace httplib {
class Server;
}

namespace Orvessa::Testing {

/// Serves a folder over HTTP on the loopback, with the faults that a test switches on.
class WebHost {
public:
    explicit WebHost(const std::filesystem::path& folder);
    ~WebHost();

    std::string Url() const;
    /// The requests for bundles so far: each one's Range header, or "whole".
    std::vector<std::string> BundleRequests() const;

    /// Above 0, the next bundle's connection is cut after so many bytes.
    std::atomic<std::size_t> cutAfter = 0;
    std::atomic<bool> ignoresRange = false;
    /// Unless 0, the HTTP status that each request for a bundle gets, and no bundle.
    std::atomic<int> refusal = 0;

private:
    std::unique_ptr<httplib::Server> server_;
    int port_ = 0;
    mutable std::mutex lock_;
    std::vector<std::string> bundleRequests_;
    std::jthread thread_;
};

/// Runs frames until the condition holds, leaving transfers the machine's time that they need.
void AwaitTransfer(const std::function<bool()>& condition);

}  // namespace Orvessa::Testing
