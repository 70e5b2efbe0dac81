/*
 * Tests templates, scenes and the real assets by reading JSON, either straight from a text or from
 * files that `addAssets` writes to a temporary folder. Two small behaviours have one field for
 * each way in which a reference can be resolved. Faulty input is expected to end in a `JsonError`
 * that names its place, or in a logged line when only a reference is missing. A tree from
 * `ReadTemplate` belongs to the test, which destroys it, while those from `FindTemplate` stay in
 * the cache.
 */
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
  // Differs from the numbers in the texts, so a value that was not read shows. The knob below Door
  // keeps it.
  int turns = 1;
};
VES_FIELDS(Knob, turns)
VES_BEHAVIOURS(Knob)

struct Lock {
  int digits = 4;
  // The text has no "lock" at all: this is found by its field name, even inside a record.
  Ref<GameObject> key;
};
VES_FIELDS(Lock, digits, key)

class Cupboard : public BehaviourOf<Cupboard> {
 public:
  std::string title;
  Lock lock;
  // `knob` is left out and takes the behaviour beside it; `lowerKnob` is given as a path.
  Ref<Knob> knob, lowerKnob;
  Ref<GameObject> door, inside;
  // Filled from the children of the node Drawers, as there are no nodes drawers0, drawers1.
  std::vector<Ref<Knob>> drawers;
  // Filled from the numbered nodes plates0 and plates1.
  std::vector<Ref<GameObject>> plates;
};
VES_FIELDS(Cupboard, title, lock, knob, lowerKnob, door, inside, drawers, plates)
VES_BEHAVIOURS(Cupboard)

constexpr std::string_view kCupboard = R"({
  "name": "Cupboard", "args": {"title": "Kitchen", "turns": 3},
  "parts": { "Knob": {"turns": "$turns"}, "Cupboard": {"title": "The $title", "lowerKnob": "@Door/Knob", "enabled": false} },
  "children": [  // a comment
    { "name": "Door", "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": 2, "active": false, "tag": "Wood",
      "children": [ {"name": "Knob", "parts": {"Knob": {}}} ] },
    { "name": "Drawers", "children": [ {"parts": {"Knob": {"turns": 5}}}, {"parts": {"Knob": {"turns": 6}}} ] },
    { "name": "plates0" }, { "name": "plates1" }, { "name": "Key" },
  ] })";

// The title is passed in and replaces the default "Kitchen"; turns is not, so its default 3
// arrives as a number.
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
  // No node is called so, and the reference stays empty without an error.
  EXPECT_FALSE(cupboard.inside);
  EXPECT_EQ(cupboard.lock.key.Get(), tree.FindChild("Key"));
  ASSERT_EQ(cupboard.drawers.size(), 2u);
  EXPECT_EQ(cupboard.drawers[1]->turns, 6);
  ASSERT_EQ(cupboard.plates.size(), 2u);
  EXPECT_EQ(cupboard.plates[1]->name, "plates1");

  const Transform& door = cupboard.door->transform;
  EXPECT_EQ(door.LocalScale(), Vec3(2));
  // A turn of 90 degrees about y brings the forward axis onto x, up to rounding.
  EXPECT_NEAR(door.Forward().x, 1, 1e-5f);
  EXPECT_FALSE(cupboard.door->ActiveSelf());
  // The tree sleeps, so a search among living objects misses it, though one inside the tree finds
  // it.
  EXPECT_EQ(FindBehaviour<Cupboard>(), nullptr);
  EXPECT_EQ(tree.GetInChildren<Cupboard>(), &cupboard);
  tree.Destroy();
}

// Files as if they lay among the assets.
void addAssets(const std::map<std::string, std::string>& files) {
  // Named after the first path, so each set of files gets a folder of its own. `files` must not be
  // empty. The names in it begin with "Test", by which the tests of real assets skip them.
  const auto folder = Files::TemporaryFolder() / fmt::format("assets{}", files.begin()->first);
  for (const auto& [path, text] : files) {
    std::filesystem::create_directories((folder / path).parent_path());
    // A failure here leaves this helper but not the test that called it.
    ASSERT_TRUE(Files::WriteWhole(folder / path, text));
  }
  Files::AddAssetFolder(folder);
}

