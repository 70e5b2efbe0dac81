/*
 * Checks the mesh and material references through whole templates, the way authored files use
 * them. One test follows sharing from a template to its clone and then breaks it by taking own
 * copies. The other feeds in wrong references one at a time and looks at the text of the JsonError
 * that comes back.
 */
#include "engine/graphics/Library.h"

#include <gtest/gtest.h>

#include "engine/Templates.h"
#include "engine/graphics/MeshRenderer.h"

using namespace Vesko;

namespace {

TEST(Library, FilesNameMeshesAndMaterialsThatAllShare) {
  GameObject& original = ReadTemplate(
      R"({"parts": {"MeshRenderer": {"mesh": "box 1 2 3 0.1", "material": {"color": "#FF0000"}}}})", "Box.json");
  GameObject& copy = Clone(original);
  MeshRenderer &first = *original.Get<MeshRenderer>(), &second = *copy.Get<MeshRenderer>();
  // The third number of the box is its depth, so the size along z has to be 3.
  EXPECT_NEAR(second.mesh->LocalBounds().Size().z, 3, 1e-5);
  EXPECT_EQ(first.mesh, second.mesh);
  EXPECT_EQ(first.material, second.material);

  // Only the clone takes its own mesh and material. The shared mesh that FindMesh returns for the
  // same text, and the red of the original, must stay as they were.
  second.OwnMesh().vertices.clear();
  second.OwnMaterial().color = {};
  EXPECT_FALSE(FindMesh("box 1 2 3 0.1")->vertices.empty());
  EXPECT_EQ(first.material->color, (Color{1, 0, 0, 1}));
}

TEST(Library, WrongNamesSayWhereTheyStand) {
  // Each pair is a field and a part of the complaint it must cause. "stones" is not among the
  // words of Library.cpp, so that case also shows that entered words are found and their ranges
  // heeded.
  for (const auto& [field, complaint] : {std::pair(R"("mesh": "ball 3")", "there is no mesh 'ball 3'"),
                                         {R"("mesh": "box 1 2")", "it needs width height depth radius [segments"},
                                         {R"("mesh": "box 1 2 3 x")", "numbers"},
                                         {R"("mesh": "box 1  2 3 4")", "numbers"},
                                         {R"("mesh": "lathe -5 1 0 1 1")", "around:3..200 can't be -5"},
                                         {R"("mesh": "sphere 1e9 8")", "around:3..200 can't be 1000000000"},
                                         {R"("mesh": "stones 7")", "damage:0..2 can't be 7"},
                                         {R"("mesh": "cord 0.1 0 0 0 0 0 0 1e9")", "z can't be 1000000000"},
                                         {R"("mesh": "quad nan 1")", "width can't be nan"},
                                         {R"("material": "Marble")", "there is no material 'Marble'"}}) {
    // Doubled braces are how fmt writes single ones; the field goes into the innermost pair.
    const std::string text = fmt::format(R"({{"parts": {{"MeshRenderer": {{{}}}}}}})", field);
    try {
      ReadTemplate(text, "Wrong.json");
      ADD_FAILURE() << text;
    } catch (const JsonError& fault) {
      EXPECT_NE(std::string_view(fault.what()).find(complaint), std::string_view::npos) << fault.what();
      EXPECT_TRUE(std::string_view(fault.what()).starts_with("Wrong.json:1:")) << fault.what();
    }
  }
}

}  // namespace
