// The numbers and words that rise over a fight.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "effects/numbers/float_motion.hpp"
#include "engine/math/color.hpp"
#include "engine/text/world_text.hpp"

namespace Orvessa::Keepwright {

/// The kinds of floating number, and the look of each.
struct FloatKinds {
    enum class Kind { Label, Normal, Skill, Heal, Element, Crit, Dot, Reflect, Small };
    using Motion = FloatMotion;
    static constexpr int kKindCount = 9;

    static constexpr Color C_NORMAL{0.96f, 0.94f, 0.89f};
    static constexpr Color C_SKILL{1, 0.87f, 0.6f};
    static constexpr Color C_HEAL{0.52f, 1, 0.45f};
    static constexpr Color C_CRIT_TOP{1, 0.97f, 0.72f};
    static constexpr Color C_CRIT_BOT{1, 0.42f, 0.16f};
    static constexpr Color C_CRIT_OUT{0.32f, 0.02f, 0.02f};
    static constexpr Color C_POISON{0.74f, 0.6f, 0.98f};
    static constexpr Color C_BURN{1, 0.7f, 0.38f};
    static constexpr Color C_WIND{0.82f, 1, 0.98f};
    static constexpr Color C_REFLECT{0.86f, 0.84f, 0.74f};
    /// None, metal, wood, water, fire and earth.
    static constexpr std::array<Color, 6> C_ELEM{{{0.8f, 0.8f, 0.8f},
                                                  {1, 0.94f, 0.7f},
                                                  {0.4f, 0.84f, 0.6f},
                                                  {0.5f, 0.86f, 1},
                                                  {1, 0.45f, 0.24f},
                                                  {0.84f, 0.64f, 0.34f}}};

    // Font sizes in the world.
    static constexpr float E_NORMAL = 2.9f;
    static constexpr float E_SKILL = 3.15f;
    static constexpr float E_HEAL = 2.7f;
    static constexpr float E_CRIT = 5.8f;
    static constexpr float E_DOT = 2.05f;
    static constexpr float E_REFLECT = 2.1f;
    static constexpr float E_SMALL = 2.35f;
    // An element's number as a share of the main one, with and without the advantage.
    static constexpr float ELEM_ADV = 0.7f;
    static constexpr float ELEM_DIS = 0.6f;

    /// Greyer without the advantage.
    static Color ElemColor(int element, bool advantage);
    /// The size of the main number that an element's number goes with.
    static float MainE(bool skillHit) { return skillHit ? E_SKILL : E_NORMAL; }
    static const Motion& MotionOf(Kind kind);
};

/// A number whose kind gives its colour, size and motion.
struct FloatNumber {
    FloatKinds::Kind kind = FloatKinds::Kind::Normal;
    Vec3 at{0};
    std::string_view text;
    float rel = 1;  ///< scales labels, hits and heals; for `Element`, the main number's size
    int element = 0;
    bool advantage = true;
    Handle<Node> follow{};
    int dotKind = 0;  ///< 2 burns, 3 is wind, and the rest poison
};

/// A text in the caller's own colour and size.
struct FloatLabel {
    Vec3 at{0};
    std::string_view text;
    Color color = kWhite;
    float size = 1;
    float scale = 1;
};

/// One pooled text. It lives out its life, whatever becomes of its target, unless the fight ends.
class ZARN_FloatText : public Component, public FloatKinds, public FloatSlots {
public:
    static Handle<ZARN_FloatText> Num(const FloatNumber& number);
    /// It steps aside for other young labels. Empty when the same word already shows there.
    static Handle<ZARN_FloatText> Spawn(const FloatLabel& label);
    static void Prewarm(int count);
    /// Takes those back that are on show.
    static void ReleaseAll();

    Handle<WorldText> Text() const { return t_; }

    static inline std::array<int, kKindCount> KindCount{};
    static inline int Created = 0;
    static inline int Reused = 0;
    static inline int Live = 0;
    static inline int PeakLive = 0;
    static inline int Stacked = 0;
    static inline int Deduped = 0;

private:
    static Handle<ZARN_FloatText> Acquire(const FloatLabel& look);
    static Handle<ZARN_FloatText> TakeIdle();
    /// How many young labels crowd its place; nothing when it repeats one.
    static std::optional<int> Crowding(const FloatLabel& label, float height);

    void Update() override;
    void OnDisabled() override;
    /// Starts beside the numbers of its kind that are in its way.
    void StepAside();
    void Style();
    void Place();
    void Release();

    Handle<WorldText> t_;
    std::string given_;  ///< its text before any translation
    Kind kind_ = Kind::Label;
    bool profiled_ = false;  ///< made by `Num`
    Motion m_;
    float age_ = 0;
    Vec3 v_{0};  ///< a number's start offset; a label's velocity
    Vec3 origin_{0};
    Handle<Node> follow_;
    Vec3 offset_{0};  ///< from what it follows
};

}  // namespace Orvessa::Keepwright
