/*
 * Lists small pictures as rows of a name, an emblem and a size, and turns the rows into sprite
 * recipes. Small helpers dress a motif in gold, white, a badge or a plate, so that rows of one
 * kind look alike. The tables are built in full when the recipes are asked for, but painting waits
 * until a recipe is called, and each recipe then works from its own copy of the emblem. The event
 * pictures go another way: their emblems are composed only inside the paint function. Emblems are
 * laid out on a square of 100 units, and in a sum the later one lies on top.
 */
#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/tables.hpp"
#include "content/generator/items/item_emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// The side of the picture in pixels for rows that name no size.
constexpr int kSmall = 128;
constexpr int kLarge = 256;

// Used both for the bare medal and for the plate behind the lotus, so a change here alters both.
constexpr Colour kPlateWood = Hex(0x45301f);
constexpr Colour kWater = Hex(0x2f7fc4);
constexpr Colour kFire = Hex(0xd9482a);
constexpr Colour kEarth = Hex(0xa9772f);
constexpr Colour kViolet = Hex(0x6f4aa8);

/// Which emblem each icon shows.
struct Icon {
    // Points at a string literal, which lasts as long as the program, so copies of the icon can
    // share it.
    const char* name;
    Emblem emblem;
    // Only the rows that need more detail give a third value, such as 320 for the loot chest.
    int pixels = kSmall;
};

Emblem Gilt(const Shape& motif) {
    return {{motif, Gold()}};
}

/// White, for users that tint it.
Emblem Glyph(const Shape& motif) {
    return {{motif, Solid(Vertical({kWhite, Hex(0xe9e4da)}))}};
}

// Takes the same star motif as the lit star, so that one can replace the other in place without
// its outline shifting. The bevel is negative where the gold ornaments have a positive one.
Emblem EmptyStar() {
    return {{Motif::FivePointStar(),
             {.fill = Hex(0x2c211a), .outline = 2.2f, .outlineColour = kDarkGold, .bevel = -4}}};
}

/// An emblem with a small sign at its lower right.
Emblem Marked(const Emblem& emblem, const Shape& sign, Colour colour) {
    // The emblem shrinks to 90 and moves up and left, spanning 1 to 91. The sign, 46 wide round
    // 76, spans 53 to 99, so it covers the lower right corner and still stays inside the square.
    return emblem.Placed(0.9f, {46, 46}) + Badge(sign, colour).Placed(0.46f, {76, 76});
}

/// A shop article: an emblem on a round plate.
Emblem Article(const Emblem& emblem, Colour colour) {
    // At 0.68 of the square the emblem leaves the edge of the plate to be seen all round. Article
    // pictures share this size, so they sit evenly next to each other.
    return Medallion(colour) + emblem.Placed(0.68f);
}

Emblem Language(std::string_view code) {
    // The letters get a box of 92 by 60 units, wide enough for a code of two letters. A longer
    // code would have to share the same box.
    return Badge(Lettering(code, {4, 20, 96, 80}), kIndigo);
}

// Both stars are large and of one size. The glyphs are white, so their colour comes from whoever
// shows them.
std::vector<Icon> ThemeIcons() {
    return {
        {"zarn_star_on", Gilt(Motif::FivePointStar()), kLarge},
        {"zarn_star_off", EmptyStar(), kLarge},
        {"zarn_gl_banner", Glyph(Motif::Banner())},
        {"zarn_gl_bolt", Glyph(Motif::Bolt())},
        {"zarn_gl_drill", Glyph(Motif::Spear().Turned(45, kMiddle))},
        {"zarn_gl_heal", Glyph(Motif::Lotus())},
        {"zarn_gl_sword", Glyph(Motif::Sword().Turned(45, kMiddle))},
        {"zarn_gl_twin", Glyph(Motif::CrossedSwords())},
        {"zarn_gl_water", Glyph(Motif::Waves())},
        {"zarn_gl_wind", Glyph(Motif::Wind())},
    };
}

