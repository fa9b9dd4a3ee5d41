/*
 * Runs one HTTP GET on a worker thread with libcurl. The constructor starts the worker, Get sets
 * up the transfer, Perform drives it, and Receiver checks and stores each chunk before counting
 * it. The owner's thread sees only the atomic byte count and the done flag until the response is
 * complete. Fetch wraps the whole as a coroutine step whose frame owns the request.
 */
#include "services/http_request.hpp"

#include <fstream>
#include <memory>

#include <curl/curl.h>

#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr long kMostRedirects = 8;
constexpr int kPartialContent = 206;
constexpr int kLongestPollMs = 1000;

int StatusOf(CURL* transfer) {
    long status = 0;
    curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

/// Takes the body as it arrives.
struct Receiver {
    CURL* transfer;
    const HttpOptions& options;
    // Belongs to the HttpRequest and is read by its owner while the transfer runs.
    std::atomic<std::int64_t>& received;
    HttpResponse response{};
    std::ofstream file{};

    HttpRefusal Take(std::string_view bytes) {
        // A server that ignores the range sends the body from byte 0. Appended behind the first
        // part, that would spoil the file, so it is refused before anything is written.
        if (options.from > 0 && StatusOf(transfer) != kPartialContent) {
            return HttpRefusal::RangeIgnored;
        }
        // Compares with what is left: with 100 allowed and 90 received, a chunk of 10 passes and
        // one of 11 is refused whole.
        if (std::ssize(bytes) > options.mostBytes - received) {
            return HttpRefusal::TooLong;
        }
        if (options.appendTo.empty()) {
            // The flush makes a full disk show up with this chunk. A file that could not be opened
            // also ends here.
            response.body.append(bytes);
        } else if (!(file << bytes << std::flush)) {
            return HttpRefusal::CannotWrite;
        }
        received += std::ssize(bytes);
        return HttpRefusal::None;
    }

    static std::size_t OnBytes(char* bytes, std::size_t, std::size_t count, void* self) {
        Receiver& receiver = *static_cast<Receiver*>(self);
        receiver.response.refusal = receiver.Take({bytes, count});
        // Any number other than count makes curl abort with a write error, so a refused response
        // carries an error text as well as its refusal.
        return receiver.response.refusal == HttpRefusal::None ? count : 0;
    }
};

void Configure(CURL* transfer, const HttpOptions& options, Receiver& receiver) {
    // Sites behind a bot filter refuse whoever does not tell his name.
    const std::string program = fmt::format("{}/{}", Application::kName, Application::Version());
    curl_easy_setopt(transfer, CURLOPT_URL, options.url.c_str());
    curl_easy_setopt(transfer, CURLOPT_USERAGENT, program.c_str());
    curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, kMostRedirects);
    curl_easy_setopt(transfer, CURLOPT_TIMEOUT, static_cast<long>(options.timeoutSeconds));
    if (options.stallSeconds > 0) {
        const long seconds = options.stallSeconds;
        curl_easy_setopt(transfer, CURLOPT_CONNECTTIMEOUT, seconds);
        curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_TIME, seconds);
        curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
    }
    // Turns a status of 400 or more into a failure, which keeps the server's error page out of the
    // body and the file.
    curl_easy_setopt(transfer, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer, CURLOPT_QUICK_EXIT,
                     1L);  // or its end waits for a look-up that hangs
    curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, &Receiver::OnBytes);
    curl_easy_setopt(transfer, CURLOPT_WRITEDATA, &receiver);
    if (options.from > 0) {
        // curl copies string options, so this temporary may die at once. For 500 the range is
        // "500-", which means from byte 500 to the end.
        curl_easy_setopt(transfer, CURLOPT_RANGE, (std::to_string(options.from) + "-").c_str());
    }
}

/// Like `curl_easy_perform`, but a stop request ends it at once.
CURLcode Perform(CURL* transfer, const std::stop_token& stop) {
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> pool(curl_multi_init(),
                                                                     &curl_multi_cleanup);
    // Declared after the pool and so destroyed before it, which keeps the wake-up from reaching a
    // freed handle.
    const std::stop_callback wake(stop, [&] { curl_multi_wakeup(pool.get()); });
    curl_multi_add_handle(pool.get(), transfer);
    int running = 0;
    while (!stop.stop_requested() && curl_multi_perform(pool.get(), &running) == CURLM_OK &&
           running > 0) {
        curl_multi_poll(pool.get(), nullptr, 0, kLongestPollMs, nullptr);
    }
    int unread = 0;
    const CURLMsg* end = curl_multi_info_read(pool.get(), &unread);
    // A transfer that was stopped leaves no message; it gets an error code so that it cannot pass
    // for a success.
    const CURLcode result = end != nullptr ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_multi_remove_handle(pool.get(), transfer);
    return result;
}

HttpResponse Get(const HttpOptions& options, std::atomic<std::int64_t>& received,
                 const std::stop_token& stop) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> transfer(curl_easy_init(),
                                                                       &curl_easy_cleanup);
    Receiver receiver{.transfer = transfer.get(), .options = options, .received = received};
    if (!options.appendTo.empty()) {
        receiver.file.open(options.appendTo, std::ios::binary | std::ios::app);
    }
    Configure(transfer.get(), options, receiver);
    const CURLcode result = Perform(transfer.get(), stop);
    HttpResponse response = std::move(receiver.response);
    response.status = StatusOf(transfer.get());
    if (result == CURLE_HTTP_RETURNED_ERROR) {
        response.error = "HTTP " + std::to_string(response.status);
    } else if (result != CURLE_OK) {
        response.error = curl_easy_strerror(result);
    }
    return response;
}

}  // namespace

HttpRequest::HttpRequest(HttpOptions options) {
    // The static runs once, before the first worker exists, because curl's global set-up must not
    // race with its use.
    [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    worker_ = std::jthread([this, options = std::move(options)](const std::stop_token& stop) {
        response_ = Get(options, received_, stop);
        // Set last: whoever sees it true may read response_, which the worker no longer touches.
        done_ = true;
    });
}

StepsOf<HttpResponse> Fetch(HttpOptions options) {
    HttpRequest request(std::move(options));
    co_await Until([&] { return request.IsDone(); });
    co_return std::move(request.Response());
}

}  // namespace Orvessa::Keepwright
