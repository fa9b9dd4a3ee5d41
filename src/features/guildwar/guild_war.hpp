// The screen of the guild war: two clans attack each other's bases for merit. Each clan also wears
// down a boss.
#pragma once

#include "engine/ui/scroll_view.hpp"
#include "features/guildwar/guild_war_model.hpp"
#include "launch/option.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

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
    static void LeaveForBattle();

    Handle<Canvas> canvas;
};

}  // namespace Orvessa::Keepwright
