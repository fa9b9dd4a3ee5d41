// What tells the general in a raid. It shows only once a troop has been promoted.
#pragma once

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/widget_effects.hpp"
#include "screens/hero/generals.hpp"

namespace Orvessa::Keepwright {

/// The general's badge, the button of its ultimate, and a line for announcements.
class ZARN_BattleHUD : public Component {
public:
    /// Builds it, once a scene, for the general selected then.
    static void Ensure();
    /// It fades in and out within two seconds, and replaces the one on show.
    static void Announce(std::string_view message, Color color);

private:
    void OnCreated() override;
    void Update() override;

    void BuildBadge() const;
    void BuildUltimateButton();
    void BuildToast();
    /// Selects the ultimate's spell on the deploy bar.
    void OnUltimate() const;

    static inline Handle<ZARN_BattleHUD> instance_;

    const ZARN_GeneralDef& def_ = ZARN_Generals::Selected();
    Handle<Canvas> canvas_;
    Handle<Label> toast_;
    Handle<CanvasGroup> toastGroup_;
    float toastLeft_ = 0;  ///< seconds
};

/// Opacity at a share `done` of something's life: it rises until `shown`, and falls from `leaving`.
float FadeInAndOut(float done, float shown, float leaving);

/// Dresses a troop as the general: an aura, a nameplate, and the general's figure for its own.
class ZARN_HeroMark : public Component {
public:
    void Setup(Color color, std::string_view generalName);

private:
    void LateUpdate() override;

    void HideOwnSprites() const;
    void AddAura(Color color);
    void AddNameplate(Color color, std::string_view generalName);
    void AddFigure() const;

    Handle<Node> aura_;
    Handle<Node> plate_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
