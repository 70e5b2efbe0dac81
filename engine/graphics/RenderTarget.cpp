/*
 * Keeps two framebuffers of one size: one with multisampled storage that is drawn on, and one
 * around a texture that gets the result. Begin makes them when needed and clears, Finish copies
 * the first to the second and returns the texture, Show also stretches it over the screen. Drawing
 * belongs between Begin and one of the other two.
 */
#include "engine/graphics/RenderTarget.h"

#include "engine/Input.h"
#include "engine/graphics/Gl.h"
#include "engine/platform/Platform.h"

namespace Vesko {

void RenderTarget::Begin(Vec2i newSize, int newSamples, Color clearedTo) {
  // Storage made by glTexStorage2D cannot change its size, so any difference makes everything
  // anew. Free must come before the fields are set, as it compares the old device number with the
  // present one.
  if (size != newSize || samples != newSamples || device != Platform::DeviceNumber()) {
    Free();
    size = newSize;
    samples = newSamples;
    device = Platform::DeviceNumber();
    const auto store = [this](GLuint& buffer, GLenum format) {
      glGenRenderbuffers(1, &buffer);
      glBindRenderbuffer(GL_RENDERBUFFER, buffer);
      glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, size.x, size.y);
    };
    store(color, GL_RGBA8);
    store(depth, GL_DEPTH_COMPONENT24);
    glGenFramebuffers(1, &smooth);
    glBindFramebuffer(GL_FRAMEBUFFER, smooth);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
    SmoothTexture();
    glGenFramebuffers(1, &plain);
    glBindFramebuffer(GL_FRAMEBUFFER, plain);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, smooth);
  glViewport(0, 0, size.x, size.y);
  glClearColor(clearedTo.r, clearedTo.g, clearedTo.b, clearedTo.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

unsigned RenderTarget::Finish() {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, smooth);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, plain);
  // Both rectangles are equal because GL ES does not scale while it resolves several samples; Show
  // scales in a step of its own.
  glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  // Phones draw in small tiles; what nobody needs any more is never written to their memory.
  constexpr GLenum done[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_ATTACHMENT};
  glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, done);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, Screen::Size().x, Screen::Size().y);
  return texture;
}

void RenderTarget::Show() {
  // A window may keep its colours in another form, which only a second step can turn into.
  Finish();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, plain);
  const Vec2i screen = Screen::Size();
  glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, screen.x, screen.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void RenderTarget::Free() {
  // Names from an earlier device mean nothing on the present one, or belong to something else
  // there, so they are dropped without deleting.
  if (smooth && device == Platform::DeviceNumber()) {
    for (const GLuint one : {smooth, plain}) glDeleteFramebuffers(1, &one);
    for (const GLuint one : {color, depth}) glDeleteRenderbuffers(1, &one);
    glDeleteTextures(1, &texture);
  }
  smooth = 0;
}

}  // namespace Vesko
