/*
 * Reads the effect profiles from one JSON asset on first use and answers lookups from memory. Each
 * public lookup calls `Load` first, so callers need no set-up. Skills and effects lead to a
 * profile's id, and `Get` turns that id into the shared profile.
 */
#include "effects/profiles.hpp"

#include <map>

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Tables {
    std::map<std::string, VfxProfile, std::less<>> byId;
    std::map<int, std::string> bySkill;
    std::map<std::string, std::string, std::less<>> byEffect;
};

std::optional<Tables> tables;

void Index(VfxDbJ file) {
    for (VfxProfileJ& profile : file.profiles) {
        if (!profile.id.empty()) {
            profile.el = VfxPalette::Parse(profile.element);
            profile.pal = VfxPalette::Of(profile.el);
            // Of two profiles with the same id the later one wins. The palette must be worked out
            // before this line, as the stored copy is const.
            tables->byId[profile.id] = std::make_shared<const VfxProfileJ>(profile);
        }
    }
    for (const VfxMapJ& entry : file.skillMap) {
        if (entry.skillId > 0) {
            tables->bySkill[entry.skillId] = entry.profile;
        }
        if (!entry.effectId.empty()) {
            tables->byEffect[entry.effectId] = entry.profile;
        }
    }
}

// Returns a copy, so a result stays valid after `Forget`. The string maps use `std::less<>`, which
// lets a string view be looked up without building a string.
template <class Map, class Key>
std::optional<typename Map::mapped_type> Lookup(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace

void ZARN_VfxDB::Load() {
    if (tables) {
        return;
    }
    // Set before the file is read, so that a failed load leaves empty tables and is not tried
    // again at each lookup.
    tables = Tables();
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_VFX/VFX_PROFILES");
    if (!file) {
        Log::Warning("[ZARN_VFX] thieu VFX_PROFILES.json");
        return;
    }
    try {
        // Parsing ends before `Index` starts, so a record error thrown by it leaves the tables
        // empty, not half filled.
        Index(Data::FromJson<VfxDbJ>(file->text));
    } catch (const Data::RecordError& error) {
        Log::Error("[ZARN_VFX] VFX_PROFILES.json: {}", error.what());
    }
}

VfxProfile ZARN_VfxDB::Get(std::string_view id) {
    Load();
    return Lookup(tables->byId, id).value_or(nullptr);
}

std::optional<std::string> ZARN_VfxDB::ForSkill(int skillId) {
    Load();
    return Lookup(tables->bySkill, skillId);
}

std::optional<std::string> ZARN_VfxDB::ForEffect(std::string_view effectId) {
    Load();
    return Lookup(tables->byEffect, effectId);
}

std::vector<VfxProfile> ZARN_VfxDB::All() {
    Load();
    std::vector<VfxProfile> profiles;
    for (const auto& [id, profile] : tables->byId) {
        profiles.push_back(profile);
    }
    return profiles;
}

void ZARN_VfxDB::Forget() {
    tables.reset();
}

}  // namespace Orvessa::Keepwright
