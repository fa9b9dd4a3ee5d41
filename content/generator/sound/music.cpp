/*
 * Composes the game's music from written notes and renders it to wave files, both as full tracks
 * in stereo or mono and as separate stems. A piece begins as a `Score` of five recipes, laid out
 * by a `Staff` that fixes its beat and length. `Record` renders it once into dry waves, which the
 * outputs then share and only read. Mixing weighs and pans the stems, adds the hall, wraps the
 * ringing end into a loop and levels the result. The recordings must be complete before the output
 * jobs start, as those run in parallel.
 */
#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "content/generator/kit/sound/loudness.hpp"
#include "content/generator/kit/sound/recipe.hpp"
#include "content/generator/sound/tables.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

// The place in this list is the stem's number in each `PerStem`: the stems of a score, the gains
// of a verse and `kPan`. A change of order here has to be made in those as well.
constexpr std::array kStemNames = {"BASE", "MELODY", "PERC", "TENSION", "HEROIC"};

// The size follows the names. With a sixth name, lists left at five values would be filled up with
// zero, which in `kEveryone` would mute the new stem.
template <typename T>
using PerStem = std::array<T, kStemNames.size()>;

/// The game's music, each piece in five stems that the game fades in and out.
struct Score {
    float seconds;
    PerStem<Recipe> stems;
};

// 80 beats a minute is 0.75 seconds a beat, so eight bars of four beats last 24 seconds.
constexpr float kHomeBeat = 60.0f / 80;
constexpr int kHomeBars = 8;
// 128 beats a minute is about 0.469 seconds a beat, so sixteen bars last 30 seconds.
constexpr float kBattleBeat = 60.0f / 128;
constexpr int kBattleBars = 16;

// All pieces are pentatonic. Those for home share their notes and pace, and so do those for battle,
// so that any can follow another.

/// Writes the parts of a piece of one pace and length.
struct Staff {
    float beat;
    int bars;

    float Seconds() const { return beat * kBeatsPerBar * bars; }

    Recipe Held(Instrument instrument, std::string_view notes) const {
        return Tune(instrument, notes, {.beatSeconds = beat});
    }

    // A set ring lets notes sound over one another. Half beats at the home pace are 0.375 seconds
    // apart, so a zither that rings for 2.4 seconds has about six notes in the air. `Held` gives
    // no ring and leaves it to the default.
    Recipe Struck(Instrument instrument, float ringSeconds, std::string_view notes) const {
        return Tune(instrument, notes, {.beatSeconds = beat, .ringSeconds = ringSeconds});
    }

    /// A figure played again every so many bars, to the end of the piece.
    Recipe Every(int gap, const Recipe& figure) const {
        Recipe part;
        // `gap` must be above zero, or `bar` would never reach the end. It should also divide
        // `bars`: in 8 bars with a gap of 3, the last copy would start at bar 6 and run over the
        // end.
        for (int bar = 0; bar < bars; bar += gap) {
            part = part + figure.After(beat * kBeatsPerBar * bar);
        }
        return part;
    }
};

/// A bar of seeds in a gourd, fuller on the beat.
Recipe Shaker(const Staff& staff) {
    const Recipe beat =
        Play(Burst, {8500, 0.07f}) + Play(Burst, {9500, 0.05f}).After(staff.beat / 2).Gain(0.5f);
    Recipe bar;
    for (int count = 0; count < kBeatsPerBar; ++count) {
        bar = bar + beat.After(staff.beat * count);
    }
    return bar;
}

Recipe VillagePercussion(const Staff& staff) {
    // The drum and the block each fill two bars, to match the gap of 2 they are repeated with
    // below. A longer figure would overlap its own next copy.
    const Recipe drum = staff.Struck(Drum, 0.5f, "G2:2.5 ,G2:1.5 | G2:2 ,D3:1 ,D3:.5 ,G2 |");
    const Recipe block =
        staff.Struck(WoodBlock, 0.1f, "-:1 D5:2 D5:.5 ,A5 | -:1 D5:1.5 ,A5:.5 D5:1 |");
    // They fall on the fourth beat of the bar and half a beat after it, at 2.25 and 2.625 seconds
    // at the home pace.
    const Recipe coins = Play(Tinkle, {5600, 0.12f}).Repeated(2, staff.beat / 2);
    return staff.Every(2, drum.Gain(0.4f) + block.Gain(0.26f)) +
           staff.Every(1, Shaker(staff).Gain(0.08f) + coins.After(staff.beat * 3).Gain(0.09f)) +
           staff.Every(4, staff.Struck(Bell, 3, "G6").Gain(0.09f));
}

