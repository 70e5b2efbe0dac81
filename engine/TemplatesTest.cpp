#include "engine/Templates.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "tests/LogCapture.h"
#include "tests/Mutations.h"

using namespace Vesko;

namespace {

class Knob : public BehaviourOf<Knob> {
 public:
  int turns = 1;
};
VES_BEHAVIOUR(Knob, turns)

class Cupboard : public BehaviourOf<Cupboard> {
 public:
  std::string title;
  Ref<Knob> knob, lowerKnob;
  Ref<GameObject> door, inside;
  std::vector<Ref<Knob>> drawers;
  std::vector<Ref<GameObject>> plates;
};
VES_BEHAVIOUR(Cupboard, title, knob, lowerKnob, door, inside, drawers, plates)

constexpr std::string_view kCupboard = R"({
  "name": "Cupboard", "args": {"title": "Kitchen", "turns": 3},
  "parts": { "Knob": {"turns": "$turns"}, "Cupboard": {"title": "The $title", "lowerKnob": "@Door/Knob", "enabled": false} },
  "children": [  // a comment
    { "name": "Door", "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": 2, "active": false, "tag": "Wood",
      "children": [ {"name": "Knob", "parts": {"Knob": {}}} ] },
    { "name": "Drawers", "children": [ {"parts": {"Knob": {"turns": 5}}}, {"parts": {"Knob": {"turns": 6}}} ] },
    { "name": "plates0" }, { "name": "plates1" },
  ] })";

TEST(Templates, ReferencesFindTheirNodes) {
  GameObject& tree = ReadTemplate(kCupboard, "Cupboard.json", {{"title", "Hall"}});
  const Cupboard& cupboard = *tree.Get<Cupboard>();
  EXPECT_EQ(cupboard.title, "The Hall");
  EXPECT_FALSE(cupboard.Enabled());
  ASSERT_TRUE(cupboard.knob && cupboard.lowerKnob && cupboard.door);
  EXPECT_EQ(&cupboard.knob->Owner(), &tree);
  EXPECT_EQ(cupboard.knob->turns, 3);
  EXPECT_EQ(&cupboard.lowerKnob->Owner(), tree.FindChild("Door/Knob"));
  EXPECT_EQ(cupboard.door->tag, "Wood");
  EXPECT_FALSE(cupboard.inside);
  ASSERT_EQ(cupboard.drawers.size(), 2u);
  EXPECT_EQ(cupboard.drawers[1]->turns, 6);
  ASSERT_EQ(cupboard.plates.size(), 2u);
  EXPECT_EQ(cupboard.plates[1]->name, "plates1");

  const Transform& door = cupboard.door->transform;
  EXPECT_EQ(door.LocalScale(), Vec3(2));
  EXPECT_NEAR(door.Forward().x, 1, 1e-5f);
  EXPECT_FALSE(cupboard.door->ActiveSelf());
  EXPECT_EQ(FindBehaviour<Cupboard>(), nullptr);
  EXPECT_EQ(tree.GetInChildren<Cupboard>(), &cupboard);
  tree.Destroy();
}

}  // namespace
