// The home screen's button for the generals, and the panel in which one is chosen. Players do not
// get it: `ZARN_Generals::HISTORICAL_ENABLED` is off.
#pragma once

#include "screens/hero/generals.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class ZARN_HomeGenerals : public Component {
public:
    static void Boot();

private:
    static inline Handle<ZARN_HomeGenerals> _i;

    void Start() override;
    void Update() override;

    void BuildOpenButton();
    void BuildPanel();
    void AddToRail(Handle<Node> root, const ZARN_GeneralDef& general);

    void Open();
    void Close() { panelCanvas->GetNode()->SetActive(false); }
    void Pick(std::string_view key);
    /// Makes the viewed general the commander.
    void Choose();
    void Refresh();

    Handle<Canvas> openCanvas;
    Handle<Canvas> panelCanvas;
    Handle<Image> openFace;
    std::vector<Handle<Image>> railRing;  ///< in the order of the table, as are the buttons
    std::vector<Handle<LayoutRect>> railRect;
    Handle<LayoutRect> stage;
    std::string viewing;
};

}  // namespace Orvessa::Keepwright
