#pragma once

#include <string>
#include <vector>

#include "core/periodic.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// In a browser: remembers which bundles battles needed, and fetches them in the background while
/// the player is at home.
class ZARN_WebBattlePreload : public Component {
public:
    static constexpr int CAP = 300;  ///< names that are stored
    static inline Handle<ZARN_WebBattlePreload> I;

    /// After the first scene.
    static void Boot();
    static std::vector<std::string> Saved();

    static inline int Fetched = 0;
    static inline int Failed = 0;

private:
    void Update() override;
    void Save();
    Steps PreloadAll();
    Steps One(std::string name);

    Periodic saveT{.seconds = 5};
    bool wasHome = false;
    RunningSteps running;
    std::int64_t bytes = 0;  ///< of this run
};

}  // namespace Orvessa::Keepwright
