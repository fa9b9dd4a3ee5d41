/*
 * Renders the clips of the sound family and writes them as WAV files. GenerateSound gathers the
 * rows of the tables into one flat list, has WriteClip render them in parallel, and then writes
 * the loops and the music. A clip draws its random numbers from a generator of its own, seeded by
 * its path, so the numbers don't depend on which clip is rendered first.
 */
#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/kit/sound/loudness.hpp"
#include "content/generator/sound/tables.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Sound;

constexpr float kHighestPeak = 0.95f;
constexpr Room kCourtyard = {.seconds = 0.45f, .level = 0.16f};
/// Buttons sound at the player's fingers.
constexpr Room kAtHand = {.seconds = 0.15f, .level = 0.06f};
/// The variants of a set differ in their noise, and by these factors in pitch.
constexpr std::array kVariantPitches = {1.0f, 0.93f, 1.06f, 0.97f, 1.1f, 0.89f};

struct Clip {
    std::string path;
    Recipe recipe;
    float loudness;
    Room room = kCourtyard;
};

std::vector<Clip> AllClips() {
    std::vector<Clip> clips;
    // Held as function pointers, so that the room can be chosen by comparing with InterfaceSets.
    for (const auto table : {InterfaceSets, BattleSets, SkillSets}) {
        for (const SoundSet& set : table()) {
            for (int variant = 0; variant < set.variants; ++variant) {
                clips.push_back({.path = fmt::format("ZARN_SFX2/{}_{:02}", set.name, variant + 1),
                                 .recipe = set.recipe.Pitched(kVariantPitches.at(variant)),
                                 .loudness = set.loudness,
                                 .room = table == InterfaceSets ? kAtHand : kCourtyard});
            }
        }
    }
    for (const SingleClip& clip : SingleClips()) {
        clips.push_back({clip.path, clip.recipe, clip.loudness});
    }
    return clips;
}

/// From the path, so that adding a row leaves every other file as it was.
std::uint64_t SeedOf(std::string_view path) {
    std::uint64_t seed = 0;
    for (const unsigned char letter : path) {
        // Unsigned, so a long path wraps around at 64 bits. The path "ab" gives 97 * 131 + 98 =
        // 12805.
        seed = seed * 131 + letter;
    }
    return seed;
}

void WriteClip(Output& output, const Clip& clip) {
    Random random(SeedOf(clip.path));
    Wave wave = InRoom(clip.recipe.Render(random), clip.room);
    // Before the level is set, so that BringTo works on what the file will hold.
    Trim(wave);
    BringTo(wave, clip.loudness, kHighestPeak);
    output.Write(clip.path + ".wav", EncodeWav({&wave, 1}));
}

}  // namespace

void GenerateSound(Output& output) {
    const std::vector<Clip> clips = AllClips();
    ForEachInParallel(clips.size(), [&](std::size_t index) { WriteClip(output, clips[index]); });
    WriteLoops(output);
    WriteMusic(output);
}

}  // namespace Orvessa::Keepwright::Content
