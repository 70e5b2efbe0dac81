/*
 * Turns buttons in the menu into ways to follow the game on social networks, and pays gold coins
 * for it. Bind gives a button its first look, FollowClicked passes clicks on to SocialNetworks,
 * and a granted reward comes back through the callback that Register sets. That callback pays
 * first and then redraws the matching buttons, so the coins don't depend on a scene being there.
 */
#include "app/menu/SocialMedia.h"

#include <fmt/format.h>

#include "Game-Meta/Economy/Currency.h"
#include "app/MiscData.h"
#include "app/SceneDriver.h"

namespace Game {

using SDK::SocialNetwork;
using SDK::SocialNetworks;

VES_COMPONENTS(SocialMediaButtonComp)

namespace {

void show(const SocialMediaButtonComp& button, bool isRewarded) {
  // Exactly one of the two is active: the prize before the reward, the name after it.
  button.prizeGo->SetActive(!isRewarded);
  button.nameGo->SetActive(isRewarded);
  button.prizeText->text = fmt::format("+{}", SocialNetworks::Instance().RewardAmount(button.type));
}

void reward(SocialNetwork network) {
  GoldCoin::Instance().Increase(SocialNetworks::Instance().RewardAmount(network), true);
  MiscData::Get().SetSocialMediaFollowStatus(fmt::format("social_reward_{0}", NameOf(network)), true);
  if (SceneDriver* driver = SceneDriver::Running())  // it may come between two scenes
    driver->GetWorld().Q().For([&](const SocialMediaButtonComp& button) {
      if (button.type == network) show(button, true);
    });
}

}  // namespace

void SocialMediaButtonComp::Bind(SocialMediaButtonComp& button, GameObjectEntity& link) {
  SocialNetworks& networks = SocialNetworks::Instance();
  if (networks.IsEnabled(button.type))
    show(button, networks.IsRewardReceived(button.type));
  else
    link.Owner().SetActive(false);
}

void SocialMedia::Register() {
  SocialNetworks::Instance().rewardGranted = reward;
}

void SocialMedia::FollowClicked(World& world) {
  world.Q().For([](const SocialMediaButtonComp& button) {
    if (button.button->clicked) SocialNetworks::Instance().Follow(button.type);
  });
}

}  // namespace Game
