// Frame sets by visual and action, and the measures of the 2D view. See docs/sprites.md.
#pragma once

#include <set>
#include <string>
#include <string_view>

#include "core/ordered_map.hpp"
#include "data/kinds.hpp"
#include "engine/render/assets/material.hpp"
#include "launch/option.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

/// What it loads stays for the whole process, misses included. A key that could leave its folder
/// is missing, since keys come from the server too.
class ZARN_TempArt {
public:
    using Anim = FrameSet;
    using SetJ = Keepwright::SetJ;
    using FrameJ = Keepwright::FrameJ;

    static constexpr std::string_view FOLDER = "ZARN_REFERENCE/";  ///< read only with `QoDev`
    static constexpr std::string_view ORIG_FOLDER = "ZARN_ORIG_SHEETS/";
    static constexpr std::string_view DRIVER_FOLDER = "ZARN_DRIVER/";
    static constexpr std::string_view WALL_VISUAL = "TEMP_WALL_STONE_01";
    static constexpr std::string_view VYP = "VYP:";    ///< begins a male hero's visual
    static constexpr std::string_view VYPF = "VYPF:";  ///< and a female one's
    static constexpr float CHAR_SCALE = 0.95f;

    /// The visual of each troop that has one.
    static const OrderedMap<Data::UnitID, std::string> TROOP_VISUAL;

    // ---- Frame sets

    /// From a sheet if there is one, else a timing-only set, else null.
    static Ref<Anim> Load(std::string_view visual, std::string_view action);
    /// The weapon layers of a hero's visual, with `tips`; null for any other visual.
    static Ref<Anim> LoadWeaponOnly(std::string_view visual, std::string_view action);
    /// It is a timing-only set: its frames have no pixels.
    static bool IsDriver(const Ref<Anim>& set);
    /// It is a hero's visual, such as "VYP:a6:h8:w19".
    static bool IsVy(std::string_view visual);

    // The description and the sheet of a key, from its art folder. Null when missing.
    static Ref<const SetJ> Json(const std::string& key);
    static Ref<Texture> Tex(const std::string& key);
    /// Empty for a key that has none.
    static std::string_view Folder(std::string_view key);
    /// The developer's reference art is switched on.
    static constexpr OnWhenOne QoDev{"-zarnqodev"};

    // ---- The 2D view

    /// The screen sector of a direction, clockwise from "down"; -1 for no direction.
    static int DirN(Vec2 direction, int sectors);
    static int Dir8(Vec2 direction) { return DirN(direction, 8); }
    /// The sorting order of what stands at a height: lower on the screen is in front.
    static int Order(float worldY, int bias = 0);
    /// World units for each pixel of art.
    static float WorldPerPx();

    // Shared sprite materials.
    static const Ref<Material>& Additive();
    static const Ref<Material>& Normal();

    /// Empty for an unknown troop.
    static std::string TroopName(Data::UnitID id);
    /// The texture path of a ground slice's name.
    static std::string VsCc0(std::string_view name);

    // ---- For checks

    static inline int LegacyIconLoads = 0;
    static inline int LegacyIconHits = 0;  ///< counted by the screens that got a sprite
    static inline std::set<std::string> LegacyIconKeys;
    static inline int DriverLoads = 0;  ///< timing-only sets built

    /// For tests: empties the caches.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
