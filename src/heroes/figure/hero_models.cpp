/*
 * Turns launch options, the player's session and a unit's data into a model code, then that code
 * into a path and a loaded model. `SectOf` maps a sect and route to a code, `RES` makes a path of
 * it, and `Load` fetches what lies there. The switches steer each of these steps and read their
 * options anew at every call. Loaded models are shared through one map by path, which `Forget`
 * empties together with the overrides.
 */
#include "heroes/figure/hero_models.hpp"

#include <algorithm>
#include <map>

#include "base/battle_pieces.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "heroes/sects.hpp"
#include "launch/device.hpp"
#include "services/resources/res.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

// ---- HeroSwitches

namespace {

// See the functions of these names below.
constexpr OnWhenGiven ShowsHeroes{"-zarnorig3d"};
constexpr TextOption SectModels{"-zarnsectprod"};
constexpr TextOption NativeFamily{"-zarn3dnative"};
constexpr OnWhenOne GearPieces{"-zarn3dmodular"};
constexpr IntegerOption PictureSize{"-zarn3drtmul", 1};
constexpr TextOption MotionSet{"-zarn3dmotion"};
constexpr TextOption CoreAttack{"-zarncoreseq"};
constexpr TextOption ContactEffects{"-zarn3dfx"};
constexpr OnWhenOne CrescentLayers{"-zarnsk24"};

}  // namespace

bool HeroSwitches::On() {
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && ShowsHeroes();
}

// "1" and "0" decide it whatever the profile; other text, or none, leaves it to `Prod()`.
bool HeroSwitches::SECTPROD() {
    const std::string value = SectModels();
    return value == "1" || (value != "0" && ZARN_Device::Prod());
}

bool HeroSwitches::NATIVE() {
    return !NativeFamily().empty();
}

bool HeroSwitches::NATIVE_RAW() {
    return NativeFamily() == "raw";
}

bool HeroSwitches::MODULAR(std::string_view code) {
    return code.empty() && GearPieces();
}

int HeroSwitches::RTMUL() {
    return Clamp(PictureSize(), 1, 4);
}

bool HeroSwitches::M2() {
    return MotionSet() == "m2";
}

bool HeroSwitches::VD() {
    return ZARN_SliceClient::state && ZARN_SliceClient::state->sectId == "SECT_09";
}

std::string HeroSwitches::WSUF() {
    const std::string weapon = WPN();
    if (weapon == "quoril") {
        return "_WT";
    }
    return weapon == "v2" ? "_WV2" : "";
}

bool HeroSwitches::NIGHT() {
    const std::string value = NightModel();
    return value == "1" || value == "2" || value == "3";
}

// Other text counts as no combo model, so `FoundationSuffix` need only tell "2" from the rest.
bool HeroSwitches::COMBO() {
    const std::string value = ComboModel();
    return value == "1" || value == "2";
}

std::string HeroSwitches::CORESEQ() {
    return NATIVE() ? CoreAttack() : "";
}

// Any text but "0" counts as on, not just "1".
int HeroSwitches::FxMode() {
    const std::string value = ContactEffects();
    if (value.empty()) {
        return -1;
    }
    return value == "0" ? 0 : 1;
}

bool HeroSwitches::SK24() {
    return NATIVE() && CrescentLayers();
}

// ---- HeroModels

namespace {

/// The skill model whose arms are skinned.
constexpr OnWhenOne HasSkinnedArms{"-zarn3darm"};

/// "quoril": the model as it came from its maker.
constexpr TextOption RawModel{"-zarn3draw"};

/// By path. A model that is missing is looked for again.
std::map<std::string, Ref<Model>> loaded;

// Only a hit is stored here, so each call for a missing path goes to the resources again. A null
// that `TvqHas` has stored is returned as it stands, without another try.
Ref<Model> ModelAt(const std::string& path) {
    if (const auto found = loaded.find(path); found != loaded.end()) {
        return found->second;
    }
    Ref<Model> model = ZARN_Res::Load<Model>(path);
    if (model) {
        loaded[path] = model;
    }
    return model;
}

/// What the options add to the name of the oldest family's second motion set.
std::string FoundationSuffix() {
    // The parts follow in a fixed order: weapon "v2", night "3" and combo "2" give
    // "_FB_WV2_N9_C8".
    std::string suffix = "_FB" + HeroSwitches::WSUF();
    // Night beats the skill model: with both given, only the night part is added.
    if (HeroSwitches::NIGHT()) {
        const std::string night = HeroSwitches::NightModel();
        suffix += night == "3" ? "_N9" : night == "2" ? "_N8" : "_N7";
    } else if (HeroSwitches::SKILL()) {
        suffix += HasSkinnedArms() ? "_SKAS" : "_SK";
    }
    if (HeroSwitches::COMBO()) {
        suffix += HeroSwitches::ComboModel() == "2" ? "_C8" : "_C";
    }
    return suffix;
}

// The first match wins, so `LOD100K` and `FOUND` count only once the raw model, `VD` and the first
// motion set are ruled out.
std::string OlderFamilyPath() {
    if (RawModel() == "quoril") {
        return "ZARN_3D/QUORIL_RAW";
    }
    if (HeroSwitches::VD()) {
        return "ZARN_3D/VD_3D";
    }
    if (!HeroSwitches::M2()) {
        return "ZARN_3D/QUORIL_TL_3D";
    }
    const std::string base =
        HeroSwitches::LOD100K() ? "ZARN_3D/QUORIL_TL_3D_M2_LOD100K" : "ZARN_3D/QUORIL_TL_3D_M2";
    return HeroSwitches::FOUND() ? base + FoundationSuffix() : base;
}

}  // namespace

