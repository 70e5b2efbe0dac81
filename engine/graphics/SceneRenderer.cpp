/*
 * Draws the meshes, flat pictures and particles of a scene with sunlight and shadows.
 * BuildDrawList gathers and ranks them in lists shared by the whole file; Draw then renders the
 * shadow map, the backdrop and the ranked items into a target and shows it on the screen. DrawInto
 * goes a similar way for the meshes of one object and its children, and ends in a texture. The
 * lists hold plain pointers, so what they name must stay in place until it is drawn. GL objects
 * live in one Device, made at the first drawing and freed by Close.
 */
#include <algorithm>
#include <array>
#include <bit>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/ActiveList.h"
#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/ProcessState.h"
#include "engine/graphics/Backdrop.h"
#include "engine/graphics/Batch2D.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/FlatRenderer.h"
#include "engine/graphics/LitShader.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Particles.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/platform/Platform.h"

namespace Vesko {

VES_BEHAVIOURS(MeshRenderer)

Mesh& MeshRenderer::OwnMesh() {
  // Several renderers can share a mesh. Copying it while others hold it keeps changes to this one;
  // a second call then finds a count of 1 and returns the same mesh.
  if (!mesh)
    mesh = std::make_shared<Mesh>();
  else if (mesh.use_count() > 1)
    mesh = std::make_shared<Mesh>(*mesh);
  return *mesh;
}

Material& MeshRenderer::OwnMaterial() {
  if (!material)
    material = std::make_shared<Material>();
  else if (material.use_count() > 1)
    material = std::make_shared<Material>(*material);
  return *material;
}

RenderSettings& RenderSettings::Current() {
  static ProcessState<RenderSettings> settings;
  return *settings;
}

namespace {

ActiveList<MeshRenderer> renderers;

struct Item {
  // Only meshes set this; pictures and particles keep true and so are sorted among the see-through
  // things.
  bool isSeeThrough = true;
  int order = 0;
  float distance = 0;  // along the view

  const Mesh* mesh = nullptr;
  const Material* material = nullptr;
  const Mat4* model = nullptr;
  bool isMirrored = false;

  const FlatRenderer* flat = nullptr;         // instead of a mesh
  const ParticleSystem* particles = nullptr;  // or these
};

std::vector<Item> drawList;
std::vector<std::pair<std::uint64_t, std::uint32_t>> drawOrder;  // a rank, and whose it is in the list
std::vector<Item> shadowList;                                    // also what is out of view, as its shadow may be in it
std::optional<Bounds> shadowBounds;                              // of the visible things that throw one

// The upright box round the turned one: each axis adds its absolute share. A cube of half size 1,
// turned by 45 degrees about y, reaches 0.71 + 0.71 = 1.41 along x. The result can be larger than
// the mesh needs.
Bounds worldBounds(const Mesh& mesh, const Mat4& model) {
  const Bounds& local = mesh.LocalBounds();
  const Vec3 center(model * Vec4(local.Center(), 1)), half = local.Size() * 0.5f;
  const Vec3 reach =
      glm::abs(Vec3(model[0])) * half.x + glm::abs(Vec3(model[1])) * half.y + glm::abs(Vec3(model[2])) * half.z;
  return {center - reach, center + reach};
}

// What a camera sees: behind none of its sides. Things before and behind that space are rare.
struct Sight {
  Vec3 eye, forward;
  std::array<Plane, 4> sides{};
  std::array<Vec3, 4> reach{};  // how far a box of size 1 leans over each side
  float shadowDistance = std::numeric_limits<float>::max();

  explicit Sight(const Camera& camera) : eye(camera.transform().Position()), forward(camera.transform().Forward()) {
    const auto planes = camera.FrustumPlanes();
    std::copy_n(planes.begin(), 4, sides.begin());
    for (std::size_t i = 0; i < 4; ++i) reach[i] = glm::abs(sides[i].normal) * 0.5f;
    shadowDistance = RenderSettings::Current().shadowDistance;
  }
  // Planes without a direction put every box at distance 0, which is not below 0, so Holds lets
  // all of them through.
  Sight(Vec3 eye, Vec3 forward) : eye(eye), forward(forward) { sides.fill({Vec3(0), 0}); }  // of everything

