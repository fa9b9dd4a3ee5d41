/*
 * Treats a sound as a list of timed notes that costs no synthesis to build. `Tune` and `Play` make
 * lists, `+` joins them, and the other changes return altered copies, so calls can be chained.
 * Only `Render` runs the instruments, adding their waves into one mix.
 */
#include "content/generator/kit/sound/recipe.hpp"

#include <cmath>
#include <stdexcept>
#include <string>

#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kRepeatFade = 0.88f;
constexpr float kSoftGain = 0.55f;

template <typename Change>
Recipe WithEach(Recipe recipe, Change change) {
    for (Recipe::Event& event : recipe.events) {
        change(event);
    }
    return recipe;
}

/// "A4" is 440; "F#3" is a semitone above "F3".
float HertzOf(std::string_view name) {
    // A letter's place in this text is its semitone above C, so F is 5 and A is 9. "F#3" gives 5 +
    // 1 = 6, and 440 * 2^(-1 + (6 - 9) / 12) is about 185 Hz.
    constexpr std::string_view kSemitones = "C D EF G A B";
    const bool sharp = name.size() == 3 && name[1] == '#';
    // The size is tested first, so an empty name throws before any letter is read.
    if (name.size() != (sharp ? 3u : 2u) || name[0] < 'A' || name[0] > 'G' || name.back() < '0' ||
        name.back() > '9') {
        throw std::invalid_argument("not a note: " + std::string(name));
    }
    const int semitone = static_cast<int>(kSemitones.find(name[0])) + sharp;
    return 440 * std::exp2(name.back() - '4' + (semitone - 9) / 12.0f);
}

}  // namespace

Recipe Recipe::After(float seconds) const {
    return WithEach(*this, [=](Event& event) { event.start += seconds; });
}

Recipe Recipe::Gain(float factor) const {
    return WithEach(*this, [=](Event& event) { event.gain *= factor; });
}

Recipe Recipe::Pitched(float factor) const {
    return WithEach(*this, [=](Event& event) { event.note.hertz *= factor; });
}

Recipe Recipe::Repeated(int count, float gap) const {
    // Each level delays and fades all later repeats once more: a count of 3 with a gap of 0.5
    // starts at 0, 0.5 and 1, with gains 1, 0.88 and 0.7744. A count of 0 or less still plays
    // once.
    return count <= 1 ? *this : *this + Repeated(count - 1, gap).After(gap).Gain(kRepeatFade);
}

Wave Recipe::Render(Random& random) const {
    Wave mix;
    for (const Event& event : events) {
        // The instruments share one random source, so the order of events affects the result.
        AddTo(mix, event.instrument(event.note, random), SamplesIn(event.start), event.gain);
    }
    RemoveRumble(mix);
    return mix;
}

Recipe operator+(Recipe first, const Recipe& second) {
    first.events.insert(first.events.end(), second.events.begin(), second.events.end());
    return first;
}

Recipe Play(Instrument instrument, Note note) {
    return {{{.instrument = instrument, .note = note}}};
}

Recipe Tune(Instrument instrument, std::string_view notes, Manner manner) {
    Recipe tune;
    float beat = 0;
    float length = 1;
    for (const std::string& word : Strings::Words(notes, " ")) {
        if (word == "|") {
            // The test is exact, so lengths must add up exactly as floats, as halves and quarters
            // do.
            if (std::fmod(beat, kBeatsPerBar) != 0) {
                throw std::invalid_argument("a bar is not full in: " + std::string(notes));
            }
            continue;
        }
        const std::size_t colon = word.find(':');
        if (colon != std::string::npos) {
            length = std::stof(word.substr(colon + 1));
        }
        const bool soft = word.starts_with(',');
        const std::string name = word.substr(0, colon).substr(soft ? 1 : 0);
        if (name != "-") {
            const float held = length * manner.beatSeconds;
            // A fixed ring changes only how long the note sounds; starts still follow the written
            // beats, so notes may overlap.
            tune.events.push_back(
                {.instrument = instrument,
                 .note = {HertzOf(name), manner.ringSeconds > 0 ? manner.ringSeconds : held},
                 .start = beat * manner.beatSeconds,
                 .gain = soft ? kSoftGain : 1});
        }
        beat += length;
    }
    return tune;
}

}  // namespace Orvessa::Keepwright::Content::Sound