/// `drums` are four bars.
Recipe WarPercussion(const Staff& staff, std::string_view drums) {
    // After the rest the strokes come at 0.5, 1.5, 2.5, 3.5 and 3.75 beats, in the gaps between
    // the beats that the shaker marks.
    const Recipe rim = staff.Struck(WoodBlock, 0.06f, "-:.5 A5:1 A5 A5 ,D6:.25 ,D6 |");
    const Recipe cymbal = Play(Burst, {6500, 1.1f}) + Play(Clang, {2200, 1}).Gain(0.3f);
    return staff.Every(4, staff.Struck(Drum, 0.25f, drums).Gain(0.5f) + cymbal.Gain(0.26f)) +
           staff.Every(1, rim.Gain(0.2f) + Shaker(staff).Gain(0.13f));
}

// Both battle pieces put this in the base stem and not with the percussion, so the pulse goes on
// when the percussion is turned down.
Recipe GreatDrum(const Staff& staff) {
    return staff.Every(2, staff.Struck(Drum, 0.7f, "D2:1.5 ,D2 D2:1 | D2:1.5 ,D2 ,D2:.5 D2 |"));
}

Score MorningInTheVillage() {
    const Staff staff{kHomeBeat, kHomeBars};
    // A length after a colon is in beats and holds until another is given, across bar lines too.
    // The fourth bar thus has four halves, four quarters and two halves: 2 + 1 + 1 = 4 beats. A
    // changed bar must still add up to four, or what follows in this part slides against the
    // others.
    const Recipe zither = staff.Struck(Zither, 2.4f,
                                       "G3:.5 ,D4 G4 ,A4 B4 ,G4 D4 ,G4 |"
                                       " E3 ,B3 E4 ,G4 B4 ,G4 E4 ,B3 |"
                                       " A3 ,E4 A4 ,B4 A4 ,E4 D4 ,E4 |"
                                       " D3 ,A3 D4 ,E4 A4:.25 ,B4 D5 ,E5 D5:.5 ,A4 |"
                                       " G3 ,D4 G4 ,A4 B4 ,G4 D4 ,G4 |"
                                       " E3 ,B3 E4 ,G4 B4 ,G4 E4 ,B3 |"
                                       " A3 ,E4 A4 ,E4 D3 ,A3 D4 ,A4 |"
                                       " G3 ,D4 G4 ,B4 G5:.25 ,E5 D5 ,B4 A4 ,G4 E4 ,D4 |");
    // A note rings for 4 seconds and a bar lasts 3, so one root still sounds when the next is
    // struck and the bass leaves no gap.
    const Recipe bass = staff.Struck(Lute, 4, "G2:4 | E2 | A2 | D2 | G2 | E2 | A2:2 D2 | G2:4 |");
    // `-` is a rest. The fourth and eighth bars end on a beat of it, so the tune breathes before
    // it goes on or comes round again.
    const Recipe flute = staff.Held(Flute,
                                    "D5:1.5 E5:.5 G5:1 E5:.5 D5 |"
                                    " B4:1 D5:.5 B4 A4 G4 E4:1 |"
                                    " A4:1.5 B4:.5 D5:.75 ,E5:.25 D5:.5 B4 |"
                                    " A4:3 -:1 |"
                                    " D5:1 E5:.5 G5 A5:1.25 ,B5:.25 G5:.5 |"
                                    " E5:1 G5:.5 E5 D5:1 B4 |"
                                    " A4:1 B4:.5 D5 B4 A4 E4:.75 ,A4:.25 |"
                                    " G4:3 -:1 |");
    const Recipe drone = staff.Held(Drone, "D4:4 | B3 | E4 | A3 | B3 | G3 | A3 | D4 |");
    const Recipe answer = staff.Held(Monochord,
                                     "B4:4 | G4:2 B4 | E4:4 | D4:2 E4:1 A4 |"
                                     " B4:2 D5 | B4 G4 | E4 D4 | B3:1 D4 G4:2 |");
    return {.seconds = staff.Seconds(),
            .stems = {zither.Gain(0.42f) + bass.Gain(0.42f), flute.Gain(0.22f),
                      VillagePercussion(staff), drone.Gain(0.1f), answer.Gain(0.22f)}};
}

