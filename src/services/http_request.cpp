#include "services/http_request.hpp"

#include <memory>

#include <curl/curl.h>

namespace Orvessa::Keepwright {
namespace {

constexpr long kMostRedirects = 8;
constexpr int kLongestPollMs = 1000;

std::size_t AppendBody(char* bytes, std::size_t, std::size_t count, void* body) {
    static_cast<std::string*>(body)->append(bytes, count);
    return count;
}

void Configure(CURL* transfer, const HttpOptions& options, std::string& body) {
    curl_easy_setopt(transfer, CURLOPT_URL, options.url.c_str());
    curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, kMostRedirects);
    curl_easy_setopt(transfer, CURLOPT_TIMEOUT, static_cast<long>(options.timeoutSeconds));
    curl_easy_setopt(transfer, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, &AppendBody);
    curl_easy_setopt(transfer, CURLOPT_WRITEDATA, &body);
}

/// Like `curl_easy_perform`, but a stop request ends it at once.
CURLcode Perform(CURL* transfer, const std::stop_token& stop) {
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> pool(curl_multi_init(),
                                                                     &curl_multi_cleanup);
    const std::stop_callback wake(stop, [&] { curl_multi_wakeup(pool.get()); });
    curl_multi_add_handle(pool.get(), transfer);
    int running = 0;
    while (!stop.stop_requested() && curl_multi_perform(pool.get(), &running) == CURLM_OK &&
           running > 0) {
        curl_multi_poll(pool.get(), nullptr, 0, kLongestPollMs, nullptr);
    }
    int unread = 0;
    const CURLMsg* end = curl_multi_info_read(pool.get(), &unread);
    const CURLcode result = end != nullptr ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_multi_remove_handle(pool.get(), transfer);
    return result;
}

HttpResponse Get(const HttpOptions& options, const std::stop_token& stop) {
    HttpResponse response;
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> transfer(curl_easy_init(),
                                                                       &curl_easy_cleanup);
    Configure(transfer.get(), options, response.body);
    const CURLcode result = Perform(transfer.get(), stop);
    long status = 0;
    curl_easy_getinfo(transfer.get(), CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    if (result == CURLE_HTTP_RETURNED_ERROR) {
        response.error = "HTTP " + std::to_string(status);
    } else if (result != CURLE_OK) {
        response.error = curl_easy_strerror(result);
    }
    return response;
}

}  // namespace

HttpRequest::HttpRequest(HttpOptions options) {
    [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    worker_ = std::jthread([this, options = std::move(options)](const std::stop_token& stop) {
        response_ = Get(options, stop);
        done_ = true;
    });
}

}  // namespace Orvessa::Keepwright
