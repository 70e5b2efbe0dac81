/*
 * Reads the "rect" entry of a node into the object's `RectTransform`, which is added if there is
 * none. A plain text sets only the anchors; an object applies its parts one after another through
 * the rectangle's setters. Wrong words and wrong counts of numbers end in `Fail` on the JSON value
 * concerned.
 */
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/Templates.h"
#include "engine/ui/RectTransform.h"

// The word "rect" of node trees; RectTransform.h says what it may say.
namespace Vesko {

namespace {

Vec2 readPair(const Json& json) {
  if (json.Items().size() != 2) json.Fail("expected two numbers");
  return {json.Items()[0].AsFloat(), json.Items()[1].AsFloat()};
}

// "top right", "bottom wide", "center", "fill": each word settles one axis or both.
void anchorAt(const Json& json, RectTransform& rect) {
  // An axis that no word settles stays centred, so "top" means the middle of the top edge, and
  // "center" has nothing to do.
  Vec2 min(0.5f), max(0.5f);
  const auto settle = [&](int axis, float from, float to) {
    min[axis] = from;
    max[axis] = to;
  };
  std::string_view words = json.AsText();
  while (!words.empty()) {
    const std::string_view word = words.substr(0, words.find(' '));
    // Takes the space along, if there is one: the last word has none. Two spaces in a row give an
    // empty word, which fails.
    words.remove_prefix(std::min(word.size() + 1, words.size()));
    if (word == "left")
      settle(0, 0, 0);
    else if (word == "right")
      settle(0, 1, 1);
    else if (word == "wide")
      settle(0, 0, 1);
    else if (word == "bottom")
      settle(1, 0, 0);
    else if (word == "top")
      settle(1, 1, 1);
    else if (word == "tall")
      settle(1, 0, 1);
    else if (word == "fill")
      min = Vec2(0), max = Vec2(1);
    else if (word != "center")
      json.Fail(fmt::format("unknown place '{}': left, right, wide, top, bottom, tall, center or fill", word));
  }
  rect.SetAnchors(min, max);
  // The pivot goes to the middle of the anchors: (1,1) for "top right", so corner lies on corner,
  // and (0.5,0) for "bottom wide".
  rect.SetPivot((min + max) * 0.5f);
  rect.SetAnchoredPosition(Vec2(0));
  Vec2 size = rect.SizeDelta();
  // On a stretched axis a delta of zero covers the whole span; the other axis keeps its size.
  for (int axis : {0, 1})
    if (min[axis] != max[axis]) size[axis] = 0;
  rect.SetSizeDelta(size);
}

// Distances from the edges of the anchored area.
void setMargin(const Json& json, RectTransform& rect) {
  float edges[4];  // left, bottom, right, top
  if (json.IsNumber())
    std::fill(std::begin(edges), std::end(edges), json.AsFloat());
  else if (json.Items().size() != 4)
    json.Fail("expected one distance or [left, bottom, right, top]");
  else
    for (std::size_t i = 0; i < 4; ++i) edges[i] = json.Items()[i].AsFloat();
  // Right and top count inwards, hence the minus. Left 10 and right 30 give a delta of -40 and,
  // with the pivot in the middle, a position of 10 - 20 = -10.
  const Vec2 min(edges[0], edges[1]), max(-edges[2], -edges[3]);
  rect.SetSizeDelta(max - min);
  rect.SetAnchoredPosition(min + (max - min) * rect.Pivot());
}

void readRect(const Json& json, GameObject& object, NodeReader&) {
  RectTransform& rect = RectOf(object);
  if (json.IsText()) return anchorAt(json, rect);
  // In this order, whatever the file's: each builds on the ones before.
  if (const Json* at = json.Find("at")) anchorAt(*at, rect);
  // "at" has set a pivot, a size and a position of its own, so these three must follow it.
  if (const Json* pivot = json.Find("pivot")) rect.SetPivot(readPair(*pivot));
  if (const Json* size = json.Find("size")) rect.SetSizeDelta(readPair(*size));
  if (const Json* move = json.Find("move")) rect.SetAnchoredPosition(readPair(*move));
  // Uses the final pivot, and replaces what "size" and "move" have set.
  if (const Json* margin = json.Find("margin")) setMargin(*margin, rect);
  for (const auto& [word, value] : json.Members())
    if (word != "at" && word != "pivot" && word != "size" && word != "move" && word != "margin")
      value.Fail(fmt::format("unknown word '{}': at, pivot, size, move or margin", word));
}

// Initialising this constant is what enters the word, before any node that uses it can be read.
const bool entered = EnterNodeWord("rect", readRect, &BehaviourTypeOf<RectTransform>());

}  // namespace
}  // namespace Vesko