// TestPane refers to TestWindow, which extends TestPane. This works only because objects are made
// before references are read.
TEST(Templates, AreMadeOfOthersAndMayNameEachOther) {
  addAssets({
      {"templates/TestPane.json", R"({"args": {"turns": 1},
          "parts": {"Knob": {"turns": "$turns"}, "Cupboard": {"inside": "TestWindow"}},
          "children": [{"name": "Frame", "position": [1, 0, 0], "children": [{"name": "Glass"}]}]})"},
      {"templates/TestWindow.json", R"({"extends": "TestPane", "args": {"turns": 4}, "tag": "Big",
          "children": [
            {"name": "Frame", "active": false, "children": [{"name": "Knob", "parts": {"Knob": {"turns": 7}}}]},
            {"template": "TestPane", "name": "Second", "args": {"turns": 9}}]})"},
  });
  const GameObject* pane = FindTemplate("TestPane");
  const GameObject* window = FindTemplate("TestWindow");
  ASSERT_TRUE(pane && window);
  EXPECT_EQ(FindTemplate("TestWindow"), window);
  EXPECT_EQ(pane->Get<Cupboard>()->inside.Get(), window);
  // The window got this field from the pane, and so it names itself.
  EXPECT_EQ(window->Get<Cupboard>()->inside.Get(), window);
  EXPECT_EQ(pane->Get<Knob>()->turns, 1);
  EXPECT_EQ(window->Get<Knob>()->turns, 4);
  EXPECT_EQ(window->FindChild("Second")->Get<Knob>()->turns, 9);
  // Frame is in both files but is merged into one child; Second is the other. The merged Frame has
  // its position from the pane, its inactive state from the window and its children from both.
  ASSERT_EQ(window->transform.ChildCount(), 2);
  const GameObject& frame = window->transform.Child(0).gameObject;
  EXPECT_EQ(frame.transform.LocalPosition(), Vec3(1, 0, 0));
  EXPECT_FALSE(frame.ActiveSelf());
  EXPECT_TRUE(frame.FindChild("Glass") && frame.FindChild("Knob"));
  EXPECT_EQ(FindTemplate("NoSuchTemplate"), nullptr);
  EXPECT_EQ(&GetTemplate("TestWindow"), window);
  try {
    GetTemplate("NoSuchTemplate");
    ADD_FAILURE() << "it was found";
  } catch (const std::runtime_error& fault) {
    EXPECT_NE(std::string_view(fault.what()).find("'NoSuchTemplate'"), std::string_view::npos) << fault.what();
  }
}

TEST(Templates, FaultsNameTheirPlace) {
  // Contains itself, so it can't be built; the case that extends it must fail rather than recurse.
  addAssets({{"templates/TestRing.json", R"({"children": [{"template": "TestRing"}]})"}});
  struct Case {
    std::string_view text, error;
  };
  // A place is that of the value, not of its word: in the first text the word starts at column 2
  // and its "[" stands at column 13.
  for (const auto& [text, error] : {
           Case{R"({"chidren": []})", "Test.json:1:13: unknown word 'chidren'"},
           Case{R"({"parts": {"Nkob": {}}})", "there is no part 'Nkob'"},
           Case{R"({"parts": {"Knob": {"turn": 1}}})", "Knob has no 'turn'"},
           Case{R"({"parts": {"Knob": {"turns": "many"}}})", "Test.json:1:30"},
           Case{R"({"name": "$who"})", "there is no argument 'who'"},
           Case{R"({"extends": "TestRing"})", "no sound template 'TestRing'"},
           Case{R"([1])", "Test.json:1:1"},
       }) {
    const LogCapture expected;
    try {
      ReadTemplate(text, "Test.json");
      ADD_FAILURE() << text;
    } catch (const JsonError& fault) {
      EXPECT_NE(std::string_view(fault.what()).find(error), std::string::npos) << fault.what();
    }
  }
  LogCapture log;
  // A reference that finds nothing is logged and does not throw, so there is a tree to destroy.
  GameObject& tree = ReadTemplate(R"({"parts": {"Cupboard": {"knob": "@Door/Knob"}}})", "Test.json");
  EXPECT_TRUE(log.Has("Test.json:1:33: found no Knob '@Door/Knob'"));
  tree.Destroy();
}

