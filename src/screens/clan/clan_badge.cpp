#include "screens/clan/clan_badge.hpp"

#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

ClanBadge ClanBadge::Add(Handle<Node> parent, const Placement& placement) {
    const Handle<Node> root = AddRect(parent, "Badge", placement);
    const ClanBadge badge{._background = AddIcon(root, "Cloth", {}, Art("Clan/cloth")),
                          ._icon = AddIcon(root, "Pattern", {}, Art("Clan/pattern_0"))};
    AddIcon(root, "Trim", {}, Art("Clan/trim"));
    return badge;
}

void ClanBadge::Show(const Data::Clan& clan) const {
    const int pattern = clan.pattern >= 0 && clan.pattern < kPatterns ? clan.pattern : 0;
    _icon->sprite = Art(fmt::format("Clan/pattern_{}", pattern));
    _icon->color = Tools::HexToColor(clan.patternColor).value_or(kBlack);
    _background->color = Tools::HexToColor(clan.backgroundColor).value_or(kWhite);
}

}  // namespace Orvessa::Keepwright
