/*
 * Reads and replaces the materials on the parts of a snake. SnakeLook::Of and SnakeLook::PutOn go
 * through the same walk, forParts, so they agree on which renderer belongs to which field.
 * LookReveal is updated until it says that it is done: it puts on the snake's own look with body
 * and tail still mixed by MixedMaterial, and in the end the own look itself.
 */
#include "Game/Scripts/SnakeKind/SnakeLook.h"

#include "Game/Scripts/HollowSnake/HollowSnake.h"
#include "Game/Scripts/SingleDirectionSnake/SingleDirectionSnake.h"
#include "Game/Scripts/SlicedSnake/SlicedSnake.h"
#include "Game/Scripts/SnakeModel/SnakeModel.h"

namespace Game {

using namespace Vesko;

namespace {

// Calls `visit(part of the look, its MeshRenderer)` for all parts of the snake.
template <class Look, class Visit>
void forParts(Entity snake, Look& look, const Visit& visit) {
  const SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  visit(look.body, *model.snakeBodyMeshRenderer);
  visit(look.head, *model.headRenderer);
  visit(look.tail, *model.tailRenderer);
  // Legs that are switched off count too, or they would show the old material when they come out.
  for (const Ref<GameObject>& leg : model.snakeLegModels)
    visit(look.feet, *leg->GetInChildren<MeshRenderer>(Inactive::Include));
  // These parts are found by their names in the model and used at once, so a child that is renamed
  // there must be renamed here.
  const GameObject& face = *model.headBoneTransform;
  for (const char* lid : {"EyeLeft/Lid/Skin", "EyeRight/Lid/Skin"})
    visit(look.lids, *face.FindChild(lid)->Get<MeshRenderer>());
  for (const char* cheek : {"CheekLeft", "CheekRight"}) visit(look.cheeks, *face.FindChild(cheek)->Get<MeshRenderer>());
  for (const char* brow : {"Brows/Left", "Brows/Right"}) visit(look.trim, *face.FindChild(brow)->Get<MeshRenderer>());
  if (snake.HasComponent<SingleDirectionSnakeComp>()) {
    const auto& way = snake.GetComponent<SingleDirectionSnakeComp>();
    for (const Ref<GameObject>& part : {way.arrowModelStart, way.arrowModelMid, way.arrowModelEnd})
      visit(look.trim, *part->FindChild("Edge")->Get<MeshRenderer>());
  }
  if (snake.HasComponent<HollowSnakeComp>()) {
    const HollowSnakeComp& hollow = snake.GetComponent<HollowSnakeComp>();
    visit(look.tail, *hollow.hollowBodyLineRenderer3D->meshRenderer);
    for (const HollowSnakeGapPoint& gap : hollow.gapPointList)
      for (const Ref<GameObject>& arch : gap.modelTransforms)
        for (const char* part : {"End", "Post"}) visit(look.tail, *arch->FindChild(part)->Get<MeshRenderer>());
  }
  // Leaves the whole walk, so parts of other kinds have to be visited before this line.
  if (!snake.HasComponent<SlicedSnakeComp>()) return;
  if (const Ref<GameObject>& cut = snake.GetComponent<SlicedSnakeComp>().slicedModelGo)
    for (const char* part : {"Size/End/Stump", "Size/End/Cut/Roll"})
      visit(look.body, *cut->FindChild(part)->Get<MeshRenderer>());
}

}  // namespace

SnakeLook SnakeLook::Of(Entity snake) {
  SnakeLook look;
  // Where a field covers several parts, the first one with a material decides. The tail, for
  // instance, is taken from the tail itself before the arches of a hollow snake are reached.
  forParts(snake, look, [](std::shared_ptr<Material>& material, const MeshRenderer& part) {
    if (!material) material = part.material;
  });
  return look;
}

void SnakeLook::PutOn(Entity snake) const {
  SnakeLook whole = *this;
  // A look without lids or cheeks of its own colours them like the head; one read by Of brings
  // those it found.
  if (!lids) whole.lids = head;
  if (!cheeks) whole.cheeks = head;
  forParts(snake, whole, [](const std::shared_ptr<Material>& material, MeshRenderer& part) {
    if (material) part.material = material;
  });
}

std::shared_ptr<Material> MixedMaterial(const Material& from, const Material& own, float part) {
  // A new material each time, because `own` may be shared with other renderers. Only colours are
  // mixed, everything else is as in `own`. At a `part` of 0.25 a colour is still three quarters
  // that of `from`.
  auto result = std::make_shared<Material>(own);
  Material& mixed = *result;
  mixed.color = Lerp(from.color, own.color, part);
  mixed.color2 = Lerp(from.color2, own.color2, part);
  mixed.color3 = Lerp(from.color, own.color3, part);
  for (std::size_t i = 0; i < own.otherStrands.size(); ++i)
    if (own.otherStrands[i].a > 0)
      mixed.otherStrands[i] = Lerp(i % 2 ? from.color2 : from.color, own.otherStrands[i], part);
  return result;
}

// Needs a body and a tail in both looks, as they are dereferenced. With the timer's 0.2 seconds,
// 0.05 seconds give a `part` of 0.25.
bool LookReveal::Update(Entity snake, float seconds) {
  timer.Update(seconds);
  if (timer.Done()) {
    // Puts back the shared materials, so none of the mixed ones stays on the snake.
    own.PutOn(snake);
    return true;
  }
  SnakeLook shown = own;
  shown.body = MixedMaterial(*disguise.body, *own.body, timer.NormalizedTime());
  shown.tail = MixedMaterial(*disguise.tail, *own.tail, timer.NormalizedTime());
  shown.PutOn(snake);
  return false;
}

}  // namespace Game
