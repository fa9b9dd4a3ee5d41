// The row of buttons along the bottom of the home screen, and the hero's level at its top.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// It shows at home, to a player with a sect, while nothing else is open. Meanwhile it keeps the
/// daily quests fresh. A dot on a button counts what waits behind it.
class NavBar : public Component {
public:
    static inline Handle<NavBar> instance;

    /// Once `ZARN_SliceUI` is there.
    static void Boot();

    Handle<Node> homeCanvas;
    Handle<Button> btnSect, btnPve, btnGear, btnArmy, btnMerchant, btnDaily;

private:
    struct NavItem {
        Handle<LayoutRect> rt;
        float w = 0;
        std::function<bool()> show;
        std::function<std::string()> calls;  ///< the text of its dot; none: no dot
        Handle<Label> dot;
    };
    struct Entry;

    void OnCreated() override;
    void Update() override;
    void BuildHome();
    Handle<Button> AddItem(Handle<Node> root, const Entry& entry);
    void AddFeatures(Handle<Node> root);
    void LayoutNav();
    void ShowDots() const;

    static constexpr float kFirstDailyAsk = 2;

    std::vector<NavItem> nav;
    std::string navSig;  ///< "1" or "0" for each item, as it was last laid out
    float navT = 0;      ///< seconds to the next layout
    float dailyAskT = kFirstDailyAsk;
};

/// Writes the hero's level and experience over the player's.
class ZARN_HeroLevelHud {
public:
    /// Applies it after every state, and whenever a sync has written the player's.
    static void Hook();
    static void Apply();
};

}  // namespace Orvessa::Keepwright
