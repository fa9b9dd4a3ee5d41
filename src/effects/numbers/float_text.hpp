// The numbers and words that rise over a fight.
#pragma once

#include <optional>
#include <string_view>

#include "effects/numbers/float_kinds.hpp"
#include "effects/numbers/float_slots.hpp"
#include "engine/text/world_text.hpp"

namespace Orvessa::Keepwright {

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

/// One pooled text. It always lives out its life.
class ZARN_FloatText : public Component, public FloatKinds, public FloatSlots {
public:
    static Handle<ZARN_FloatText> Num(const FloatNumber& number);
    /// It steps aside for other young labels. Empty when the same word already shows there.
    static Handle<ZARN_FloatText> Spawn(const FloatLabel& label);
    static void Prewarm(int count);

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
