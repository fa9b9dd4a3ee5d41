// Leaves and grass: cut out by the texture, lit alike on both faces, and swayed by the wind.
#pragma name "ZARN/W3DFoliage"
#pragma queue Cutout
#pragma tag RenderType TransparentCutout
#pragma cull Off
#include "ZARN_World3D/town_surface.inc"

property float _Cutoff = 0.45;

uniform vec4 _W3DWeatherDim;
uniform vec4 _W3DWind;  // sway for each metre of height, its pace, and its direction

#ifdef VERTEX
void main() {
    vec3 relative = RelativePosition();
    vec3 world = ToWorld(relative);
    float gust = sin(GameTime() * _W3DWind.y + dot(world.xz, vec2(0.7, 0.45)));
    relative.xz += _W3DWind.zw * (_W3DWind.x * max(world.y, 0.0) * gust);

    // Light passes through leaves: none is as dark as its normal would make it.
    vec3 normal = normalize(WorldNormal() + vec3(0.0, 0.6, 0.0));
    ShadeVertex(relative, normal, (VertexColor() * _Color).rgb, _W3DWeatherDim);
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 texel = texture(_MainTex, vUv);
    if (texel.a < _Cutoff || IsSeenThrough()) discard;
    outColor = vec4(texel.rgb * vColor + vCover, 1.0);
}
#endif
