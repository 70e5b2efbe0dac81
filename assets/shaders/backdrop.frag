#version 300 es
precision highp float;
in vec2 vAt;
uniform vec3 top, middle, bottom;
uniform vec2 screen;
uniform float middleAt, knit;
out vec4 outColor;

// One leg of a stitch: a stroke with round ends.
float toStroke(vec2 p, vec2 a, vec2 b) {
  vec2 way = b - a;
  return length(p - a - way * clamp(dot(p - a, way) / dot(way, way), 0.0, 1.0));
}

void main() {
  float down = 1.0 - vAt.y;
  vec3 color = down < middleAt ? mix(top, middle, down / middleAt) : mix(middle, bottom, (down - middleAt) / (1.0 - middleAt));

  // Rows of V, in units of which the screen is 1920 high.
  float pixel = 1920.0 / screen.y;
  vec2 at = vec2(vAt.x * screen.x, down * screen.y) * pixel;
  at = vec2(abs(mod(at.x, 72.0) - 36.0), mod(at.y, 56.0));
  float nearest = min(toStroke(at, vec2(30.0, 8.0), vec2(0.0, 40.0)), toStroke(at, vec2(30.0, 64.0), vec2(0.0, 96.0)));
  float stitch = clamp((8.0 - nearest) / pixel + 0.5, 0.0, 1.0);
  outColor = vec4(mix(color, vec3(1.0), stitch * knit), 1.0);
}
