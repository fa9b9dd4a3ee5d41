// Everything that makes a sound. Each turns one note into a wave that starts and ends at rest.
#pragma once

#include "content/generator/kit/sound/wave.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Sound {

struct Note {
    float hertz = 440;     ///< the pitch, or the middle of a noise's band
    float seconds = 0.3f;  ///< how long it is held, or takes to die away
    float glide = 1;       ///< the pitch at the end over that at the start; not for struck things
};

using Instrument = Wave (*)(Note note, Random& random);

// Struck and plucked.
Wave WoodBlock(Note note, Random& random);  ///< hollow: it has a clear pitch
Wave Knock(Note note, Random& random);      ///< on a board: it has hardly any
Wave Drum(Note note, Random& random);
Wave Gong(Note note, Random& random);
Wave Bell(Note note, Random& random);
Wave Clang(Note note, Random& random);   ///< a blade, a coin, armour
Wave Zither(Note note, Random& random);  ///< bright steel strings
Wave Lute(Note note, Random& random);    ///< round silk strings
/// Many small knocks, thinning out: embers, splinters, rubble.
Wave Crackle(Note note, Random& random);
/// Many small ringing knocks: ice, chains, coins.
Wave Tinkle(Note note, Random& random);
Wave Bubbles(Note note, Random& random);

// Blown, bent and sung.
Wave Flute(Note note, Random& random);
Wave Monochord(Note note, Random& random);  ///< one string, bent up into each note
Wave Horn(Note note, Random& random);
Wave Drone(Note note, Random& random);
Wave Whistle(Note note, Random& random);
Wave Chirp(Note note, Random& random);   ///< one syllable of a bird, no two alike
Wave Throat(Note note, Random& random);  ///< a rough open vowel: grunts, roars, creaking wood

// Noise.
Wave Whoosh(Note note, Random& random);  ///< swells and passes
Wave Burst(Note note, Random& random);   ///< starts at once and dies away
Wave Rumble(Note note, Random& random);  ///< the same, deep and uneven

}  // namespace Orvessa::Keepwright::Content::Sound
