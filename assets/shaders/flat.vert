#version 300 es
// Everything flat: pictures, letters and rounded rectangles in one program, so that a whole screen is few draw calls.
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float kind;
layout(location = 4) in vec4 shape;
layout(location = 5) in vec3 line;
uniform mat4 toClip;
out vec2 vUv;
out vec4 vColor;
flat out float vKind;
flat out vec4 vShape;
flat out vec3 vLine;

void main() {
  vUv = uv;
  vColor = color;
  vKind = kind;
  vShape = shape;
  vLine = line;
  gl_Position = toClip * vec4(position, 1.0);
}
