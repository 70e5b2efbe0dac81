#include "app/SceneDriver.h"

#include "core/Coroutines.h"
#include "core/Destroy.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "core/ui/UISystem.h"

namespace Game {

using namespace Vesko;
using UI::UISystem;

VES_BEHAVIOURS(SceneDriver)

// Those of core/, which knows no drivers.
SYSTEM_PHASES(UISystem, Update, LateUpdate)
SYSTEM_PHASES(TweenSystem, Update)
SYSTEM_PHASES(CoroutineSystem, Update)
SYSTEM_PHASES(SoundSystem, LateUpdate)
SYSTEM_PHASES(DestroySystem, LateUpdate)

}  // namespace Game
