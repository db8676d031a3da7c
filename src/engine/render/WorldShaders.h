/*
 * Holds the GLSL sources that turn instances, sky, water, spots and full-screen filters into
 * pixels. instanceVertexShader gives out position, normal, colour and glow under the names that
 * the solid, water and body shaders take in, while sky and filters make their only triangle from
 * gl_VertexID. The solid and water sources aren't complete alone: their switches, and names such
 * as TEXEL, Solidness and sunColor, must come from text put ahead of them. Both fade into fogColor
 * by the same curve, where 0.5 becomes 0.75. The lamp loop adds its first entry even if lightCount
 * is 0.
 */
#pragma once

// The shaders of WorldPainter. Light is added up in linear space, approximated by squaring colours.
namespace Render
{

inline const char* const instanceVertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 vertexColor;
layout(location = 3) in mat4 matrix;
layout(location = 7) in vec4 instanceColor;
layout(location = 8) in float instanceGlow;
uniform mat4 viewProjection;
uniform bool capsule;
uniform vec2 shift; // in clip space, for outlines
out vec3 worldPosition;
out vec3 worldNormal;
out vec4 color;
out float glow;
void main()
{
    vec3 lengths = vec3(length(matrix[0]), length(matrix[1]), length(matrix[2]));
    vec3 point = position;
    vec3 turned = normal / max(lengths * lengths, vec3(1e-12));
    if (capsule)
    {
        float end = sign(position.y), cap = position.y - 0.5 * end;
        point.y = lengths.y > lengths.x ? (cap * lengths.x + end * (lengths.y - lengths.x) * 0.5) / lengths.y : cap;
        turned = normal / max(lengths, vec3(1e-6));
    }
    vec4 world = matrix * vec4(point, 1);
    worldPosition = world.xyz;
    worldNormal = mat3(matrix) * turned;
    bool plain = instanceGlow > 1.0;
    color = plain ? vec4(mix(vertexColor.rgb, instanceColor.rgb, 0.6), instanceColor.a) : vertexColor * instanceColor;
    glow = plain ? instanceGlow - 1.0 : instanceGlow;
    gl_Position = viewProjection * world;
    gl_Position.xy += shift * gl_Position.w;
})";

// Has no main of its own: it goes ahead of a shader that calls Sky, and also declares toSun and
// sunColor for it. The direction must have length 1, as its y serves as the height and its dot
// product with toSun as a cosine. Below the horizon the height is clamped to 0, which leaves
// skyHorizon. A height of 0.01 mixes in only 0.1 * 0.1 = 0.01 of skyTop, while 0.25 already mixes
// in 0.5. The eighth power keeps the glow close to the sun.
inline const char* const skyFunction = R"(
uniform vec3 skyTop, skyHorizon, toSun, sunColor;
vec3 Sky(vec3 direction)
{
    float sun = max(dot(direction, toSun), 0.0);
    float high = clamp(direction.y, 0.0, 1.0);
    vec3 color = mix(skyHorizon, skyTop, sqrt(high) * min(high * 10.0, 1.0)); // the haze has no sharp edge
    float sun4 = sun * sun * sun * sun;
    return color + sunColor * sun4 * sun4 * 0.12;
})";

// Built with SHADOWS, HOLES, TRACES, GRAIN and SHINE set.
inline const char* const solidFragmentShader = R"(
in vec3 worldPosition;
in vec3 worldNormal;
in vec4 color;
in float glow;
uniform vec3 eye, toSun, sunColor, ambientSky, ambientGround, fogColor;
uniform vec2 fogRange; // start, 1 / length
uniform bool flatShaded;
uniform mat4 toShadow;
uniform sampler2DShadow shadowMap;
#if GRAIN
uniform sampler2D noise;
#endif
// The arrays are longer than needed: compilers unroll a short loop, and a software renderer then computes unused lights.
uniform int lightCount;
uniform vec4 lightPlaces[64]; // w = 1 / range
uniform vec3 lightColors[64];
vec3 Lamp(vec4 place, vec3 color, vec3 normal)
{
    vec3 way = place.xyz - worldPosition;
    float away = length(way), fade = max(1.0 - away * place.w, 0.0);
    return color * (fade * fade * max(dot(normal, way) / max(away, 1e-4) * 0.8 + 0.2, 0.0));
}
out vec4 result;

