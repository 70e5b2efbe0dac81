/*
 * Checks that the camera's ways between screen, viewport and world undo one another and match its
 * matrices, and that boxes reaching into the view are seen.
 */
#include "engine/graphics/Camera.h"

#include <gtest/gtest.h>

#include "engine/GameObject.h"
#include "engine/Input.h"

namespace Vesko {
namespace {

struct CameraTest : testing::Test {
  CameraTest() {
    Screen::Set({600, 800});
    camera.fieldOfView = 24;
    camera.transform().SetPose({1, 10, -4}, FromEuler({64, 20, 0}));
  }
  ~CameraTest() override { camera.Owner().Destroy(); }
  static void expectNear(Vec3 a, Vec3 b) { EXPECT_LT(glm::distance(a, b), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z; }

  // Made before the constructor's body runs, which sets it up.
  Camera& camera = GameObject::Create("Camera").Add<Camera>();
};

TEST_F(CameraTest, ScreenAndWorldPointsAgree) {
  const Vec3 ahead = camera.transform().Position() + camera.transform().Forward() * 7.0f;
  expectNear(camera.WorldToScreen(ahead), {300, 400, 7});
  const Vec3 point = camera.ScreenToWorld({450, 100, 5});
  expectNear(camera.WorldToScreen(point), {450, 100, 5});
  // 450 / 600 = 0.75 and 100 / 800 = 0.125.
  expectNear(camera.WorldToViewport(point), {0.75f, 0.125f, 5});
  const Ray ray = camera.ScreenRay({450, 100});
  // The ray starts at the near distance, not at the eye, so the way to the point is measured from
  // there.
  expectNear(ray.origin + ray.direction * glm::distance(point, ray.origin), point);

  const Vec4 drawn = camera.Projection() * camera.View() * Vec4(point, 1);
  // What is drawn runs from -1 to 1: 0.75 * 2 - 1 = 0.5 and 0.125 * 2 - 1 = -0.75.
  expectNear(Vec3(Vec2(drawn) / drawn.w, 0), {0.5f, -0.75f, 0});
}

TEST_F(CameraTest, SeesBoxesThatReachIntoItsView) {
  struct Case {
    Vec3 viewport;
    bool seen;
  };
  // At distance 5 the view is about 1.6 wide. 1.05 lies 0.08 beyond its right edge, less than the
  // 0.2 that the box reaches; 1.5 lies 0.8 beyond.
  for (const auto& [viewport, seen] : {Case{{0.5f, 0.5f, 5}, true},
                                       {{1.05f, 0.5f, 5}, true},
                                       {{1.5f, 0.5f, 5}, false},
                                       {{0.5f, -0.5f, 5}, false},
                                       {{0.5f, 0.5f, -2}, false},
                                       {{0.5f, 0.5f, 1100}, false}})
    EXPECT_EQ(camera.SeesBox(camera.ViewportToWorld(viewport), Vec3(0.4f)), seen) << viewport.x << ", " << viewport.z;
  const auto planes = camera.FrustumPlanes();
  const Vec3 left = camera.ViewportToWorld({0, 0.5f, 5}), top = camera.ViewportToWorld({0.5f, 1, 5});
  EXPECT_NEAR(planes[0].DistanceTo(left), 0, 1e-3f);
  EXPECT_GT(planes[1].DistanceTo(left), 1);
  EXPECT_NEAR(planes[3].DistanceTo(top), 0, 1e-3f);
}

}  // namespace
}  // namespace Vesko
