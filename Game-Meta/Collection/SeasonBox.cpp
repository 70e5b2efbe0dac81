/*
 * Builds the season's box in the main menu and brings its snakes and mascot out. Put replaces what
 * stood there, clones all models switched off and shows what the player's data says is there.
 * Update repeats that look at the data in each frame without popups, while the two Show routines
 * play an arrival step by step. The box keeps just the season's id and finds the season anew each
 * time, as it may be gone. The routines wait between steps, and the box or its models can vanish
 * meanwhile, so they hold copies and test their Refs again.
 */
#include "Game-Meta/Collection/SeasonBox.h"

#include <algorithm>
#include <array>

#include "app/ProfileData.h"
#include "app/menu/Terrarium.h"
#include "core/Sound.h"
#include "core/input/FingerInput.h"
#include "core/tween/EntityTween.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "engine/graphics/Font.h"

namespace Game {

VES_COMPONENTS(CollectionModelBoxComp)

namespace {

void showBurst(const CollectionModelBoxComp& box, World& world, const GameObject& model) {
  Instantiate(world, *box.modelSpawnParticlePrefab,
              {.position = model.transform.Position() + kUp, .rotation = AngleAxis(-90, kRight)});
}

// A touch on the mascot shows its bubble for a while, or takes it away.
void updateBubble(CollectionModelBoxComp& box) {
  // At most ten colliders along the ray are looked at, and the egg may be any of them, also behind
  // another one.
  std::array<RayHit, 10> hits;
  const Finger finger = FingerInput::Default();
  if (finger.DownThisFrameNoUI()) {
    const Ray ray = finger.Ray();
    const auto count = static_cast<std::size_t>(Physics::Raycast(ray.origin, ray.direction, 100, hits));
    // The search ends at the number of hits, not at the end of the array, as the entries after it
    // don't belong to this ray.
    if (std::ranges::find(hits.begin(), hits.begin() + count, box.eggInfoCollider.Get(), &RayHit::collider) !=
        hits.begin() + count) {
      box.infoButtonGo->SetActive(!box.infoButtonGo->ActiveSelf());
      box.infoVisibilityTimer.Restart();
    }
  }
  if (box.infoVisibilityTimer.Update(Time::Delta())) box.infoButtonGo->SetActive(false);
}

// A swing that still runs is completed and the rotation reset first, or a second shake would start
// from a tilted box and swing around the wrong pose.
Routine shake(Entity box) {
  ForceCompleteTween(box);
  GetTransform(box).SetRotation(kNoRotation);
  Tween(box).Swing(1, AngleAxis(10, kForward), 5);
  co_await WaitSeconds(1);
}

// The state's name is taken by value because the coroutine outlives the call. The model must have
// an Animator at the start; later it may be destroyed, and the Ref is tested after each frame.
Routine playToItsEnd(Ref<GameObject> model, std::string state, float end) {
  const Ref<Animator> animator = model->Get<Animator>();
  animator->Play(state, 0, 0);
  // The speed keeps a step at about 0.1 seconds of animation: a frame of 0.25 seconds gives 0.4,
  // and 0.25 * 0.4 = 0.1. At 60 frames a second the quotient is about 6, so the speed stays 1.
  do {
    // A long frame doesn't go past the moment at which the next form takes over, or there is none for a moment.
    animator->speed = std::min(1.0f, 0.1f / Time::Delta());
    co_await Frame();
  } while (animator && animator->NormalizedTime() < end);
  // The speed belongs to the animator and not to the state, so without this the idle animation
  // would go on slowly after a long frame.
  if (animator) animator->speed = 1;
}

// Who leaves in a way of its own is no longer seen at the end of it. The next form takes its place a little before.
Routine leave(MainMenuModelInfoMascot mascot) {
  if (!mascot.destroyAnimationName.empty()) {
    co_await playToItsEnd(mascot.model, mascot.destroyAnimationName, 0.87f);
    co_return;
  }
  Tween(mascot.model->transform, Space::Local).ScaleTo(0.2f, Vec3(0)).Run();
  co_await WaitSeconds(0.2f);
  if (mascot.model) mascot.model->SetActive(false);
}

// With a spawn animation the model plays it nearly to the end and then goes idle. Without one it
// idles at once and grows from nothing in two steps of 0.2 seconds, the time waited at the end.
// The model is tested twice, as it may have gone during leave or during the animation.
Routine come(MainMenuModelInfoMascot mascot) {
  if (!mascot.model) co_return;
  mascot.model->SetActive(true);
  if (!mascot.spawnAnimationName.empty()) co_await playToItsEnd(mascot.model, mascot.spawnAnimationName, 0.99f);
  if (!mascot.model) co_return;
  mascot.model->Get<Animator>()->Play(mascot.idleAnimationName);
  if (!mascot.spawnAnimationName.empty()) co_return;
  // Read before the tween sets the scale to 0, or the model would grow to nothing.
  const Vec3 size = mascot.model->transform.LocalScale();
  Tween(mascot.model->transform, Space::Local).SetScale(Vec3(0)).ScaleTo(0.2f, size * 1.2f).ScaleTo(0.2f, size).Run();
  co_await WaitSeconds(0.4f);
}

// The snakes of all cards, each above a ring of its yarn, and all forms of the mascot.
void fill(CollectionModelBoxComp& box, const SeasonInfoCollection& season) {
  // The shorter list decides: cards beyond the places get no snake, and places beyond the cards
  // stay free.
  const std::size_t cards = std::min(box.modelInfos.size(), season.cardInfoList.size());
  for (std::size_t i = 0; i < cards; ++i) {
    MainMenuModelInfoCard& card = box.modelInfos[i];
    const GameObject* const look = FindTemplate(season.cardInfoList[i].TovriModelPrefab());
    // Without a template the place keeps an empty model, and the other functions skip it.
    if (!look) continue;
    card.cardId = season.cardInfoList[i].id;
    card.model = &Clone(*look, {.parent = &card.place->transform, .active = false});
    // The ring is a clone of its own, switched on at once, so the place shows it while the snake
    // is still hidden. A template must have a child with this name.
    Clone(*look->FindChild("Ring"), {.parent = &card.place->transform}).SetActive(true);
  }
  const std::size_t forms = std::min(box.mascotModelInfos.size(), season.mascotCardList.size());
  for (std::size_t i = 0; i < forms; ++i)
    if (const GameObject* const look = FindTemplate(season.mascotCardList[i].ModelPrefab()))
      box.mascotModelInfos[i].model = &Clone(*look, {.parent = &box.mascotPlace->transform, .active = false});
}

// Can run in each frame: animationStarted lets a snake begin once, and a card without data counts
// as not there. With a mascot index of 2 the stars 0 and 1 are lit.
void showWhatIsThere(CollectionModelBoxComp& box, const Season& season) {
  for (MainMenuModelInfoCard& card : box.modelInfos) {
    if (!card.model) continue;
    const auto data = season.data.cardDataDict.find(card.cardId);
    const bool isThere = data != season.data.cardDataDict.end() && data->second.modelSpawnedInMainMenu;
    if (!isThere) card.model->SetActive(false);
    if (isThere && !card.animationStarted) card.Begin();
  }
  for (int i = 0; i < std::ssize(box.stars); ++i)
    box.stars[static_cast<std::size_t>(i)]->SetActive(i < season.data.currentMascotIdx);
}

void writeName(CollectionModelBoxComp& box) {
  constexpr float kSize = 0.32f, kPlate = 2.1f;
  const std::string& name = ProfileData::Get().username;
  // A long name shrinks to the plate: a width of 4.2 at full size gives 0.32 * 2.1 / 4.2 = 0.16.
  // Names up to 2.1 wide keep 0.32.
  box.usernameText->text = name;
  box.usernameText->size = std::min(kSize, kSize * kPlate / MeasureText(name, kSize));
}

}  // namespace

// Needs a model. Both showWhatIsThere and ShowCard call it, and the flag set here keeps the next
// Update from starting the snake a second time.
void MainMenuModelInfoCard::Begin() {
  animationStarted = true;
  model->SetActive(true);
  for (Animator* const part : model->AllInChildren<Animator>())
    part->SetNormalizedTime(Random::Value());  // or all blink together
  model->Get<Animator>()->Play(idleAnimationName, 0, Random::Value());
}

MainMenuModelInfoCard* CollectionModelBoxComp::GetCardModelInfoByCardId(std::string_view id) {
  const auto found =
      std::ranges::find_if(modelInfos, [&](const auto& card) { return card.model && card.cardId == id; });
  return found == modelInfos.end() ? nullptr : &*found;
}

// Levels outside the list are allowed: ShowNextMascot asks for -1 when the mascot is still at
// level 0, and gets nullptr.
MainMenuModelInfoMascot* CollectionModelBoxComp::MascotAt(int level) {
  if (level < 0 || level >= std::ssize(mascotModelInfos)) return nullptr;
  MainMenuModelInfoMascot& mascot = mascotModelInfos[static_cast<std::size_t>(level)];
  return mascot.model ? &mascot : nullptr;
}

void SeasonBox::Put(World& world, const Season& season) {
  // Looked up before anything is destroyed, so a missing template leaves the menu as it was.
  const GameObject* const look = FindTemplate(season.info.mainMenuBoxModelPrefab, season.info.look.With());
  if (!look) return;  // the terrarium stays
  world.Q().Include<TerrariumBoxComp>().DestroyAll();
  world.Q().Include<TerrariumSnakeSpawnerComp>().DestroyAll();
  // The old box goes before the new one comes, since the Show routines expect a single one.
  world.Q().Include<CollectionModelBoxComp>().DestroyAll();

  CollectionModelBoxComp& box = Instantiate(world, *look).GetComponent<CollectionModelBoxComp>();
  box.seasonId = season.data.id;
  fill(box, season.info);
  writeName(box);  // the menu may be seen before its first Update
  showWhatIsThere(box, season);
  // The form is chosen here once. Update never changes it; later ones come through ShowNextMascot.
  if (const auto* mascot = box.MascotAt(season.data.currentMascotIdx)) {
    mascot->model->SetActive(true);
    mascot->GetAnimator().Play(mascot->idleAnimationName);
  }
}

void SeasonBox::Update(World& world) {
  world.Q().For([&](CollectionModelBoxComp& box) {
    const auto season = Season::Find(box.seasonId);
    if (!season) return;
    writeName(box);
    // Before there is an album it is just an egg.
    if (season->data.currentMascotIdx == 0 && CollectionData::EventState() == EventVisibility::ShowUnlocked)
      updateBubble(box);
    // Name and bubble are already up to date here, so a popup holds back just the snakes and
    // stars.
    if (UI::PopupStack::Count(world) > 0) return;  // what is new there comes out when the player sees it
    showWhatIsThere(box, *season);
  });
}

Routine SeasonBox::ShowCard(World& world, std::string cardId) {
  const Entity entity = world.Q().Include<CollectionModelBoxComp>().Singleton();
  if (!entity.IsAlive()) co_return;
  co_await shake(entity);
  // Box, season and card are looked up after the shake, not before, because a second has passed.
  CollectionModelBoxComp& box = entity.GetComponent<CollectionModelBoxComp>();
  const auto season = Season::Find(box.seasonId);
  MainMenuModelInfoCard* const card = box.GetCardModelInfoByCardId(cardId);
  if (!season || !card) co_return;

  // Set after the shake, or Update could bring the snake out too early, and saved before the
  // animation, so it is there next time even if the game ends in the middle.
  season->data.cardDataDict.at(cardId).modelSpawnedInMainMenu = true;
  CollectionData::Save();
  card->Begin();
  showBurst(box, world, *card->model);
  PlaySound(world, "card_complete");
  Transform& model = card->model->transform;
  // The true size is kept before the snake is pressed flat. It then rises to 1.2, falls to 0.9 and
  // settles at 1 within 0.3 seconds.
  const Vec3 size = model.LocalScale();
  Tween(model, Space::Local)
      .SetScale({size.x, 0, size.z})
      .ScaleTo(0.1f, size * 1.2f)
      .ScaleTo(0.1f, size * 0.9f)
      .ScaleTo(0.1f, size)
      .Run();
  co_await WaitSeconds(0.6f);
}

Routine SeasonBox::ShowNextMascot(World& world) {
  const Entity entity = world.Q().Include<CollectionModelBoxComp>().Singleton();
  if (!entity.IsAlive()) co_return;
  co_await shake(entity);
  CollectionModelBoxComp& box = entity.GetComponent<CollectionModelBoxComp>();
  const auto season = Season::Find(box.seasonId);
  if (!season) co_return;
  // The level must have been raised already: at 1 the form 0 leaves and 1 comes. At 0, or beyond
  // the last form, the box shakes and nothing else happens.
  const int level = season->data.currentMascotIdx;
  const MainMenuModelInfoMascot* const before = box.MascotAt(level - 1);
  const MainMenuModelInfoMascot* const after = box.MascotAt(level);
  if (!before || !after) co_return;
  PlaySound(world, "mascot_grow");
  // A form with a leaving animation of its own gets no burst.
  if (before->destroyAnimationName.empty()) showBurst(box, world, *before->model);
  const MainMenuModelInfoMascot next = *after;  // the box may be another one in the next frame
  co_await leave(*before);
  co_await come(next);
}

}  // namespace Game
