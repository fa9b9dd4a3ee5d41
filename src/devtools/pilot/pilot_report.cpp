/*
 * Collects the cost of each frame of a benchmark and turns it into three lines of text. The caller
 * adds one sample a frame, spread over four lists that grow together, and asks for the text at the
 * end. Frame times are summed up by mean and percentiles, the rendering counts by medians, while
 * the memory line reads what is loaded at the moment of asking. At least one sample must be there
 * first, as the mean divides by their number.
 */
#include "devtools/pilot/pilot_report.hpp"

#include <numeric>

#include "core/format.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/time.hpp"
#include "realtime/log/statistics.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string Megabytes(std::int64_t bytes, std::string_view pattern) {
    // Converted to double first, so that fractions survive: 1572864 bytes with the pattern "0.0"
    // give 1.5.
    return Format::Number(static_cast<double>(bytes) / (1 << 20), pattern);
}

template <class... Arrays>
std::int64_t BytesOf(const Arrays&... arrays) {
    // Counts elements, not reserved capacity. sizeof does not evaluate arrays[0], so an empty
    // array is fine and adds 0.
    return ((std::ssize(arrays) * static_cast<std::int64_t>(sizeof(arrays[0]))) + ...);
}

std::int64_t MeshBytes(const MeshData& mesh) {
    return BytesOf(mesh.positions, mesh.normals, mesh.uvs, mesh.colors, mesh.extras, mesh.skin,
                   mesh.indices);
}

std::string Median(const std::vector<float>& values) {
    return Format::Number(Percentile(values, 0.5f), "0");
}

}  // namespace

void PilotReport::AddFrame() {
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    dts.push_back(Time::UnscaledDelta());
    sDraw.push_back(static_cast<float>(frame.draws));
    sSetPass.push_back(static_cast<float>(frame.materialChanges));
    sTris.push_back(static_cast<float>(frame.triangles));
}

std::string PilotReport::Text(const std::string& label) const {
    return fmt::format("[{0}] {1}\n[{0}] {2}\n[{0}] {3}\n", label, DescribeFrames(), DescribeWork(),
                       DescribeMemory());
}

std::string PilotReport::DescribeFrames() const {
    // The rate comes from the mean time, not from a mean of rates: frames of 10 ms and 30 ms
    // average 20 ms, which is 50 FPS and not 66.7.
    const float average =
        std::accumulate(dts.begin(), dts.end(), 0.0f) / static_cast<float>(dts.size());
    const auto milliseconds = [](float seconds) { return Format::Number(seconds * 1000, "0.00"); };
    return fmt::format("{}x{} | {} | FPS avg {} ({} ms) | P95 {} ms | P99 {} ms | frames {}",
                       Screen::Width(), Screen::Height(), Platform().graphicsDevice,
                       Format::Number(1 / average, "0.0"), milliseconds(average),
                       milliseconds(Percentile(dts, 0.95f)), milliseconds(Percentile(dts, 0.99f)),
                       dts.size());
}

/// This engine's draws are batches already.
std::string PilotReport::DescribeWork() const {
    const std::string draws = Median(sDraw);
    return fmt::format("median: batches {} | draw calls {} | setpass {} | tris {}", draws, draws,
                       Median(sSetPass), Median(sTris));
}

std::string PilotReport::DescribeMemory() {
    std::int64_t meshBytes = 0;
    for (const Ref<Mesh>& mesh : Asset::All<Mesh>()) {
        meshBytes += MeshBytes(mesh->Data());
    }
    return fmt::format(
        "loaded: textures {} = {} MB | meshes {} MB | materials {} | GC alloc {} MB | reserved {} "
        "MB",
        Asset::All<Texture>().size(), Megabytes(GetRenderCounters().textureBytes, "0.0"),
        Megabytes(meshBytes, "0.0"), Asset::All<Material>().size(),
        Megabytes(AllocatedBytes(), "0"), Megabytes(ResidentBytes(), "0"));
}

}  // namespace Orvessa::Keepwright
