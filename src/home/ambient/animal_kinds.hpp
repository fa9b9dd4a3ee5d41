// The wild animals that come near the town.
#pragma once

#include <map>

#include "engine/render/assets/model.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Only that kind comes, and soon.
inline constexpr TextOption OnlyAnimal{"-zarnanimal"};

struct AnimalKind {
    std::string_view id;
    std::string_view mesh;  ///< its model, below `ZARN_LIFE/`
    float hMul = 1;         ///< its height, of a villager's
    float walk = 1;         ///< metres a second
    float run = 1;
};

inline constexpr AnimalKind KINDS[] = {
    {.id = "rabbit", .mesh = "W_ANI_RABBIT", .hMul = 0.38f, .walk = 1.6f, .run = 2.4f},
    {.id = "boar", .mesh = "W_ANI_BOAR", .hMul = 0.6f, .walk = 1.1f, .run = 2.2f},
    {.id = "deer", .mesh = "W_ANI_DEER", .hMul = 0.95f, .walk = 0.9f, .run = 4},
    {.id = "wolf", .mesh = "W_ANI_WOLF", .hMul = 0.55f, .walk = 1.5f, .run = 4.5f},
    {.id = "tiger", .mesh = "W_ANI_TIGER", .hMul = 0.62f, .walk = 1.1f, .run = 5},
};

/// Null when there is no such kind.
const AnimalKind* FindAnimal(std::string_view id);

/// The next to come: wolves at dusk and at night only, and tigers at night only.
const AnimalKind& PickAnimal();

/// By name in capitals, without what a modelling program puts before a "|".
using AnimalClips = std::map<std::string, Ref<AnimationClip>, std::less<>>;
/// The clips of a model below `ZARN_LIFE/`.
AnimalClips LoadAnimalClips(std::string_view mesh);

/// What shows of a kind. Without `src` its model is missing.
struct AnimalModel {
    /// By name; none when the kind has no such clip.
    Ref<AnimationClip> Clip(std::string_view name) const;

    Ref<Model> src;
    AnimalClips clips;
    Ref<Material> material;
};
const AnimalModel& ModelOf(const AnimalKind& kind);

/// A kind's clips in one line: their lengths, and how far they turn the bones.
std::string ClipReport(std::string_view id);

// ---- How each kind of animal passes the time on its way

enum class AnimalMood {
    Calm,
    Alert,     ///< a deer that has heard something,
    Startled,  ///< and then runs off
    Fleeing,   ///< from a raid
};

struct AnimalMind {
    AnimalMood phase = AnimalMood::Calm;
    float t = 0;  ///< seconds since it came
    // Game time.
    float stepUntil = 0;   ///< it walks on,
    float pauseUntil = 0;  ///< or stands
};

/// What it does in one frame.
struct AnimalAct {
    std::string_view clip;
    float speed = 0;  ///< metres a second; 0 when it stands
    // A sound that may go with the beginning of it.
    std::string_view call{};
    float callVolume = 0;
    float callChance = 1;
};

AnimalAct Behave(const AnimalKind& kind, AnimalMind& mind, float now);

}  // namespace Orvessa::Keepwright
