/*
 * Hands the lit shader its numbers and sets the drawing state that goes with them. Sunlight works
 * out the matrix and the edge widths of the shadow map, which travel in a View. Use must come
 * first, as it makes the program current and sets what holds for the whole view; after that Set is
 * called for a material and Place for an object, since both write into the program in use.
 */
#include "engine/graphics/LitShader.h"

#include <array>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/MeshRenderer.h"

namespace Vesko {

Sunlight::Sunlight(const Bounds& bounds, float unit) {
  constexpr float kSoftness = 0.036f, kDepth = 0.047f, kAbove = 0.03f, kStep = 0.5f;
  // Half the diagonal, rounded up to the next half unit and at least that much. With `unit` 1 and
  // a diagonal of 7.3 it is 3.65, which becomes 4; the radius then stays the same until the half
  // diagonal passes 4, and so does the size of a pixel.
  const float radius = std::max(std::ceil(glm::length(bounds.Size()) / 2 / unit / kStep), 1.0f) * kStep * unit;
  const float pixel = 2 * radius / kMapSize, depth = radius + 10 * unit;
  const Mat4 turn = glm::lookAt(Vec3(0), -RenderSettings::Current().light.towardsSun, kForward);
  // The turn has no shift of its own, so whole pixels are counted from the world's origin. With
  // radius 4 a pixel is 8 / 2048, about 0.0039.
  const Vec3 center = glm::round(Vec3(turn * Vec4(bounds.Center(), 1)) / pixel) * pixel;
  toShadow = glm::ortho(center.x - radius, center.x + radius, center.y - radius, center.y + radius, center.z - depth,
                        center.z + depth) *
             turn;
  // The first two are divided by the full width and depth of the map's box, which turns lengths
  // into parts of it. With radius 4 and `unit` 1 the softness is 0.036 / 8 = 0.0045 of the width,
  // about 9 pixels.
  edge = Vec3(kSoftness / (2 * radius), kDepth / (2 * depth), kAbove) * Vec3(unit);
}

// `program` is declared before the three locations and so is built before they are asked for. They
// are kept because Set and Place use them over and over.
LitShader::LitShader(bool cuts)
    : program("lit", "lit", cuts ? "CUT" : ""),
      model(program["model"]),
      material(program["material"]),
      cut(program["cut"]) {}

void LitShader::Use(const View& view) const {
  constexpr int unit = 2;  // of textures; nothing else binds it
  const Light& light = RenderSettings::Current().light;
  program.Use();
  glUniformMatrix4fv(program["viewProjection"], 1, GL_FALSE, &view.toClip[0][0]);
  glUniformMatrix4fv(program["toShadow"], 1, GL_FALSE, &view.sunlight.toShadow[0][0]);
  for (const auto& [name, value] : {std::pair("eye", view.eye),
                                    {"towardsSun", Normalized(light.towardsSun)},
                                    {"sunColor", light.sun},
                                    {"skyColor", light.sky},
                                    {"groundColor", light.ground},
                                    {"shadowEdge", view.sunlight.edge}})
    glUniform3fv(program[name], 1, &value.x);
  glUniform1f(program["shadowStrength"], light.shadowStrength);
  glUniform1i(program["shadowMap"], unit);
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, view.shadowMap);
  glActiveTexture(GL_TEXTURE0);  // where letters and sprites bind what they paint
}

// Every state is set on each call, in both directions, so nothing of the material before shows
// through. The state of the last material remains afterwards, and glClear heeds its depth and
// colour masks too.
void LitShader::Set(const Material& one) const {
  const auto linear = [](float part) {
    return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f);
  };
  // Only the three colours are made linear; the fourth place carries an alpha or an unrelated
  // number as it is. The order of the slots below has to agree with the shader's array.
  const auto pack = [&](Color color, float more) {
    return Vec4(linear(color.r), linear(color.g), linear(color.b), more);
  };
  const auto& others = one.otherStrands;
  // The last place of slot 7 tells the shader whether slots 8 to 11 count. Without other strands
  // only 8 slots are sent, and the later ones keep older values.
  const bool hasOthers = others[0].a + others[1].a + others[2].a + others[3].a > 0;
  std::array<Vec4, 12> packed{pack(one.color, one.color.a),
                              pack(one.color2, one.specular),
                              pack(one.color3, one.gloss),
                              Vec4(one.strands, one.rim),
                              one.cue,
                              {static_cast<float>(one.kind), one.sink, one.mud},
                              pack(one.tint, one.tint.a),
                              pack(one.mudColor, hasOthers)};
  for (std::size_t i = 0; hasOthers && i < others.size(); ++i) packed[8 + i] = pack(others[i], others[i].a);
  glUniform4fv(material, hasOthers ? 12 : 8, &packed[0].x);
  glUniform4fv(cut, 1, &one.cut.x);  // passed over by the program that has none
  one.doubleSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
  one.transparent ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
  glDepthMask(!one.transparent || one.hidesBehind);
  // An opening leaves the picture as it is, and as if nothing had been drawn there.
  glDepthFunc(one.mask == Material::Mask::Opening ? GL_ALWAYS : GL_LEQUAL);
  // With both ends at 1 an opening writes the farthest depth, so whatever is drawn later passes
  // there. A curtain keeps its real depth, and later things behind it fail GL_LEQUAL. Neither
  // writes colour.
  glDepthRangef(one.mask == Material::Mask::Opening ? 1.0f : 0.0f, 1);
  const GLboolean isShown = one.mask == Material::Mask::None;
  glColorMask(isShown, isShown, isShown, isShown);
}

}  // namespace Vesko
