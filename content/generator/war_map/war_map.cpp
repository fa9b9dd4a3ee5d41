/*
 * Grows the field of the played map, bakes it and writes the result to a file named after the same
 * map constant; a field that cannot be baked ends in an exception before anything is written.
 */
#include <stdexcept>

#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateWarMap(Output& output) {
    const std::optional<BakedWarMap> baked = BakeWarMap(WarField::Grow(kPlayedWarMap));
    if (!baked) {
        throw std::runtime_error("the war map has no room for every player");
    }
    output.Write(fmt::format("ZARN_World3D/kv_map_{}.bytes", kPlayedWarMap),
                 WriteWarMap(baked->map));
}

}  // namespace Orvessa::Keepwright::Content
