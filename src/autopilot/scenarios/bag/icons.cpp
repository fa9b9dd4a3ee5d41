/*
 * Photographs the gear screen, up to six selected items, the Tang Kinh screen and the loadout
 * screen, and logs where the items' icons come from. The legacy icon counters are reported at the
 * end, once all these screens have been opened.
 */
#include "autopilot/scenarios/bag/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "heroes/figure/hero_models.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/items/item_icons.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string SourcesText(const std::vector<ZarnItem>& items) {
    std::vector<std::string> sources;
    // A star after the key marks a worn item, which tells it apart from an unworn one of the same
    // key.
    for (const ZarnItem& item : items) {
        sources.push_back(
            fmt::format("{}{}={}", item.key, item.equipped ? "*" : "", Items::IconSourceOf(item)));
    }
    return Strings::Join(sources, ", ");
}

}  // namespace

Steps TourIcons(Autopilot& run) {
    constexpr int kPictured = 6;
    co_await OpenGearPanel(run);
    co_await run.Shot("ICONS_gear");
    // The copy keeps indices and ids steady while the loop is suspended between pictures.
    const std::vector<ZarnItem> items = Autopilot::S()->items;
    // A bag of 4 items gives pictures 0 to 3; beyond 6 items, the rest appear only in the log.
    for (int i = 0; i < std::min(kPictured, Count(items)); ++i) {
        GearPanel().SelectItem(items[i].id);
        co_await Seconds(0.7f);
        co_await run.Shot(fmt::format("ICONS_item_{}", i));
    }
    run.L("ICONS: {}", InvBag());
    run.L("ICON_SECT {} | {}", HeroModels::SectCode(), SourcesText(items));

    ZARN_SliceUI::I->OpenTangKinh();
    co_await Seconds(1.5f);
    co_await run.Shot("ICONS_tangkinh");
    LoadoutScreen::OpenLoadout(GearScreen::kName);
    co_await Seconds(1.5f);
    co_await run.Shot("ICONS_loadout");
    const auto& keys = ZARN_TempArt::LegacyIconKeys;
    run.L("LEGACY_ICON_LOADS {} SHOWN {} keys [{}]", ZARN_TempArt::LegacyIconLoads,
          ZARN_TempArt::LegacyIconHits,
          Strings::Join(std::vector<std::string>(keys.begin(), keys.end()), ","));
}

}  // namespace Orvessa::Keepwright
