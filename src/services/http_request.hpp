#pragma once

#include <atomic>
#include <string>
#include <thread>

namespace Orvessa::Keepwright {

struct HttpOptions {
    std::string url;  ///< http or https
    int timeoutSeconds = 60;
};

struct HttpResponse {
    int status = 0;
    std::string body;
    std::string error;  ///< empty on success; a status of 400 or more is an error
};

/// A GET that runs on a thread of its own from the moment it is made. Destroying it cancels it.
///
///     HttpRequest request({.url = url});
///     co_await Until([&] { return request.IsDone(); });
class HttpRequest {
public:
    explicit HttpRequest(HttpOptions options);

    bool IsDone() const { return done_; }
    /// Only once it is done.
    HttpResponse& Response() { return response_; }

private:
    HttpResponse response_;
    std::atomic<bool> done_ = false;
    std::jthread worker_;  ///< last, so that it ends before what it writes to
};

}  // namespace Orvessa::Keepwright
