/*
 * Turns a visual and an action into a frame set, and holds the measures and materials that 2D
 * sprites share. Load first swaps the visual of the player's own hero if asked to, then takes one
 * of two paths: a hero's visual is put together from layers, any other is cut from a sheet and its
 * description. Where that gives nothing, a timing-only set on one blank texture usually stands in.
 * Results pass through three caches that keep nulls too, so a missing file is looked up once until
 * Forget.
 */
#include "sprites/temp_art.hpp"

#include <unordered_map>

#include "data/json.hpp"
#include "data/troop_tables.hpp"
#include "engine/assets/text_asset.hpp"
#include "launch/device.hpp"
#include "services/resources/res.hpp"
#include "session/slice_client.hpp"
#include "sprites/hooks.hpp"
#include "sprites/layered_hero.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;

/// Gives the player's own male hero of the first sect its "ORIG_" sheets.
class ZARN_OrigChar {
public:
    static constexpr std::string_view SECT = "SECT_01";

    /// The key of the version of the sheets that is asked for.
    static std::string VISUAL();
    static bool On();
    /// The visual to load in place of this one: mostly, the same.
    static std::string Remap(std::string_view visual);
};

/// The version of the sheets: "1", "2" or "quoril".
constexpr TextOption SheetVersion{"-zarnorigver", "2"};

/// Gives the hero those sheets.
constexpr OnWhenGiven UsesSheets{"-zarnorigtl"};

std::string ZARN_OrigChar::VISUAL() {
    // An unknown version falls through to the second: "3" gives ORIG_TL_V2.
    const std::string version = SheetVersion();
    if (version == "1") {
        return "ORIG_TL_V1";
    }
    return version == "quoril" ? "ORIG_TL_QUORIL" : "ORIG_TL_V2";
}

bool ZARN_OrigChar::On() {
    return (ZARN_Device::TestMode() || ZARN_Device::Prod()) && UsesSheets();
}

std::string ZARN_OrigChar::Remap(std::string_view visual) {
    const auto& state = ZARN_SliceClient::state;
    // Tests the state before reading it, since there may be none yet. The visual must equal the
    // player's own in full. The result no longer begins with VYP, so Load cuts it from a sheet and
    // does not layer it.
    const bool isOwnHero = visual.starts_with(ZARN_TempArt::VYP) && state &&
                           state->sectId == SECT && visual == state->heroVisual;
    return isOwnHero && On() ? VISUAL() : std::string(visual);
}

template <class T>
using Cache = std::unordered_map<std::string, Ref<T>>;

constexpr int kBlankSide = 256;

// Three kinds of key share this map: a plain visual and action from Load, "T|" for the heroes'
// timing sets and "W|" for weapon layers. Without the prefixes, one kind could answer for another.
Cache<FrameSet> sets;
Cache<const SetJ> descriptions;
Cache<Texture> sheets;

template <class T, class Make>
Ref<T> Cached(Cache<T>& cache, const std::string& key, Make make) {
    // A stored null counts as known, so a miss is not tried again.
    if (const auto known = cache.find(key); known != cache.end()) {
        return known->second;
    }
    // Runs before the map is touched again, with no iterator held: building a hero's set can enter
    // this same cache for its "T|" key, and that insertion may rehash the map.
    const Ref<T> made = make();
    return cache[key] = made;
}

bool StaysInFolder(std::string_view key) {
    using namespace std::string_view_literals;
    // The sv suffix keeps the NUL as the third forbidden character; a plain literal would end
    // there. Two dots are refused anywhere, even in "a..b".
    return key.find_first_of("/\\\0"sv) == key.npos && key.find("..") == key.npos;
}

Ref<const SetJ> ReadDescription(std::string_view folder, const std::string& key) {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(std::string(folder) + key);
    try {
        return file ? std::make_shared<SetJ>(Data::FromJson<SetJ>(file->text)) : nullptr;
    } catch (const Data::RecordError&) {
        // A description that cannot be parsed counts as a missing one, so callers have only null
        // to handle.
        return nullptr;
    }
}

const Ref<Texture>& BlankTexture() {
    // Made once and untouched by Forget, because IsDriver knows a timing-only set by this very
    // texture. A second blank would make older sets look like real art.
    static const Ref<Texture> blank = [] {
        const auto texture = std::make_shared<Texture>(kBlankSide, kBlankSide);
        texture->SetName("ZARN_DRIVER_BLANK");
        return texture;
    }();
    return blank;
}