// Goes into the same folder as the trade icons, so a name may appear in just one of the two
// tables. The green arrow is spelled out as a layer because the helpers give gold or white, and
// the five `ui2_elem` rows differ in motif and colour but share the badge.
std::vector<Icon> HudIcons() {
    return {
        {"ui2_ic_coin", Emblems::Coins()},
        {"ui2_ic_rice", Emblems::Rice()},
        {"ui2_ic_silver", Emblems::SilverBars()},
        {"ui2_ic_knb", Emblems::GoldIngot()},
        {"ui2_ic_pvp", Emblems::Swords()},
        {"ui2_ic_pause", Gilt(Motif::Pause())},
        {"ui2_ic_play", Gilt(Motif::Play())},
        {"ui2_ic_plus", Gilt(Motif::Plus())},
        {"ui2_ic_settings", Gilt(Motif::Cog())},
        {"ui2_ic_up", {{Motif::ArrowUp(), Enamel(Hex(0x7cc444))}}},
        {"ui2_hud_seal", Emblems::Seal()},
        {"ui2_hud_truce", Emblems::Shield()},
        {"ui2_hud_tools", Emblems::Tools()},
        {"ui2_hud_close", Badge(Motif::Cross(), kLacquer)},
        {"ui2_hud_info", Badge(Motif::Info(), kIndigo)},
        {"ui2_hud_ring", Emblems::Drum()},
        {"ui2_medal", Medallion(kPlateWood), kLarge},
        {"ui2_bubble", Emblems::Bubble()},
        {"ui2_star_e", EmptyStar()},
        {"ui2_attack_swords", Emblems::Swords(), kLarge},
        {"ui2_loot_chest", Emblems::Chest(), 320},
        {"ui2_sk_1241", Tile(Motif::Crescent(), kEarth)},
        {"ui2_nav_monphai", Emblems::Pagoda()},
        {"ui2_nav_cudiem", Emblems::Fort()},
        {"ui2_nav_trangbi", Emblems::Robe()},
        {"ui2_nav_quandoi", Emblems::Banner()},
        {"ui2_nav_thuongnhan", Emblems::Purse()},
        {"ui2_nav_nhiemvu", Emblems::Scroll()},
        {"ui2_elem_kim", Badge(Motif::Sword().Turned(45, kMiddle), Hex(0x8a8f9c))},
        {"ui2_elem_moc", Badge(Motif::Leaf(), Hex(0x459a3a))},
        {"ui2_elem_thuy", Badge(Motif::Drop(), kWater)},
        {"ui2_elem_hoa", Badge(Motif::Flame(), kFire)},
        {"ui2_elem_tho", Badge(Motif::Mountain(), kEarth)},
    };
}

