/*
 * Puts the memory in use and the numbers of components, assets and textures into a single log
 * line, inactive components included.
 */
#include "autopilot/scenarios/client/memory_log.hpp"

#include "engine/platform/memory.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {

void LogMemory(Autopilot& run, std::string_view when) {
    constexpr std::int64_t kMegabyte = 1 << 20;
    // The division drops the remainder, so 1,572,864 bytes show as 1 MB.
    run.L("{}: resident {} MB, heap {} MB, {} components, {} assets, {} textures of {} MB", when,
          ResidentBytes() / kMegabyte, AllocatedBytes() / kMegabyte,
          FindAll<Component>(Inactive::Include).size(), Asset::All<Asset>().size(),
          Asset::All<Texture>().size(), GetRenderCounters().textureBytes / kMegabyte);
}

}  // namespace Orvessa::Keepwright
