/*
 * Lists the calls that bring the main menu up and keep it running, as three tables whose row order
 * is the call order. The first table subscribes systems to new entities, the second sets the
 * systems up, and the third is gone through in each frame. A new row therefore needs a place as
 * well as a table: it has to come after whatever it reads and before whatever reads its results.
 */
#include "app/menu/MenuCalls.h"

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
namespace Game {

// Before the scene's objects become entities: who wants to know of each new entity.
const std::vector<Call> MenuCalls::kBeforeBinding = {
    STEP(CheckPendingIAP),
    CALL(MainMenuSettingsSystem, PreAwake),
    CALL(CurrencySystem, PreAwake),
    CALL(HeartSystem, PreAwake),
    CALL(ProfileSystem, PreAwake),
    CALL(PhysicalSnakeSystem, PreAwake),
    CALL(AdventurersGiftBannerSystem, PreAwake),
    CALL(PlayWithBoosterPopupSystem, PreAwake),
    CALL(WipeOutMainMenuSystem, PreAwake),
    CALL(QuestPopupSystem, PreAwake),
};

// A snake that becomes an entity from here on gets its chain of balls, because PhysicalSnakeSystem
// subscribed in the table above. A subscription made only here would come too late for the scene's
// own objects.
const std::vector<Call> MenuCalls::kSetUp = {
    CALL(MainMenuUISystem, Awake),
    CALL(MainMenuSettingsSystem, Awake),
    CALL(ProfileSystem, Awake),
    CALL(AdventurersGiftBannerSystem, Awake),
    CALL(WipeOutMainMenuSystem, Awake),
    CALL(QuestSystem, Awake),
    CALL(MissionExpeditionSystem, Awake),
    CALL(GrandDealSystem, Awake),
    CALL(QuestLevelSummarySystem, Awake),
    CALL(AppleHuntMainMenuSystem, Awake),
    CALL(WinFrenzyMainMenuSystem, Awake),
    CALL(MainMenuSystemCollection, Awake),
    CALL(TerrariumSnakeSpawnerSystem, MainMenuAwake),
    CALL(UpdateNotificationPopupSystem, Awake),
    CALL(MainMenuScheduleSystem, LockSpawnersWithSceneLoading),
};

// Near the end the order matters most. TerrariumRotateSystem comes before
// PhysicalSnakeSystem::Update, which reads the turns of this frame. BeforeSnakeRender comes before
// SnakeModelSystem::Render, so that the model is drawn along the points just computed.
// PhysicalSnakeSystem::Update follows the drawing, so balls that it moves back inside the walls
// show up in the line of the next frame.
const std::vector<Call> MenuCalls::kFrame = {
    CALL(UISystem, Update),
    CALL(MainMenuScheduleSystem, Update),
    CALL(OfferSystem, Update),
    CALL(NoAdsOfferSystem, Update),
    CALL(MainMenuSettingsSystem, Update),
    CALL(MainMenuUISystem, Update),
    CALL(PlayWithBoosterPopupSystem, Update),
    CALL(BoosterButtonSystem, Update),
    CALL(BoosterShopSystem, Update),
    CALL(UpdateNotificationPopupSystem, Update),
    CALL(ShopSystem, Update),
    CALL(CurrencySystem, Update),
    CALL(HeartSystem, Update),
    CALL(UnlimitedHeartParticleSpawnerSystem, Update),
    CALL(GiftSystem, UpdateUI),
    CALL(SeasonPassMainMenuSystem, Update),
    CALL(SeasonPassPopupSystem, Update),
    CALL(ProfileSystem, Update),
    CALL(WipeOutMainMenuSystem, Update),
    CALL(AdventurersGiftBannerSystem, Update),
    CALL(QuestSystem, Update),
    CALL(EventButtonSystemQuest, Update),
    CALL(QuestPopupSystem, Update),
    CALL(MissionExpeditionSystem, Update),
    CALL(EventButtonSystemMissionExpedition, Update),
    CALL(MissionExpeditionPopupSystem, Update),
    CALL(WinFrenzyMainMenuSystem, Update),
    CALL(EventButtonSystemWinFrenzy, Update),
    CALL(MainMenuSystemCollection, Update),
    CALL(CollectionPopupSystem, Update),
    CALL(CardPopupSystemCollection, Update),
    CALL(WinFrenzyMainMenuSystem, Update),
    CALL(EventButtonSystemWinFrenzy, Update),
    CALL(GrandDealSystem, Update),
    CALL(EventButtonSystemGrandDeal, Update),
    CALL(GrandDealPopupSystem, Update),
    CALL(ShopPopupCollectionSystem, Update),
    CALL(PiecePackOpenSystem, Update),
    CALL(AppleHuntMainMenuSystem, Update),
    CALL(AppleHuntPopupSystem, Update),
    CALL(TerrariumRotateSystem, Update),
    CALL(TerrariumBoxSystem, Update),
    CALL(PhysicalSnakeSystem, BeforeSnakeRender),
    CALL(SnakeModelSystem, Render),
    CALL(SnakeAnimationSystem, SetHeadDefaultTargetPositions),
    CALL(SnakeAnimationSystem, Update),
    CALL(PhysicalSnakeSystem, Update),
    // last of all: what the others have begun
    CALL(TweenSystem, Update),
    CALL(CoroutineSystem, Update),
};

}  // namespace Game
