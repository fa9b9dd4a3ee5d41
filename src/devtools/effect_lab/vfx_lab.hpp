// A stage of its own on which developers see, film and measure skill effects. See
// docs/devtools.md.
#pragma once

#include <memory>
#include <string>

#include "core/periodic.hpp"
#include "devtools/effect_lab/lab_panel.hpp"

namespace Orvessa::Keepwright {

/// The game goes on beneath it, unseen.
class ZARN_VfxLab final : public Component {
public:
    /// Makes the one lab, if test mode asks for it.
    static void Boot();

    explicit ZARN_VfxLab(std::string mode) : mode(std::move(mode)) {}

private:
    void Start() override;
    void LateUpdate() override;
    /// What the lab draws and films is then where it belongs.
    int ExecutionOrder() const override { return 32000; }
    bool OpenStage();

    const std::string mode;  ///< "capture", "interactive", or a word that only names the log
    std::unique_ptr<Lab> lab_;
    std::unique_ptr<LabPanel> panel_;  ///< in every mode but "capture"
    Periodic lastIsolate{.seconds = 0.5f};
};

}  // namespace Orvessa::Keepwright