// Only the notes differ from the morning. Staff, instruments, rings and gains are the same, so a
// change of balance in one piece belongs in the other too.
Score NoonInTheMarket() {
    const Staff staff{kHomeBeat, kHomeBars};
    const Recipe zither = staff.Struck(Zither, 2.4f,
                                       "E3:.5 ,B3 E4 B4 ,A4 G4 ,E4 ,B3 |"
                                       " G3 ,D4 G4 D5 ,B4 A4 ,G4 ,D4 |"
                                       " D3 ,A3 D4 A4 ,G4 E4 ,D4 ,A3 |"
                                       " E3 ,B3 E4 ,G4 B4:.25 ,D5 E5 ,G5 B5:.5 ,G5 |"
                                       " A3 ,E4 A4 E5 ,D5 B4 ,A4 ,E4 |"
                                       " G3 ,D4 G4 D5 ,B4 A4 ,G4 ,D4 |"
                                       " D3 ,A3 D4 ,E4 A4 ,G4 E4 ,D4 |"
                                       " G3 ,D4 B3 ,D4 G4:.25 ,A4 B4 ,D5 G5:.5 ,D5 |");
    const Recipe bass = staff.Struck(Lute, 4, "E2:4 | G2 | D2 | E2 | A2 | G2 | D2 | G2:2 D2 |");
    const Recipe flute = staff.Held(Flute,
                                    "E5:.5 G5 A5:1 B5:1.5 A5:.5 |"
                                    " G5:1 E5:.5 D5 B4:1 D5 |"
                                    " A5:1.5 G5:.5 E5:1 D5 |"
                                    " E5:2.5 -:1.5 |"
                                    " A4:.5 B4 D5:1 E5:1.5 G5:.5 |"
                                    " B5:1 A5:.5 G5 D5:1 G5 |"
                                    " A5:.5 G5 E5 D5 A4:1 B4:.5 D5 |"
                                    " G4:3 -:1 |");
    const Recipe drone = staff.Held(Drone, "B3:4 | D4 | A3 | G3 | E4 | D4 | A3 | B3 |");
    const Recipe answer = staff.Held(Monochord,
                                     "-:4 | -:2 D5:1 B4 | A4:4 | -:2 B4:1 G4 |"
                                     " E4:4 | -:2 B4:1 D5 | A4:4 | -:2 D5:.5 B4 A4 G4 |");
    return {.seconds = staff.Seconds(),
            .stems = {zither.Gain(0.42f) + bass.Gain(0.42f), flute.Gain(0.22f),
                      VillagePercussion(staff), drone.Gain(0.1f), answer.Gain(0.22f)}};
}

