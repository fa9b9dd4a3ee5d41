// The table of effect profiles.
#pragma once

#include "effects/profiles/profile.hpp"

namespace Orvessa::Keepwright {

/// The first lookup reads "ZARN_VFX/VFX_PROFILES", once, even when it is missing or damaged.
class ZARN_VfxDB {
public:
    static void Load();

    /// Null for an unknown id.
    static VfxProfile Get(std::string_view id);
    /// The id of a profile, which need not exist.
    static std::optional<std::string> ForSkill(int skillId);
    static std::optional<std::string> ForEffect(std::string_view effectId);
    /// In the order of their ids.
    static std::vector<VfxProfile> All();

    /// For tests: the file is read again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
