/*
 * Finds an item by key, selects it by id on the gear screen, and records its values in the log and
 * in a picture.
 */
#include "autopilot/steps/item_card.hpp"

#include "autopilot/steps/bag.hpp"
#include "core/strings.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/host/slice_ui.hpp"

namespace Orvessa::Keepwright {

Steps SelectAndShot(Autopilot& run, std::string key, std::string shot, bool equippedOnly) {
    // With `equippedOnly`, an unworn item of the same key is passed over; without it, worn and
    // unworn ones both match.
    const std::optional<ZarnItem> item = InvFind(
        [&](const ZarnItem& each) { return each.key == key && (each.equipped || !equippedOnly); });
    if (!item) {
        run.Fail("khong co {}", key);
        co_return;
    }
    ZARN_SliceUI::I->Panel<GearScreen>().SelectItem(item->id);
    // The selection gets time to show before the picture is taken.
    co_await Seconds(0.8f);
    run.L("CHON {}#{} | {} cap {} | Cong {} Mau {} | phu: {} | yeu cau phai {}{}", key, item->id,
          item->rarityName, item->itemLevel, item->statAttack, item->statHealth,
          Strings::Join(item->affixText, "; "), item->requiredSectLevel,
          item->levelOk ? " (dat)" : " (CHUA DAT)");
    co_await run.Shot(shot);
}

}  // namespace Orvessa::Keepwright
