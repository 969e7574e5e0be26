/*
 * Reads a material's parameters once into plain numbers, hands them to a shader program and
 * supplies the shader code that applies them to a pixel. The constructor clamps the strengths to
 * 0…1, so Send and Affect take them as they are. The program has to be in use when Send runs.
 */
#include "engine/render/Effects.h"

#include <GLES3/gl3.h>

Effects::Effects(const Material* material) {
    rim = material ? material->Value("_Rim_Color", {0, 0, 0, 0}) : Color{0, 0, 0, 0};
    if (!material) return;
    // The amount counts only while its switch is on: 0.4 with _Dissolve at 0 leaves the picture
    // whole.
    if (material->Float("_Dissolve") > 0) dissolve = Clamp01(material->Float("_Dissovle_Value"));
    stone = Clamp01(material->Float("_Stone"));
    gray = Clamp01(material->Float("_Gray"));
    mask = Clamp01(material->Float("_MaskValue"));
    inverse = Clamp01(material->Float("_Inverse"));
    tint = material->Value("_Main_Color");
    // Opacity multiplies the tint's own alpha: 0.8 with an opacity of 0.5 gives 0.4.
    tint.a *= Clamp01(material->Float("_Opaqce", 1));
    Color moved = material->Value("_MainTex", {0, 0, 0, 0});
    offset = {moved.r, moved.g};
    additive = material->blend == Blend::Additive;
}

void Effects::Send(uint32_t program) const {
    glUniform4f(glGetUniformLocation(program, "effects"), dissolve, stone, gray, mask);
    // In a program without this uniform the location is -1, which OpenGL ignores.
    glUniform1f(glGetUniformLocation(program, "inverse"), inverse);  // flat pictures only
}

// Gray comes first, then stone, burning and wiping, so the burning edge glows on grey stone too.
// At dissolve 1 `left` is at most 1 - 1.1 + 0.05 = -0.05, so nothing remains. At mask 0 the wipe
// is skipped, or pixels at place.x 0 would come out half clear.
const char* const kEffectsShader = R"(
uniform vec4 effects;  // dissolve, stone, gray, mask

float Speck(vec3 p) {
    p = fract(p * vec3(0.1031, 0.1030, 0.0973));
    p += dot(p, p.yxz + 33.33);
    return fract((p.x + p.y) * p.z);
}
float Noise(vec3 p) {
    vec3 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    vec2 o = vec2(0.0, 1.0);
    return mix(mix(mix(Speck(cell), Speck(cell + o.yxx), f.x), mix(Speck(cell + o.xyx), Speck(cell + o.yyx), f.x), f.y),
               mix(mix(Speck(cell + o.xxy), Speck(cell + o.yxy), f.x), mix(Speck(cell + o.xyy), Speck(cell + o.yyy), f.x), f.y), f.z);
}
vec4 Affect(vec4 color, vec3 place) {
    float light = dot(color.rgb, vec3(0.3, 0.59, 0.11));
    color.rgb = mix(color.rgb, vec3(light), effects.z);
    if (effects.y > 0.0) {
        float grain = 0.9 + 0.1 * Noise(place * 24.0) + 0.15 * Noise(place * 7.0);
        color.rgb = mix(color.rgb, (0.2 * color.a + 0.6 * light) * grain * vec3(0.95, 0.97, 1.0), effects.y);
    }
    if (effects.x > 0.0) {
        float left = 0.65 * Noise(place * 9.0) + 0.35 * Noise(place * 21.0) - effects.x * 1.1 + 0.05;
        float ember = smoothstep(0.1, 0.0, left);
        color.rgb = mix(color.rgb, vec3(1.0, 0.62, 0.2) * color.a, ember);
        color *= smoothstep(0.0, 0.02, left);
    }
    return color * (effects.w > 0.0 ? smoothstep(-0.02, 0.02, place.x - effects.w) : 1.0);
}
)";
