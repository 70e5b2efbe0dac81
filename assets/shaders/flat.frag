#version 300 es
precision highp float;
in vec2 vUv;
in vec4 vColor;
flat in float vKind;   // 0 plain, 1 picture, 2 letter, 3 rounded rectangle
flat in vec4 vShape;   // letter: how much it is thickened; rectangle: half its size, radius, stroke
flat in vec3 vLine;    // rectangle: softness, length of a dash, length of a gap
uniform sampler2D picture, letters;
out vec4 outColor;

float letterAlpha() {
  const float spread = 0.1875; // in the size of the text
  float inside = (texture(letters, vUv).r * 255.0 - 128.0) / 128.0 * spread + vShape.x;
  float pixel = fwidth(vUv.x) * 32.0;  // the atlas has 2048 pixels a side, 64 for the size of the text
  return clamp(inside / pixel + 0.5, 0.0, 1.0);
}

// How far along a quarter of the edge, from the middle of the top to the middle of the side.
float alongEdge(vec2 p, vec2 straight, float radius) {
  p = abs(p);
  if (p.x < straight.x && p.y >= straight.y) return p.x;
  if (p.x >= straight.x && p.y >= straight.y) return straight.x + atan(p.x - straight.x, p.y - straight.y) * radius;
  return straight.x + radius * 1.5707963 + straight.y - p.y;
}

float rectangleAlpha() {
  vec2 halfSize = vShape.xy;
  float radius = min(vShape.z, min(halfSize.x, halfSize.y)), stroke = vShape.w, softness = vLine.x;
  vec2 straight = halfSize - radius, q = abs(vUv) - straight;
  float edge = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
  float pixel = max(fwidth(vUv.x) + fwidth(vUv.y), 1e-6) * 0.5;
  if (vLine.y > 0.0) {
    // Stitches with round ends. A quarter holds a whole number of them, so the seam closes everywhere.
    float quarter = straight.x + straight.y + radius * 1.5707963;
    float period = quarter / max(1.0, floor(quarter / (vLine.y + vLine.z) + 0.5));
    float along = abs(fract(alongEdge(vUv, straight, radius) / period + 0.5) - 0.5) * period;
    vec2 fromStitch = vec2(max(along - (vLine.y - stroke) * 0.5, 0.0), edge + stroke * 0.5);
    return clamp((stroke * 0.5 - length(fromStitch)) / pixel + 0.5, 0.0, 1.0);
  }
  if (softness > 0.0) return 1.0 - smoothstep(-softness, softness, edge);
  float fill = clamp(-edge / pixel + 0.5, 0.0, 1.0);
  return stroke > 0.0 ? fill * clamp((edge + stroke) / pixel + 0.5, 0.0, 1.0) : fill;
}

void main() {
  vec4 straight = vColor;
  if (vKind == 1.0) {
    outColor = texture(picture, vUv) * vec4(vColor.rgb * vColor.a, vColor.a);
    return;
  }
  if (vKind == 2.0) straight.a *= letterAlpha();
  if (vKind == 3.0) straight.a *= rectangleAlpha();
  outColor = vec4(straight.rgb * straight.a, straight.a);
}