float Lit(vec3 normal)
{
    vec3 at = (toShadow * vec4(worldPosition + normal * 0.06, 1)).xyz;
    vec2 away = abs(at.xy - 0.5) * 2.0;
    float sum = texture(shadowMap, at + vec3(-0.35, -0.9, 0) * TEXEL) + texture(shadowMap, at + vec3(0.9, -0.35, 0) * TEXEL)
        + texture(shadowMap, at + vec3(-0.2, 0.9, 0) * TEXEL);
    return mix(sum / 3.0, 1.0, smoothstep(0.8, 1.0, max(away.x, away.y)));
}

#if TRACES
uniform float thinnest; // what is more transparent isn't drawn
#endif

void main()
{
    float alpha = color.a;
#if HOLES
    float solid = Solidness(worldPosition - eye);
    float whole = trace > 0.0 ? 0.99 : 0.5; // grass leaves no trace, so it has a sharp edge
    if ((solid < whole) != bool(TRACES))
        discard;
#endif
#if TRACES
    alpha = max(solid, Trace(worldPosition - eye, color.rgb));
    // Where nothing of a room's wall shows, its depth still hides the faint shapes behind it.
    if (alpha <= thinnest * (1.0 - 2.0 * InRoom()))
        discard;
#endif
    vec3 normal = flatShaded ? cross(dFdx(worldPosition), dFdy(worldPosition)) : worldNormal;
    normal = normalize(normal);
    vec3 toEye = eye - worldPosition;
    if (dot(normal, toEye) < 0.0)
        normal = -normal;
    vec3 light = mix(ambientGround, ambientSky, normal.y * 0.5 + 0.5);
    float sun = max(dot(normal, toSun), 0.0);
#if SHADOWS
    sun *= Lit(normal);
#endif
    light += sunColor * sun;
    int i = 0;
    do // a software renderer would go once too often through a loop that asks first
        light += Lamp(lightPlaces[i], lightColors[i], normal);
    while (++i < lightCount);
    vec3 own = color.rgb;
#if GRAIN
    float near = 1.0 - min(length(toEye) * 0.03, 1.0);
    own *= 1.0 + (texture(noise, worldPosition.xz * 0.9).r - 0.5) * 0.34 * near;
#endif
    vec3 shown = own * sqrt(mix(light, vec3(1), glow));
#if SHINE
    float bright = max(own.r, max(own.g, own.b)), dull = min(own.r, min(own.g, own.b));
    float glint = max(dot(reflect(-normalize(toEye), normal), toSun), 0.0);
    glint *= glint; glint *= glint; glint *= glint; glint *= glint;
    shown += (sunColor * sun * glint * 0.9 + ambientSky * 0.12) * clamp(dull / max(bright, 0.01) * 2.5 - 1.3, 0.0, 1.0);
#endif
    float fog = clamp((length(toEye) - fogRange.x) * fogRange.y, 0.0, 1.0);
    result = vec4(mix(shown, fogColor, fog * (2.0 - fog)), alpha);
})";

