/*
 * Lists every item icon as a recipe, a path with a function that paints it, and hands the whole
 * list to WriteSprites at the end. Each gear family is crossed with all the tiers and may add a
 * slot placeholder and weapon pictures for its branches; supplies are listed one by one, apart
 * from the graded stones and irons. Paths are assembled from the ids in the tables, so changing an
 * id changes the name of the icon written.
 */
#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/items/item_emblems.hpp"
#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Paint;
using namespace Paint::Items;

constexpr int kPixels = 160;
const std::string kFolder = "ZARN_ITEM_ICON/";

constexpr Colour kPale = Hex(0xc4ccd6);
constexpr Colour kBlue = Hex(0x4f9fe8);
constexpr Colour kPurple = Hex(0xa760e0);
constexpr Colour kYellow = Hex(0xf5c33c);
constexpr Colour kOrange = Hex(0xf57a22);
// The order matters: AddSupplies takes a colour's position, counted from 1, as the grade of its
// stone.
constexpr Colour kRarities[] = {kPale, kBlue, kPurple, kYellow, kOrange};

struct Tier {
    const char* id;
    Materials materials;
    bool sparkles = false;
};

constexpr Materials kPlain{Hex(0x9a9890), Hex(0x9a7a52), Hex(0x75604a), Hex(0x9aa88a)};
constexpr Tier kTiers[] = {
    {"STARTER", kPlain},
    {"T1", {Hex(0xc8884a), Hex(0x5f8a4a), Hex(0xdcb070), kJade}},
    {"T2", {kPale, kLacquer, Hex(0x8a96a8), Hex(0xe8eef2)}},
    {"BLUE", {Hex(0xa8dcf5), Hex(0x2f68c0), Hex(0xe0e8f0), Hex(0x38d0e8)}},
    {"PURPLE", {Hex(0xd4b8f5), Hex(0x7a3cb8), kGold, Hex(0xe868e0)}, true},
    {"YELLOW", {kYellow, kLacquer, Hex(0xffe9a0), Hex(0x3cc888)}, true},
    {"ORANGE", {kOrange, Hex(0x8a1c18), kYellow, Hex(0xff4030)}, true},
};

struct GearFamily {
    const char* id;
    Emblem (*paint)(const Materials&);
    // Null means that no placeholder is made. Where two families are worn in the same place, such
    // as ARMOR and F_ARMOR, only one names the slot, so its path is produced once.
    const char* slot = nullptr;  ///< whose placeholder it is too
    /// The model codes of the heroes that hold this weapon.
    std::vector<const char*> branches{};
};

std::vector<GearFamily> GearFamilies() {
    return {{"DAO", Sabre, nullptr, {"ND", "CL", "TYD", "TND"}},
            {"CON", Staff, nullptr, {"CBC", "TLC"}},
            {"KIEM", Sword, "vukhi", {"TY", "VD", "VDK", "DTK", "NMK", "CLK"}},
            {"THUONG", Spear, nullptr, {"TV", "TN"}},
            {"CHUY", Mace, nullptr, {"TVC", "MG"}},
            {"TRIEN_THU", Gauntlet, nullptr, {"DT", "NDC", "NM", "CB"}},
            {"AM_KHI", Knives, nullptr, {"DM"}},
            {"TU_TIEN", SleeveDarts, nullptr, {"DMT"}},
            {"LENH", Token, nullptr, {"MGL"}},
            {"ARMOR", Armour, "ao"},
            {"F_ARMOR", Gown},
            {"HELM", Helm, "non"},
            {"F_HELM", Hairpin},
            {"BOOTS", Boots, "giay"},
            {"BELT", Belt, "dai"},
            {"BRACER", Bracer, "tay"},
            {"CLOAK", Cloak, "choang"},
            {"NECKLACE", Necklace, "lien"},
            {"RING", FingerRing, "nhan"},
            {"PENDANT", Pendant, "boi"},
            {"SACHET", Sachet, "phu"},
            {"SEAL", Signet, "mat"}};
}

void Add(SpriteRecipes& recipes, std::string path, const Emblem& emblem) {
    recipes.push_back({.path = std::move(path),
                       .paint = [emblem] { return emblem.Painted(kPixels); },
                       .border = {}});
}

Emblem Sparkles() {
    // One star sits in the upper left corner, where graded items carry their number, so the
    // sparkles are only added to emblems without one.
    return {{Star({14, 16}, 4, 11, 2.4f) + Star({88, 82}, 4, 8, 1.8f), Flat(kCream)}};
}

void AddGear(SpriteRecipes& recipes, const GearFamily& family) {
    // The DAO family, for example, yields eleven recipes: seven tiers, no slot, and four branches.
    for (const Tier& tier : kTiers) {
        Add(recipes, fmt::format("{}ITEM_{}_{}", kFolder, family.id, tier.id),
            family.paint(tier.materials) + (tier.sparkles ? Sparkles() : Emblem{}));
    }
    if (family.slot != nullptr) {
        Add(recipes, kFolder + "_SLOT_" + family.slot, family.paint(kPlain));
    }
    // A branch always shows its weapon in the plain materials, the same picture as the STARTER
    // tier. Families without branches skip this loop.
    for (const char* branch : family.branches) {
        Add(recipes, fmt::format("{}_BRANCH_{}_LOW", kFolder, branch), family.paint(kPlain));
    }
}

void AddSupplies(SpriteRecipes& recipes) {
    Add(recipes, "ZARN_BF/bf_pot_hp", Flask(Hex(0xd03a30), Motif::Plus()));
    Add(recipes, "ZARN_BF/bf_pot_mp", Flask(Hex(0x3a6cd0), Motif::Drop()));
    Add(recipes, "ZARN_BF/hophu", Amulet());
    Add(recipes, kFolder + "ITEM_RUONG_VANG", Casket(kYellow));
    Add(recipes, kFolder + "ITEM_RUONG_CAM", Casket(kOrange) + Sparkles());
    Add(recipes, kFolder + "ITEM_TAY_TUY", Flask(kPurple, Motif::Drop()));
    Add(recipes, kFolder + "ITEM_CHAN_TRUYEN", RolledScroll(kOrange) + Sparkles());
    Add(recipes, kFolder + "ITEM_NGO_DAO", Pill(kYellow));
    Add(recipes, kFolder + "_SLOT_bikip", RolledScroll(kIndigo));
    Add(recipes, kFolder + "_SLOT_any", Casket(kTimber));
    // A rarity has one grade of stone, and two of iron.
    int stone = 0;
    for (const Colour colour : kRarities) {
        ++stone;
        Add(recipes, fmt::format("ZARN_BF/tayluyen_{:02}", stone), Whetstone(colour, stone));
        // Stone n goes with irons 2n - 1 and 2n, so the third rarity has stone 03 and irons 05 and
        // 06, and the five rarities number the irons 01 to 10 without gaps.
        for (const int iron : {2 * stone - 1, 2 * stone}) {
            Add(recipes, fmt::format("ZARN_BF/tinhthiet_{:02}", iron), Ingot(colour, iron));
        }
    }
}

}  // namespace

void GenerateItems(Output& output) {
    SpriteRecipes recipes;
    // The temporary vector returned here lives until the loop ends, so the references into it stay
    // valid.
    for (const GearFamily& family : GearFamilies()) {
        AddGear(recipes, family);
    }
    AddSupplies(recipes);
    WriteSprites(output, recipes);
}

}  // namespace Orvessa::Keepwright::Content
