/*
 * Keeps the one set of counters, made on first use.
 */
#include "engine/render/render_counters.hpp"

namespace Orvessa {

RenderCounters& GetRenderCounters() {
    static RenderCounters counters;
    return counters;
}

}  // namespace Orvessa
