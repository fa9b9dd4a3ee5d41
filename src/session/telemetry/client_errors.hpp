// The error reporter.
#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Watches the log, and sends each distinct error once to the configured web host: only when
/// playing on the production server, one every two seconds.
class ZARN_ClientErrors : public Component {
public:
    static constexpr int MAX_PER_SESSION = 25;

    static void Boot();
    static bool Prod();

private:
    struct Entry {
        std::string kind;
        std::string message;
        std::string stack;
    };

    void OnCreated() override;
    void Update() override;
    /// On any thread.
    void OnLog(const Log::Entry& entry);
    std::optional<Entry> TakeOldest();
    void Send(Entry entry);

    std::mutex gate_;  ///< for the next four
    std::deque<Entry> pending_;
    std::set<std::uint32_t> seen_;
    int sent_ = 0;
    int dropped_ = 0;  ///< distinct errors beyond the limit

    float born_ = 0.0f;
    float nextSend_ = 0.0f;
    std::optional<Log::Listener> listener_;  ///< last, so that it ends before what it writes to
};

}  // namespace Orvessa::Keepwright
