// Notes are written {hertz, seconds, glide}.
#include "content/generator/sound/gestures.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

/// The first instant of a blow, which is heard through the music and on small loudspeakers.
Recipe Crack() {
    return Play(Burst, {6000, 0.016f});
}

}  // namespace

// Weight divides the pitch and multiplies the time: at 2 the rush starts from 650 hertz and lasts
// 0.44 seconds, at the 0.45 of `Dart` it starts from about 2900 and lasts 0.1. As a divisor, here
// and in the blows below, it must be above zero.
Recipe Swing(float weight) {
    return Play(Whoosh, {1300 / weight, 0.22f * weight, 0.4f});
}

// The ring of the blade keeps its 0.35 seconds at any weight. At weight 1 it sounds from 0.05 to
// 0.4 seconds, on past the rush, which ends at 0.22.
Recipe BladeSwing(float weight) {
    return Swing(weight) + Play(Whoosh, {4200 / weight, 0.18f * weight, 0.6f}).Gain(0.35f) +
           Play(Clang, {2300 / weight, 0.35f}).After(0.05f).Gain(0.14f);
}

// `WoodHit` and `StoneHit` take this in at a lower gain, and `Slam` gets it through `StoneHit`, so
// a change here is heard in those too. Its crack reaches `WoodHit` at 0.6 * 0.45 = 0.27.
Recipe BodyHit(float weight) {
    return Play(Drum, {130 / weight, 0.14f * weight}).Gain(0.8f) +
           Play(Burst, {1100 / weight, 0.09f}) + Crack().Gain(0.6f);
}

Recipe WoodHit(float weight) {
    return Play(Knock, {330 / weight, 0.14f * weight}) + BodyHit(weight).Gain(0.45f) +
           Play(Crackle, {1900 / weight, 0.11f * weight}).Gain(0.5f);
}

Recipe StoneHit(float weight) {
    return Play(Burst, {2400 / weight, 0.07f}) +
           Play(WoodBlock, {1150 / weight, 0.045f}).Gain(0.6f) + BodyHit(weight).Gain(0.35f) +
           Play(Crackle, {1400, 0.22f * weight}).After(0.03f).Gain(0.3f);
}

Recipe MetalHit(float weight) {
    return Play(Clang, {1050 / weight, 0.5f * weight}) + Play(Burst, {3200, 0.04f}).Gain(0.6f);
}

Recipe IceBreak(float weight) {
    return Play(Burst, {3600 / weight, 0.1f}) +
           Play(Tinkle, {2900 / weight, 0.32f * weight}).Gain(0.7f);
}

// The stone is made heavier than the slam itself: a slam of 1.7 holds a `StoneHit` of 2.72, whose
// burst falls to about 880 hertz.
Recipe Slam(float weight) {
    return Play(Drum, {78 / weight, 0.45f * weight}) +
           Play(Rumble, {190, 0.55f * weight}).Gain(0.6f) + StoneHit(1.6f * weight).Gain(0.7f);
}

Recipe Explosion(float weight) {
    return Play(Drum, {70 / weight, 0.4f}).Gain(0.7f) + Play(Burst, {1100, 0.5f * weight, 0.25f}) +
           Play(Rumble, {200, 0.8f * weight, 0.4f}).Gain(0.9f);
}

// Weight stretches the rumble alone. The crackle, burst and rumble start 0.03 seconds apart, so
// the sharp edge is heard before the roll.
Recipe Thunder(float weight) {
    return Play(Crackle, {2600, 0.16f}) + Play(Burst, {1900, 0.35f, 0.25f}).After(0.03f) +
           Play(Rumble, {170, 1.2f * weight, 0.45f}).After(0.06f).Gain(0.8f);
}

// The second voice lies 1.42 times higher, 170 hertz over 120 at weight 1. That is close to a
// tritone, so the two grate on each other and do not blend into a chord.
Recipe Roar(float weight) {
    const Recipe voice = Play(Throat, {120 / weight, 0.85f * weight, 0.65f});
    return voice + voice.Pitched(1.42f).Gain(0.5f) + Play(Rumble, {180, weight}).Gain(0.4f);
}

