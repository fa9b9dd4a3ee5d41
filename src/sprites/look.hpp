#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "engine/render/light.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The one way that 3D figures are lit: a key, a fill and a rim light, and a soft ambient.
class ZARN_Look {
public:
    static constexpr int CHAR_LAYER = 25;  ///< figures in the 3D world and in rooms

    // The key light's colour and intensity, which the weather starts from.
    static constexpr Color KEY_C{1, 0.93f, 0.82f};
    static constexpr NumberOption KEY_I{"-zarnlookkey", 1.05f};

    static DirectionalLight Key();
    static DirectionalLight Fill();
    static DirectionalLight Rim();

    /// Adds the children `prefix` + "Key", "Fill" and "Rim", which light only those layers.
    static std::array<Handle<Light>, 3> Rig(Handle<Node> parent, LayerMask layers,
                                            const std::string& prefix);
    /// Takes a layer away from every other light that there is now.
    static void Exclusive(int layer, std::span<const Handle<Light>> kept);
    /// Sets the ambient light of the whole scene.
    static void Ambient();

    /// The recipe, for the log.
    static std::string Line();
};

}  // namespace Orvessa::Keepwright