// Built with MIRROR and DEPTH set.
inline const char* const waterFragmentShader = R"(
in vec3 worldPosition;
in vec4 color;
uniform vec3 eye, fogColor, waterColor, mirroredColor, foamColor, toGlitter;
uniform vec2 fogRange;
uniform float time;
uniform sampler2D noise;
#if MIRROR
uniform sampler2D mirror;
uniform mat4 toMirror;
#endif
#if DEPTH
uniform sampler2D depths;
uniform vec2 depthTerms;
uniform bool onSkin;
float Ahead(float depth) { return depthTerms.y / (depth * 2.0 - 1.0 - depthTerms.x); } // metres ahead of the eye
#endif
out vec4 result;
void main()
{
    vec3 toEye = eye - worldPosition;
    float away = length(toEye);
    vec2 at = worldPosition.xz;
    vec4 swell = vec4(texture(noise, at * 0.021 + vec2(0.011, 0.004) * time).rg,
        texture(noise, at * 0.09 - vec2(0.012, 0.021) * time).gr);
    vec2 ripples = texture(noise, at * vec2(0.31, 0.37) + vec2(0.03, -0.05) * time).rg - 0.5;
    vec2 waves = swell.xy + swell.zw - 1.0 + ripples * 0.7;
    vec3 normal = normalize(vec3(waves.x * 0.36, 1, waves.y * 0.36));
    vec3 look = toEye / away;
    float grazing = 1.0 - clamp(dot(look, normal), 0.0, 1.0);
    float shine = 0.04 + 0.66 * grazing * grazing * grazing;
    vec3 bounced = reflect(-look, normal);
    vec3 body = color.rgb * waterColor * (1.0 + waves.x * 0.3);
    float clear = 1.0 - color.a;
#if DEPTH
    float own = Ahead(gl_FragCoord.z), floor = Ahead(texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r);
    float depth = max((floor / own - 1.0) * toEye.y, 0.0);
    clear = exp2(-depth * 1.3);
    body = mix(body * 1.1, body * 0.8, clamp(depth * 0.25, 0.0, 1.0));
#endif
#if MIRROR
    vec4 place = toMirror * vec4(worldPosition + vec3(waves.x, 0, waves.y) * min(away * 0.22, 7.0), 1);
    vec3 above = texture(mirror, place.xy / place.w * 0.5 + 0.5).rgb;
#else
    vec3 above = Sky(vec3(bounced.x, abs(bounced.y), bounced.z));
#endif
    vec3 shown = mix(body, above * mirroredColor, shine);
    float glint = max(dot(bounced, toGlitter), 0.0);
    glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint; glint *= glint;
    // The path of light on the water below a low sun or moon.
    vec3 across = normalize(vec3(toGlitter.x, 0.0001, toGlitter.z)), along = normalize(vec3(bounced.x, 0.0001, bounced.z));
    float path = max(dot(across, along), 0.0) * dot(toGlitter, toGlitter);
    path *= path; path *= path; path *= path; path *= path; path *= path;
    shown += sunColor * (glint + path * (1.0 - toGlitter.y) * grazing * smoothstep(0.05, 0.3, ripples.x + waves.y * 0.4));
    float cover = mix(1.0, shine, clear);
#if DEPTH
    // Foam in shallow water, coming and going with the surf. Swimmers get none: it would look like white paint.
    float surf = 0.16 + 0.12 * sin(time * 0.9 + swell.x * 9.0);
    float foam = (1.0 - smoothstep(surf * 0.5, surf + 0.1, depth)) * smoothstep(0.3, 0.62, swell.z + 0.1 * swell.w);
    foam *= onSkin ? 0.0 : 1.0 - min(away * 0.008, 1.0);
    shown = mix(shown, foamColor, foam * 0.85);
    cover = max(cover, foam * 0.85) * smoothstep(0.0, 0.05, depth);
#endif
    float fog = clamp((away - fogRange.x) * fogRange.y, 0.0, 1.0);
    fog *= 2.0 - fog;
    result = vec4(mix(shown, fogColor, fog), mix(cover, 1.0, fog));
})";

// Vertices 0, 1 and 2 lie at (-1, -1), (3, -1) and (-1, 3), so one triangle covers the whole
// screen without any vertex data. Its depth is the farthest there is, so it passes against a
// cleared depth buffer only with GL_LEQUAL, and anything solid hides it. The direction isn't
// normalized here, because only the raw vector can be interpolated linearly over the triangle; the
// fragment shader does it for each pixel.
inline const char* const skyVertexShader = R"(
uniform mat4 fromClip;
uniform vec3 eye;
out vec3 direction;
void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
    vec4 far = fromClip * vec4(corner, 1, 1);
    direction = far.xyz / far.w - eye;
    gl_Position = vec4(corner, 1, 1);
})";

