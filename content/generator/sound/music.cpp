#include "content/generator/sound/music.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "content/generator/sound/scores.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kTrackPeak = 0.8f;
/// What the game multiplies a full track by; stems are levelled to sound as loud.
constexpr float kTrackPlaybackGain = 0.34f;
constexpr Room kHall = {.seconds = 2, .level = 0.42f};
constexpr float kRightHallSize = 1.07f;
constexpr PerStem<float> kPan = {-0.2f, 0.1f, 0.2f, -0.35f, 0.35f};  ///< -1 is left
constexpr PerStem<float> kEveryone = {1, 1, 1, 1, 1};

/// A score as played, dry; the stems ring on past its length.
struct Recording {
    Score score;
    PerStem<Wave> stems;

    std::size_t Length() const { return SamplesIn(score.seconds); }
};

/// One time through a piece, with each stem at a gain.
struct Verse {
    const Recording& piece;
    PerStem<float> gains = kEveryone;
};

Recording Record(Score score) {
    Recording recording{.score = std::move(score)};
    ForEachInParallel(kStemNames.size(), [&](std::size_t stem) {
        Random random(stem + 1);
        Recipe part = recording.score.stems[stem];
        // No player strikes twice alike.
        for (Recipe::Event& event : part.events) {
            event.gain *= random.Range(0.85f, 1.1f);
        }
        recording.stems[stem] = part.Render(random);
    });
    return recording;
}

/// The verses in a row as one loop; `side` is -1 for the left channel, 1 for the right, 0 for both.
Wave MixDown(const std::vector<Verse>& verses, float side) {
    Wave mix;
    std::size_t start = 0;
    for (const Verse& verse : verses) {
        for (std::size_t stem = 0; stem < kStemNames.size(); ++stem) {
            AddTo(mix, verse.piece.stems[stem], start, verse.gains[stem] * (1 + side * kPan[stem]));
        }
        start += verse.piece.Length();
    }
    Room hall = kHall;
    hall.size = side > 0 ? kRightHallSize : 1;
    return Looped(InRoom(mix, hall), start);
}

void WriteTrack(Output& output, const std::string& path, std::vector<Wave> channels, float peak) {
    const float gain = peak / std::max(Peak(channels.front()), Peak(channels.back()));
    for (Wave& channel : channels) {
        Amplify(channel, gain);
    }
    output.Write(path + ".wav", EncodeWav(channels));
}

void WriteStereo(Output& output, const std::string& path, const std::vector<Verse>& verses) {
    WriteTrack(output, path, {MixDown(verses, -1), MixDown(verses, 1)}, kTrackPeak);
}

/// The sound manager plays its own music at nearly full volume, so that is written quieter.
void WriteMono(Output& output, const std::string& path, const Recording& piece) {
    WriteTrack(output, path, {MixDown({{piece}}, 0)}, kTrackPeak / 2);
}

void WriteStems(Output& output, const Recording& piece) {
    PerStem<Wave> loops;
    Wave together;
    for (std::size_t stem = 0; stem < loops.size(); ++stem) {
        loops[stem] = Looped(InRoom(piece.stems[stem], kHall), piece.Length());
        AddTo(together, loops[stem]);
    }
    const float gain = kTrackPeak / Peak(together) * kTrackPlaybackGain / piece.score.playbackGain;
    for (std::size_t stem = 0; stem < loops.size(); ++stem) {
        Amplify(loops[stem], gain);
        output.Write(fmt::format("ZARN_MUSIC/MUS_{}_{}.wav", piece.score.letter, kStemNames[stem]),
                     EncodeWav({&loops[stem], 1}));
    }
}

}  // namespace

void WriteMusic(Output& output) {
    const Recording morning = Record(MorningInTheVillage());
    const Recording evening = Record(EveningOnTheRiver());
    const Recording battle = Record(DrumsAtTheGate());
    // Gains are in the order of `kStemNames`: each track opens thin and fills out.
    const std::vector<Verse> home = {{morning, {1, 1, 0, 0.7f, 0}}, {evening}, {morning}};
    const std::vector<Verse> war = {{battle, {1, 0.8f, 0.8f, 0.3f, 0}}, {battle}};
    const std::vector<Verse> duel = {{battle, {1, 0.3f, 1, 1, 0}}, {battle, {1, 1, 1, 0.5f, 1}}};
    const std::function<void()> jobs[] = {
        [&] { WriteStereo(output, "ZARN_MUSIC/EL_WX_HOME", home); },
        [&] { WriteStereo(output, "ZARN_MUSIC/EL_WX_BATTLE", war); },
        [&] { WriteStereo(output, "ZARN_MP/MP_BATTLE_BANGCHIEN", duel); },
        [&] { WriteStems(output, morning); },
        [&] { WriteStems(output, evening); },
        [&] { WriteStems(output, battle); },
        [&] { WriteMono(output, "Template/mainMusic", morning); },
        [&] { WriteMono(output, "Template/battleMusic", battle); },
    };
    ForEachInParallel(std::size(jobs), [&](std::size_t index) { jobs[index](); });
}

}  // namespace Orvessa::Keepwright::Content::Sound
