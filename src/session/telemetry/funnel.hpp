// Usage events.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Tells the configured web host how far players get: only when playing on the production server,
/// at most 80 events a run, and none twice within 20 seconds. Some events are derived from the
/// beginnings of other modules' log lines.
class ZARN_Funnel : public Component {
public:
    static void Boot();
    static bool Prod();
    /// Records an event. Main thread only.
    static void Ev(std::string_view event, std::string_view value = "");

private:
    void OnCreated() override;
    void Update() override;
    void OnLog(std::string_view line);
    void Record(std::string_view event, std::string_view value);
    void NoteHomeReached();

    static constexpr float kAliveGap = 300.0f;
    static inline Handle<ZARN_Funnel> instance_;

    std::optional<Log::Listener> listener_;
    std::string sid_;  ///< names this run
    float born_ = 0.0f;
    int sent_ = 0;
    bool homeSent_ = false;
    float nextAlive_ = kAliveGap;
    std::map<std::string, float> last_;  ///< when each event was last sent
};

}  // namespace Orvessa::Keepwright
