/*
 * Builds the page of the guild war on an empty canvas: a veil, a centred page of the reference
 * size, the frame with its title and buttons, and then one body. The shared model decides which
 * body that is, from the server's state and the player's choice of view. Nothing is changed here;
 * a press calls back into ZARN_GuildWarUI, which has the page built again.
 */
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/views.hpp"
#include "features/parts/quote.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace GuildWarColors;
using enum TextAlign;

constexpr Color kDim{0, 0, 0, 0.72f};
constexpr Color kGround{0.09f, 0.07f, 0.055f, 0.98f};
constexpr const char* kWar = "BANG CHIẾN";
constexpr const char* kBoss = "BOSS BANG";

void AddFrame(Handle<Node> root) {
    const GuildWarModel& war = ZARN_GuildWarUI::war;
    const bool bossView = war.desk.bossView;
    AddEdgedCard(root, {160, 60, 1760, 1020}, kGround);
    std::string title = ZARN_I18N::T(bossView ? kBoss : kWar);
    // Until the first answer there is no state, and the title stands alone.
    if (war.state && !war.state->clanName.empty()) {
        title += "  ·  " + Literal(war.state->clanName);
    }
    AddQuote(root, "Title", title, {200, 76, 1100, 136},
             {.size = 46, .color = Kit::GOLD, .bold = true});
    // The tab carries the name of the other view. Its action holds the view that was drawn, so a
    // press leads to the one the label promised.
    AddButton(root, "Tab", bossView ? kWar : kBoss, {1300, 80, 1600, 132},
              {.size = 26, .primary = false}, [bossView] { ZARN_GuildWarUI::ShowBoss(!bossView); });
    AddButton(root, "Close", "X", {1630, 78, 1740, 134}, {.size = 32}, ZARN_GuildWarUI::Close);
}

void AddBody(Handle<Node> root) {
    constexpr Edges kNotice{160, 480, 1760, 540};
    const GuildWarModel& war = ZARN_GuildWarUI::war;
    // The order matters: each later test reads the state, and a player without a clan gets the
    // notice even if he had chosen the boss.
    if (!war.state) {
        AddText(root, "Wait", "Đang tải…", kNotice, {.size = 30, .color = INK, .align = Center});
    } else if (!war.state->inClan) {
        AddText(root, "NoClan", "Bạn chưa vào bang. Vào Bang Hội để tham gia Bang Chiến.", kNotice,
                {.size = 28, .color = INK, .align = Center});
    } else if (war.desk.bossView) {
        GuildWarViews::RenderBoss(root);
    } else if (war.state->enemies.empty()) {
        GuildWarViews::RenderRoster(root);
    } else {
        GuildWarViews::RenderMap(root);
    }
}

}  // namespace

void GuildWarViews::Draw(Handle<Node> canvas) {
    Kit::Veil(canvas, "Dim", kDim);
    const Handle<Node> screen = AddRect(canvas, "Root");
    ZARN_NoTheme::Mark(screen);
    const Handle<Node> root = AddRect(screen, "Page", Centered(kReferenceSize));
    AddFrame(root);
    AddBody(root);
}

// Tells whether a message was added, so that a caller can use the space otherwise.
bool GuildWarViews::AddMessage(Handle<Node> root, const Edges& edges, float size) {
    const ZarnGwarState& state = *ZARN_GuildWarUI::war.state;
    if (state.message.empty()) {
        return false;
    }
    AddText(root, "Msg", Untagged(state.message), edges,
            {.size = size, .color = state.ok ? OK : NO, .align = Center});
    return true;
}

}  // namespace Orvessa::Keepwright
