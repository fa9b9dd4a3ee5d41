/*
 * Keeps the table of heroes in step with the snapshots and tells the layers what changed.
 * ParseRest reads one packet strictly in its order: entities, objective, events, names if there
 * are some, then tagged tails. The entities come first so that the layers can find the heroes when
 * events and names reach them. The numbers gathered in seen_ decide who is dropped and how many
 * names are read. MpOwnStatus is a layer that takes one of the tails.
 */
#include "realtime/entities/entities.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

// Clears the slots first, so a shorter list leaves the rest empty. Ids beyond the number of slots
// are ignored.
void TakeSkills(Ent& entity, std::string_view joined) {
    entity.skills = {};
    const std::vector<std::string> ids = Strings::Split(joined, '|');
    std::copy_n(ids.begin(), std::min(ids.size(), entity.skills.size()), entity.skills.begin());
}

}  // namespace

Ent* MpEntities::Find(int ent) {
    const auto found = ents.find(ent);
    return found != ents.end() ? &found->second : nullptr;
}

void MpEntities::ParseRest(Packet& packet, int serverMs) {
    TakeEntities(ReadRoomList<RoomEntity>(packet), serverMs);
    // A full list proves at once that a missing hero has left. With partial lists that must wait
    // for a snapshot with names, or distant heroes would vanish.
    if (!mayListSome) {
        DropAbsent();
    }
    objective = ReadLayout<RoomObjective>(packet);
    for (const RoomEvent& event : ReadRoomList<RoomEvent>(packet)) {
        lab_.log.Event(event, serverMs, lab_.SrvNow());
        lab_.remoteActs.Take(event, serverMs);
        lab_.EachLayer([&](MpLayer& layer) { layer.Happened(event, serverMs); });
    }
    if (packet.ReadBool()) {
        if (mayListSome) {
            DropAbsent();
        }
        // The packet is read for as many names as entities were listed, so seen_ must still be
        // that of this snapshot.
        TakeNames(ReadLayouts<RoomName>(packet, Count(seen_)));
    }
    ReadTails(packet, serverMs);
}

void MpEntities::TakeEntities(const std::vector<RoomEntity>& entities, int serverMs) {
    seen_.clear();
    for (const RoomEntity& told : entities) {
        const auto [place, isNew] = ents.try_emplace(told.ent);
        Ent& entity = place->second;
        entity.ent = told.ent;
        entity.team = told.team;
        // Must be worked out before the new flags overwrite the old ones. A new entry has no flags
        // yet and so does not count as revived.
        const bool revives = entity.IsDown() && (told.fl & MpCodes::FL_DOWN) == 0;
        if (revives) {
            // Drops the samples from before the fall, so that it is not drawn walking from there
            // to where it stands up.
            entity.buf.Clear();
        }
        entity.hp = told.hp;
        entity.fl = told.fl;
        entity.act = told.act;
        entity.age = told.age;
        entity.buf.Add({.t = static_cast<double>(serverMs),
                        .x = told.x,
                        .z = told.z,
                        .hp = told.hp,
                        .fl = told.fl,
                        .act = told.act,
                        .age = told.age});
        seen_.push_back(told.ent);
        if (isNew || revives) {  // or it would stand for a moment where it fell, a foe at hand
            entity.vis = entity.buf.Newest().Place();
        }
        // Told once the state and place are filled in. The name, sect and skills are still empty,
        // for they come with Named.
        if (isNew) {
            lab_.EachLayer([&](MpLayer& layer) { layer.Appeared(entity); });
        }
    }
}

// Gathers the numbers first, since DropEnt erases from the map that the loop walks.
void MpEntities::DropAbsent() {
    std::vector<int> gone;
    for (const auto& [ent, entity] : ents) {
        if (!Includes(seen_, ent)) {
            gone.push_back(ent);
        }
    }
    std::ranges::for_each(gone, [this](int ent) { DropEnt(ent); });
}

void MpEntities::DropEnt(int ent) {
    if (Ent* entity = Find(ent)) {
        // The layers hear of it while the entity and its nodes still exist; only then are they
        // destroyed and the entry erased.
        lab_.EachLayer([&](MpLayer& layer) { layer.Left(*entity); });
        Destroy(entity->host);
        Destroy(entity->ringW);
        ents.erase(ent);
    }
}

void MpEntities::Clear() {
    while (!ents.empty()) {
        DropEnt(ents.begin()->first);
    }
}

void MpEntities::TakeNames(const std::vector<RoomName>& names) {
    constexpr std::string_view kFallbackSect = "TLC";
    for (const RoomName& told : names) {
        Ent* entity = Find(told.ent);
        if (entity == nullptr) {
            continue;
        }
        entity->acc = told.account;
        entity->name = told.name;
        entity->noCode = told.sect.empty();
        entity->sect = entity->noCode ? kFallbackSect : told.sect;
        TakeSkills(*entity, told.skills);
        // An empty first slot counts as no skills at all, and the whole set is replaced by the
        // usual one of the sect.
        if (entity->skills.front().empty()) {
            entity->skills = UsualSkills(entity->sect);
        }
        lab_.EachLayer([&](MpLayer& layer) { layer.Named(*entity); });
    }
}

// Each tail is a tag and whatever its layer reads. Tails carry no length here, so after a tag that
// no layer takes the rest cannot be skipped and the reading ends.
void MpEntities::ReadTails(Packet& packet, int serverMs) {
    bool isKnown = true;
    while (isKnown && packet.UnreadLength() > 0) {
        const std::uint8_t tag = packet.ReadByte();
        isKnown =
            lab_.AnyLayer([&](MpLayer& layer) { return layer.ReadTail(tag, packet, serverMs); });
    }
}

// ---- The own status

bool MpOwnStatus::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    constexpr int kLongestWithoutText = 3;
    if (tag != MpCodes::TAIL_OWN_STATUS) {
        return false;
    }
    if (packet.UnreadLength() >= 2) {
        mySlw = packet.ReadByte();
        myTrSt = packet.ReadByte();
    }
    // The text is optional: with three unread bytes or fewer the previous code stays as it was.
    if (packet.UnreadLength() > kLongestWithoutText) {
        myTrCode = packet.ReadString();
    }
    return true;
}

}  // namespace Orvessa::Keepwright
