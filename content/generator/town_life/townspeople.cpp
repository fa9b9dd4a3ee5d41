#include "content/generator/town_life/townspeople.hpp"

#include <fmt/format.h>

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/headgear.hpp"
#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/resized.hpp"
#include "content/generator/town_life/everyday_moves.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// What a unit of the model measures in the town, for soldiers too.
constexpr float kTownMetresPerUnit = 1.54f;

// Pale, since the game dyes them by trade.
constexpr Finish kUndyed{Rgb(0xfaf2e2)};
constexpr Finish kWashed{Rgb(0xb09070)};

Outfit Peasant() {
    return {.coat = kUndyed,
            .trim = kWashed,
            .sash = kCharcoal,
            .trousers = kUmber,
            .skin = kWeathered,
            .look = Look::Calm,
            .pieces = {{Topknot, kBlack, kUmber}, {Headband, kHemp, kHemp}}};
}

Outfit Woman() {
    return {.cut = Cut::Robe,
            .coat = kWine,
            .trim = kPink,
            .sash = kMint,
            .skin = kFair,
            .look = Look::Woman,
            .pieces = {{LongHair, kBlack}, {Turban, kCharcoal, kWine}}};
}

Outfit Novice() {
    return {.cut = Cut::Robe,
            .coat = kOrange,
            .trim = kYellow,
            .sash = kWine,
            .look = Look::Calm,
            .pieces = {{Beads, kUmber, kWine}}};
}

void WriteBody(Output& output, const Townsman& townsman) {
    const std::string base = "ZARN_3D/CIV/CIV_" + townsman.key;
    const Figure figure = townsman.InTown();
    Model model = Rigged(figure.skeleton);
    AddSkin(model, "CIV_BODY", figure.body);
    AddGrip(model, "TOOL_GRIP", RightHand);
    AddClips(model, figure.clips);
    output.Write(base + ".glb", ToGlb(model));
    WriteWhiteTexture(output, base + "_basecolor");

    const auto stride = [&](std::string_view clip) { return figure.FindClip(clip)->timing.stride; };
    output.WriteText(
        base + "_STRIDE.txt",
        fmt::format("walk={:.3g};run={:.3g};carry={:.3g};height={:.4g}", stride("WALK"),
                    stride("RUN"), stride("CARRY"), townsman.metres / kTownMetresPerUnit));
}

}  // namespace

Figure Townsman::InTown() const {
    return Resized(figure, kCommonStature);
}

std::vector<Townsman> Townspeople() {
    constexpr float kMan = 1.72f;
    constexpr float kWoman = 1.62f;
    const auto dressed = [](const Outfit& outfit) {
        return Figure{.body = Dress(outfit, Detail::Troop), .clips = EverydayClips()};
    };
    return {{"MALE", dressed(Peasant()), kMan},
            {"FEMALE", dressed(Woman()), kWoman},
            {"HERO_TL", dressed(Novice()), kMan}};
}

void WriteTownspeople(Output& output) {
    for (const Townsman& townsman : Townspeople()) {
        WriteBody(output, townsman);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
