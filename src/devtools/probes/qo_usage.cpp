/*
 * Records which loaded sheets turn up on screen. Loaded notes a key and ties it to its texture;
 * every two seconds Scan looks at the sprites and images in the scene and traces their textures
 * back to keys through texKey; every ten seconds Dump writes the totals and the keys that were not
 * seen so far. The sightings add up from scan to scan.
 */
#include "devtools/probes/qo_usage.hpp"

#include "battle/screen/ui_battle.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/image.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A file lists the sheets that were seen.
constexpr OnUnlessZero ListsSeenSheets{"-zarnqoaudit"};
/// Names that file.
constexpr TextOption UsageTag{"-zarntag", "play"};

std::string PlaceInWorld(const SpriteRenderer& renderer) {
    // Without a battle screen the first test fails, and the place counts as outside battle.
    const bool inBattle = UI_Battle::instanse && UI_Battle::instanse->isActive();
    return fmt::format("{} (canh: {}, tran: {})", renderer.GetNode()->Name(), Scenes::ActiveName(),
                       Format::Bool(inBattle));
}

}  // namespace

void ZARN_QoUsage::Loaded(const std::string& key, const Ref<Texture>& sheet) {
    if (!ListsSeenSheets()) {
        return;
    }
    Handle<ZARN_QoUsage> usage = FindFirst<ZARN_QoUsage>();
    if (!usage) {
        usage = CreatePersistent<ZARN_QoUsage>("~ZARN_QoUsage");
    }
    usage->loaded[key] = true;
    usage->texKey[sheet->Id()] = key;
}

void ZARN_QoUsage::Update() {
    // Scanning first lets a dump due in the same frame include the new scan.
    if (scanT.IsDue(Time::Unscaled())) {
        Scan();
    }
    if (dumpT.IsDue(Time::Unscaled())) {
        Dump();
    }
}

void ZARN_QoUsage::Scan() {
    constexpr float kFaintest = 0.05f;
    ++scans;
    seenNow_.clear();
    for (const Handle<SpriteRenderer>& renderer : FindAll<SpriteRenderer>()) {
        // A sprite with an alpha below 0.05 counts as unseen.
        if (renderer->IsActive() && renderer->IsVisible() && renderer->color.a >= kFaintest) {
            See(renderer->sprite, [&] { return PlaceInWorld(*renderer); });
        }
    }
    for (const Handle<Image>& image : FindAll<Image>()) {
        if (image->IsActive()) {
            See(image->sprite, [&] { return "UI " + image->GetNode()->Name(); });
        }
    }
    // seenNow_ is a set, so a sheet shown by ten sprites adds 1 per scan, not 10.
    for (const std::string& key : seenNow_) {
        ++visible[key].seenN;
    }
}

void ZARN_QoUsage::See(const Ref<Sprite>& picture,
                       const std::function<std::string()>& describePlace) {
    // Pictures without a sprite, or with a texture that Loaded was never told of, are ignored.
    const auto key = picture ? texKey.find(picture->texture->Id()) : texKey.end();
    if (key == texKey.end()) {
        return;
    }
    seenNow_.insert(key->second);
    // The description is built for the first sighting only, which spares the string work in later
    // scans.
    if (!visible.Contains(key->second)) {
        visible[key->second].place = describePlace();
    }
}

void ZARN_QoUsage::Dump() const {
    std::string text = fmt::format("VISIBLE {} | quet {}\n", visible.size(), scans);
    for (const auto& [key, sighting] : visible) {
        text += fmt::format("{}\t{}\t{}\n", key, sighting.seenN, sighting.place);
    }
    text += "LOADED_ONLY\n";
    for (const auto& [key, isLoaded] : loaded) {
        if (!visible.Contains(key)) {
            text += key + "\n";
        }
    }
    const std::string name = Files::SafeName(fmt::format("qo_usage_{}.txt", UsageTag()));
    // A failure is made good by the next writing.
    static_cast<void>(Files::WriteText(Folders::Data() / name, text));
}

}  // namespace Orvessa::Keepwright
