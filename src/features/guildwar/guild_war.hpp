// The screen of the guild war: two clans attack each other's bases for merit. Each clan also wears
// down a boss.
#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>

#include "data/guild_war_state.hpp"
#include "engine/ui/scroll_view.hpp"
#include "features/channel.hpp"
#include "launch/option.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The members that a clan's leader has marked for the war, before he registers them.
class TeamPick {
public:
    int TeamSize() const { return teamSize; }
    int Picked() const { return static_cast<int>(pick.size()); }
    bool IsFull() const { return Picked() == teamSize; }
    bool Has(std::int64_t member) const { return pick.contains(member); }

    /// A smaller team lets the surplus go.
    void SetSize(int size);
    /// Marks the member, or clears his mark. A full team takes nobody.
    void Toggle(std::int64_t member);
    void Clear() { pick.clear(); }
    /// Takes over a registered team. Before that, it drops those who may no longer be picked.
    void Follow(const ZarnGwarState& state);

    /// As they are registered: "12,15,40".
    std::string Ids() const;

private:
    int teamSize = 20;
    std::set<std::int64_t> pick;
};

/// What the screen knows: the server's last state, and what the player has chosen. Every answer
/// counts in `results`, but not the news that a war has moved on, and only some replace the state.
class GuildWarModel : public FeatureChannel<ZarnGwarState> {
public:
    GuildWarModel();

    /// Once, in an `Install`.
    void Listen();

    void AskState();
    /// Since the last answer, somebody has been in the clan for long enough to be picked.
    bool IsOutdated() const;
    /// Does nothing while the team is not full, or while an earlier registration is unanswered.
    void RegisterTeam();
    /// The battle screen follows when the server agrees.
    void Attack(std::int64_t base);
    /// Like an attack, but the base can only be looked at.
    void ScoutBase(std::int64_t base);

    /// What belongs to one account, and not to the server.
    struct Desk {
        TeamPick team;
        std::int64_t selected = 0;  ///< the base whose details are on show; 0 is none
        bool bossView = false;      ///< the boss is on show, not the war, also when it opens
        std::string lastResult;     ///< what the server said of the last attack
    };
    Desk desk;
    OrderLock registering;

    Signal<> changed;   ///< there is something new to draw
    Signal<> departed;  ///< the server has agreed to an attack or a visit

private:
    void OnAnswer(GuildWarOperation operation, ZarnGwarState answer);
    void Settle(const ZarnGwarState& answer);

    Subscriber subscriber_;
    std::optional<float> outdatedAt_;  ///< empty while a state is being asked for
};

/// Built anew after every answer and every choice. It outlives scenes.
class ZARN_GuildWarUI : public Component {
public:
    /// When it is off, the clan's war button opens the war of the base game.
    static constexpr OnUnlessZero On{"-zarngwarui"};

    static inline Handle<ZARN_GuildWarUI> I;
    static inline GuildWarModel war;

    static void Install();
    static void Open();
    static void Close();
    static bool IsOpen();
    /// Builds an open page again, at once or after the present press.
    static void Rebuild();

    /// Shows the details of a base; 0 is none.
    static void Select(std::int64_t base);
    static void ShowBoss(bool shown);
    /// Leaves for the boss's camp, if the boss stands and a try is left.
    static void FightBoss();

    /// A list that is still where the player had scrolled to after the page has been built anew.
    struct KeptList {
        Handle<ScrollView> list;
        Vec2 place{0.0f};

        void Remember();
        /// Adds the list `name` with the content `name` + "Content", and gives that.
        Handle<Node> Scroll(Handle<Node> root, const std::string& name, const Edges& edges,
                            float contentHeight);
    };
    KeptList mapScroll;
    KeptList listScroll;

private:
    void Update() override;

    static void LeaveForBattle();
    /// Nor does it open again when a visit ends.
    static void CloseForGood();
    /// As it was left.
    static void Show();

    bool isStale_ = false;
    bool visiting_ = false;  ///< a base is being looked at, and the war opens again after that
    Handle<Canvas> canvas;
};

}  // namespace Orvessa::Keepwright