Score EveningOnTheRiver() {
    const Staff staff{kHomeBeat, kHomeBars};
    const Recipe lute = staff.Struck(Lute, 2.6f,
                                     "E3:1 ,B3:.5 E4 G4:1 ,E4 | G3 ,D4:.5 G4 B4:1 ,G4 |"
                                     " A3 ,E4:.5 G4 A4:1 ,E4 | E3 ,B3:.5 E4 G4 ,A4 B4 ,G4 |"
                                     " G3:1 ,D4:.5 G4 B4:1 ,G4 | D3 ,A3:.5 D4 A4:1 ,D4 |"
                                     " A3 ,E4:.5 G4 A4:1 ,E4 | D3 ,A3:.5 D4 E4 ,G4 A4 ,B4 |");
    const Recipe bass = staff.Struck(Lute, 4, "E2:4 | G2 | A2 | E2 | G2 | D2 | A2 | D2 |");
    // The monochord has the tune here and the flute answers, the reverse of the other two home
    // pieces. The gains differ with the roles: 0.4 and 0.14, where the others have 0.22 for both.
    const Recipe monochord = staff.Held(Monochord,
                                        "E4:1 G4:.5 A4 B4:2 |"
                                        " D5:1 B4:.5 A4 B4:2 |"
                                        " A4:1.5 G4:.5 A4 B4 G4:1 |"
                                        " E4:4 |"
                                        " B4:1 D5:.5 E5 G5:1.5 E5:.5 |"
                                        " D5:1.5 B4:.5 A4:2 |"
                                        " E4:1 G4:.5 A4 B4:1 G4 |"
                                        " A4:4 |");
    const Recipe drone = staff.Held(Drone, "B3:4 | D4 | E4 | B3 | D4 | A3 | E4 | A3 |");
    const Recipe answer = staff.Held(Flute,
                                     "-:4 | -:2 G5:1 D5 | E5:3 -:1 | -:1 B5:.5 A5 G5:1 E5 |"
                                     " D5:3 -:1 | -:2 A5:1 G5 | E5:3 -:1 | -:1 E5:.5 G5 E5:1 D5 |");
    return {.seconds = staff.Seconds(),
            .stems = {lute.Gain(0.42f) + bass.Gain(0.42f), monochord.Gain(0.4f),
                      VillagePercussion(staff).Gain(0.7f), drone.Gain(0.1f), answer.Gain(0.14f)}};
}

Score DrumsAtTheGate() {
    const Staff staff{kBattleBeat, kBattleBars};
    // The riff is eight bars long and is played twice, while the flute is written out for all
    // sixteen and used once, so the tune changes over a repeated ground.
    const Recipe riff = staff.Struck(Lute, 0.7f,
                                     "D3:.5 ,D3 A3 D3 ,D3 C4 A3 ,G3 | D3 ,D3 A3 D3 ,D3 F3 G3 ,A3 |"
                                     " F3 ,F3 C4 F3 ,F3 D4 C4 ,A3 | G3 ,G3 D4 G3 ,G3 F3 G3 ,A3 |"
                                     " D3 ,D3 A3 D3 ,D3 C4 A3 ,G3 | C3 ,C3 G3 C3 ,C3 D3 F3 ,G3 |"
                                     " G3 ,G3 D4 G3 A3 ,A3 C4 ,A3 | D3 ,D3 A3 D3 C4 A3 G3 F3 |");
    const Recipe flute = staff.Held(Flute,
                                    "D5:1.5 F5:.5 G5:1 A5 | A5:.5 C6 A5 G5 A5:2 |"
                                    " C6:1.5 A5:.5 G5:1 F5 | G5:3 -:1 |"
                                    " A5:1.5 G5:.5 F5:1 D5 | C5:1 D5:.5 F5 G5:2 |"
                                    " G5:.5 A5 G5 F5 D5:1 C5 | D5:3 -:1 |"
                                    " D6:1.5 C6:.5 A5:1 C6 | D6:.5 F6 D6 C6 D6:2 |"
                                    " C6:1 A5:.5 C6 A5:1 F5 | G5:2 -:.5 F5 G5 A5 |"
                                    " D6:1.5 C6:.5 A5:1 G5 | G5:.5 A5 G5 F5 G5:2 |"
                                    " D5:.5 F5 G5:1 A5:.5 G5 F5 C5 | D5:3 -:1 |");
    // One bar of sixteen notes, about 0.117 seconds each. With a ring of 0.35 seconds some three
    // sound at once, which blurs them into a shimmer.
    const Recipe tremolo = staff.Struck(
        Zither, 0.35f, "D5:.25 ,D5 ,A4 ,D5 D5 ,D5 ,A4 ,D5 F5 ,F5 ,D5 ,F5 G5 ,F5 D5 ,C5 |");
    const Recipe drone = staff.Held(Drone, "D3:8 | C3:4 | D3 |");
    const Recipe horn = staff.Held(Horn,
                                   "D4:3 A3:1 | D4:1.5 F4:.5 A4:2 | A4:2 F4 | G4:2.5 F4:.5 D4:1 |"
                                   " F4:2 A4 | G4:3 C4:1 | D4:2 C4 | D4:3 -:1 |");
    const Recipe gong = staff.Struck(Gong, 5, "D3");
    return {
        .seconds = staff.Seconds(),
        .stems = {staff.Every(8, riff.Gain(0.6f)) + GreatDrum(staff).Gain(0.62f), flute.Gain(0.22f),
                  WarPercussion(staff,
                                "D3:.5 ,D3:.25 ,D3 A3:.5 ,D3 D3 ,D3:.25 ,D3 A3:.5 ,A3 |"
                                " D3:.5 ,D3:.25 ,D3 A3:.5 ,D3 ,D3 D3 A3 ,D3 |"
                                " D3:.5 ,D3:.25 ,D3 A3:.5 ,D3 D3 ,D3:.25 ,D3 A3:.5 ,A3 |"
                                " A3:.5 A3 ,A3:.25 ,A3 A3:.5 G3:.25 ,G3 G3 ,G3 D3 D3 D3 D3 |"),
                  staff.Every(1, tremolo.Gain(0.26f)) + staff.Every(4, drone.Gain(0.13f)),
                  staff.Every(8, horn.Gain(0.25f) + gong.Gain(0.4f))}};
}

