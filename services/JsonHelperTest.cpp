/*
 * Checks that Set builds the objects on its way and that Get falls back to its default.
 */
#include "services/JsonHelper.h"

#include <gtest/gtest.h>

namespace Vesko {
namespace {

TEST(JsonHelper, ReachesDownAPath) {
  Json root = Json::Parse(R"({"a": 5, "none": null, "word": "x"})");
  JsonHelper::Set(root, "a.b.c", 7);
  JsonHelper::Set(root, "a.b.d", 8);
  EXPECT_EQ(root.Write(), R"({"a":{"b":{"c":7,"d":8}},"none":null,"word":"x"})");
  EXPECT_EQ(JsonHelper::Get(root, "a.b.d", 1), 8);
  // In turn: no such name, a step below a number, a null, a text read as int.
  for (const char* missing : {"a.x", "a.b.c.d", "none", "word"})
    EXPECT_EQ(JsonHelper::Get(root, missing, 1), 1) << missing;
}

}  // namespace
}  // namespace Vesko
