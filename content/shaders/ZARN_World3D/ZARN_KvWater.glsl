// The sea and the rivers of the war map: clear over shallows, with foam along the shore.
#pragma name "ZARN/KvWater"
#pragma queue 2490
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma depth_write Off
#include "ZARN_World3D/war_air.inc"

property sampler2D _HMap;                         // the ground's heights; see `GroundHeight`
property vec4 _HRange = (-4, 4, 480, 320);        // the lowest and the highest of them; metres covered
property vec4 _SkyCol = (0.68, 0.76, 0.84, 1);

VARYING vec2 vMetres;
VARYING vec3 vRelative;
VARYING vec3 vLight;

#ifdef VERTEX
void main() {
    vRelative = RelativePosition();
    gl_Position = ToClip(vRelative);
    vMetres = aPosition.xz;
    vLight = WarLight(vec3(0.0, 1.0, 0.0), 0.0);
}
#endif

#ifdef FRAGMENT
const vec3 kShallow = vec3(0.24, 0.43, 0.41);
const vec3 kDeep = vec3(0.08, 0.22, 0.31);
const vec3 kFoam = vec3(0.62, 0.66, 0.65);

// Red has all heights. Green has those within half a metre of the water more finely, or the shore
// would have steps. The outermost texels have their middles on the map's edges.
float GroundHeight() {
    vec2 points = vec2(textureSize(_HMap, 0));
    vec2 place = (vMetres / _HRange.zw * (points - 1.0) + 0.5) / points;
    vec2 heights = texture(_HMap, place).rg;
    float fine = heights.g - 0.5;
    return mix(fine, mix(_HRange.x, _HRange.y, heights.r), smoothstep(0.3, 0.45, abs(fine)));
}

void main() {
    float time = GameTime();
    float depth = -GroundHeight();
    depth += 0.05 * max(-vMetres.y, 0.0);  // beyond the map, the sea only gets deeper

    // Two trains of waves that cross; their slopes tilt the surface.
    vec2 first = vec2(0.31, 0.18);
    vec2 second = vec2(-0.14, 0.37);
    vec2 slope = first * cos(dot(vMetres, first * 2.0) + time * 0.9) +
                 second * cos(dot(vMetres, second * 2.6) - time * 1.1);
    vec3 normal = normalize(vec3(slope.x * 0.16, 1.0, slope.y * 0.16));

    vec3 toViewer = TowardsViewer(vRelative);
    float glancing = 1.0 - max(dot(normal, toViewer), 0.0);
    vec3 color = mix(kShallow, kDeep, smoothstep(0.1, 3.0, depth)) * vLight;
    color = mix(color, _SkyCol.rgb, 0.1 + 0.5 * glancing * glancing * glancing);
    vec3 between = normalize(toViewer + normalize(_SunDir.xyz));
    color += uLightColors[0].rgb * 0.25 * pow(max(dot(normal, between), 0.0), 160.0);

    // A line of foam that laps at the shore.
    float lap = 0.16 + 0.05 * sin(time * 0.8 + vMetres.x * 0.25 + vMetres.y * 0.2);
    float foam = 1.0 - smoothstep(0.0, lap, abs(depth - 0.5 * lap));
    color = mix(color, kFoam * vLight, 0.4 * foam);

    float cover = smoothstep(-0.02, 0.9, depth) * 0.42 + 0.5;
    outColor = vec4(mix(color, _KvFogCol.rgb, Haze(vRelative)), max(cover, foam * 0.6));
}
#endif
