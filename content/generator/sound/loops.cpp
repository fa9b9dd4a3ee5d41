#include "content/generator/sound/loops.hpp"

#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {
namespace {

constexpr float kSeconds = 6;
constexpr float kPeak = 0.7f;

/// The gesture, begun again and again at uneven moments and pitches so that no pulse is heard.
void WriteLoop(Output& output, const std::string& name, const Recipe& gesture) {
    Random random(name.size());
    Recipe whole;
    for (float start = 0; start < kSeconds; start += random.Range(0.12f, 0.34f)) {
        const Recipe once = gesture.Pitched(random.Range(0.75f, 1.3f));
        whole = whole + once.Gain(random.Range(0.6f, 1.0f)).After(start);
    }
    Wave wave = whole.Render(random);
    RemoveRumble(wave);
    wave = Looped(wave, SamplesIn(kSeconds));
    Amplify(wave, kPeak / Peak(wave));
    output.Write("ZARN_SFX3/" + name + ".wav", EncodeWav({&wave, 1}));
}

}  // namespace

void WriteLoops(Output& output) {
    WriteLoop(output, "fire_burn_loop_01",
              Play(Whoosh, {380, 1.3f}) + Play(Crackle, {2600, 0.9f}).Gain(0.6f));
    WriteLoop(output, "amb_fire_bed_01",
              Play(Whoosh, {170, 1.8f}) + Play(Crackle, {1100, 1.2f}).Gain(0.15f));
}

}  // namespace Orvessa::Keepwright::Content::Sound