/// The timing-only set of a key.
Ref<FrameSet> Driver(const std::string& key) {
    // The key is checked here because this path does not go through Folder, which checks it for
    // sheets and descriptions.
    const Ref<const SetJ> description =
        StaysInFolder(key) ? ReadDescription(ZARN_TempArt::DRIVER_FOLDER, key) : nullptr;
    if (!description || description->frames.empty()) {
        return nullptr;
    }
    const Ref<FrameSet> set = CutTimingSet(*description, BlankTexture());
    ++ZARN_TempArt::DriverLoads;
    Log::Info("[ZARN] khung dieu khien (khong pixel QO) {} | {} huong x {} khung", key, set->dirs,
              set->fpd);
    return set;
}

/// Which of the master's five timing sets stands in for a hero's action.
std::string_view TimingActionOf(std::string_view action) {
    // Only the first two letters count here, so "at1" and "at2" share the attack timing. Whatever
    // matches nothing below, an empty action included, ends up standing.
    const std::string_view start = action.substr(0, 2);
    if (start == "at" || start == "mg" || start == "sk") {
        return SpriteAction::kAttack;
    }
    if (start == "wl" || start == "ru") {
        return SpriteAction::kWalk;
    }
    const bool hasOwn = action == SpriteAction::kDie || action == SpriteAction::kHit;
    return hasOwn ? action : SpriteAction::kStand;
}

/// One for all heroes, whatever they wear.
Ref<FrameSet> VyDriver(std::string_view action) {
    const std::string key = "TEMP_MASTER_DAO_01_" + std::string(TimingActionOf(action));
    // The prefix keeps this apart from a plain Load of the same key, which would prefer a real
    // sheet.
    return Cached(sets, "T|" + key, [&] { return Driver(key); });
}

Ref<FrameSet> BuildHeroSet(std::string_view visual, std::string_view action) {
    const Ref<FrameSet> layered = LayeredHero::LoadLayered(visual, action);
    return layered || ZARN_TempArt::QoDev() ? layered : VyDriver(action);
}

Ref<FrameSet> BuildSet(const std::string& key) {
    const Ref<const SetJ> description = ZARN_TempArt::Json(key);
    const Ref<Texture> sheet = ZARN_TempArt::Tex(key);
    // Both halves are needed: a sheet without its description, or the reverse, falls back to
    // timing only.
    const Ref<FrameSet> set = description && sheet ? CutFrameSet(*description, sheet) : Driver(key);
    if (!set) {
        Log::Warning("[ZARN] thieu bo hinh {}", key);
    }
    return set;
}

constexpr float kNoDirectionSquared = 1e-8f;
constexpr int kOrderAtZero = 5000;
constexpr float kOrdersPerUnit = 100;
constexpr float kPixelsPerGridStep = 32;
constexpr float kWorldPerPxWithoutGrid = 0.0156f;

/// Two kinds are older than the tables of troops.
OrderedMap<UnitID, std::string> TroopVisuals() {
    OrderedMap<UnitID, std::string> visuals{{UnitID::barbarian, "TEMP_TROOP_DAO_01"},
                                            {UnitID::archer, "TEMP_TROOP_ARCHER_01"}};
    // Assigns rather than inserts, so a later table replaces an earlier entry of the same id, the
    // two above included.
    const auto add = [&](const auto& troops) {
        for (const Data::ZarnSiegeDef& troop : troops) {
            visuals[troop.id] = troop.visual;
        }
    };
    add(Data::ZARN_SIEGE);
    add(Data::ZARN_CA_TROOPS);
    add(Data::ZARN_NPC_TROOPS);
    return visuals;
}

}  // namespace

const OrderedMap<UnitID, std::string> ZARN_TempArt::TROOP_VISUAL = TroopVisuals();

Ref<FrameSet> ZARN_TempArt::Load(std::string_view visual, std::string_view action) {
    if (visual.empty()) {
        return nullptr;
    }
    // Counts requests, cached ones too, and notes the visual as the caller gave it, before any
    // remapping.
    if (action == "icon") {
        ++LegacyIconLoads;
        LegacyIconKeys.emplace(visual);
    }
    const std::string shown = ZARN_OrigChar::Remap(visual);
    // Built from the remapped visual, so "VYP:a6" with "at1" is kept as "VYP:a6_at1", but as
    // "ORIG_TL_V2_at1" once swapped.
    const std::string key = fmt::format("{}_{}", shown, action);
    return Cached(sets, key,
                  [&] { return IsVy(shown) ? BuildHeroSet(shown, action) : BuildSet(key); });
}

Ref<FrameSet> ZARN_TempArt::LoadWeaponOnly(std::string_view visual, std::string_view action) {
    const std::string shown = ZARN_OrigChar::Remap(visual);
    // Tests the remapped visual: while the player's hero wears the "ORIG_" sheets, it has no
    // separate weapon layers.
    if (!IsVy(shown)) {
        return nullptr;
    }
    return Cached(sets, fmt::format("W|{}_{}", shown, action), [&] {
        return LayeredHero::LoadLayered(shown, action, LayeredHero::kWeaponUnits);
    });
}

