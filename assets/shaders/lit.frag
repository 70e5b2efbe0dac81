#version 300 es
// Felt, wool and wood under one sun. Colours are linear inside; what comes out is as a screen wants it, multiplied by
// its alpha.
precision highp float;
precision highp sampler2DShadow;
in vec3 vNormal, vWorld, vTangent, vLocal;
in vec2 vUv;
in vec4 vShadow;
uniform sampler2DShadow shadowMap;
uniform vec3 eye, towardsSun, sunColor, skyColor, groundColor, shadowEdge;
uniform float shadowStrength;
// color + alpha, color2 + specular, color3 + gloss, strands + rim, cue, kind + sink + mud, tint, mud's colour + 1 when
// these follow: second strand, its groove, third strand, its groove
uniform vec4 material[12];
uniform vec4 cut;
out vec4 outColor;

const int kYarn = 1, kHoleWall = 2, kPlanks = 3, kContactShade = 4, kIce = 5, kGlass = 6;
const vec2 kTaps[12] = vec2[](vec2(-.33, -.41), vec2(-.84, -.07), vec2(-.70, .46), vec2(-.20, .62), vec2(.96, -.19),
                              vec2(.47, -.48), vec2(.52, .77), vec2(.19, -.89), vec2(.51, .06), vec2(.90, .41),
                              vec2(-.32, -.93), vec2(-.10, .08));

float litBySun() {
  vec3 at = vShadow.xyz / vShadow.w * 0.5 + 0.5;
  float sum = 0.0;
  for (int i = 0; i < 12; ++i) sum += texture(shadowMap, vec3(at.xy + kTaps[i] * shadowEdge.x, at.z - shadowEdge.y));
  return sum / 12.0;
}

vec3 toScreen(vec3 light) { return pow(clamp(light, 0.0, 1.0), vec3(1.0 / 2.2)); }

// The second sign of a colour: every third strand, bands, or dots.
float cueAt(float strand) {
  vec4 cue = material[4];
  vec2 grid = vUv * cue.yz;
  if (cue.x == 1.0) return step(mod(floor(strand + 0.001), 3.0), 0.5);
  if (cue.x == 2.0) {
    float edge = fwidth(grid.y) * 2.0 + 0.04;
    return 1.0 - smoothstep(cue.w - edge, cue.w + edge, abs(fract(grid.y) - 0.5) * 2.0);
  }
  if (cue.x == 3.0) {
    float edge = fwidth(grid.y) * 0.7 + 0.02;
    grid.x += 0.5 * mod(floor(grid.y), 2.0);
    return 1.0 - smoothstep(cue.w - edge, cue.w + edge, length(fract(grid) - 0.5));
  }
  return 0.0;
}

// Two-ply strands that run round the tube; vUv is the turn (0..1) and the length along it.
vec3 yarn(inout vec3 normal) {
  vec3 strands = material[3].xyz;
  float strand = vUv.x * strands.x + vUv.y * strands.y, across = fract(strand);
  float roundness = sin(across * 3.14159265), cue = cueAt(strand);
  vec3 top = mix(material[0].rgb, material[2].rgb, cue);
  vec3 groove = material[4].x > 1.0 ? mix(material[1].rgb, material[2].rgb * 0.5, cue) : material[1].rgb;
  if (material[7].a > 0.0) {
    int which = int(mod(floor(strand + 0.001), 3.0)) * 2;
    top = which == 0 ? material[0].rgb : mix(top, material[6 + which].rgb, material[6 + which].a);
    groove = which == 0 ? material[1].rgb : mix(groove, material[7 + which].rgb, material[7 + which].a);
  }
  float calm = strands.x == 0.0 ? smoothstep(1.0, 0.60, abs(vUv.y / 1.5708 - 1.0)) : 1.0;  // a ball's poles
  vec3 color = mix(groove, top, mix(1.0, smoothstep(0.0, 0.62, roundness), calm));
  float ply = sin((vUv.x * strands.x - vUv.y * strands.y * 3.2) * 6.2831853 + across * 5.0);
  normal = normalize(normal + normalize(vTangent) * (across - 0.5) * strands.z * calm);
  return color * (1.0 + 0.05 * ply);
}