// Two rows reuse a plain emblem with a sign added by Marked: the basket with a plus, and the
// scroll with a speech bubble. A change to the basket therefore shows in both `ui2_mk_mua` and
// `ui2_mk_caumua`. The articles at the end go through the same plate and are all large.
std::vector<Icon> TradeIcons() {
    return {
        {"ui2_mk_cho", Emblems::Stall(), kLarge},
        {"ui2_mk_mua", Emblems::Basket()},
        {"ui2_mk_ban", Emblems::Purse()},
        {"ui2_mk_caumua", Marked(Emblems::Basket(), Motif::Plus(), kJade)},
        {"ui2_mk_rao", Marked(Emblems::Scroll(), Motif::Speech(), kIndigo)},
        {"ui2_mk_thu", Emblems::Letter()},
        {"ui2_mk_giaodich", Emblems::Scales()},
        {"ui2_mk_tang", Emblems::Gift()},
        {"ui2_mk_bang", Emblems::Banner()},
        {"ui2_mk_theodoi", Gilt(Motif::Eye())},
        {"ui2_mk_cat_vukhi", Emblems::Sword().Turned(45)},
        {"ui2_mk_cat_ao", Emblems::Robe()},
        {"ui2_mk_cat_non", Emblems::Hat()},
        {"ui2_mk_cat_giay", Emblems::Boot()},
        {"ui2_mk_cat_phukien", Emblems::Pendant()},
        {"ui2_mk_cat_bikip", Emblems::Book()},
        {"ui2_mk_cat_vatpham", Emblems::Gourd()},
        {"ui2_baocac_art", Emblems::TreasureHouse(), kLarge},
        {"ui2_good_build_art",
         Emblems::Pagoda().Placed(0.92f, {45, 46}) + Emblems::Tools().Placed(0.56f, {72, 72}),
         kLarge},
        {"ui2_good_train_art", Article(Emblems::Swords(), kLacquer), kLarge},
        {"ui2_good_market_art", Article(Emblems::Stall(), kIndigo), kLarge},
        {"ui2_good_cart_art", Article(Emblems::Cart(), kIndigo), kLarge},
        {"ui2_good_taytuy_art", Article(Items::Flask(Hex(0xa760e0), Motif::Drop()), kJade), kLarge},
        {"ui2_good_ngodao_art", Article(Items::Pill(Hex(0xf5c33c)), kEarth), kLarge},
        {"ui2_good_month_art", Article(Emblems::GoldIngot(), kViolet), kLarge},
        {"ui2_good_frame_art", Article(Gilt(Motif::Lotus()), kPlateWood), kLarge},
    };
}

/// The pictures of the icon bank, and the signs on the buttons of the authored screens.
std::vector<Icon> BankIcons() {
    // The first four rows show the same emblems as `ui2_ic_coin`, `ui2_ic_rice`, `ui2_ic_silver`
    // and `ui2_ic_knb`, so they must change together if the two sets are to match. The spells are
    // told apart by motif and by the colour of the tile, and the glyphs from `chat` to `clan` are
    // white to take a tint.
    return {
        {"gold", Emblems::Coins()},
        {"elixir", Emblems::Rice()},
        {"dark", Emblems::SilverBars()},
        {"gems", Emblems::GoldIngot()},
        {"spell_lightning", Tile(Motif::Bolt(), kIndigo)},
        {"spell_healing", Tile(Motif::Lotus(), kJade)},
        {"spell_rage", Tile(Motif::Banner(), kLacquer)},
        {"spell_jump", Tile(Motif::ArrowUp(), kLeaf)},
        {"spell_freeze", Tile(Motif::Snowflake(), Hex(0x45a8d0))},
        {"spell_invisibility", Tile(Motif::Cloud(), Hex(0x4f8a8c))},
        {"spell_recall", Tile(Motif::Turn(), kViolet)},
        {"spell_earthquake", Tile(Motif::Crack(), kEarth)},
        {"spell_haste", Tile(Motif::Wind(), Hex(0xd0703a))},
        {"spell_skeleton", Tile(Motif::Skull(), Hex(0x5c5650))},
        {"spell_bat", Tile(Motif::Bat(), Hex(0x4a3668))},
        {"language_english", Language("EN")},
        {"language_persian", Language("FA")},
        {"language_russian", Language("RU")},
        {"language_arabic", Language("AR")},
        {"language_spanish", Language("ES")},
        {"language_french", Language("FR")},
        {"language_italian", Language("IT")},
        {"language_german", Language("DE")},
        {"chat", Glyph(Motif::Speech())},
        {"reports", Glyph(Motif::Scroll())},
        {"ranking", Glyph(Motif::Cup())},
        {"clan", Glyph(Motif::Banner())},
        {"time", Gilt(Motif::Hourglass())},
        {"lock", Gilt(Motif::Lock())},
        {"turn", Gilt(Motif::Turn())},
        // Also that of the building options without a picture of their own: works, and books.
        {"research",
         Emblems::BattlePlan().Placed(0.94f, {47, 47}) + Emblems::Tools().Placed(0.6f, {69, 69})},
        {"confirm", Badge(Motif::Tick(), Hex(0x3f9440))},
    };
}

