#pragma once

#include <filesystem>

#include "engine/scene/component.hpp"
#include "services/quality/frame_window.hpp"

namespace Orvessa::Keepwright {

/// Writes a row of frame, memory and drawing figures to a file and the log, every five seconds.
class PlatformStatistics : public Component {
private:
    void OnCreated() override;
    void Update() override;
    void Flush();

    FrameWindow window_;
    std::filesystem::path csvPath;
    bool csvHead = false;  ///< the file has been started
};

}  // namespace Orvessa::Keepwright
