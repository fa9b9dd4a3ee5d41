// The strip on which the latest ad runs across the screen.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Over the home screen it runs below the top, and over the market along the bottom. A new line
/// replaces the running one. It outlives scenes.
class ZARN_RaoTicker : public Component {
public:
    static inline Handle<ZARN_RaoTicker> I;
    static inline std::string last;
    static inline int shown = 0;
    /// Something more urgent lies at its place over the home screen.
    static inline bool GivesWay = false;

    static void Boot();
    static void Show(std::string_view text, bool featured);

private:
    void OnCreated() override;
    void Update() override;

    void Build();
    /// In the display language, which may change while the line runs.
    void Write();
    void PlaceText(float progress);

    Handle<Canvas> cv;
    Handle<LayoutRect> strip;
    Handle<Label> txt;
    bool featured_ = false;
    float t0 = -100;  ///< when the line began, in real seconds
};

}  // namespace Orvessa::Keepwright
