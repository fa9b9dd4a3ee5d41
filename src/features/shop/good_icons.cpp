/*
 * Finds the picture of a shop good by its icon key. OwnIcon looks first among pictures that other
 * screens lend, then among those painted for the shop. If neither gives one, GoodIcon falls back
 * on the good's id, and last on the common frame.
 */
#include "features/shop/good_icons.hpp"

#include "core/lookup.hpp"
#include "features/forge/forge_icons.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/tower.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Goods whose pictures belong to other screens.
constexpr struct {
    std::string_view icon;
    // A function instead of a sprite lets the table be constant and fetches the art only when it
    // is asked for.
    Ref<Sprite> (*find)();
} kBorrowed[] = {
    {"uythac", ZARN_Tower::Icon}, {"hophu", ForgeIcons::HoPhuIcon}, {"thuoc", ThuocIcon}};

constexpr std::string_view kPainted[] = {"build", "train", "market", "taytuy", "ngodao", "month"};

Ref<Sprite> GoodArt(std::string_view name) {
    // The key "build" becomes "ui2_good_build_art".
    return ZARN_Art::U(fmt::format("ui2_good_{}_art", name));
}

Ref<Sprite> OwnIcon(std::string_view key) {
    for (const auto& [icon, find] : kBorrowed) {
        if (icon == key) {
            return find();
        }
    }
    const bool isPainted = Includes(kPainted, key);
    return isPainted ? GoodArt(key) : nullptr;
}

}  // namespace

Ref<Sprite> GoodIcon(const ZarnPremiumItem& good) {
    // A known key whose art gives null ends in the fallback too, just like an unknown key.
    if (Ref<Sprite> own = OwnIcon(good.icon)) {
        return own;
    }
    return good.id == "KNB_MONTH" ? ZARN_Art::U("ui2_ic_knb") : GoodArt("frame");
}

Ref<Sprite> ThuocIcon() {
    // The flask comes first; the item's icon stands in when that picture is null.
    const Ref<Sprite> flask = HeroArt::Picture("ZARN_BF/", "bf_pot_hp");
    return flask ? flask : HeroArt::Picture("ZARN_ITEM_ICON/", "ITEM_THUOC_TRI_THUONG");
}

}  // namespace Orvessa::Keepwright
