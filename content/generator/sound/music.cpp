#include "content/generator/sound/music.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "content/generator/kit/sound/loudness.hpp"
#include "content/generator/sound/scores.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

/// In LUFS, over the whole track.
constexpr float kTrackLoudness = -21;
constexpr float kBattleLoudness = kTrackLoudness - 2;  ///< so that blows stand out
constexpr float kRoomLoudness = kTrackLoudness - 3;    ///< real-time rooms play it louder
constexpr float kHighestPeak = 0.95f;
/// No two players pluck at the same instant.
constexpr float kLatestSeconds = 0.016f;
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
            event.start += random.Range(0.0f, kLatestSeconds);
        }
        recording.stems[stem] = part.Render(random);
        Brighten(recording.stems[stem], 3500, 2);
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

void WriteTrack(Output& output, const std::string& path, std::vector<Wave> channels,
                float loudness) {
    const float gain =
        std::min(GainOf(loudness - MeanLoudness(channels)),
                 kHighestPeak / std::max(Peak(channels.front()), Peak(channels.back())));
    for (Wave& channel : channels) {
        Amplify(channel, gain);
    }
    output.Write(path + ".wav", EncodeWav(channels));
}

void WriteStereo(Output& output, const std::string& path, const std::vector<Verse>& verses,
                 float loudness = kTrackLoudness) {
    WriteTrack(output, path, {MixDown(verses, -1), MixDown(verses, 1)}, loudness);
}

/// The sound manager plays its own music louder than the tracks, so that is written quieter.
void WriteMono(Output& output, const std::string& path, const Recording& piece) {
    WriteTrack(output, path, {MixDown({{piece}}, 0)}, kTrackLoudness - 3);
}

/// The game plays the stems of a letter `louder` times as loud as a full track, so that they are
/// written fainter.
void WriteStems(Output& output, char letter, float louder, const Recording& piece,
                float loudness = kTrackLoudness) {
    PerStem<Wave> loops;
    Wave together;
    for (std::size_t stem = 0; stem < loops.size(); ++stem) {
        loops[stem] = Looped(InRoom(piece.stems[stem], kHall), piece.Length());
        AddTo(together, loops[stem]);
    }
    const float gain = GainOf(loudness - MeanLoudness({&together, 1})) / louder;
    for (std::size_t stem = 0; stem < loops.size(); ++stem) {
        Amplify(loops[stem], gain);
        output.Write(fmt::format("ZARN_MUSIC/MUS_{}_{}.wav", letter, kStemNames[stem]),
                     EncodeWav({&loops[stem], 1}));
    }
}

}  // namespace

void WriteMusic(Output& output) {
    const Recording morning = Record(MorningInTheVillage());
    const Recording noon = Record(NoonInTheMarket());
    const Recording evening = Record(EveningOnTheRiver());
    const Recording drums = Record(DrumsAtTheGate());
    const Recording horns = Record(HornsOnTheWall());
    // Gains are in the order of `kStemNames`: each track opens thin and fills out.
    const std::vector<Verse> home = {{morning, {1, 1, 0, 0.7f, 0}}, {noon}, {evening}};
    const std::vector<Verse> war = {{drums, {1, 0.8f, 0.8f, 0.3f, 0}}, {horns}};
    const std::vector<Verse> duel = {{horns, {1, 0.3f, 1, 1, 0}}, {drums, {1, 1, 1, 0.5f, 1}}};
    const std::function<void()> jobs[] = {
        [&] { WriteStereo(output, "ZARN_MUSIC/EL_WX_HOME", home); },
        [&] { WriteStereo(output, "ZARN_MUSIC/EL_WX_BATTLE", war, kBattleLoudness); },
        [&] { WriteStereo(output, "ZARN_MP/MP_BATTLE_BANGCHIEN", duel, kRoomLoudness); },
        [&] { WriteStems(output, 'A', 1.9f, morning); },
        [&] { WriteStems(output, 'B', 2.3f, evening); },
        [&] { WriteStems(output, 'C', 1.05f, drums, kBattleLoudness); },
        [&] { WriteMono(output, "Template/mainMusic", morning); },
        [&] { WriteMono(output, "Template/battleMusic", drums); },
    };
    ForEachInParallel(std::size(jobs), [&](std::size_t index) { jobs[index](); });
}

}  // namespace Orvessa::Keepwright::Content::Sound
