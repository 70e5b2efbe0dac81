/*
 * Builds shader programs from asset files, sets up textures and reports faults. GlProgram compiles
 * both stages before it links them, and throws if either step fails.
 */
#include "engine/graphics/Gl.h"

#include <set>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/ProcessState.h"

namespace Vesko {

namespace {

GLuint compile(GLenum stage, const std::string& file, std::string_view defined) {
  auto text = Files::Read(Files::AssetFolder() / "shaders" / file);
  if (!text) throw std::runtime_error(fmt::format("shaders/{} cannot be read", file));
  // GLSL accepts no define ahead of #version, so it goes onto the second line.
  if (!defined.empty()) text->insert(text->find('\n') + 1, fmt::format("#define {}\n", defined));  // after #version
  const GLuint shader = glCreateShader(stage);
  const char* source = text->c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint isDone = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
  if (isDone) return shader;
  char words[2000] = "";
  glGetShaderInfoLog(shader, sizeof words, nullptr, words);
  throw std::runtime_error(fmt::format("shaders/{}: {}", file, words));
}

}  // namespace

GlProgram::GlProgram(std::string_view vertex, std::string_view fragment, std::string_view defined)
    : id(glCreateProgram()) {
  for (const GLuint shader : {compile(GL_VERTEX_SHADER, std::string(vertex) + ".vert", defined),
                              compile(GL_FRAGMENT_SHADER, std::string(fragment) + ".frag", defined)}) {
    glAttachShader(id, shader);
    // Only marks it: the shader lives on as long as it is attached to the program.
    glDeleteShader(shader);
  }
  glLinkProgram(id);
  GLint isDone = 0;
  glGetProgramiv(id, GL_LINK_STATUS, &isDone);
  if (!isDone) throw std::runtime_error(fmt::format("shaders {} and {} do not fit together", vertex, fragment));
}

// A texture without mipmaps needs this, since the default filter for shrinking reads them.
void SmoothTexture() {
  for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
}

void CheckGl(std::string_view where) {
  static ProcessState<std::set<std::string, std::less<>>> told;
  // glGetError also clears the fault, which may stem from any call since the last check. The place
  // is noted only when there is a fault, so an earlier check without one doesn't silence it.
  if (const GLenum fault = glGetError(); fault != GL_NO_ERROR && told->emplace(where).second)
    Log::Error("[Graphics] fault {:#x} in {}", fault, where);
}

}  // namespace Vesko
