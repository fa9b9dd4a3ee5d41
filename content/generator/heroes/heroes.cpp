#include "content/generator/heroes/heroes.hpp"

#include <fmt/format.h>

#include "content/generator/heroes/hero_sheets.hpp"
#include "content/generator/heroes/modular.hpp"
#include "content/generator/heroes/sect_files.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models::Figures;

constexpr int kBustPixels = 256;
constexpr int kFullPixels = 560;

void WritePortraits(Output& output, int sect, const Figure& figure) {
    const Models::Mesh standing = figure.Posed("IDLE", 0);
    const std::string base = fmt::format("ZARN_ROSTER3D/SECT_{:02}", sect);
    output.Write(base + "_BUST.png", Bust(standing, kBustPixels).ToPng());
    output.Write(base + "_FULL.png", FullPicture(standing, kFullPixels).ToPng());
}

}  // namespace

void GenerateHeroes(Output& output) {
    WriteModularHero(output);
    WritePortraits(output, 1, ModularFigure());
    WriteSharedClips(output);
    const std::vector<Sect> sects = Sects();
    const Sect& women = *std::ranges::find(sects, "TY", &Sect::code);
    WriteHeroSheets(output, ModularFigure(), SectFigure(women));
    std::vector<std::string> markers(sects.size());
    ForEachInParallel(sects.size(), [&](std::size_t i) {
        markers[i] = WriteSect(output, sects[i]);
        const bool firstRoute = sects[i].code.size() == 2;
        if (firstRoute) {
            WritePortraits(output, sects[i].lineage.number, SectFigure(sects[i]));
        }
    });
    output.WriteText("ZARN_RELEASE_MARKERS.txt", Strings::Join(markers, ""));
}

}  // namespace Orvessa::Keepwright::Content
