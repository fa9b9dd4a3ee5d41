// The player's sect seal, stamped behind a victory.
#pragma once

#include <string>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// Fades its node's image in, and keeps it turning and breathing.
class ZARN_ResultSeal : public Component {
public:
    /// How many have been stamped since the start.
    static inline int Shown = 0;

    /// The texture of the player's seal; empty while seals are off or there is no sect.
    static std::string OwnPath();

    struct Look {
        float size = 560;
        float alphaMul = 1;
    };
    /// Behind the title of an end panel, which may have none. A defeat hides an earlier seal.
    static void Apply(Handle<Node> endPanel, Handle<LayoutRect> title, bool victory,
                      const Look& look);
    /// On the loot card.
    static void Card(Handle<Node> card, bool victory);
    /// Starts the fade of a picture that was made elsewhere.
    static void Init(Handle<Node> picture, float alphaMul = 1);

private:
    void Update() override;
    void Pose();

    Handle<Image> im;
    float t = 0;   ///< unscaled seconds since it was stamped
    float am = 1;  ///< multiplies its alpha
};

}  // namespace Orvessa::Keepwright
