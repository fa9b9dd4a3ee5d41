// The steps of the sect's effects.
#pragma once

#include "skills/con_lon/twister.hpp"

namespace Orvessa::Keepwright::Skills {

/// Three blades of wind call a twister onto the target.
struct ClwHoPhong {
    bool operator()(Seq& fx);

private:
    Twister twister_;
};

/// A twister rides with the hero.
struct ClwThanhPhong {
    bool operator()(Seq& fx);

private:
    Twister twister_;
    Vec3 last_{0};
};

/// A twister is hurled at the target.
struct ClwCuongPhong {
    bool operator()(Seq& fx);

private:
    Twister twister_;
    Vec3 start_{0};
};

/// The ultimate of the wind: two waves raise two twisters, which merge into a great one of snow.
struct ClwNgaoTuyet {
    bool operator()(Seq& fx);

private:
    void Sweep(Seq& fx, int wave);
    void Merge(Seq& fx);

    Twister twisters_[3];  ///< that of each wave, and the great one
};

/// The older form of it, in which the waves call lightning.
bool ClNgaoTuyet(Seq& fx);
/// How far the ultimate reaches from the hero, in metres.
float StormLength(const Aim& aim);

/// A sword of lightning falls on the target.
bool ClkCuongLoi(Seq& fx);

/// A charged seal on the target, and three strikes.
struct ClkThienTe {
    bool operator()(Seq& fx);

private:
    Vec3 pts_[3]{};
};

/// A charged aura follows the hero.
bool ClkDaoCot(Seq& fx);
/// A storm cloud over the target, eighteen strikes and a falling sword.
bool ClkCuuThien(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
