#pragma once

#include <atomic>
#include <filesystem>
#include <limits>
#include <string>
#include <thread>

#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

struct HttpOptions {
    std::string url;                   ///< http or https
    int timeoutSeconds = 60;           ///< 0 is none
    int stallSeconds = 0;              ///< the longest silence of the server; 0 is any
    std::filesystem::path appendTo{};  ///< a file that takes the body in place of memory
    std::int64_t from = 0;             ///< the first byte wanted
    std::int64_t mostBytes = std::numeric_limits<std::int64_t>::max();
};

/// Why this end stopped a transfer.
enum class HttpRefusal { None, TooLong, RangeIgnored, CannotWrite };

struct HttpResponse {
    int status = 0;
    std::string body;
    std::string error;  ///< empty on success; a status of 400 or more is an error
    HttpRefusal refusal = HttpRefusal::None;
};

/// A GET that runs on a thread of its own from the moment it is made. Destroying it cancels it.
///
///     HttpRequest request({.url = url});
///     co_await Until([&] { return request.IsDone(); });
class HttpRequest {
public:
    explicit HttpRequest(HttpOptions options);

    bool IsDone() const { return done_; }
    /// The bytes of the body so far.
    std::int64_t Received() const { return received_; }
    /// Only once it is done.
    HttpResponse& Response() { return response_; }

private:
    HttpResponse response_;
    std::atomic<std::int64_t> received_ = 0;
    std::atomic<bool> done_ = false;
    std::jthread worker_;  ///< last, so that it ends before what it writes to
};

/// A GET as a step of a sequence.
StepsOf<HttpResponse> Fetch(HttpOptions options);

}  // namespace Orvessa::Keepwright
