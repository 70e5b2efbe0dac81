/*
 * Keeps the enabled backdrops in the order they were enabled and draws one as a full-screen
 * gradient. When the newest is disabled, the one enabled before it is active again.
 */
#include "engine/graphics/Backdrop.h"

#include <vector>

#include "engine/Input.h"
#include "engine/graphics/Gl.h"

namespace Vesko {

VES_BEHAVIOURS(Backdrop)

static std::vector<const Backdrop*> active;

void Backdrop::OnEnable() {
  active.push_back(this);
}
void Backdrop::OnDisable() {
  std::erase(active, this);
}

const Backdrop* Backdrop::Active() {
  return active.empty() ? nullptr : active.back();
}

void Backdrop::Draw(const GlProgram& program) const {
  const Vec2 screen = Screen::Size();
  program.Use();
  // Reads three floats from `r` on, so r, g and b must lie side by side; alpha is left out.
  glUniform3fv(program["top"], 1, &top.r);
  glUniform3fv(program["middle"], 1, &middle.r);
  glUniform3fv(program["bottom"], 1, &bottom.r);
  glUniform2fv(program["screen"], 1, &screen.x);
  glUniform1f(program["middleAt"], middleAt);
  glUniform1f(program["knit"], knit);
  // Without the depth test nothing is written to the depth buffer either, so the scene can be
  // drawn over it.
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glBindVertexArray(0);
  glDrawArrays(GL_TRIANGLES, 0, 3);  // one triangle that covers the screen; its corners stand in the shader
  glEnable(GL_DEPTH_TEST);
}

}  // namespace Vesko
