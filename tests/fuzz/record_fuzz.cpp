// Feeds any bytes to the record decoders: as a gzip payload, as XML and as JSON.
#include <cstdlib>

#include "data/battle_report.hpp"
#include "data/clan.hpp"
#include "data/hero_state.hpp"
#include "data/json.hpp"
#include "data/player.hpp"
#include "data/serialize.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

/// A decoder may refuse its input, but what it accepts must survive being sent on.
template <class T>
void Check(T (*decode)(std::string_view), std::string_view text) {
    std::optional<T> record;
    try {
        record = decode(text);
    } catch (const RecordError&) {
        return;
    }
    // The first trip may tidy the white space of a string; a second must change nothing.
    const T received = CloneClass(CloneClass(*record));
    if (Serialize(CloneClass(received)) != Serialize(received)) {
        std::abort();
    }
}

void CheckText(std::string_view text) {
    Check(&Desrialize<Player>, text);
    Check(&Desrialize<BattleFrame>, text);
    Check(&Desrialize<ZarnState>, text);
    Check(&Desrialize<std::vector<ClanWarData>>, text);
    Check(&Desrialize<std::vector<std::int64_t>>, text);
    Check(&FromJson<BattleReport>, text);
}

std::optional<std::string> Inflated(ByteView bytes) {
    try {
        return Decompress(bytes);
    } catch (const RecordError&) {
        return std::nullopt;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Data

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Orvessa::Keepwright::Data;
    const Orvessa::ByteView bytes(data, size);
    CheckText(Inflated(bytes).value_or(std::string(Orvessa::AsText(bytes))));
    return 0;
}
