/*
 * Shows one strip cloned from the template "BannerAd" and fits it to the screen. Show and Hide
 * share the reference shown, so a second Show adds no second strip.
 */
#include "services/sdk/FakeBanner.h"

#include "engine/Input.h"
#include "engine/Templates.h"

namespace SDK {

using namespace Vesko;

VES_BEHAVIOURS(FakeBanner)

namespace {
Ref<GameObject> shown;
}

void FakeBanner::Show() {
  // Without the template nothing is shown, and a later Show tries again.
  if (const GameObject* banner = shown ? nullptr : FindTemplate("BannerAd")) shown = Clone(*banner);
}

void FakeBanner::Hide() {
  if (shown) shown->Destroy();
  shown = {};
}

float FakeBanner::Height() {
  // A screen 1080 pixels wide gives about 144.
  return static_cast<float>(Screen::Size().x) * 0.1336554f;
}

void FakeBanner::Awake() {
  Owner().KeepAcrossScenes();
  // Gives the strip its size and place at once, without waiting for the next Update.
  Update();
}

void FakeBanner::Update() {
  if (!bannerRect) return;
  bannerRect->SetSize({Screen::Size().x, Height()});
  bannerRect->SetAnchoredPosition({0, Screen::SafeArea().min.y});
}

}  // namespace SDK
