#pragma once
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/ui/Text.h"
#include "services/sdk/SocialNetworks.h"

namespace Game {

using namespace Vesko;

// Leads to the game's page on a network. It hides itself where there is none.
struct SocialMediaButtonComp {
  SDK::SocialNetwork type = SDK::SocialNetwork::Unknown;
  Ref<UI::ButtonMono> button;
  Ref<GameObject> prizeGo;  // what following it earns
  Ref<GameObject> nameGo;   // once it was earned
  Ref<Text> prizeText;

  static void Bind(SocialMediaButtonComp&, GameObjectEntity&);
};
VES_FIELDS(SocialMediaButtonComp, type, button, prizeGo, nameGo, prizeText)

namespace SocialMedia {

void Register();  // once: the player gets what the networks grant
void FollowClicked(World&);

}  // namespace SocialMedia

}  // namespace Game
