/*
 * Shows the race inside the popup that starts a level, with two banners that exclude each other.
 * The join banner is there while a stage can be begun; its button starts the stage and lays a
 * search popup over the screen for two seconds. Once that popup is gone, the stage banner appears
 * and lists the player and the rivals. Both read the one MineDashData record and decide anew on
 * each Update whether they are shown.
 */
#include "Game-Meta/MineDash/MineDashBanners.h"

#include "Game-Meta/Events/Rivals.h"
#include "Game-Meta/MineDash/MineDashData.h"
#include "Game-Meta/MineDash/MineDashMenu.h"
#include "app/profile/ProfileAvatar.h"
#include "core/Coroutines.h"
#include "engine/ui/Image.h"

using namespace Vesko;

namespace Game {

VES_COMPONENTS(JoinBannerCompMineDash, StageBannerCompMineDash, SearchPopupCompMineDash)
SYSTEM_PHASES(JoinBannerSystemMineDash, Update)
SYSTEM_PHASES(StageBannerSystemMineDash, Update)

namespace {

MineDashData& race() {
  return MineDashData::Get();
}

bool isOpen() {
  return MineDashData::EventState() == EventVisibility::ShowUnlocked;
}

Routine showSearch(Entity popup) {
  constexpr float kSeconds = 2;
  co_await WaitSeconds(kSeconds);
  popup.Destroy();
}

// The step is shown against the level count stored with the stage, as in 3/10, so new settings do
// not change a race under way.
void addPlayer(const GameObject& look, GameObject& container, const std::string& name, const std::string& avatar,
               int step) {
  const GameObject& player = Clone(look, {.parent = &container.transform});
  player.FindChild("AvatarImage")->Get<Image>()->sprite = avatar;
  player.FindChild("UsernameText")->Get<Text>()->text = ShortName(name);
  player.FindChild("ProgressText")->Get<Text>()->text =
      fmt::format("{0}/{1}", step, race().stageData.stageSettings.levelCount);
}

// Steps count here when they were seen in the race.
void fill(const StageBannerCompMineDash& banner) {
  GameObject& container = *banner.competingPlayerContainer;
  addPlayer(*banner.thisPlayerPrefab, container, ProfileData::Get().username, ProfileAvatar::GetUserAvatar().avatar,
            race().stageData.thisPlayerLastSeenStep);
  for (const OtherPlayerDataMineDash& rival : race().stageData.otherPlayerDataList)
    addPlayer(*banner.otherPlayerPrefab, container, BotUsernameContainer::Instance().GetUsername(rival.usernameIdx),
              ProfileAvatar::GetOtherPlayerAvatar(rival.avatarIdx).avatar, rival.lastSeenStep);
}

}  // namespace

void JoinBannerSystemMineDash::Update() {
  // CanJoin is false when the three stages are done. That matters below, as GetStageSettings
  // throws for a stage outside 1 to 3.
  const bool isShown = isOpen() && race().CanJoin();
  Q().For([&](Entity entity, const JoinBannerCompMineDash& banner) {
    GetGameObject(entity).SetActive(isShown);
    if (!isShown) return;
    // The hearts are promised just where StartNewStage gives them, with the first stage of a
    // session. Later stages, and a stage tried again, bring none.
    banner.unlimitedHeartModel->SetActive(race().progressState == ProgressStateMineDash::EventNotStarted);
    banner.stageText->text = fmt::format("Stage {0}: <coin> {1}", race().currentStage,
                                         MineDashSettings::Get().GetStageSettings(race().currentStage).prize);
    if (!banner.startButton->clicked) return;
    // This puts the race InStage, so on the next Update the join banner hides itself.
    JoinPopupSystemMineDash::StartStage(world());
    const Entity search = Instantiate(world(), *banner.searchPopupPrefab);
    StartCoroutine(search, showSearch(search));
  });
}

void StageBannerSystemMineDash::Update() {
  // The search popup holds the banner back: the stage has already begun in the data while players
  // seem to be looked for.
  const bool isShown = isOpen() && race().progressState == ProgressStateMineDash::InStage &&
                       Q().Include<SearchPopupCompMineDash>().IsEmpty();
  Q().For([&](Entity entity, StageBannerCompMineDash& banner) {
    GetGameObject(entity).SetActive(isShown);
    // The flag is touched only when the banner is shown, so one that starts hidden is still filled
    // later. Without it, each Update would clone the whole list again.
    if (isShown && !std::exchange(banner.isFilled, true)) fill(banner);
  });
}

}  // namespace Game
