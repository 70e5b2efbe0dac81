#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec3 tangent;
uniform mat4 model, viewProjection, toShadow;
uniform vec3 shadowEdge;
out vec3 vNormal, vWorld, vTangent, vLocal;
out vec2 vUv;
out vec4 vShadow;

void main() {
  vec4 world = model * vec4(position, 1.0);
  mat3 turn = mat3(model);
  vLocal = position;
  vWorld = world.xyz;
  // Divided by the squared scale of each axis, a normal stays upright on a stretched surface.
  vec3 squares = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
  vNormal = turn * (normal / max(squares, vec3(1e-8)));
  vTangent = turn * tangent;
  vUv = uv;
  vShadow = toShadow * vec4(world.xyz + normalize(vNormal) * shadowEdge.z, 1.0);
  gl_Position = viewProjection * world;
}
