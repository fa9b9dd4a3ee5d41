// The part of `ZARN_TempArt` that finds, builds and keeps frame sets.
#include <unordered_map>

#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"
#include "sprites/frames/layered_hero.hpp"
#include "sprites/hooks.hpp"
#include "sprites/orig_char.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace std::string_view_literals;

template <class T>
using Cache = std::unordered_map<std::string, Ref<T>>;

constexpr int kBlankSide = 256;

// One map holds three kinds of set, kept apart by key: "T|" for hero timing sets, "W|" for
// weapon-only sets, and no prefix for what `Load` returns.
Cache<FrameSet> sets;
Cache<const SetJ> descriptions;
Cache<Texture> sheets;

// A null result is stored as well, so a missing file is searched for once and not on each call.
// `make` may itself add to the same cache, as `BuildHeroSet` does through `VyDriver`; therefore
// the entry is looked up anew afterwards and no iterator is held across the call.
template <class T, class Make>
Ref<T> Cached(Cache<T>& cache, const std::string& key, Make make) {
    if (const auto known = cache.find(key); known != cache.end()) {
        return known->second;
    }
    const Ref<T> made = make();
    return cache[key] = made;
}

// The key is appended to a folder name, so separators and ".." are refused. The `sv` suffix
// matters: without it the character list would end at its zero byte, and that byte would not be
// searched for.
bool StaysInFolder(std::string_view key) {
    return key.find_first_of("/\\\0"sv) == key.npos && key.find("..") == key.npos;
}

// A file that is absent and one whose JSON does not fit the record both give null, so callers
// treat them alike.
Ref<const SetJ> ReadDescription(std::string_view folder, const std::string& key) {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(std::string(folder) + key);
    try {
        return file ? std::make_shared<SetJ>(Data::FromJson<SetJ>(file->text)) : nullptr;
    } catch (const Data::RecordError&) {
        return nullptr;
    }
}

// One texture for all timing sets. `IsDriver` recognises such a set by this very object, so a
// second blank texture would break that test.
const Ref<Texture>& BlankTexture() {
    static const Ref<Texture> blank = [] {
        const auto texture = std::make_shared<Texture>(kBlankSide, kBlankSide);
        texture->SetName("ZARN_DRIVER_BLANK");
        return texture;
    }();
    return blank;
}

/// The timing-only set of a key.
Ref<FrameSet> Driver(const std::string& key) {
    const Ref<const SetJ> description =
        StaysInFolder(key) ? ReadDescription(ZARN_TempArt::DRIVER_FOLDER, key) : nullptr;
    if (!description || description->frames.empty()) {
        return nullptr;
    }
    const Ref<FrameSet> set = CutTimingSet(*description, BlankTexture());
    // Counts sets built, not uses: the callers reach this through `Cached`.
    ++ZARN_TempArt::DriverLoads;
    Log::Info("[ZARN] khung dieu khien (khong pixel QO) {} | {} huong x {} khung", key, set->dirs,
              set->fpd);
    return set;
}

/// Which of the master's five timing sets stands in for a hero's action.
std::string_view TimingActionOf(std::string_view action) {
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
    return Cached(sets, "T|" + key, [&] { return Driver(key); });
}

// The condition groups as (layered or `QoDev()`). In that mode a hero without layers stays null;
// otherwise the timing set takes its place.
Ref<FrameSet> BuildHeroSet(std::string_view visual, std::string_view action) {
    const Ref<FrameSet> layered = LayeredHero::LoadLayered(visual, action);
    return layered || ZARN_TempArt::QoDev() ? layered : VyDriver(action);
}

Ref<FrameSet> BuildSet(const std::string& key) {
    const Ref<const SetJ> description = ZARN_TempArt::Json(key);
    const Ref<Texture> sheet = ZARN_TempArt::Tex(key);
    // The timing set is tried when either half is missing, since a description without its sheet
    // cannot be cut.
    const Ref<FrameSet> set = description && sheet ? CutFrameSet(*description, sheet) : Driver(key);
    if (!set) {
        Log::Warning("[ZARN] thieu bo hinh {}", key);
    }
    return set;
}

}  // namespace

Ref<FrameSet> ZARN_TempArt::Load(std::string_view visual, std::string_view action) {
    if (visual.empty()) {
        return nullptr;
    }
    // Counted ahead of the cache, so repeated requests for the same icon count too.
    if (action == "icon") {
        ++LegacyIconLoads;
        LegacyIconKeys.emplace(visual);
    }
    // Remapping comes before the key is formed, so visuals that map to the same name share one
    // set.
    const std::string shown = ZARN_OrigChar::Remap(visual);
    const std::string key = fmt::format("{}_{}", shown, action);
    return Cached(sets, key,
                  [&] { return IsVy(shown) ? BuildHeroSet(shown, action) : BuildSet(key); });
}

Ref<FrameSet> ZARN_TempArt::LoadWeaponOnly(std::string_view visual, std::string_view action) {
    const std::string shown = ZARN_OrigChar::Remap(visual);
    if (!IsVy(shown)) {
        return nullptr;
    }
    // Naming units makes `LoadLayered` fill in the weapon tips, which a whole hero's set lacks.
    // There is no timing set to fall back on here, so the result may be null.
    return Cached(sets, fmt::format("W|{}_{}", shown, action), [&] {
        return LayeredHero::LoadLayered(shown, action, LayeredHero::kWeaponUnits);
    });
}

// The first frame is enough, as `CutTimingSet` cuts all frames of a set from one texture.
bool ZARN_TempArt::IsDriver(const Ref<FrameSet>& set) {
    return set && !set->frames.empty() && set->frames.front()->texture == BlankTexture();
}

// An empty result means that the key may not be loaded. Keys starting with "ORIG_" are open in
// either mode, others just under `QoDev()`. Hero layers start with "TEMP_", so outside that mode
// `LoadLayered` finds no drawing order and heroes get timing sets.
std::string_view ZARN_TempArt::Folder(std::string_view key) {
    if (!StaysInFolder(key)) {
        return {};
    }
    if (key.starts_with("ORIG_")) {
        return ORIG_FOLDER;
    }
    return QoDev() ? FOLDER : std::string_view();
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
            // Runs inside the cached load, so listeners hear of a sheet once until `Forget`.
            SpriteHooks::sheetLoaded(key, sheet);
        }
        return sheet;
    });
}

// Remembered misses go too, so files are tried again. Sets still referenced elsewhere live on, and
// the blank texture is kept, so `IsDriver` goes on working for them.
void ZARN_TempArt::Forget() {
    sets.clear();
    descriptions.clear();
    sheets.clear();
}

}  // namespace Orvessa::Keepwright
