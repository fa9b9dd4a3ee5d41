// Which module a key stands for, and how each family of modules is started.
#pragma once

#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {

struct VfxKind {
    std::string_view key;
    Handle<ZARN_VfxModule> (*add)(Node& node);
    bool warm = true;  ///< common enough to be made ahead
};

/// A key that is unknown, or of another family, starts nothing.
class ZARN_VfxModules {
public:
    static std::span<const VfxKind> Kinds();
    /// The keys that a profile can use: all but the timeline's own and the team forms.
    static std::vector<std::string_view> ALL();

    static void Cast(std::string_view key, VfxProfile profile, const VfxCast& cast);
    static void Weapon(VfxProfile profile, Handle<ZARN_VfxHost> caster, float duration,
                       float intensity);
    static void Projectile(std::string_view key, VfxProfile profile, const VfxFlight& shot);
    static void Impact(std::string_view key, VfxProfile profile, const VfxImpact& impact);
    /// Taken from the pool, and not yet played.
    static Handle<ZARN_VfxStatus> NewStatus(std::string_view key);
};

}  // namespace Orvessa::Keepwright
