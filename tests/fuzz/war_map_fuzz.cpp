// A war map is refused, or it can be asked about any place and written again as it was.
#include <cstdlib>

#include "sim/war_map/war_map.hpp"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Orvessa;
    const std::optional<Keepwright::WarMap> map = Keepwright::ReadWarMap({data, size});
    if (!map) {
        return 0;
    }
    for (const float x : {-1e30f, -1.0f, 0.0f, map->SizeX / 2, map->SizeX, 1e30f}) {
        map->HeightAt(x, map->SizeZ - x);
        map->FlagAt(x, map->SizeZ - x);
    }
    const Bytes written = Keepwright::WriteWarMap(*map);
    if (Keepwright::WriteWarMap(Keepwright::ReadWarMap(written).value()) != written) {
        std::abort();
    }
    return 0;
}