inline const char* const skyFragmentShader = R"(
in vec3 direction;
uniform vec3 cloudColor;
uniform float time, clouds, stars, moon;
uniform int sunDisk;
uniform sampler2D noise;
out vec4 result;
void main()
{
    vec3 look = normalize(direction);
    vec3 color = Sky(look);
    if (stars > 0.0 && look.y > 0.0)
    {
        vec3 cell = floor(look * 160.0);
        float chance = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
        float spot = 1.0 - min(length(fract(look * 160.0) - 0.5) * 2.2, 1.0);
        color += stars * spot * step(0.992, chance) * smoothstep(0.0, 0.3, look.y);
    }
    float near = dot(look, toSun);
    if (sunDisk > 0)
        color += sunColor * smoothstep(0.99955, 0.99972, near);
    if (sunDisk > 1 && near > 0.9)
        color += sunColor * (0.35 * pow(near, 900.0) + 0.2 * pow(near, 90.0));
    if (moon > 0.0 && near > 0.99)
    {
        float disk = smoothstep(0.99925, 0.99945, near);
        vec3 side = look - toSun * near;
        float seas = texture(noise, side.xy * 7.0 + 0.31).r;
        color += moon * (vec3(0.1, 0.13, 0.2) * smoothstep(0.99, 1.0, near) + vec3(0.78, 0.8, 0.76) * disk * (1.25 - 0.6 * seas));
    }
    if (clouds > 0.0 && look.y > 0.02)
    {
        vec2 at = look.xz / (look.y + 0.12) * 0.09 + time * vec2(0.0012, 0.0005);
        float mass = texture(noise, at).r * 0.68 + texture(noise, at * 3.1 + time * 0.001).g * 0.32;
        float cover = 0.76 - clouds * 0.45;
        float cloud = smoothstep(cover, cover + 0.22, mass) * smoothstep(0.02, 0.22, look.y);
        color = mix(color, cloudColor * (1.04 - 0.14 * smoothstep(cover + 0.1, cover + 0.4, mass)), cloud * 0.85);
    }
    result = vec4(color, 1);
})";

// Gives each pixel the same colour and leaves transparency to the blending. FilterPass uses it
// with screenVertexShader to tint the whole picture.
inline const char* const plainFragmentShader = R"(
uniform vec4 plainColor;
out vec4 result;
void main() { result = plainColor; })";

// An outline. It leaves out what lies under the ground, whatever hides that in turn.
inline const char* const outlineFragmentShader = R"(
uniform vec4 plainColor;
uniform vec2 moved; // pixels from where the thing is seen
uniform sampler2D depths; // of the ground
out vec4 result;
void main()
{
    ivec2 place = clamp(ivec2(gl_FragCoord.xy - moved), ivec2(0), textureSize(depths, 0) - 1);
    if (gl_FragCoord.z > texelFetch(depths, place, 0).r)
        discard;
    result = plainColor;
})";

// What is seen through a wall: its sides differ in brightness, so that it has a shape.
inline const char* const bodyFragmentShader = R"(
in vec3 worldPosition;
uniform vec4 plainColor;
out vec4 result;
void main()
{
    vec3 normal = abs(normalize(cross(dFdx(worldPosition), dFdy(worldPosition))));
    result = vec4(plainColor.rgb * dot(normal, vec3(0.35, 0.95, 0.65)), 0.6 * plainColor.a);
})";

// Lines and particles, already in clip space. Colours are multiplied by their alpha; glowing ones have alpha 0.
inline const char* const spotVertexShader = R"(
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 vertexColor;
out vec2 spot;
out vec4 color;
void main()
{
    spot = place;
    color = vertexColor;
    gl_Position = position;
})";

// Full strength up to 0.2 from the middle, half at 0.6 and nothing from 1 on, which makes a soft
// round spot out of a flat shape. Alpha is scaled along with the colour, as the colour is already
// multiplied by it.
inline const char* const spotFragmentShader = R"(
in vec2 spot;
in vec4 color;
out vec4 result;
void main() { result = color * (1.0 - smoothstep(0.2, 1.0, length(spot))); })";

// The same oversized triangle as in skyVertexShader, for a draw call of three vertices. Here z is
// 0, in the middle of the depth range, so the depth test must be off or nearer things would cut
// holes into the filter.
inline const char* const screenVertexShader = R"(
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); })";

// The image must be as large as the frame buffer and start at the same corner, because pixels are
// fetched by their place on the screen. The strength goes out as alpha, so blending mixes gray
// with the picture: pure red at 0.5 has a gray of 0.3 and becomes (0.65, 0.15, 0.15). The weights
// add up to 1, which leaves white as it is.
inline const char* const grayFragmentShader = R"(
uniform sampler2D image;
uniform float strength;
out vec4 result;
void main()
{
    vec3 color = texelFetch(image, ivec2(gl_FragCoord.xy), 0).rgb;
    result = vec4(vec3(dot(color, vec3(0.3, 0.59, 0.11))), strength);
})";

} // namespace Render
