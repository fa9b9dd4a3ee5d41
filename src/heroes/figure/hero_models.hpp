// Which model a hero gets. A model code ("NM", "TVC") names a sect's model; the empty code is the
// modular hero.
#pragma once

#include <optional>
#include <string>

#include "engine/render/model.hpp"

namespace Orvessa::Keepwright {

struct HeroModels {
    /// Scales a model of the current family to metres, and its strides too.
    static constexpr float NATIVE_SCALE = 1.7115386f;

    /// The second route's code when it has a model, else the sect's; empty without either.
    static std::string SectOf(std::string_view sectId, std::string_view routeId = "");
    /// The code of the player's own hero. A figure has its own, in `HeroRig::code`.
    static std::string SectCode();
    static bool HasModelFor(std::string_view sectId);
    /// Only letters, digits and "_": text from a peer or the server that may go into a path.
    static bool IsSafeName(std::string_view name);
    /// False too for a code that is no safe name.
    static bool SectHas(std::string_view code);

    /// "ZARN_3D/SECT/SECT_<code>_<what>".
    static std::string SectPath(std::string_view code, std::string_view what);
    /// The path of the model, and of its clips.
    static std::string RES(std::string_view code);
    /// Null when it is missing.
    static Ref<Model> Load(std::string_view code);
    /// The TV sect's other model exists.
    static bool TvqHas();

    /// Whether a comma list names the code. An entry under three letters is a prefix.
    static bool IsListed(std::string_view list, std::string_view code);
    /// Whether the code starts with an entry of a comma list.
    static bool StartsWithAny(std::string_view list, std::string_view code);

    /// A developer's choice of code, which beats the player's sect.
    static inline std::optional<std::string> DevSectOverride;
    /// The sect or route id that is being looked at, until the player has chosen one.
    static inline std::optional<std::string> PreviewSectOverride;

    /// For tests: drops the overrides and the loaded models.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
