// The hero's wounds, as the player sees them heal.
#pragma once

#include <functional>
#include <string>

#include "data/army.hpp"
#include "data/economy.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// Each state sets the healing clock, and it runs on by itself until the next.
class ZARN_HeroInjuryUI {
public:
    /// Seconds in which health rises from nothing to full.
    static constexpr float FULL_SEC = Data::kHealingSeconds;
    /// A share of health that counts as full.
    static constexpr float kWhole = 0.995f;

    /// Real time at which the last state arrived; negative before the first.
    static inline float stateAt = -1;
    /// `Clock::Shift` at that time. It grows while the machine sleeps, and real time doesn't.
    static inline double shiftAt = 0;
    /// The health that the server let the hero enter the battle with: 0 is full, and a negative
    /// number knocked out.
    static inline int battleStart = 0;

    /// Follows the states and the starts of battles from now on.
    static void Hook();

    /// Seconds since the last state arrived.
    static float Since();
    /// Seconds until a knocked-out hero is back, at full health.
    static int KoLeft();
    /// He takes no part in the battle that is open, or that would open now.
    static bool IsOutOfAction();
    static float PctNow();
    static int FullLeft();
    static bool Hurt() { return KoLeft() >= 1 || PctNow() < kWhole; }

    /// Rounded down.
    static int Percent(float share);
    /// "2:05".
    static std::string Clock(int seconds);
    /// The status line of the hero's panels.
    static std::string Line();
    /// Writes the text anew each second until the hero has recovered.
    static void KeepCurrent(Handle<Label> label, std::function<std::string()> text);

    /// Gives the unit its start health. False, with a toast, when the hero may not fight.
    static bool PrepareDeploy(Data::Unit& hero);
    /// Puts a `ZARN_HeroInjurySlot` on the hero's slot of the deploy bar.
    static void DecorateSlot(Handle<Node> slot);
};

/// Veils its slot while the hero is knocked out, and writes how it is.
class ZARN_HeroInjurySlot : public Component {
private:
    void Start() override;
    void Update() override;
    void Refresh();

    Handle<Label> t;
    Handle<Image> dim;
    float next = 0;  ///< unscaled time of the next refresh
};

}  // namespace Orvessa::Keepwright
