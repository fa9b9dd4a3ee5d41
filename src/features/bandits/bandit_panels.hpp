// What the player sees and presses of a raid: the banner, the choice of a tactic, and the reward.
#pragma once

#include <string>

#include "data/bandit_state.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// How the fight went, what it brought, and after a defeat what to try next.
std::string RewardText(const ZarnBanditResult& result);

/// The panels outlive scenes, and are made when the first raid comes.
class BanditPanels {
public:
    struct Actions {
        Action fight;
        std::function<void(BanditTactic)> fightWith;
        Action closeReward;
    };
    explicit BanditPanels(Actions actions) : actions_(std::move(actions)) {}

    void EnsureUi();

    /// The raid is announced, until `SetBanner` hides it.
    void Announce(const ZarnBanditStatus& raid);
    static void TellNews(const ZarnBanditStatus& raid);
    void SetBanner(bool shown) const;
    void SetMayFight(bool may) const;

    void OpenTactics(const ZarnBanditStatus& raid);
    void CloseTactics();

    void ShowReward(const ZarnBanditResult& result);
    /// While the player is elsewhere the reward waits unseen.
    void SetReward(bool shown) const;
    void HideReward() const;

private:
    void AddTactic(BanditTactic tactic);

    Actions actions_;
    Handle<Canvas> canvas;
    Handle<Node> root;
    Handle<Image> banner;
    Handle<Label> bannerText;
    Handle<Button> fightBtn;
    Handle<Image> rewardVeil;  ///< keeps presses from what lies below
    Handle<Image> reward;
    Handle<Label> rewardTitle;
    Handle<Label> rewardText;
    Handle<Button> rewardOk;
    Handle<Image> tacticPanel;
};

}  // namespace Orvessa::Keepwright
