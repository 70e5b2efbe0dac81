/*
 * Checks how text is laid out by looking at the letters' quads and the preferred size. A test sets
 * fields on the fixture's text and asks for Letters(), which lays out anew only when something the
 * layout depends on has changed.
 */
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

#include "engine/GameObject.h"

namespace Vesko {
namespace {

struct TextTest : testing::Test {
  TextTest() {
    text.size = 40;
    text.rect().SetSize({300, 200});
  }
  // Base lines from the top, with the number of letters on each.
  std::vector<int> lettersInLines() {
    std::vector<int> counts;
    float lastX = 1e9f;
    for (const auto& letter : text.Letters()) {
      // Spaces and icons leave no quad here, so "one two three" counts 11. A new line shows by a
      // letter that begins left of the one before it, and the huge start value opens the first.
      if (letter.corners[0].x < lastX) counts.push_back(0);
      ++counts.back();
      lastX = letter.corners[0].x;
    }
    return counts;
  }
  Text& text = GameObject::Create("text").Add<Text>();
};

TEST_F(TextTest, BreaksAtSpacesAndWithinAWordOnlyWhenItMust) {
  using Lines = std::vector<int>;
  text.bestFit = false;
  text.wrap = true;
  struct Case {
    const char* text;
    float width;
    Lines lines;
  };
  // The fourth case first breaks into 11 and 4 letters; evening out then narrows the lines to 6
  // and 9. A word wider than its line is cut, so six m become 3 and 3.
  for (const auto& [words, width, lines] : {Case{"one two three", 900, {11}},
                                            {"one two three", 200, {6, 5}},
                                            {"one two three", 110, {3, 3, 5}},
                                            {"one two three four", 290, {6, 9}},  // not "four" alone
                                            {"two mmmmmmmm", 330, {3, 8}},
                                            {"one\ntwo", 900, {3, 3}},
                                            {"mmmmmm", 115, {3, 3}},
                                            {"", 100, {}}}) {
    text.text = words;
    text.rect().SetSize({width, 400});
    EXPECT_EQ(lettersInLines(), lines) << words << " in " << width;
  }
}

TEST_F(TextTest, ShrinksIntoItsRectangle) {
  text.text = "Congratulations";
  const auto width = [&] { return text.Letters().back().corners[2].x - text.Letters().front().corners[0].x; };
  text.rect().SetSize({1000, 100});
  const float natural = width();
  text.rect().SetSize({200, 100});
  EXPECT_LT(width(), 230) << "with the room around the letters";
  EXPECT_GT(width(), 190);
  // The search for a size ends at 35 even though the word is still too wide there.
  text.minSize = 35;
  EXPECT_NEAR(width(), natural * 35 / 40, 2);
  EXPECT_NEAR(LayoutSizeOf(text.rect(), kHorizontal).preferred, MeasureText(text.text, 40), 40 * 0.3f)
      << "a layout is asked for the full size";
}

TEST_F(TextTest, IconsTakeTheirPlaceInTheLine) {
  text.text = "3 <coin>";
  const float withIcon = LayoutSizeOf(text.rect(), kHorizontal).preferred;
  EXPECT_EQ(text.Letters().size(), 1u);
  text.text = "3 ";
  // An icon is 1.15 of the letters' size high, so a square one takes 1.15 * 40 = 46.
  EXPECT_NEAR(withIcon - LayoutSizeOf(text.rect(), kHorizontal).preferred, 46, 0.1f);
  text.text = "<3 no icon>";
  EXPECT_EQ(text.Letters().size(), 9u);
}

TEST_F(TextTest, WordsMayHaveAColourOfTheirOwn) {
  text.text = "a <color=#FF0000>b</color>c <color=bleu>";
  ASSERT_EQ(text.Letters().size(), 15u) << "what is no colour stays a text";
  EXPECT_EQ(text.Letters()[1].color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(text.Letters()[2].color.a, 0) << "that of the whole text again";
}

TEST_F(TextTest, RewrittenLettersStayUntilTheTextChanges) {
  text.text = "wave";
  text.Letters()[1].corners[0].y = 500;
  EXPECT_EQ(text.Letters()[1].corners[0].y, 500);
  // The colour is not part of what the layout depends on.
  text.color.a = 0.5f;
  EXPECT_EQ(text.Letters()[1].corners[0].y, 500);
  text.RebuildLetters();
  EXPECT_LT(text.Letters()[1].corners[0].y, 100);
}

}  // namespace
}  // namespace Vesko
