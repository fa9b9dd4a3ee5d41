#include "heroes/preview/preview_source.hpp"

#include <map>

#include "engine/render/model.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_visual.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// A sect's studio model: as a still figure, in its presentation pose, or in motion.
constexpr OnUnlessZero HasStillModel{"-zarncsstatic"};
constexpr OnUnlessZero HasPosedModel{"-zarncspres"};
/// Without it the other two are off too.
constexpr OnUnlessZero HasStudioModel{"-zarncsmodel"};

/// The route whose portrait is shown.
constexpr TextOption ShownRoute{"-zarncsroute"};

/// Lights the preview as a studio does.
constexpr OnWhenOne IsStudio{"-zarncsstudio"};

/// Shows a painted portrait, or else a rendered picture, where there is one.
constexpr OnUnlessZero UsesPortraits{"-zarncsportrait"};
constexpr OnUnlessZero UsesRenders{"-zarncsrender"};

bool CsHas(const std::string& path) {
    static std::map<std::string, bool> csHas;
    const auto [known, isNew] = csHas.try_emplace(path);
    if (isNew) {
        known->second = ZARN_Res::Load<Model>(path) != nullptr;
    }
    return known->second;
}

std::optional<std::string> StudioModelOf(const std::string& sect) {
    constexpr std::pair<const char*, OnUnlessZero> kKinds[] = {
        {"CSSTATIC", HasStillModel}, {"CSPRES", HasPosedModel}, {"CS", HasStudioModel}};
    for (const auto& [kind, option] : kKinds) {
        if (HasStudioModel() && option() && CsHas(HeroModels::SectPath(sect, kind))) {
            return HeroModels::SectPath(sect, kind);
        }
    }
    return std::nullopt;
}

/// Route and sect ids come from the server.
Ref<Sprite> Rendered(const std::string& subject, const std::string& kind) {
    const bool plain = !subject.empty() && HeroModels::IsSafeName(subject + kind);
    return plain ? ZARN_Res::Load<Sprite>("ZARN_CS_RENDER/CSR_" + subject + "_" + kind) : nullptr;
}

std::string PortraitRoute() {
    const auto state = HeroModels::DevSectOverride ? nullptr : ZARN_SliceClient::state;
    const std::string route = ShownRoute.Or(state ? state->routeId : "");
    return route.empty() && state && !state->sectId.empty() ? state->sectId + "_R1" : route;
}

}  // namespace

PreviewSource PreviewSource::Current() {
    PreviewSource source;
    source.Sect = HeroModels::SectCode();
    source.Studio = IsStudio.Or(SectHeroOf(source.Sect).posesInStudio);
    if (source.Sect.empty()) {
        source.SRC = kModularModel;
        return source;
    }
    source.CsRes = source.Studio ? StudioModelOf(source.Sect) : std::nullopt;
    source.SRC = source.CsRes.value_or(HeroModels::RES(source.Sect));
    return source;
}

Ref<Sprite> RoutePortrait() {
    static std::string portKey;
    static Ref<Sprite> portTex;
    if (!UsesPortraits()) {
        return nullptr;
    }
    const std::string route = PortraitRoute();
    const std::string sect = HeroModels::SectCode();
    if (std::string key = route + "|" + sect; key != portKey) {
        portKey = std::move(key);
        portTex = Rendered(route, "PORTRAIT");
        portTex = portTex ? portTex : Rendered(sect, "PORTRAIT");
    }
    return portTex;
}

Ref<Sprite> RenderTex(const std::optional<std::string>& visual) {
    if (Ref<Sprite> portrait = RoutePortrait()) {
        return portrait;
    }
    const std::string sect = HeroModels::SectCode();
    if (sect.empty() || !UsesRenders()) {
        return nullptr;
    }
    const Ref<Sprite> picture = Rendered(sect, SectTiers(sect, visual.value_or(OwnVisual())).spear);
    return picture ? picture : Rendered(sect, kLowTier);
}

}  // namespace Orvessa::Keepwright
