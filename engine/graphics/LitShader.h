#pragma once
#include "engine/graphics/Gl.h"
#include "engine/graphics/Material.h"

namespace Vesko {

// The sun looks at everything that can be seen. It moves in whole pixels of its picture, which grows in steps:
// otherwise the edges of all shadows would tremble while something moves.
struct Sunlight {
  static constexpr int kMapSize = 2048;

  Mat4 toShadow{1};
  Vec3 edge{0};  // how soft a shadow's edge is, in widths of the map; what may lie behind it in depth, and in units

  // `unit`: how large things are that are one unit large on the board.
  Sunlight(const Bounds& seen, float unit);
};

// Draws meshes as assets/shaders/lit.frag says.
class LitShader {
 public:
  // Who looks, from where.
  struct View {
    Mat4 toClip{1};
    Vec3 eye{0};
    Sunlight sunlight;
    GLuint shadowMap = 0;
  };

  explicit LitShader(bool cuts);  // whether it leaves out what lies behind Material::cut

  void Use(const View&) const;
  void Set(const Material&) const;
  void Place(const Mat4& localToWorld) const { glUniformMatrix4fv(model, 1, GL_FALSE, &localToWorld[0][0]); }

 private:
  GlProgram program;
  GLint model, material, cut;
};

}  // namespace Vesko
