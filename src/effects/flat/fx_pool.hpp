// Lends sprite renderers to short effects, within a budget for each kind.
#pragma once

#include <array>
#include <string>

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// `CRITICAL` is never refused; the last two give way first when much is going on.
enum class FxCat { CRITICAL, HERO, CONTACT, SECONDARY, AMBIENT };

class ZARN_FxPool {
public:
    using ByCategory = std::array<int, 5>;
    static constexpr ByCategory CAP{9999, 10, 14, 16, 8};
    // The totals from which secondary and ambient sprites are refused.
    static constexpr int SOFT = 36;
    static constexpr int SOFT_AMB = 24;

    /// Off, nothing is refused or kept.
    static constexpr OnUnlessZero ON{"-zarnfxpool"};
    /// Empty when it is refused: the caller goes without.
    static Handle<SpriteRenderer> Get(FxCat category, std::string name);
    /// With the category that it was taken for.
    static void Release(Handle<SpriteRenderer> renderer, FxCat category);
    static void Prewarm(int count);

    /// How many are lent out.
    static int Total();
    static std::string Stats();
    static void ResetStats();

    static inline ByCategory Active{};
    static inline ByCategory Denied{};
    static inline ByCategory Spawned{};
    static inline int Created = 0;
    static inline int Reused = 0;
    static inline int Destroyed = 0;
    static inline int Peak = 0;
};

}  // namespace Orvessa::Keepwright
