// The ground under the 3D town: grass, and five layers that two control textures lay over it.
// It fills the screen, and a software rasteriser skips no branch, so every texture read counts:
// it is lit at its vertices, and ruts and mud only lend their mean colour to the dirt.
#pragma name "ZARN/W3DGround"
#pragma keywords _THREE_GRASSES
// After all other solid things: what they hide of it is not shaded.
#pragma queue 2460
#pragma tag RenderType Opaque
#include "Engine/lighting.inc"
#include "ZARN_World3D/weather.inc"
#include "ZARN_World3D/skill_light.inc"

property sampler2D _Ctrl0;  // grass, bare earth, road, ruts
property sampler2D _Ctrl1;  // mud, paving, shade
property sampler2D _GrassA;
property sampler2D _GrassB;
property sampler2D _GrassC;
property sampler2D _Dirt;
property sampler2D _Noise;
property sampler2D _Ruts;
property sampler2D _Mud;
property sampler2D _Stone;
property vec4 _Origin = (0, 0, 1, 0);  // the control textures' corner and side, in metres
property vec4 _Tile = (8, 4, 6, 2);    // metres to a picture: grass and dirt, ruts, mud, stone
property vec4 _Grade = (1, 1, 0, 0);   // saturation, brightness, warmth, darkness of the shade

uniform vec4 _W3DWeatherDim;  // one less the weather's tint, and the snow cover

VARYING vec2 vMetres;
VARYING vec3 vLight;
VARYING vec3 vRutsTint;
VARYING vec3 vMudTint;

#ifdef VERTEX
// With a clear day's light and its set's own brightness, a picture shows as it was painted.
#ifdef _THREE_GRASSES
const float kExposure = 0.72;
#else
const float kExposure = 0.56;
#endif

vec3 MeanOf(sampler2D picture) { return textureLod(picture, vec2(0.5), 16.0).rgb; }

void main() {
    vec3 dirt = max(MeanOf(_Dirt), 0.01);
    vRutsTint = MeanOf(_Ruts) / dirt;
    vMudTint = MeanOf(_Mud) / dirt;

    vec3 relative = RelativePosition();
    gl_Position = ToClip(relative);
    vMetres = ToWorld(relative).xz;

    vec3 up = vec3(0.0, 1.0, 0.0);
    vec3 warmth = 1.0 + vec3(1.0, 0.0, -1.0) * _Grade.z;
    vLight = (AmbientLight(up) + DirectionalLight(up)) * warmth * WeatherLight(_W3DWeatherDim) *
             (kExposure * _Grade.y * CloudLight(ToWorld(relative)));
}
#endif

#ifdef FRAGMENT
const float kNoiseMetres = 46.0;
const float kSharpen = -0.6;  // seen at a slant, the blades would take too coarse a level
const vec3 kLuma = vec3(0.3, 0.59, 0.11);
const vec3 kShadyGrass = vec3(0.8, 0.87, 0.94);
const vec3 kSunnyGrass = vec3(1.2, 1.11, 1.0);
const vec3 kYardTint = vec3(0.92, 0.91, 0.88);
const vec3 kRoadTint = vec3(1.07, 1.06, 1.04);
const vec3 kSnow = vec3(0.9, 0.93, 0.97);
// Where a skill shines, the ground turns pale, so that the light shows its own hue: grass that only
// grew brighter would be lime.
const float kPaleness = 1.25;  // the brightness of the grey that it turns to
const float kPalesBy = 2.2;    // how much, for each unit of light
const float kPalest = 0.8;

vec3 Picture(sampler2D picture, float metres) {
    return texture(picture, vMetres * (1.0 / metres)).rgb;
}

vec3 Grass(vec3 noise) {
    vec3 grass = texture(_GrassA, vMetres * (1.0 / _Tile.x), kSharpen).rgb;
#ifdef _THREE_GRASSES
    grass = mix(grass, Picture(_GrassB, _Tile.x), smoothstep(0.5, 0.7, noise.g));
    grass = mix(grass, Picture(_GrassC, _Tile.x), smoothstep(0.55, 0.75, noise.b));
#endif
    return grass;
}

// Turns a soft weight into an edge, which lies farther in where `height` is above 0.
float Edge(float weight, float height) {
    return clamp((weight - 0.5 - height) * 7.0 + 0.5, 0.0, min(1.0, weight * 8.0));
}

void main() {
    vec2 place = (vMetres - _Origin.xy) / _Origin.z;
    vec4 earth = texture(_Ctrl0, place);
    vec3 extras = texture(_Ctrl1, place).rgb;
    vec3 noise = texture(_Noise, vMetres * (1.0 / kNoiseMetres)).rgb;

    vec3 grass = Grass(noise);
    vec3 color = grass * mix(kShadyGrass, kSunnyGrass, noise.r);

    // Bright blades stand over the edge of the earth.
    float blades = (grass.g - 0.55) * 3.2 + (noise.b - 0.5) * 0.45;
    float road = Edge(earth.b, blades + 0.12);
    float yard = Edge(earth.g, blades + 0.08);
    vec3 dirt = Picture(_Dirt, _Tile.x) * mix(kYardTint, kRoadTint, road);
    dirt *= mix(vec3(1.0), vRutsTint, earth.a * 0.7) * mix(vec3(1.0), vMudTint, extras.r * 0.7);
    color = mix(color, dirt, max(max(yard, road), max(earth.g, earth.b) * 0.25));

    vec3 stone = Picture(_Stone, _Tile.w);
    color = mix(color, stone, Edge(extras.g, (0.62 - stone.g) * 1.2));
    color *= 1.0 - extras.b * _Grade.w;

    color = mix(vec3(dot(color, kLuma)), color, _Grade.x * WeatherSaturation(_W3DWeatherDim));
    color = mix(color, kSnow, _W3DWeatherDim.a * (1.0 - 0.7 * earth.b));
    // A skill's light is far smaller than the ground's triangles.
    vec3 skills = SkillLight(vec3(vMetres.x, 0.0, vMetres.y), vec3(0.0, 1.0, 0.0));
    float lit = max(skills.r, max(skills.g, skills.b));
    color = mix(color, vec3(kPaleness * dot(color, kLuma)), min(kPalesBy * lit, kPalest));
    outColor = vec4(color * (vLight + skills), 1.0);
}
#endif
