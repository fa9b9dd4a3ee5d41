// The renderer's front: the drawing stage of the frame, captures, blits and settings.
#pragma once

#include <functional>

#include "engine/render/assets/render_texture.hpp"
#include "engine/render/record/screen_batch.hpp"

namespace Orvessa {

class Camera;

enum class DrawMode {
    Always,
    /// Culling, visibility, camera signals and counters all run, but pixels are made only for a
    /// capture, a read-back or a blit. This is also what happens while there is no device.
    OnDemand,
};

struct GraphicsSettings {
    DrawMode drawMode = DrawMode::Always;
    /// Of a `FrameSeries`, only each so-many-th frame is drawn and saved.
    int seriesEvery = 1;
    /// Anti-aliasing of the screen. A software rasteriser that draws every frame does without.
    int screenSamples = 1;
    /// The screen's cameras draw at this share of its width and height; the overlay stays sharp.
    float renderScale = 1;
    /// A texture with mipmaps is halved this many times when it is uploaded.
    int textureMipLimit = 0;
    float lodBias = 1;  ///< above 1 keeps detailed levels longer
    /// How many of them, the strongest, shine on a layer. Shaders have room for four.
    int pointLights = 4;
    int shadowMapSide = 1024;  ///< the largest; at 0 no light casts shadows
    bool softShadows = true;
    /// Swaps front and back faces, for a camera whose view matrix mirrors.
    bool invertCulling = false;
    /// Measures `RenderCounters::gpuMilliseconds`, for the probes.
    bool timeDevice = false;
};

namespace Graphics {

GraphicsSettings& Settings();

/// Begins a frame's picture and records every enabled camera, lowest depth first.
void DrawCameras();
/// Records one camera, between its two signals.
void DrawCamera(Camera& camera);
/// Takes screen geometry between `DrawCameras` and `FinishFrame`.
ScreenBatch& Overlay();
/// Completes the picture and, unless drawing on demand, makes its pixels.
void FinishFrame();
/// Copies the last finished picture into the window's back buffer.
void CopyToWindow();

/// The last finished picture, opaque and of the screen's size. Empty without a device.
Bitmap CaptureScreen();
/// Fills `copy` with the last finished picture, without waiting for it. Nothing without a device.
void CopyScreen(RenderTexture& copy);

/// Fills `destination` with `source`, through one pass of `material` if there is one. The shader
/// gets `source` as `_MainTex`.
void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& destination,
          const Ref<Material>& material = {}, int shaderPass = 0);

/// Has `blits` fill all of `destination` when its pixels are wanted, after the cameras so far have
/// drawn. A later call for the same texture takes the place of one that still waits.
void BlitWhenWanted(const Ref<RenderTexture>& destination,
                    std::function<void(const Ref<RenderTexture>&)> blits);

/// Forgets the last picture, settings, globals and ambient light; for tests and shutting down.
void Reset();

}  // namespace Graphics
}  // namespace Orvessa