  bool Holds(const Bounds& bounds) const {
    const Vec3 center = bounds.Center(), size = bounds.Size();
    // A box is out only when its centre lies further behind a side than the box leans over it:
    // with a normal along x and a width of 2, more than 1 behind.
    for (std::size_t i = 0; i < 4; ++i)
      if (sides[i].DistanceTo(center) < -glm::dot(reach[i], size)) return false;
    return true;
  }
};

// What is solid first, then by order; then far things before near ones, if one sees through them. All else only decides
// how quickly it is drawn.
std::uint64_t rankOf(const Item& item) {
  // From the top: one bit for see-through, 15 for the order, 48 for the rest. Clamping keeps large
  // orders from spilling into the top bit; 0 becomes 0x4000 and -2 becomes 0x3ffe.
  const auto order = static_cast<std::uint64_t>(std::clamp(item.order, -0x4000, 0x3fff) + 0x4000);
  const std::uint64_t first = (item.isSeeThrough ? 1ull << 63 : 0) | order << 48;
  if (item.isSeeThrough) {
    // The bits of positive floats grow with the number, so subtracting puts far things first: 2
    // gives 0x3fffffff, 1 gives 0x407fffff. Negative distances, behind the eye, have the sign bit
    // set and come after all of these.
    const auto bits = std::bit_cast<std::uint32_t>(item.distance);
    return first | (bits >> 31 ? bits : 0x7fffffff - bits);
  }
  // Equal materials, and within them equal meshes, become neighbours, which saves changes of
  // state. Two things may share a number by chance; that costs only speed.
  const auto numberOf = [](const void* one) { return reinterpret_cast<std::uintptr_t>(one) >> 4 & 0xffffff; };
  return first | numberOf(item.material) << 24 | numberOf(item.mesh);
}

void sortDrawList() {
  drawOrder.clear();
  for (std::uint32_t i = 0; i < drawList.size(); ++i) drawOrder.emplace_back(rankOf(drawList[i]), i);
  std::sort(drawOrder.begin(), drawOrder.end());
}

bool isPartOfCanvas(const Transform& transform) {  // which then draws it
  for (const Transform* at = &transform; at; at = at->Parent())
    if (at->rect) return true;
  return false;
}

struct Device {
  GlProgram depth{"depth", "depth"}, backdrop{"backdrop", "backdrop"};
  LitShader lit{false};
  std::optional<LitShader> cutting;
  GLint depthModel = depth["model"];
  GLuint shadowMap = 0, shadowTarget = 0;
  RenderTarget target;

  Device() {
    glGenTextures(1, &shadowMap);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, Sunlight::kMapSize, Sunlight::kMapSize, 0, GL_DEPTH_COMPONENT,
                 GL_UNSIGNED_INT, nullptr);
    // Reading the map gives the result of a depth comparison instead of the depth itself.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    SmoothTexture();
    glGenFramebuffers(1, &shadowTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
  }
  ~Device() {
    glDeleteFramebuffers(1, &shadowTarget);
    glDeleteTextures(1, &shadowMap);
  }

