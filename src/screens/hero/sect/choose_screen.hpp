// The panel on which a new player joins a sect.
#pragma once

#include <map>
#include <string>

#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The host opens it for a state without a sect, and closes it for one with. The player cannot.
class ChooseScreen : public HeroPanel {
public:
    static constexpr const char* kName = "choose";

    void Build() override { BuildChoose(); }
    /// It is opened by a state, and needs no other.
    void OnOpening() override {}

    /// Shows that sect large.
    void PreviewSect(const std::string& sectId);

    std::map<std::string, Handle<Button>> sectButtons;
    Handle<Button> btnJoin;

private:
    void BuildChoose();
    const ZarnSectDef* SettlePreview(const std::vector<ZarnSectDef>& sects);
    void AddSectCard(Handle<Node> root, const ZarnSectDef& sect, int index);
    void AddPreview(Handle<Node> root, const ZarnSectDef& sect);
    void AddRoutes(Handle<Node> root, const ZarnSectDef& sect);

    std::string previewSect;
    std::string pickRouteSect;  ///< the sect that `pickRoute` belongs to
    std::string pickRoute;
};

}  // namespace Orvessa::Keepwright
