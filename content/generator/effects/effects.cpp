/*
 * Runs the whole output of skill effects. It gathers the sprite recipes of all the listed tables
 * into one list and writes them in a single call, then writes the arrow, the dragons, the table of
 * skill models and the skill sheets. Each model in that table is a name paired with a function
 * that returns the bytes of its file.
 */
#include "content/generator/effects/models.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/families.hpp"
#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

void WriteSkillModels(Output& output) {
    const struct {
        // Serves as both folder and file name: "DM_SPIDER" gives
        // "ZARN_BENCH/DM_SPIDER/DM_SPIDER.glb", with its texture beside it.
        std::string_view name;
        Bytes (*build)();
    } models[] = {
        {"DM_SPIDER", Spider},
        {"DM_LOTUS", PoisonLotus},
        {"ND_DEMON_ARM", DemonArm},
        {"ND_TOAD", Toad},
        {"MG_TOKEN", FireToken},
        {"MG_HAMMER", WarHammer},
        {"MG_SERPENT", JadeSerpent},
        {"DT_QISWORD", QiSword},
        {"DT_HAND", PointingHand},
        {"VD_SWORD", StraightSword},
        {"VK_SWORD_1", BroadSword},
        {"VK_SWORD_3", JadeSword},
        {"VK_SWORD_4", WingedSword},
        {"TY_FAIRY", IceFairy},
        {"NM_GUANYIN", GoddessOfMercy},
        {"TN_METEOR", Meteor},
        {"TN_BELL", GreatBell},
        {"TN_SPEAR", FireSpear},
        {"TV_HAMMER", DrumHammer},
        {"KC_BELL", GlassBell},
        {"TL_SABER", GoldenSaber},
        {"TL_STAFF", GoldenStaff},
        {"TL_LION", LionHead},
        {"TL_PALM", GiantHand},
        {"TL_ARHAT", Arhat},
        {"TL_ARHAT_SLAM", LeapingArhat},
    };
    for (const auto& model : models) {
        const std::string path = fmt::format("ZARN_BENCH/{0}/{0}", model.name);
        // Built only when its turn comes, so one model's bytes are held at a time.
        output.Write(path + ".glb", model.build());
        Models::Figures::WriteWhiteTexture(output, path + "_basecolor");
    }
    // An additional texture in the lotus's folder, besides the one from the loop.
    Models::Figures::WriteWhiteTexture(output, "ZARN_BENCH/DM_LOTUS/DM_PETAL");
}

}  // namespace

void GenerateEffects(Output& output) {
    using namespace Paint;
    SpriteRecipes recipes;
    for (const auto table :
         {Flipbooks, DragonParts, WaterAndIce, Lotus, LooseLights, Buddha, Shots, SkillAtlases,
          ThunderAtlases, PoisonAtlases, HolyFireAtlases, SwordAtlases, IceAtlases, LavaAtlases,
          HammerAtlases, GoldenAtlases, ParticlePictures}) {
        // Appends, so the recipes keep the order of the tables.
        std::ranges::move(table(), std::back_inserter(recipes));
    }
    WriteSprites(output, recipes);
    output.Write("ZARN_3D/PROJ/ARROW_3D.glb", ArrowModel());
    WriteDragons(output);
    WriteSkillModels(output);
    WriteSkillSheets(output);
}

}  // namespace Orvessa::Keepwright::Content
