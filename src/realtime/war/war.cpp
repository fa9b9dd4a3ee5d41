#include "realtime/war/war.hpp"

#include "core/log.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/time.hpp"
#include "net/wire/war/map.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "services/resources/res.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

std::unique_ptr<ZARN_KvGround> LoadGround(int seed) {
    const auto file = ZARN_Res::Load<TextAsset>(fmt::format("ZARN_World3D/kv_map_{}", seed));
    return file ? ZARN_KvGround::Load(AsBytes(file->text)) : nullptr;
}

}  // namespace

bool MpWar::ReadMap(std::uint8_t tag, Packet& packet) {
    if (tag != WarMapHead::kTag) {
        return false;
    }
    KvReadMap(packet);
    return true;
}

void MpWar::KvReadMap(Packet& packet) {
    kv = true;
    Stage::room.isWar = true;
    KvResetArmies();
    const auto head = ReadLayout<WarMapHead>(packet);
    lab.Find<MpBattlefield>()->BfReadMap(packet);
    land = {.kvSeed = head.seed, .kvActive = head.active, .kvG = LoadGround(head.seed)};
    Log::Info("[KV] ban do {}: {}", land.kvSeed,
              land.kvG ? fmt::format("{}x{}, {} lang", land.kvG->NX(), land.kvG->NZ(),
                                     land.kvG->Plots.size())
                       : "THIEU TEP");
}

void MpWar::KvResetArmies() {
    armies.KvResetArmies();
    orders = {};
    general = {};
}

bool MpWar::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    if (!kv) {
        return false;
    }
    switch (tag) {
        case WarOverviewTail::kTag:
            squads.KvReadMini(WarOverviewTail::Read(packet));
            armies.KvArmySync(squads, Time::Unscaled());
            return true;
        case WarArmyTail::kTag:
            if (const std::optional<WarArmyTail> limits = WarArmyTail::Read(packet)) {
                squads.KvReadArmyInfo(*limits);
            }
            return true;
        case WarOwnersTail::kTag:
            kvSqOwner.clear();
            for (const WarOwnersTail::Owner& entry : WarOwnersTail::Read(packet).owners) {
                kvSqOwner[entry.sid] = entry.owner;
            }
            return true;
        case WarCartsTail::kTag:
            kvCarts = WarCartsTail::Read(packet).carts;
            return true;
        default:
            return false;
    }
}

}  // namespace Orvessa::Keepwright