// Built like `DrumsAtTheGate`, with the same length and the same repeats of 8, 4 and 1 bars, so
// the two can follow each other in either order, as they do in `WriteMusic`.
Score HornsOnTheWall() {
    const Staff staff{kBattleBeat, kBattleBars};
    const Recipe riff =
        staff.Struck(Lute, 0.9f,
                     "D3:1 ,D3:.5 A3 ,D3 C4:1 ,A3:.5 | D3:1 ,D3:.5 F3 ,D3 G3:1 ,F3:.5 |"
                     " C3:1 ,C3:.5 G3 ,C3 A3:1 ,G3:.5 | A3 ,A3 G3 ,G3 F3 ,F3 D3 ,C3 |"
                     " F3:1 ,F3:.5 C4 ,F3 D4:1 ,C4:.5 | G3:1 ,G3:.5 D4 ,G3 F4:1 ,D4:.5 |"
                     " A3:1 ,A3:.5 D4 ,A3 C4:1 ,A3:.5 | D3 ,D3 F3 ,G3 A3 ,C4 D4 ,A3 |");
    const Recipe flute = staff.Held(Flute,
                                    "D5:3 C5:.5 D5 | F5:2 D5 | G5:3 F5:.5 D5 | C5:4 |"
                                    " F5:3 G5:.5 A5 | G5:2 D5 | A5:1.5 G5:.5 F5:1 D5 | A4:3 -:1 |"
                                    " D6:1.5 C6:.5 A5:1 G5 | A5 F5 G5 A5 |"
                                    " C6:1.5 A5:.5 G5:1 F5 | G5:2 A5:.5 G5 F5 D5 |"
                                    " F5:1 G5:.5 A5 C6:1 A5 | G5 A5:.5 C6 D6:2 |"
                                    " C6:.5 A5 G5 F5 G5:1 A5 | D5:3 -:1 |");
    const Recipe tremolo = staff.Struck(
        Zither, 0.35f, "D5:.25 ,D5 ,C5 ,D5 F5 ,D5 ,C5 ,A4 D5 ,D5 ,C5 ,D5 A4 ,C5 D5 ,F5 |");
    const Recipe drone = staff.Held(Drone, "D3:8 | C3:4 | A2 |");
    const Recipe horn = staff.Held(Horn,
                                   "D4:2 A4 | G4:1.5 F4:.5 D4:2 | G4 C4 | A3:4 |"
                                   " C4:2 F4 | D4 G4 | A4 C5 | D4:3 -:1 |");
    const Recipe gong = staff.Struck(Gong, 5, "D3");
    return {
        .seconds = staff.Seconds(),
        .stems = {staff.Every(8, riff.Gain(0.6f)) + GreatDrum(staff).Gain(0.62f), flute.Gain(0.2f),
                  WarPercussion(staff,
                                "D3:.75 ,D3:.25 D3:.5 ,A3 D3:.75 ,D3:.25 A3:.5 ,A3 |"
                                " D3:.75 ,D3:.25 D3:.5 ,A3 D3 ,D3 A3:.25 ,A3 ,A3 ,A3 |"
                                " D3:.75 ,D3:.25 D3:.5 ,A3 D3:.75 ,D3:.25 A3:.5 ,A3 |"
                                " A3:.25 ,A3 A3 ,A3 G3 ,G3 G3 ,G3 D3:.5 D3 A3 A3 |"),
                  staff.Every(1, tremolo.Gain(0.22f)) + staff.Every(4, drone.Gain(0.13f)),
                  staff.Every(8, horn.Gain(0.3f) + gong.Gain(0.4f))}};
}

