// A sound described as notes in time, from one tap to a whole part of a tune.
#pragma once

#include <string_view>

#include "content/generator/kit/sound/instruments.hpp"

namespace Orvessa::Keepwright::Content::Sound {

struct Recipe {
    struct Event {
        Instrument instrument = nullptr;
        Note note;
        float start = 0;  ///< seconds
        float gain = 1;
    };
    std::vector<Event> events;

    Recipe After(float seconds) const;
    Recipe Gain(float factor) const;
    /// Every pitch multiplied.
    Recipe Pitched(float factor) const;
    /// `count` times, `gap` seconds apart, each a little fainter.
    Recipe Repeated(int count, float gap) const;

    Wave Render(Random& random) const;
};

/// Both at once.
Recipe operator+(Recipe first, const Recipe& second);

/// One note.
Recipe Play(Instrument instrument, Note note);

inline constexpr int kBeatsPerBar = 4;

struct Manner {
    float beatSeconds = 0.1f;
    float ringSeconds = 0;  ///< how long every note rings; 0 holds each for its written length
};

/// Notes written out, as in "D5:1.5 E5:.5 G5 -:1.5 | F#4:4". After the colon stands the length in
/// beats, which holds until another is given; "-" is a rest, and a leading "," plays a note softly.
/// Throws `std::invalid_argument` on a word it cannot read, or a bar line off the beat.
Recipe Tune(Instrument instrument, std::string_view notes, Manner manner);

}  // namespace Orvessa::Keepwright::Content::Sound
