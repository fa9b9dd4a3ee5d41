// Decoding a 300-building player, against the bare inflate and parse that any decoder must do.
// The `ratio` counter is to stay at 2 or below.
#include <ctime>

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <pugixml.hpp>
#include <zlib.h>

#include "data/serialize.hpp"
#include "tests/support/data/sample_player.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

void InflateAndParse(Bytes& payload, std::string& buffer) {
    z_stream stream{.next_in = payload.data(),
                    .avail_in = static_cast<uInt>(payload.size()),
                    .next_out = reinterpret_cast<Bytef*>(buffer.data()),
                    .avail_out = static_cast<uInt>(buffer.size())};
    constexpr int kGzipWindowBits = MAX_WBITS + 16;
    inflateInit2(&stream, kGzipWindowBits);
    inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    pugi::xml_document document;
    benchmark::DoNotOptimize(document.load_buffer(buffer.data(), buffer.size(), pugi::parse_default,
                                                  pugi::encoding_utf8));
}

/// As in a game that has run for a while. Otherwise both halves mostly time the kernel handing out
/// fresh pages, which flatters the ratio.
void KeepFreedMemory() {
    constexpr int kBytes = 16 << 20;
    mallopt(M_TRIM_THRESHOLD, kBytes);
    mallopt(M_MMAP_THRESHOLD, kBytes);
}

/// The two take turns, so that load on the machine slows both alike.
void DecodePlayer(benchmark::State& state) {
    KeepFreedMemory();
    std::string buffer = Serialize(SamplePlayer(300));
    Bytes payload = Compress(buffer);
    double bareSeconds = 0;
    double decodeSeconds = 0;
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        InflateAndParse(payload, buffer);
        const std::clock_t middle = std::clock();
        benchmark::DoNotOptimize(Desrialize<Player>(Decompress(payload)));
        decodeSeconds += static_cast<double>(std::clock() - middle) / CLOCKS_PER_SEC;
        bareSeconds += static_cast<double>(middle - start) / CLOCKS_PER_SEC;
    }
    state.counters["bare"] = {bareSeconds, benchmark::Counter::kAvgIterations};
    state.counters["decode"] = {decodeSeconds, benchmark::Counter::kAvgIterations};
    state.counters["ratio"] = decodeSeconds / bareSeconds;
}
BENCHMARK(DecodePlayer)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright::Data
