// A text that names another player.
#pragma once

#include "engine/text/rich_text.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/i18n_runner.hpp"

namespace Orvessa::Keepwright {

/// The label is left untranslated as a whole, so that no name is: pass names through `Literal`, and
/// the game's own words through `ZARN_I18N::T`.
inline Handle<Label> AddQuote(Handle<Node> parent, std::string name, std::string_view text,
                              const Edges& edges, const HeroParts::TextLook& look) {
    const Handle<Label> label = HeroParts::AddText(parent, std::move(name), text, edges, look);
    label->SetOverflow(TextOverflow::Ellipsis);
    label->GetNode()->Add<Untranslated>();
    return label;
}

}  // namespace Orvessa::Keepwright
