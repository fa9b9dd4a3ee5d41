// The ground of the war map. A vertex's colour says how much of it is sand, forest floor, rock and
// dirt; the rest is grass. It fills the screen, so it is lit at its corners, and the forest's floor
// only lends its mean colour to the grass: a software rasteriser skips no texture read.
#pragma name "ZARN/KvTerrain"
#pragma keywords _NORMALMAP
#pragma queue Opaque
#pragma tag RenderType Opaque
#include "ZARN_World3D/war_air.inc"
#include "ZARN_World3D/skill_light.inc"

property sampler2D _Grass;
property sampler2D _Forest;
property sampler2D _Rock;
property sampler2D _Sand;
property sampler2D _Dirt;
property sampler2D _Cloud;
// Their relief, which is read with _NORMALMAP only.
property sampler2D _GrassN = normal;
property sampler2D _ForestN = normal;
property sampler2D _RockN = normal;
property sampler2D _SandN = normal;
property sampler2D _DirtN = normal;
property float _Tile = 9;  // metres that one picture covers

// The clouds' place, their darkness, and the metres that their picture covers.
uniform vec4 _KvCloud;

VARYING vec4 vShares;  // sand, forest, rock, dirt
VARYING vec2 vUv;
VARYING vec3 vLight;
VARYING vec3 vGrassTint;
VARYING vec3 vEarth;
VARYING float vHaze;
#ifdef _NORMALMAP
VARYING vec3 vNormal;
VARYING vec3 vPosition;
#endif

// The paving is laid so much smaller than the rest that no slab is longer than a man.
const float kStones = 2.2;

#ifdef VERTEX
const float kExposure = 0.62;  // a picture shows about as it was painted
const vec3 kSunnyGrass = vec3(1.16, 1.16, 0.88);
const vec3 kLushGrass = vec3(0.88, 1.04, 0.82);
const vec3 kEarthTint = vec3(1.16, 1.03, 0.84);

vec3 MeanOf(sampler2D picture) { return textureLod(picture, vec2(0.5), 16.0).rgb; }

float CloudShade(vec3 world) {
    vec2 place = (world.xz + _KvCloud.xy) / max(_KvCloud.w, 1.0);
    return _KvCloud.z > 0.0 ? _KvCloud.z * textureLod(_Cloud, place, 0.0).r : 0.0;
}

void main() {
    vec3 relative = RelativePosition();
    vec3 world = ToWorld(relative);
    vec3 normal = WorldNormal();
    gl_Position = ToClip(relative);
    vUv = aPosition.xz / _Tile;
    vShares = aColor;
    // Broad patches, so that the eye finds no repeating picture from above.
    float patches = sin(aPosition.x * 0.071 + sin(aPosition.z * 0.043) * 2.0) *
                    sin(aPosition.z * 0.057 + sin(aPosition.x * 0.031) * 2.0);
    vLight = WarLight(normal, CloudShade(world)) * (kExposure * (1.0 + 0.1 * patches)) +
             SkillLight(world, normal);
    vEarth = MeanOf(_Dirt) * kEarthTint;
    // Under trees the grass is thin and shows some of the floor.
    vec3 forest = mix(kLushGrass * 0.84, MeanOf(_Forest) / max(MeanOf(_Grass), 0.01), 0.25);
    vGrassTint = mix(mix(kLushGrass, kSunnyGrass, 0.5 + 0.5 * patches), forest, aColor.g);
    vHaze = Haze(relative);
#ifdef _NORMALMAP
    vNormal = normal;
    vPosition = relative;
#endif
}
#endif

#ifdef FRAGMENT
#ifdef _NORMALMAP
// How much more, or less, of the sun a bump catches than the level ground around it.
float Relief(float dirt) {
    vec3 bump = mix(texture(_GrassN, vUv).rgb, texture(_ForestN, vUv).rgb, vShares.g);
    bump = mix(bump, texture(_SandN, vUv).rgb, vShares.r);
    bump = mix(bump, texture(_RockN, vUv * 0.37).rgb, vShares.b);
    bump = mix(bump, texture(_DirtN, vUv * kStones).rgb, dirt);
    vec3 normal = normalize(vNormal);
    vec3 sun = normalize(_SunDir.xyz);
    vec3 bumped = BumpedNormal(normal, vPosition, vUv, bump, 1.0);
    return (max(dot(bumped, sun), 0.0) + 0.6) / (max(dot(normal, sun), 0.0) + 0.6);
}
#endif

void main() {
    vec3 color = texture(_Grass, vUv).rgb;
    // Bright blades stand over the edge of whatever lies beside them.
    float blades = (color.g - 0.5) * 0.8;
    color *= vGrassTint;
    color = mix(color, texture(_Sand, vUv).rgb, vShares.r);
    color = mix(color, texture(_Rock, vUv * 0.37).rgb, vShares.b);
    float dirt = clamp(vShares.a * 1.8 - 0.4 - blades, 0.0, 1.0) * min(vShares.a * 6.0, 1.0);
    // Feet have carried earth over the stones.
    color = mix(color, mix(vEarth, texture(_Dirt, vUv * kStones).rgb, 0.5), dirt);
#ifdef _NORMALMAP
    color *= Relief(dirt);
#endif
    outColor = vec4(mix(color * vLight, _KvFogCol.rgb, vHaze), 1.0);
}
#endif