/// In LUFS, over the whole track.
constexpr float kTrackLoudness = -21;
constexpr float kBattleLoudness = kTrackLoudness - 2;  ///< so that blows stand out
constexpr float kRoomLoudness = kTrackLoudness - 3;    ///< real-time rooms play it louder
constexpr float kHighestPeak = 0.95f;
/// No two players pluck at the same instant.
constexpr float kLatestSeconds = 0.016f;
constexpr Room kHall = {.seconds = 2, .level = 0.42f};
// With another size on the right, the echoes of the two channels differ, which is heard as width.
constexpr float kRightHallSize = 1.07f;
// Applied as `1 + side * pan`: tension at -0.35 gets 1.35 on the left and 0.65 on the right. A
// value beyond 1 either way would turn one of the two gains negative.
constexpr PerStem<float> kPan = {-0.2f, 0.1f, 0.2f, -0.35f, 0.35f};  ///< -1 is left
constexpr PerStem<float> kEveryone = {1, 1, 1, 1, 1};

/// A score as played, dry; the stems ring on past its length.
struct Recording {
    Score score;
    PerStem<Wave> stems;

    // The written length without the tails, so that verses follow on the beat and loops close on
    // it.
    std::size_t Length() const { return SamplesIn(score.seconds); }
};

/// One time through a piece, with each stem at a gain.
struct Verse {
    // A reference, so a verse must not outlive its recording.
    const Recording& piece;
    PerStem<float> gains = kEveryone;
};

Recording Record(Score score) {
    Recording recording{.score = std::move(score)};
    ForEachInParallel(kStemNames.size(), [&](std::size_t stem) {
        // Seeded by the stem and not shared, so a piece comes out the same on each run, whichever
        // thread takes which stem. Each call fills its own slot of `stems`, so no lock is needed.
        Random random(stem + 1);
        Recipe part = recording.score.stems[stem];
        // No player strikes twice alike.
        for (Recipe::Event& event : part.events) {
            // The gain moves between 0.85 and 1.1 times what is written. The start moves only
            // later, by up to 16 milliseconds, so a note at 0 is not pushed before the beginning.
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
            // The tail of a verse lasts beyond the start of the next and is added into it, so
            // nothing is cut at the join.
            AddTo(mix, verse.piece.stems[stem], start, verse.gains[stem] * (1 + side * kPan[stem]));
        }
        start += verse.piece.Length();
    }
    Room hall = kHall;
    hall.size = side > 0 ? kRightHallSize : 1;
    // The hall comes before the loop so that its echoes wrap round too. `start` is by now the
    // length of all verses, and what rings past it is laid over the beginning. The home track
    // comes round after 3 * 24 = 72 seconds.
    return Looped(InRoom(mix, hall), start);
}

void WriteTrack(Output& output, const std::string& path, std::vector<Wave> channels,
                float loudness) {
    // One gain serves both channels, or the panning would shift, and the higher of their peaks
    // sets the limit. With a single channel, front and back are the same wave.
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
        // Each stem gets the hall and its wrapped tail on its own, so it can be faded alone. The
        // equal lengths keep the loops in step.
        loops[stem] = Looped(InRoom(piece.stems[stem], kHall), piece.Length());
        AddTo(together, loops[stem]);
    }
    // The loudness is measured on the sum and one gain serves the five, so they keep their balance
    // and are right when heard together. Levelled one by one, the faint drone would come out as
    // loud as the drums. Dividing by 1.9 lowers the files by about 5.6 decibels.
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
    // The same two recordings as in `war`, in the other order and with other gains, so nothing has
    // to be rendered again.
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
    // The jobs refer to the recordings and verses above, which are locals, so they must be
    // finished before this function returns.
    ForEachInParallel(std::size(jobs), [&](std::size_t index) { jobs[index](); });
}

}  // namespace Orvessa::Keepwright::Content::Sound
