/*
 * Adds the introduction of a tool to a level, runs it, and pays out the first tools of that type.
 * The level word clones a canvas template whose component carries the tool type. GifTutorial then
 * waits frame by frame for the continue button, gives the tools and closes the popup. The mark set
 * in ToolData is what lets a later run end before anything is played.
 */
#include "Game/Scripts/Tool/ToolTutorial.h"

#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Tool/Tool.h"
#include "Game/Scripts/Tool/ToolData.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/tween/EntityTween.h"
#include "engine/Log.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(GifTutorialCanvasComp)

LEVEL_WORDS({.place = kLevel,  // the tool that the player gets to know
             .word = "tool",
             .value = Value::OneOf("Hammer", "FreezeTime", "Picker"),
             .add = [](GameObject&, const Json& tool, LevelBuilder&) {
               // The template's name is built from the value: "Hammer" asks for "HammerTutorial".
               // A new value in the list above therefore needs a template named in the same way.
               Clone(LevelBuilder::Template(std::string(tool.AsText()) + "Tutorial"));
             }})

namespace {

// Count and mark are both changed before the one Save, so they are stored together. The analytics
// call reads the count after the increase, so the balance it reports already contains the gift.
void giveFirstTools(ToolType type) {
  ToolData& tools = ToolData::Get();
  const int amount = ToolSettings::Get().GetToolSettingsData(type).freeAmount;
  tools.IncreaseToolCount(type, amount);
  tools.SetTutorialShown(type);
  ToolData::Save();
  SDK::AnalyticsUtils::BoosterTransaction(LastUnlockedLevel(), NameOf(type), amount, tools.GetToolCount(type),
                                          "tutorial");
}

}  // namespace

Routine GifTutorial(Entity canvas) {
  const GifTutorialCanvasComp tutorial = canvas.GetComponent<GifTutorialCanvasComp>();
  // Level 0 plays the tutorial even when it has been shown, and then gives the tools again too.
  if (ToolData::Get().IsTutorialShown(tutorial.toolType) && CustomSceneManager::CurrentLevelNo() != 0) {
    canvas.Destroy();
    co_return;
  }
  PlaySound(canvas.world(), "unlock");
  while (!tutorial.continueButton->clicked) {
    if (tutorial.picture->NormalizedTime() >= 1) tutorial.continueButton->SetGameObjectActive(true);
    co_await Frame();
  }

  // The tools are given on the click, before the closing animation, so they are saved even if the
  // level is left while the popup is still hiding.
  giveFirstTools(tutorial.toolType);
  canvas.world().Q().For([&](Entity button, const ToolComp& tool) {
    if (tool.toolType != tutorial.toolType) return;
    // A running tween is brought to its end first, so that the shake starts from the button's
    // resting scale.
    ForceCompleteTween(button);
    Tween(button).Wait(0.25f).ShakeScale(0.5f, Vec3(0.3f), 2);
  });
  PlaySound(canvas.world(), "popup_close");
  tutorial.parentAnimator->Play("Base Layer.PopUp-Hide");
  while (tutorial.parentAnimator->NormalizedTime() < 1) co_await Frame();
  canvas.Destroy();
  Log::Info("Tutorial Finished");
}

}  // namespace Game
