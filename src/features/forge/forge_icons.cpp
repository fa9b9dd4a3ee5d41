/*
 * Finds the picture for whatever the forge shows, all from one folder except ordinary items, which
 * get their usual icon. `IconOf` sorts an item by its key and hands it to the function for that
 * kind.
 */
#include "features/forge/forge_icons.hpp"

#include "data/item_rules.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_art.hpp"

namespace Orvessa::Keepwright::ForgeIcons {
namespace {

constexpr std::string_view kFolder = "ZARN_BF/";

Ref<Sprite> Numbered(std::string_view name, int number, int highest) {
    // Only numbers from 1 to `highest` have a picture; the name is padded, so tier 4 asks for
    // "tayluyen_04".
    const bool exists = number >= 1 && number <= highest;
    return exists ? HeroArt::Picture(kFolder, fmt::format("{}_{:02}", name, number)) : nullptr;
}

}  // namespace

Ref<Sprite> HoPhuIcon() {
    return HeroArt::Picture(kFolder, "hophu");
}

Ref<Sprite> LoIcon() {
    return HeroArt::Picture(kFolder, "lo_batquai_icon");
}

Ref<Sprite> StoneIcon(int level) {
    return Numbered("tinhthiet", level, kTopStoneLevel);
}

Ref<Sprite> TayIcon(int tier) {
    return Numbered("tayluyen", tier, kTopWashTier);
}

Ref<Sprite> IconOf(const ZarnItem& item) {
    if (item.key == kCharmKey) {
        return HoPhuIcon();
    }
    if (const int level = ForgeStoneLevel(item.key); level > 0) {
        return StoneIcon(level);
    }
    const int tier = WashStoneTier(item.key);
    return tier > 0 ? TayIcon(tier) : Items::ItemIcon(item);
}

}  // namespace Orvessa::Keepwright::ForgeIcons