// For "SECT_01" and "SECT_01_R2" the entry of the second route is tried first; if its LOW model
// does not load, the entry of "SECT_01_R1" is used instead.
std::string HeroModels::SectOf(std::string_view sectId, std::string_view routeId) {
    const SectHero* second = routeId.ends_with("_R2") ? SectHeroOfRoute(routeId) : nullptr;
    if (second && SectHas(second->code)) {
        return std::string(second->code);
    }
    const SectHero* first = SectHeroOfRoute(fmt::format("{}_R1", sectId));
    // An unchecked entry passes without its model being loaded, so the code returned may still
    // give null from `Load`.
    const bool hasModel = first && (first->isUnchecked || SectHas(first->code));
    return hasModel ? std::string(first->code) : "";
}

std::string HeroModels::SectCode() {
    // Returned as it is, without a look at whether the model exists, and even while sect models
    // are switched off.
    if (DevSectOverride) {
        return *DevSectOverride;
    }
    if (!HeroSwitches::SECTPROD()) {
        return "";
    }
    const auto& state = ZARN_SliceClient::state;
    // Without a session the preview counts as well.
    if (PreviewSectOverride && !(state && state->sectChosen)) {
        // It may name a route, whose id is its sect's with an ending: "SECT_01_R2".
        const std::string& shown = *PreviewSectOverride;
        // "SECT_01_R2" is cut at 7, which leaves "SECT_01". An id without "_R" is kept whole, as
        // `find` then gives `npos`.
        return SectOf(shown.substr(0, shown.find("_R")), shown);
    }
    return state ? SectOf(state->sectId, state->routeId) : "";
}

// A replay without a hero node, or whose node has no unit, also ends in the player's own code.
std::string HeroModels::FighterCode() {
    const Handle<Node> node = Stage::IsReplay() ? Stage::HeroNode() : Handle<Node>();
    const Handle<BattleUnit> hero = node ? node->Get<BattleUnit>() : Handle<BattleUnit>();
    return hero ? SectOf(hero->data.zarnSect, RouteOf(hero->data)) : SectCode();
}

std::string HeroModels::RouteOf(const Data::Unit& hero) {
    const auto& state = ZARN_SliceClient::state;
    const bool isUntold = hero.zarnRoute.empty() && state && state->sectId == hero.zarnSect;
    // This can still be empty, for a hero of another sect; `SectOf` then goes straight to the
    // first route.
    return isUntold ? state->routeId : hero.zarnRoute;
}

// The two sects named here pass by their id alone, whatever the switches say. For the others only
// the first route is asked about, since no route is given to `SectOf`.
bool HeroModels::HasModelFor(std::string_view sectId) {
    return sectId == "SECT_01" || sectId == "SECT_09" ||
           (HeroSwitches::SECTPROD() && !SectOf(sectId).empty());
}

// An empty name passes, because `all_of` holds for an empty range. `Load` needs that for the empty
// code, while `SectHas` rules it out by a test of its own.
bool HeroModels::IsSafeName(std::string_view name) {
    return std::ranges::all_of(name, [](char letter) {
        return letter == '_' || (letter >= '0' && letter <= '9') ||
               (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z');
    });
}

// The name is tested before `ModelAt`, so an unfit code does not become a path. The LOW model that
// is loaded for the answer stays in the map for a later `Load`.
bool HeroModels::SectHas(std::string_view code) {
    return !code.empty() && IsSafeName(code) && ModelAt(SectPath(code, "LOW"));
}

std::string HeroModels::SectPath(std::string_view code, std::string_view what) {
    return fmt::format("ZARN_3D/SECT/SECT_{}_{}", code, what);
}

std::string HeroModels::RES(std::string_view code) {
    if (!code.empty()) {
        // `TvqHas` stands last because it may load a model; it is reached only for a spearman with
        // `TVQ` on.
        const bool isOther = SectHeroOf(code).isSpearman && HeroSwitches::TVQ() && TvqHas();
        return SectPath(code, isOther ? "LOW_Q" : "LOW");
    }
    if (!HeroSwitches::NATIVE()) {
        return OlderFamilyPath();
    }
    // `code` is empty here, so the gear option alone decides.
    return HeroSwitches::MODULAR(code) ? "ZARN_3D/SHAOLIN_MODULAR" : "ZARN_3D/QUORIL_NATIVE";
}

Ref<Model> HeroModels::Load(std::string_view code) {
    return IsSafeName(code) ? ModelAt(RES(code)) : nullptr;
}

bool HeroModels::TvqHas() {
    const std::string path = SectPath("TV", "LOW_Q");
    // Most content has none, so the miss is remembered too.
    if (!loaded.contains(path)) {
        loaded[path] = ZARN_Res::Load<Model>(path);
    }
    // The key exists by now, so `[]` adds nothing.
    return loaded[path] != nullptr;
}

// With the list "NM,TVC", the code "NM2" matches as a prefix and "TVC" as a whole, but "TVC2" does
// not match.
bool HeroModels::IsListed(std::string_view list, std::string_view code) {
    return std::ranges::any_of(Strings::Words(list, ","), [&](const std::string& entry) {
        return entry.size() < 3 ? code.starts_with(entry) : code == entry;
    });
}

// Here the length of an entry does not matter: "TVC" also matches "TVC2".
bool HeroModels::StartsWithAny(std::string_view list, std::string_view code) {
    return std::ranges::any_of(Strings::Words(list, ","),
                               [&](const std::string& entry) { return code.starts_with(entry); });
}

// Overrides and map are static, so without this they would carry over from one test to the next.
void HeroModels::Forget() {
    DevSectOverride.reset();
    PreviewSectOverride.reset();
    loaded.clear();
}

}  // namespace Orvessa::Keepwright