bool ZARN_TempArt::IsDriver(const Ref<FrameSet>& set) {
    return set && !set->frames.empty() && set->frames.front()->texture == BlankTexture();
}

bool ZARN_TempArt::IsVy(std::string_view visual) {
    return visual.starts_with(VYP) || visual.starts_with(VYPF);
}

Ref<const SetJ> ZARN_TempArt::Json(const std::string& key) {
    const std::string_view folder = Folder(key);
    if (folder.empty()) {
        return nullptr;
    }
    return Cached(descriptions, key, [&] { return ReadDescription(folder, key); });
}

Ref<Texture> ZARN_TempArt::Tex(const std::string& key) {
    const std::string_view folder = Folder(key);
    if (folder.empty()) {
        return nullptr;
    }
    return Cached(sheets, key, [&] {
        const Ref<Texture> sheet = ZARN_Res::Load<Texture>(std::string(folder) + key);
        if (sheet) {
            // Runs inside the cache's maker, so listeners hear of a sheet once, and again only
            // after Forget.
            SpriteHooks::sheetLoaded(key, sheet);
        }
        return sheet;
    });
}

std::string_view ZARN_TempArt::Folder(std::string_view key) {
    if (!StaysInFolder(key)) {
        return {};
    }
    if (key.starts_with("ORIG_")) {
        return ORIG_FOLDER;
    }
    // Without QoDev an ordinary key has no folder, which sends BuildSet straight to the
    // timing-only set.
    return QoDev() ? FOLDER : std::string_view();
}

int ZARN_TempArt::DirN(Vec2 direction, int sectors) {
    // Written as a negated comparison so that a NaN direction is turned away too.
    if (!(LengthSquared(direction) >= kNoDirectionSquared) || sectors < 1) {
        return -1;
    }
    // Down gives 0 degrees, left -270 and right -90. With 8 sectors of 45 degrees, right becomes
    // -2 and left -6.
    const float fromDown = std::atan2(direction.y, direction.x) * -kRadToDeg - 90.0f;
    const int sector = RoundToInt(fromDown / (360.0f / static_cast<float>(sectors)));
    // The remainder keeps its sign in C++, so the count is added and the remainder taken again: -2
    // becomes 6, -6 becomes 2.
    return (sector % sectors + sectors) % sectors;
}

int ZARN_TempArt::Order(float worldY, int bias) {
    // At height 1.5 the order is 5000 - 150 = 4850, at -1.5 it is 5150 and so in front. One step
    // of bias weighs as much as 0.01 units of height.
    return ToInt(static_cast<double>(bias + kOrderAtZero) - Round(worldY * kOrdersPerUnit));
}

float ZARN_TempArt::WorldPerPx() {
    const std::optional<float> step = SpriteHooks::gridStepX();
    // The sign of the step does not matter. A step of 0.5 gives 0.015625, close to the value used
    // without a grid.
    return step ? std::abs(*step) / kPixelsPerGridStep : kWorldPerPxWithoutGrid;
}

const Ref<Material>& ZARN_TempArt::Additive() {
    // Shared by all who ask, so a change to it shows on every sprite that uses it.
    static const auto material =
        std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_Additive"));
    return material;
}

const Ref<Material>& ZARN_TempArt::Normal() {
    static const auto material = std::make_shared<Material>(nullptr);
    return material;
}

std::string ZARN_TempArt::TroopName(UnitID id) {
    if (id == UnitID::barbarian) {
        return "ĐAO BINH";
    }
    if (id == UnitID::archer) {
        return "CUNG THỦ";
    }
    const auto* definition = Data::ZarnTroopDef(id);
    return definition ? std::string(definition->nameVI) : "";
}

std::string ZARN_TempArt::VsCc0(std::string_view name) {
    if (name == "vs_grass_a" || name == "vs_grass_b" || name == "vs_grass_c") {
        return "ZARN_World3D/w3d_grass_ground";
    }
    if (name == "vs_dirt") {
        return "ZARN_World3D/w3d_aerial_mud_1";
    }
    if (name == "vs_pave") {
        return "ZARN_World3D/w3d_stony_dirt_path";
    }
    // Other names keep their own texture: "vs_rock" gives "ZARN_VS/vs_rock".
    return "ZARN_VS/" + std::string(name);
}

void ZARN_TempArt::Forget() {
    // Sets still held elsewhere live on through their own references. The counters are not reset,
    // so reloading adds to them.
    sets.clear();
    descriptions.clear();
    sheets.clear();
}

}  // namespace Orvessa::Keepwright