  const LitShader& LitFor(const Material& material) {
    if (material.cut == Vec4(0)) return lit;
    if (!cutting) cutting.emplace(true);
    return *cutting;
  }
};
std::unique_ptr<Device> device;

void drawShadows(const Mat4& toShadow) {
  glBindFramebuffer(GL_FRAMEBUFFER, device->shadowTarget);
  glViewport(0, 0, Sunlight::kMapSize, Sunlight::kMapSize);
  glClear(GL_DEPTH_BUFFER_BIT);
  // With both sides drawn, mirrored models need no other winding here.
  glDisable(GL_CULL_FACE);
  device->depth.Use();
  glUniformMatrix4fv(device->depth["viewProjection"], 1, GL_FALSE, &toShadow[0][0]);
  for (const Item& item : shadowList) {
    glUniformMatrix4fv(device->depthModel, 1, GL_FALSE, &(*item.model)[0][0]);
    item.mesh->Draw();
  }
}

// The camera may be null only if the list has no pictures or particles, as just these use it.
void drawItems(const LitShader::View& view, const Camera* camera) {
  static Batch2D flats;  // neighbours in the list are drawn together
  flats.Begin(view.toClip);
  const LitShader* used = nullptr;
  const Material* set = nullptr;
  for (const auto& [rank, index] : drawOrder) {
    const Item& item = drawList[index];
    if (item.flat) item.flat->Draw(flats, *camera);
    if (item.particles) DrawParticles(flats, *item.particles, camera->transform().Rotation());
    if (!item.mesh) continue;
    // Pictures gathered so far must be drawn before this mesh to keep the order. If there were
    // any, the lit shader has to be set again, and with it the material.
    if (flats.Flush()) used = nullptr;
    const LitShader& lit = device->LitFor(*item.material);
    if (std::exchange(used, &lit) != &lit) {
      lit.Use(view);
      set = nullptr;
    }
    if (std::exchange(set, item.material) != item.material) lit.Set(*item.material);
    // A model with a negative determinant turns the winding of its triangles round.
    glFrontFace(item.isMirrored ? GL_CCW : GL_CW);
    lit.Place(*item.model);
    if (item.material->hidesBehind) {  // first where it is, then what it looks like
      glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
      item.mesh->Draw();
      glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    item.mesh->Draw();
  }
  flats.Flush();
}

void clearLists() {
  drawList.clear();
  shadowList.clear();
  shadowBounds.reset();
}

void list(const MeshRenderer& one, const Sight& sight) {
  if (!one.mesh || !one.material || one.mesh->indices.empty()) return;
  const Mat4& model = one.transform().LocalToWorld();
  const Bounds bounds = worldBounds(*one.mesh, model);
  const float distance = glm::dot(bounds.Center() - sight.eye, sight.forward);
  const Item item{one.material->transparent,
                  one.material->order,
                  distance,
                  one.mesh.get(),
                  one.material.get(),
                  &model,
                  glm::determinant(glm::mat3(model)) < 0};
  const bool isSeen = sight.Holds(bounds);
  if (isSeen) drawList.push_back(item);
  if (distance > sight.shadowDistance || !one.material->castsShadow || one.material->transparent) return;
  shadowList.push_back(item);
  if (!isSeen) return;
  // Things out of view have left by now, so they do not widen the space that the shadow map has to
  // cover.
  if (!shadowBounds) shadowBounds = bounds;
  shadowBounds = {glm::min(shadowBounds->min, bounds.min), glm::max(shadowBounds->max, bounds.max)};
}

void beginDrawing() {
  if (!device) device = std::make_unique<Device>();
  glEnable(GL_DEPTH_TEST);
  // glClear leaves the depth alone while this is off, and both the shadow map and the target need
  // clearing.
  glDepthMask(GL_TRUE);
  // Lets the second drawing of a hidesBehind mesh pass at the very depth that its first one wrote.
  glDepthFunc(GL_LEQUAL);
  glCullFace(GL_BACK);
}

// GL keeps its state until it is changed, so what was set for the items would otherwise stay in
// force for whatever is drawn next.
void endDrawing() {
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_TRUE);
  glDepthRangef(0, 1);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  CheckGl("SceneRenderer");
}

}  // namespace

void MeshRenderer::OnEnable() {
  renderers.Add(*this);
}
void MeshRenderer::OnDisable() {
  renderers.Remove(*this);
}

namespace SceneRenderer {

// Returns how many items there are to draw, or 0 without a main camera. Pictures and particles are
// not tested against the view, so they count even outside it.
int BuildDrawList() {
  clearLists();
  const Camera* camera = Camera::Main();
  if (!camera) return 0;
  const Sight sight(*camera);
  renderers.ForEach([&](const MeshRenderer& one) {
    if (!isPartOfCanvas(one.transform())) list(one, sight);
  });
  const auto distanceTo = [&](const Behaviour& one) {
    return glm::dot(one.transform().Position() - sight.eye, sight.forward);
  };
  FlatRenderer::Active().ForEach([&](const FlatRenderer& one) {
    drawList.push_back({.order = one.order, .distance = distanceTo(one), .flat = &one});
  });
  ParticleSystem::Active().ForEach([&](const ParticleSystem& one) {
    if (one.drawn && !one.Live().empty() && !isPartOfCanvas(one.transform()))
      drawList.push_back({.order = one.sortingOrder, .distance = distanceTo(one), .particles = &one});
  });
  sortDrawList();
  return static_cast<int>(drawList.size());
}

void Draw() {
  BuildDrawList();
  if (!Platform::IsDrawing()) return;
  beginDrawing();
  const Sunlight sunlight(shadowBounds.value_or(Bounds()), 1);
  // Comes before the target's Begin, because it binds another framebuffer and viewport.
  drawShadows(sunlight.toShadow);
  const Camera* camera = Camera::Main();
  device->target.Begin(Vec2(Screen::Size()) * renderScale, RenderSettings::Current().multisampling,
                       camera ? camera->background : Color{0, 0, 0, 1});
  if (const Backdrop* backdrop = Backdrop::Active()) backdrop->Draw(device->backdrop);
  // This blending takes colours as already multiplied by their alpha.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  if (camera)
    drawItems({camera->Projection() * camera->View(), camera->transform().Position(), sunlight, device->shadowMap},
              camera);
  device->target.Show();
  endDrawing();
}

// Overwrites the lists of BuildDrawList. The texture belongs to the target and lasts until that is
// made anew or destroyed; 0 means that the platform is not drawing. Meshes below a canvas are
// drawn too, unlike in Draw.
unsigned DrawInto(RenderTarget& target, Vec2i size, const GameObject& things, const Mat4& toClip, Vec3 eye) {
  if (!Platform::IsDrawing()) return 0;
  clearLists();
  const Sight sight(eye, Normalized(things.transform.Position() - eye));
  for (const MeshRenderer* one : things.AllInChildren<MeshRenderer>())
    if (one->IsActive()) list(*one, sight);
  sortDrawList();
  beginDrawing();
  const Bounds bounds = shadowBounds.value_or(Bounds());
  // A diagonal of 6 gives 0.5; the lower bound keeps the value above zero for tiny things.
  const Sunlight sunlight(bounds, std::max(glm::length(bounds.Size()) / 12, 1e-3f));  // a board is that large
  drawShadows(sunlight.toShadow);
  target.Begin(size, RenderSettings::Current().multisampling, {0, 0, 0, 0});
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  drawItems({toClip, eye, sunlight, device->shadowMap}, nullptr);
  endDrawing();
  return target.Finish();
}

void Close() {
  device.reset();
}

}  // namespace SceneRenderer

}  // namespace Vesko
