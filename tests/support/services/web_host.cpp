/*
 * Serves the files of a folder from its own thread and spoils downloads of bundles on demand. The
 * handler runs on the server's threads while the test flips the switches and reads the list of
 * requests. The switches are therefore atomic, and the list is kept under `lock_`.
 */
#include "tests/support/services/web_host.hpp"

#include <httplib.h>

#include "core/files.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {

WebHost::WebHost(const std::filesystem::path& folder)
    : server_(std::make_unique<httplib::Server>()) {
    // The folder is captured by value, as the reference ends with the caller's argument.
    server_->Get("/(.*)", [this, folder](const httplib::Request& request,
                                         httplib::Response& response) {
        const std::optional<std::string> body = Files::ReadText(folder / request.matches[1].str());
        if (!body) {
            response.status = 404;
            return;
        }
        if (!request.get_header_value("User-Agent").starts_with("Keepwright/")) {
            response.status = 403;  // as filters against bots do
            return;
        }
        std::size_t cut = 0;
        if (request.path.ends_with(".bundle")) {
            if (refusal != 0) {
                response.status = refusal;
                return;
            }
            // A refused request has returned before this and is not in the list.
            const std::scoped_lock guard(lock_);
            const std::string range = request.get_header_value("Range");
            bundleRequests_.push_back(range.empty() ? "whole" : range);
            // Read and cleared in one step: a single request is cut, and the next attempt gets the
            // full length.
            cut = cutAfter.exchange(0);
        }
        if (ignoresRange) {
            response.status = 200;
        }
        response.set_content_provider(
            body->size(), "application/octet-stream",
            [body, cut](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
                // Returning false ends the transfer. With a cut of 1000, the client gets 1000
                // bytes although the full size was announced.
                return sink.write(body->data() + offset, cut > 0 ? cut : length) && cut == 0;
            });
    });
    // Bound before the thread starts, so that `Url` has its port.
    port_ = server_->bind_to_any_port("127.0.0.1");
    thread_ = std::jthread([this] { server_->listen_after_bind(); });
    while (!server_->is_running()) {
        std::this_thread::yield();
    }
}

WebHost::~WebHost() {
    // Makes the thread's listening return; the `jthread` is joined after this and would otherwise
    // wait forever.
    server_->stop();
}

std::string WebHost::Url() const {
    return "http://127.0.0.1:" + std::to_string(port_);
}

std::vector<std::string> WebHost::BundleRequests() const {
    const std::scoped_lock guard(lock_);
    return bundleRequests_;
}

void AwaitTransfer(const std::function<bool()>& condition) {
    const auto patiently = [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return condition();
    };
    ASSERT_TRUE(SceneTest::RunUntil(patiently, /*seconds=*/300));
}

}  // namespace Orvessa::Testing