// Mud with a wavy edge. On a snake it lies on what looks up, and drips down the sides.
float mudAt(float up) {
  float turn = vUv.x * 6.2831853;
  float at = vUv.y + 0.07 * sin(turn * 3.0 + vUv.y * 4.0) + 0.04 * sin(turn * 5.0 - vUv.y * 9.0);
  float drips = 0.45 + 0.24 * sin(vUv.y * 8.0) + 0.2 * sin(vUv.y * 19.0 + 1.3) + 0.1 * sin(vUv.y * 31.0);
  return max(smoothstep(0.03, -0.03, at - material[5].z), smoothstep(-0.03, 0.03, at - material[5].w)) *
         smoothstep(drips - 0.05, drips + 0.05, up);
}

void main() {
#ifdef CUT
  if (dot(cut.xyz, vLocal) > cut.w) discard;  // in a program of its own: it makes all drawing slower on phones
#endif
  vec3 strands = material[3].xyz, base = material[0].rgb;
  float alpha = material[0].a, specular = material[1].a, gloss = material[2].a, rim = material[3].w, sink = material[5].y;
  int kind = int(material[5].x);
  vec3 normal = normalize(vNormal), towardsEye = normalize(eye - vWorld);

  if (kind == kContactShade) {
    float shade = strands.z > 0.0 ? smoothstep(1.0, strands.x, length(vUv))
                                  : smoothstep(1.0, strands.x, abs(vUv.x)) * smoothstep(1.0, strands.y, abs(vUv.y));
    outColor = vec4(toScreen(base), 1.0) * shade * alpha;
    return;
  }
  if (kind == kYarn) base = yarn(normal);
  if (kind == kHoleWall) base = mix(base, material[1].rgb, smoothstep(0.0, 1.0, clamp(-vLocal.y / strands.x, 0.0, 1.0)));
  if (kind == kPlanks) {
    float across = fract(vLocal.y * strands.x + strands.y);
    base = mix(material[1].rgb, base, smoothstep(0.0, 0.10, across) * smoothstep(1.0, 0.90, across));
  }

  float mud = mudAt(kind == kYarn ? normalize(vNormal).y : 1.0);
  base = mix(base, material[7].rgb * (0.75 + 0.25 * dot(base, vec3(0.5))), mud * 0.95);
  specular *= 1.0 - 0.7 * mud;
  base = mix(base, material[6].rgb, material[6].a);

  float facing = dot(normal, towardsSun), wrapped = clamp((facing + 0.35) / 1.35, 0.0, 1.0);
  float sunlit = mix(1.0, litBySun(), shadowStrength * smoothstep(-0.1, 0.25, facing));
  vec3 ambient = mix(groundColor, skyColor, normal.y * 0.5 + 0.5);
  vec3 between = normalize(towardsSun + towardsEye);
  float shine = pow(max(dot(normal, between), 0.0), gloss) * specular * sunlit;
  float grazing = pow(1.0 - max(dot(normal, towardsEye), 0.0), 3.0);
  vec3 light = base * (ambient + sunColor * wrapped * sunlit) + sunColor * shine +
               mix(base, vec3(1.0), 0.35) * grazing * rim * (0.7 + 0.3 * normal.y);
  if (kind >= kIce) {
    float edge = kind == kGlass ? grazing * 1.2 : smoothstep(0.93, 0.55, normal.y);
    light = mix(light, vec3(0.86, 0.97, 1.0), edge * 0.55);
    alpha = mix(alpha, 0.92, edge * 0.75) + shine * 0.7;
  }
  if (sink > 0.0) light *= smoothstep(-sink, 0.05, vWorld.y);
  light /= 1.0 + max(light - 0.82, 0.0) * 0.55;  // a soft shoulder instead of burnt spots
  alpha = clamp(alpha, 0.0, 1.0);
  outColor = vec4(toScreen(light) * alpha, alpha);
}