// A damaged text must either give a tree that can be cloned and destroyed or throw `JsonError`.
// Another kind of exception would escape the catch and fail the test.
TEST(Templates, DamagedFilesAreNoDanger) {
  int sound = 0;
  for (const std::string& text : Mutations(std::string(kCupboard), 600)) {
    const LogCapture expected;
    try {
      GameObject& tree = ReadTemplate(text, "Test.json");
      Clone(tree).Destroy();
      tree.Destroy();
      ++sound;
    } catch (const JsonError&) {
    }
    FrameLoop::Step();
  }
  // Without this the test would pass even if no text got as far as the clone.
  EXPECT_GT(sound, 0);
}

TEST(Scenes, TakeTheSameNumberOfFrames) {
  addAssets({{"scenes/TestHall.json", R"({"children": [{"name": "Lamp"}, {"name": "Table", "parts": {"Knob": {}}}]})"},
             {"scenes/TestYard.json", R"({"children": [{"name": "Tree"}, {"name": "Lamp"}]})"},
             {"scenes/TestRuin.json", R"({"children": [{"name": 5}]})"}});
  const Ref<GameObject> kept = GameObject::Create("Kept");
  kept->KeepAcrossScenes();
  // TestYard comes twice, as loading the active scene again must replace it too.
  for (const std::string_view name : {"TestHall", "TestYard", "TestYard"}) {
    const Ref<GameObject> old = GameObject::Create("Old");
    EXPECT_TRUE(Scenes::Load(name));
    // `Load` removes nothing yet; the old object goes during the step that follows.
    EXPECT_TRUE(old);
    FrameLoop::Step();
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept);
    EXPECT_EQ(Scenes::ActiveName(), name);
    EXPECT_EQ(Scenes::Roots().size(), 2u);
    // Lamp is the first root of one scene and the second of the other. The kept object is not
    // counted among them.
    EXPECT_EQ(FindObject("Lamp")->transform.SiblingIndex(), name == "TestHall" ? 0 : 1);
  }
  // A faulty file, a missing one, and a path that would lead to a real file if names were taken as
  // paths. Each logs one line and leaves TestYard active.
  for (const std::string_view name : {"TestRuin", "NoSuchScene", "../scenes/TestHall"}) {
    const LogCapture log;
    EXPECT_FALSE(Scenes::Load(name));
    EXPECT_EQ(log.lines.size(), 1u);
    FrameLoop::Step();
    EXPECT_EQ(Scenes::ActiveName(), "TestYard");
  }
  kept->Destroy();
}

// References that find nothing don't make a lookup fail, so the captured lines are turned into
// failures at the end.
TEST(Assets, EveryTemplateAndSceneFindsWhatItNames) {
  LogCapture log;
  for (const std::string& name : Files::AssetNames("templates")) {
    if (name.starts_with("Test")) continue;  // of other tests
    EXPECT_TRUE(FindTemplate(name)) << name;
  }
  // `Load` reads the file at once, so its result is known without running a frame.
  for (const std::string& name : Files::AssetNames("scenes"))
    if (!name.starts_with("Test")) EXPECT_TRUE(Scenes::Load(name)) << name;
  for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

TEST(Assets, DamagedOnesAreRefusedWithTheirPlace) {
  int sound = 0, faulty = 0;
  for (const std::string_view folder : {"templates", "scenes"})
    for (const std::string& name : Files::AssetNames(folder)) {
      const std::string whole = *Files::Read(*Files::FindAsset(folder, name));
      for (const std::string& text : Mutations(whole, 4)) {
        const LogCapture expected;
        try {
          ReadTemplate(text, name).Destroy();
          ++sound;
        } catch (const JsonError& fault) {
          // The origin passed above has no ending, so errors in the text itself start with the
          // bare name and a colon. Those from a template it uses carry that file's name with
          // ".json".
          const std::string what = fault.what();  // the place may be in a template that it is made of
          EXPECT_TRUE(what.starts_with(name + ":") || what.find(".json:") != what.npos) << what;
          ++faulty;
        }
      }
      FrameLoop::Step();
    }
  EXPECT_GT(sound, 0);
  EXPECT_GT(faulty, 200);
}

}  // namespace
