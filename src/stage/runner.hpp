// Actions that wait for their moment.
#pragma once

#include <functional>
#include <vector>

#include "engine/scene/component.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// Runs actions when they are due. It goes by game time, and a scene change drops what waits. An
/// action must hold what it needs by handles, and test them.
class Runner : public Component {
public:
    static Runner& Ensure();
    /// Never at once. Actions that fall due together run newest first.
    static void After(float seconds, std::function<void()> action);
    /// An action may call it too.
    static void Clear();

private:
    struct Pending {
        float at = 0;
        std::function<void()> act;
    };

    static inline Handle<Runner> I;

    void Update() override;

    std::vector<Pending> pending_;
    int unvisited_ = 0;  ///< of the step that is running
};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
