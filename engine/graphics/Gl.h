#pragma once
// Only for the .cpp files of this folder.
#include <GLES3/gl3.h>

#include <string_view>

namespace Vesko {

// A program of assets/shaders/<vertex>.vert and <fragment>.frag. Throws std::runtime_error with the compiler's words.
class GlProgram {
 public:
  GlProgram(std::string_view vertex, std::string_view fragment, std::string_view defined = {});
  ~GlProgram() { glDeleteProgram(id); }
  GlProgram(const GlProgram&) = delete;

  void Use() const { glUseProgram(id); }
  GLint operator[](const char* uniform) const { return glGetUniformLocation(id, uniform); }

 private:
  GLuint id = 0;
};

void SmoothTexture();                  // the bound one: blends its pixels, and ends at its edges
void CheckGl(std::string_view where);  // logs the first fault of each place

}  // namespace Vesko
