// The model of a flying dragon.
#pragma once

#include "skills/toolkit/prop.hpp"
#include "skills/voz_eved/dragon/dragon_spine.hpp"

namespace Orvessa::Keepwright::Skills {

enum class DragonDetail { Full, Low };

/// Hidden until it is shown. Without a model every call does nothing.
class DragonBody {
public:
    DragonBody() = default;
    /// `length` is in metres.
    DragonBody(Seq& fx, DragonDetail detail, float length);

    explicit operator bool() const { return spine_.has_value(); }

    void Show() const;
    /// The tip of its nose is `sHead` metres along the way.
    void Fly(const FlightPath& path, float sHead, Vec3 flight, float seconds);
    /// Where and how large it is, for developers.
    std::string Describe() const;
    /// Hides it at 0. `burst` makes it flare up.
    void Fade(float fade, float burst) const;

private:
    SkA model_;
    std::optional<DragonSpine> spine_;
};

}  // namespace Orvessa::Keepwright::Skills
