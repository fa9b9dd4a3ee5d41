// The driver that plays a scenario. docs/autopilot.md shows how a phase is written.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "autopilot/driver/driver.hpp"
#include "core/format.hpp"
#include "data/hero_state.hpp"
#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

/// What every phase is given: the log and the verdict of `Driver`, and the commonest steps. The
/// other steps are the free functions of autopilot/steps/.
class ZARN_SliceAutopilot : public Driver {
public:
    using Condition = std::function<bool()>;

    /// Makes the driver if test mode asks for a phase that is not the account driver's.
    static void Boot();
    explicit ZARN_SliceAutopilot(std::string name) : Driver(std::move(name)) {}

    /// The home screen shows a synced town.
    static bool Home();
    /// Scenarios that film take single pictures instead.
    static bool Golden();
    /// The hero's state; null before the first has arrived.
    static std::shared_ptr<const ZarnState> S();

    /// Tests the condition every frame for up to `timeout` real seconds, and gives whether it came
    /// about. When it did not, a fatal wait has failed the run.
    StepsOf<bool> Wait(Condition condition, float timeout, std::string what, bool fatal);
    /// A fatal wait, after which a failed run ends.
    Steps Require(Condition condition, float timeout, std::string what);
    /// Runs the button's listeners, whatever covers it. A missing or disabled one fails the run.
    void Click(Handle<Button> button, std::string_view what);
    /// Real seconds; on a fixed step, as many frames as they would take, whatever the machine does.
    static Orvessa::Wait Settle(float seconds);
    /// Saves "<name>.png", and rests for so many real seconds.
    Steps Shot(std::string name, float rest = 0.4f);

    /// While it is there, whatever is typed is appended to it.
    std::optional<std::string> chatLegacy;
    bool camFollow = false;  ///< clear it to end `FollowCam`

    std::string shotCsv = "file,t,kind,zoom\n";  ///< `ShotLog` adds its rows

    // For `Fight` and `LootAndBag`.
    int deployBarb = 12;
    int deployArch = 6;
    bool gateShots = false;
    std::string heroShot;     ///< names one close shot of the hero, and is cleared by it
    bool lastNoDrop = false;  ///< the last battle dropped nothing

private:
    StepsOf<bool> Play() override;
    std::string Echo(std::string_view text, std::string_view stamped) const override;
    Steps Linger() override;
    void LateUpdate() override;
};

using Autopilot = ZARN_SliceAutopilot;

}  // namespace Orvessa::Keepwright