Recipe Fire(float seconds) {
    return Play(Whoosh, {330, seconds * 0.7f, 2.2f}) + Play(Rumble, {240, seconds}).Gain(0.6f) +
           Play(Crackle, {2800, seconds}).After(0.05f).Gain(0.4f);
}

Recipe Water(float seconds) {
    return Play(Whoosh, {1500, seconds, 0.45f}) +
           Play(Bubbles, {750, seconds}).After(0.04f).Gain(0.4f);
}

// One rush rises while a later one falls. The second starts after a quarter of `seconds`, so the
// whole lasts 1.25 times what the caller asks for.
Recipe Gale(float seconds) {
    return Play(Whoosh, {420, seconds, 2.6f}) +
           Play(Whoosh, {1700, seconds, 0.4f}).After(seconds / 4).Gain(0.6f);
}

Recipe Hiss(float seconds) {
    return Play(Whoosh, {5200, seconds, 0.75f});
}

Recipe Venom(float seconds) {
    return Play(Bubbles, {300, seconds}) + Hiss(seconds).Gain(0.4f);
}

// The rush outlasts the argument: `Gather(0.7f)` sounds for 0.98 seconds, and the drone under it
// stops at 0.56.
Recipe Gather(float seconds) {
    return Play(Drone, {147, seconds * 0.8f, 2}).Gain(0.45f) +
           Play(Whoosh, {450, seconds * 1.4f, 5});
}

Recipe Release() {
    return Play(Burst, {1700, 0.4f, 0.25f}) + Play(Whistle, {520, 0.28f, 0.35f}).Gain(0.3f) +
           Play(Drum, {110, 0.2f}).Gain(0.5f);
}

Recipe Blessing() {
    return Tune(Bell, "G5 A5 D6 E6 G6", {.beatSeconds = 0.075f, .ringSeconds = 1.1f}).Gain(0.6f) +
           Play(Drone, {392, 0.7f}).Gain(0.35f);
}

Recipe TempleBell() {
    return Play(Gong, {196, 2.6f}) + Play(Bell, {392, 2}).Gain(0.5f);
}

Recipe Cloth() {
    return Play(Whoosh, {1900, 0.11f, 0.6f}).Repeated(2, 0.07f);
}

Recipe Footfall() {
    return Play(Drum, {95, 0.08f}) + Play(Crackle, {1300, 0.06f}).Gain(0.45f);
}

Recipe Bowstring() {
    return Play(Lute, {165, 0.24f}) + Play(WoodBlock, {620, 0.04f}).Gain(0.6f) +
           Swing(0.6f).Gain(0.6f);
}

Recipe Dart() {
    return Swing(0.45f) + Play(Whistle, {3000, 0.11f, 0.65f}).Gain(0.18f);
}

Recipe Chain() {
    return Play(Tinkle, {1700, 0.36f}) + Play(Crackle, {3600, 0.3f}).Gain(0.5f);
}

Recipe Tap() {
    return Play(Knock, {420, 0.075f});
}

Recipe CoinsFalling(std::string_view notes) {
    return Play(Tinkle, {2700, 0.24f}) +
           Tune(Bell, notes, {.beatSeconds = 0.08f, .ringSeconds = 0.4f}).Gain(0.35f);
}

Recipe GrainPouring(std::string_view notes) {
    return Play(Crackle, {4200, 0.3f}).Gain(0.7f) + Play(Whoosh, {3400, 0.36f, 0.7f}).Gain(0.6f) +
           Tune(Zither, notes, {.beatSeconds = 0.09f, .ringSeconds = 0.6f}).Gain(0.5f);
}

// The blows fall at 0, 0.16 and 0.32 seconds, and the tune comes in at 0.46, just about where a
// fourth would have been.
Recipe Hammering() {
    return WoodHit(0.8f).Repeated(3, 0.16f) +
           Tune(Zither, "D4 G4 D5", {.beatSeconds = 0.07f, .ringSeconds = 0.9f})
               .After(0.46f)
               .Gain(0.5f);
}

Recipe MarchingDrum() {
    return Play(Drum, {190, 0.09f}) + Play(Burst, {2400, 0.02f}).Gain(0.35f);
}

}  // namespace Orvessa::Keepwright::Content::Sound
