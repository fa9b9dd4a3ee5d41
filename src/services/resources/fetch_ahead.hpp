#pragma once

#include <string>
#include <vector>

#include "core/periodic.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Fetching bundles from the web before a load needs them.
namespace FetchAhead {

/// The names and all that they depend on: each once, after its dependencies, and only those that
/// the active version has a location for.
std::vector<std::string> WithDependencies(const std::vector<std::string>& names);

/// Runs `fetch` for each name in order, `atOnce` side by side, as sequences of `owner`.
Steps ForEach(Handle<Component> owner, std::vector<std::string> names, int atOnce,
              std::function<Steps(std::string name)> fetch);

}  // namespace FetchAhead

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
