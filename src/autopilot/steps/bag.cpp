/*
 * Reads the hero's bag from the latest state, and waits for the server's replies to what a
 * scenario does with it. InvFind is the one search, used both to test for an item and to select
 * one. ClickForAnswer ties a press to its reply through the state's version, and InvWaitMsg logs
 * the bag afterwards, so the log shows what each action changed.
 */
#include "autopilot/steps/bag.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

std::string InvBag() {
    const auto state = Autopilot::S();
    if (!state) {
        return "-";
    }
    std::string text =
        fmt::format("Bac {} | shop {} | ", state->silver, Format::Bool(state->shopOpen));
    for (const ZarnItem& item : state->items) {
        // A worn item of the wrong sect that sells for 30 reads "7:key(rarity,MAC,SAI PHAI,30B)";
        // the two marks are left out when they don't apply.
        text += fmt::format("{}:{}({}{}{},{}B) ", item.id, item.key, item.rarity,
                            item.equipped ? ",MAC" : "", item.compatible ? "" : ",SAI PHAI",
                            item.sellPrice);
    }
    return text;
}

std::optional<ZarnItem> InvFind(const std::function<bool(const ZarnItem&)>& matches) {
    const auto state = Autopilot::S();
    if (!state) {
        return std::nullopt;
    }
    const auto found = std::ranges::find_if(state->items, matches);
    // The item is copied out, so the caller can keep it when a newer state arrives.
    return found != state->items.end() ? std::optional(*found) : std::nullopt;
}

bool BagHolds(std::int64_t itemId) {
    return InvFind([itemId](const ZarnItem& item) { return item.id == itemId; }).has_value();
}

Steps InvWaitMsg(Autopilot& run, std::string prefix, int fromVersion, float timeout) {
    const auto isAnswered = [&] {
        // The version rules out an older message with the same beginning. A newer one that begins
        // differently doesn't end the wait, which goes on until the time is up.
        return Autopilot::S() && ZARN_SliceClient::stateVersion > fromVersion &&
               Autopilot::S()->message.starts_with(prefix);
    };
    co_await run.Wait(isAnswered, timeout, "server: " + prefix, /*fatal=*/true);
    run.L("server -> {} | {}", Autopilot::S() ? Autopilot::S()->message : "null", InvBag());
}

Steps ClickForAnswer(Autopilot& run, Handle<Button> button, std::string what, std::string answer) {
    // Read before the press, so even a very quick reply has a higher version.
    const int version = ZARN_SliceClient::stateVersion;
    run.Click(button, what);
    co_await InvWaitMsg(run, std::move(answer), version, 8);
    co_await Seconds(0.3f);
}

GearScreen& GearPanel() {
    return ZARN_SliceUI::I->Panel<GearScreen>();
}

Handle<Button> MerchantButton() {
    // The navigation bar exists only with its screen, so ArriveWithBag can also use this as a sign
    // that the screen is there.
    return NavBar::instance ? NavBar::instance->btnMerchant : Handle<Button>();
}

Steps ArriveWithBag(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && MerchantButton(); }, 20,
                         "man nha + nut THUONG NHAN");
    run.L("TUI DAU: {}", InvBag());
}

Steps SelectAndShot(Autopilot& run, std::string key, std::string shot, bool equippedOnly) {
    const std::optional<ZarnItem> item = InvFind(
        [&](const ZarnItem& each) { return each.key == key && (each.equipped || !equippedOnly); });
    if (!item) {
        run.Fail("khong co {}", key);
        co_return;
    }
    ZARN_SliceUI::I->Panel<GearScreen>().SelectItem(item->id);
    co_await Seconds(0.8f);
    // These values come from the copy made before the selection, not from the card on the screen,
    // so the picture can be checked against them.
    run.L("CHON {}#{} | {} cap {} | Cong {} Mau {} | phu: {} | yeu cau phai {}{}", key, item->id,
          item->rarityName, item->itemLevel, item->statAttack, item->statHealth,
          Strings::Join(item->affixText, "; "), item->requiredSectLevel,
          item->levelOk ? " (dat)" : " (CHUA DAT)");
    co_await run.Shot(shot);
}

}  // namespace Orvessa::Keepwright
