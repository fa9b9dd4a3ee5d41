// The OpenGL ES 3.0 context that the window made current, as the renderer uses it.
#pragma once

#include <optional>

#include "engine/math/color.hpp"

namespace Orvessa {
class RenderTexture;
struct RenderPass;
}  // namespace Orvessa

namespace Orvessa::Gl {

struct Facts {
    bool software = false;  ///< the processor does the drawing
    bool floatTargets = false;
    int maxSamples = 1;
    int maxAnisotropy = 1;
};

/// Call once the context is current.
void OpenDevice();
/// Call before the context goes. Whatever was uploaded is uploaded again to the next device.
void CloseDevice();
bool IsDeviceOpen();
/// Changes whenever a device opens or closes.
int DeviceGeneration();
const Facts& DeviceFacts();

/// Clears the bound target; `depth` takes in the stencil.
void Clear(const std::optional<Color>& color, bool depth);
/// Makes the pixels of a pass.
void Draw(const RenderPass& pass, RenderTexture& target);
/// Fills the shadow map, for the passes that are drawn next.
void DrawShadowMap(const RenderPass& casters);
/// Sends what was drawn on its way; off screen no swap does.
void Flush();
/// Call after whatever has made pixels, other than the functions here.
void EndPass();
/// Ends the measuring of one frame and begins that of the next. Gives the milliseconds that the
/// device itself worked on an earlier frame, if it has finished one since and the driver tells.
std::optional<double> TimeFrame();

/// Copies a picture over the window's back buffer.
void CopyToWindow(RenderTexture& picture);
/// Fills `copy` with a picture, shrunken or enlarged to its size. An odd last row or column that
/// the copy has no room for is left out instead.
void CopyPicture(RenderTexture& picture, RenderTexture& copy);

}  // namespace Orvessa::Gl