/// What the authored screens show first. The skin rules know these by name, and replace them.
std::vector<Icon> TemplateIcons() {
    // The names have to be kept to the letter, odd spacing included: the blank in `SYMB_ BIGX` is
    // part of the name. The two circles are bare plates without an emblem.
    return {
        {"Trophy", Gilt(Motif::Cup())},
        {"shield_1", Emblems::Shield()},
        {"Pick axe", Emblems::Tools()},
        {"Crystal", Emblems::GoldIngot()},
        {"Minerals", Emblems::SilverBars()},
        {"W_Axe003", Emblems::Swords()},
        {"E_Fort", Emblems::Fort()},
        {"Pause", Glyph(Motif::Pause())},
        {"Play", Glyph(Motif::Play())},
        {"BTN_RED_CIRCLE_OUT", Medallion(kLacquer)},
        {"BTN_BLUE_CIRCLE_OUT", Medallion(kIndigo)},
        {"SYMB_ BIGX", Glyph(Motif::Cross())},
        {"SYMB_INFO", Glyph(Motif::Info())},
    };
}

// ---- Events against other players, on the home screen

constexpr int kPixels = 192;

/// A pass, and the chest that is fought for in it.
Emblem PassDefence() {
    // The gate spans 7 to 73 in height and the chest 51 to 97, so the chest, added last, stands in
    // front of the foot of the gate.
    return Medallion(kLacquer) + Emblems::Gate().Placed(0.66f, {50, 40}) +
           Emblems::Chest().Placed(0.46f, {50, 74});
}

/// Two sides that meet before a fort.
Emblem Battlefield() {
    // The swords span 36 to 96 and the fort 6 to 66. They cross over its lower half, and its upper
    // half stays clear.
    return Medallion(kLacquer) + Emblems::Fort().Placed(0.6f, {50, 36}) +
           Emblems::Swords().Placed(0.6f, {50, 66});
}

/// The banner of an army, on the way to a village.
Emblem War() {
    // The banner is the larger of the two and comes last, so it overlaps the right side of the
    // pagoda, which is set lower and to the left.
    return Medallion(kIndigo) + Emblems::Pagoda().Placed(0.5f, {36, 58}) +
           Emblems::Banner().Placed(0.7f, {62, 46});
}

}  // namespace

SpriteRecipes Icons() {
    // The folder ends in its slash because it is simply put before the name: `ZARN_UI2/` and
    // `ui2_ic_coin` give `ZARN_UI2/ui2_ic_coin`. A folder may be listed more than once.
    const std::pair<std::string, std::vector<Icon>> folders[] = {
        {"ZARN/", ThemeIcons()}, {"ZARN_UI2/", HudIcons()},      {"ZARN_UI2/", TradeIcons()},
        {"Icons/", BankIcons()}, {"Template/", TemplateIcons()},
    };
    SpriteRecipes recipes;
    for (const auto& [folder, icons] : folders) {
        for (const Icon& icon : icons) {
            // The lambda takes the icon by value. The tables are local and gone by the time a
            // recipe is painted, so a reference would dangle.
            recipes.push_back(
                {folder + icon.name, [icon] { return icon.emblem.Painted(icon.pixels); }});
        }
    }
    return recipes;
}

// These lambdas capture nothing: each composes its emblem anew when it is called.
SpriteRecipes EventIcons() {
    return {
        {"ZARN_BF/ev_thuai", [] { return PassDefence().Painted(kPixels); }},
        {"ZARN_BF/ev_trandia", [] { return Battlefield().Painted(kPixels); }},
        {"ZARN_BF/ev_kharu", [] { return War().Painted(kPixels); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
