/*
 * Runs one feature of the game on its own: the name in feature picks a row of kTrials, which lists
 * the system phases to run and what a press or a touch does. Awake runs the row's first phases,
 * binds the scene's objects to entities and lays out the gifts; from then on Update and LateUpdate
 * run the rest of the row. A phase that a row does not list is not run from here, so a new feature
 * needs a row with all that it depends on.
 */
#include <map>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Gifts/GiftSystem.h"
#include "Game-Meta/Shop/ShopSystem.h"
#include "app/CustomSceneManager.h"
#include "app/SceneDriver.h"
#include "app/menu/PhysicalSnake.h"
#include "core/input/FingerInput.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/ImmediateGui.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"

// One feature in a scene of its own, with no more systems than it needs: the scenes trialGifts, trialShop,
// trialCurrency, trialProfile, trialCube and trialSnakes.
namespace Game {

class FeatureTrial;

// What a row leaves out stays empty or null, and both functions are checked before use: "cube" has
// neither, so it shows no button and ignores touches.
struct Trial {
  std::vector<Call> beforeBinding, frame, afterFrame;
  void (*act)(FeatureTrial&) = nullptr;    // at the button "1"
  void (*touch)(FeatureTrial&) = nullptr;  // when a finger comes down
};

class FeatureTrial : public BehaviourOf<FeatureTrial, SceneDriver> {
 public:
  std::string feature;
  GiftGroup giftGroup;  // shown at the beginning
  Ref<GameObject> giftParent;

  void Awake() override;
  void Update() override {
    // Comes ahead of the frame's phases, so a snake thrown now is there when they run.
    if (trial->touch && FingerInput::Default().downThisFrame) trial->touch(*this);
    Run(trial->frame);
  }
  void LateUpdate() override { Run(trial->afterFrame); }
  void OnGui() override {
    // The null check goes first, so without act the button is not even drawn.
    if (trial->act && Gui::Button("1")) trial->act(*this);
  }

 private:
  // Points into the constant table below and does not own the row. Awake sets it, and the other
  // callbacks use it unchecked.
  const Trial* trial = nullptr;
};
VES_FIELDS_FROM(FeatureTrial, SceneDriver, feature, giftGroup, giftParent)
VES_BEHAVIOURS(FeatureTrial)

static void claim(FeatureTrial& one) {
  one.giftGroup.Claim(one.GetWorld(), "trial");
}

static void openShop(FeatureTrial& one) {
  ShopSystem::InstantiateShopPopup(one.GetWorld(), ShopOpenedEventType::UIButton);
}

// The coins are reached through their own instance, not the trial's world; the parameter is there
// to fit the type of act.
static void earn(FeatureTrial&) {
  constexpr int kCoins = 100;
  GoldCoin::Instance().Increase(kCoins, true);
}

static void throwSnake(FeatureTrial& one) {
  constexpr float kSpeed = 100;
  Log::Info("HOLO");
  const Ray ray = FingerInput::Default().Ray();
  const Entity snake = Instantiate(one.GetWorld(), GetTemplate("PhysicalSnake", {{"color", "Red"}}),
                                   {.position = ray.origin, .rotation = kNoRotation});
  // Only the first part gets the push, and the list must not be empty. A ray along (0, 0, 1) gives
  // a velocity of (0, 0, 100).
  snake.GetComponent<PhysicalSnakeComp>().snakePartRigidbodies.front()->SetVelocity(ray.direction * kSpeed);
}

// Not in an unnamed namespace, as the functions behind the rows belong to their systems.
// clang-format off
static const std::map<std::string, Trial, std::less<>> kTrials{
    {"gifts",
     {.beforeBinding = {CALL(CurrencySystem, PreAwake)},
      .frame = {CALL(UISystem, Update), CALL(CurrencySystem, Update), CALL(HeartSystem, Update),
                CALL(GiftSystem, UpdateUI), CALL(TweenSystem, Update), CALL(CoroutineSystem, Update)},
      .afterFrame = {CALL(GiftSystem, LateUpdate), CALL(UISystem, LateUpdate), CALL(DestroySystem, LateUpdate)},
      .act = claim}},
    {"shop",
     {.beforeBinding = {CALL(CurrencySystem, PreAwake)},
      .frame = {CALL(UISystem, Update), CALL(HeartSystem, Update), CALL(CurrencySystem, Update),
                CALL(ShopSystem, Update), CALL(GiftSystem, UpdateUI), CALL(TweenSystem, Update),
                CALL(CoroutineSystem, Update)},
      .afterFrame = {CALL(GiftSystem, LateUpdate), CALL(UISystem, LateUpdate), CALL(DestroySystem, LateUpdate)},
      .act = openShop}},
    {"currency",
     {.beforeBinding = {CALL(CurrencySystem, PreAwake)},
      .frame = {CALL(UISystem, Update), CALL(CurrencySystem, Update), CALL(TweenSystem, Update),
                CALL(CoroutineSystem, Update)},
      .afterFrame = {CALL(UISystem, LateUpdate), CALL(DestroySystem, LateUpdate)},
      .act = earn}},
    {"profile",
     {.beforeBinding = {CALL(ProfileSystem, PreAwake)},
      .frame = {CALL(UISystem, Update), CALL(ProfileSystem, Update), CALL(TweenSystem, Update)},
      .afterFrame = {CALL(UISystem, LateUpdate), CALL(DestroySystem, LateUpdate)}}},
    {"cube", {.frame = {CALL(TempSystem, MoveCube), CALL(TweenSystem, Update)}}},
    {"snakes",
     {.beforeBinding = {CALL(PhysicalSnakeSystem, PreAwake)},
      .frame = {CALL(PhysicalSnakeSystem, BeforeSnakeRender), CALL(SnakeModelSystem, Render),
                CALL(SnakeAnimationSystem, SetHeadDefaultTargetPositions), CALL(SnakeAnimationSystem, Update)},
      .touch = throwSnake}}};
// clang-format on

void FeatureTrial::Awake() {
  // An unknown name throws std::out_of_range here, before any phase has run.
  trial = &kTrials.at(feature);
  Run(trial->beforeBinding);
  Log::Info("Number Of Entities: {0}", CountNewGameObjects());
  Log::Info("Level Started: Level No: {0}, Scene: {1}", CustomSceneManager::CurrentLevelNo(), Scenes::ActiveName());
  BindNewGameObjectsToEntities(world);
  // Without a parent no gifts are laid out, yet the button still claims the group.
  if (giftParent)
    for (const Gift& gift : giftGroup.gifts) CreateGift(world, gift, giftParent->transform, GetTemplate("Gift"));
}

}  // namespace Game
