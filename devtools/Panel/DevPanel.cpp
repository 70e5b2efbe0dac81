/*
 * Keeps the development panel and its pages. Register fills two parallel lists, names and tabs,
 * from kPanelTabs, and LogInDevelopers decides whether loggedIn is set. While it is set, the
 * update callbacks reach all pages, but OnGui draws only the one at currentTabIdx, and only while
 * visible is set too. Both flags are static, so they can be read and set before the panel object
 * is made.
 */
#include "devtools/Panel/DevPanel.h"

#include <algorithm>

#include "app/CustomSceneManager.h"
#include "devtools/Log/Logger.h"
#include "devtools/Panel/BuildReport.h"
#include "devtools/Panel/TabTable.h"
#include "engine/ImmediateGui.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "engine/Templates.h"
#include "services/Settings.h"
#include "services/sdk/PublisherCore.h"

namespace Game {

VES_BEHAVIOURS(DevUIMono)

namespace {

// Texts of different length are unequal at once. The characters go through unsigned char because
// tolower is undefined for negative values.
bool isSameIgnoringCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(
      a, b, {}, [](unsigned char c) { return std::tolower(c); }, [](unsigned char c) { return std::tolower(c); });
}

}  // namespace

DevUIMono& DevUIMono::Instance() {
  if (!*instance) {
    GameObject& object = GameObject::Create("[DevUI]");
    // The pages and their state live in this object, so it must outlast a change of scene.
    object.KeepAcrossScenes();
    *instance = object.Add<DevUIMono>();
  }
  return **instance;
}

void DevUIMono::Register() {
  for (const TabEntry& tab : kPanelTabs) Instance().AddTab(tab.name, tab.make());
}

bool DevUIMono::LogInDevelopers() {
  const std::string id = SDK::PublisherUserId();
  const auto& ids = GlobalSettings<DevToolSettings>::Instance().ids;
  // The list comes with the first scene: a development run may begin in another one.
  const bool isDeveloper = (IsDevelopment() && ids.empty()) || std::ranges::any_of(ids, [&](const auto& entry) {
                             return isSameIgnoringCase(entry.pellarinId, id);
                           });
  // Comes before the lines below, so that the logger knows its mode when they are written.
  Logger::Init(isDeveloper);
  if (isDeveloper) {
    *loggedIn = true;
    Log::Info("[PreloadMono] Auto login to development mode with pellarinId: {}", id);
    Log::Info("{}", EasyBuildReport::GetReport().ToString());  // whoever sends a log says what it is about
  }
  return isDeveloper;
}

void DevUIMono::Awake() {
  Log::Info("[DevUI] Initialized");
  inputBlocker = Clone(GetTemplate("InputBlockerCanvas"), {.parent = &transform()});
  inputBlocker->SetActive(false);
}

void DevUIMono::SetVisible(bool isVisible) {
  *visible = isVisible;
  inputBlocker->SetActive(isVisible);
}

void DevUIMono::Show(std::string_view page, Vec2 scrolledTo) {
  // An unknown page leaves the open one as it is, but the scroll position is taken over in either
  // case.
  if (HasTab(page)) currentTabIdx = static_cast<int>(std::ranges::find(names, page) - names.begin());
  scroll = scrolledTo;
}

void DevUIMono::AddTab(std::string_view name, std::unique_ptr<DevUITabBase> tab, bool forceReplace) {
  if (HasTab(name)) {
    // The new page is destroyed here, since this method owns it.
    if (!forceReplace) return;
    Remove(name);
  }
  names.emplace_back(name);
  tabs.push_back(std::move(tab));
}

// The name must be present, as the index is used unchecked. Both lists are changed alike, so that
// a name and its page keep the same index: A, B, C, D without B become A, D, C.
void DevUIMono::Remove(std::string_view name) {
  const auto at = std::ranges::find(names, name) - names.begin();
  std::swap(names[static_cast<std::size_t>(at)], names.back());
  std::swap(tabs[static_cast<std::size_t>(at)], tabs.back());
  names.pop_back();
  tabs.pop_back();
}

bool DevUIMono::HasTab(std::string_view name) const {
  return std::ranges::find(names, name) != names.end();
}

void DevUIMono::Update() {
  if (!*loggedIn) return;
  for (const auto& tab : tabs) tab->Update();
}
void DevUIMono::LateUpdate() {
  if (!*loggedIn) return;
  for (const auto& tab : tabs) tab->LateUpdate();
}
void DevUIMono::FixedUpdate() {
  if (!*loggedIn) return;
  for (const auto& tab : tabs) tab->FixedUpdate();
}

void DevUIMono::OnGui() {
  if (!*loggedIn) return;
  const Vec2 screen = Screen::Size();
  // The smaller of the two possible scales is taken, so that 350 by 700 units fit. A screen of
  // 1080 by 2400 has the ratio 0.45, below 0.5, and gets 1080 / 350, about 3.09; one of 1536 by
  // 2048 has 0.75 and gets 2048 / 700, about 2.93.
  const bool isWide = screen.x / screen.y > ReferenceResolutionX / ReferenceResolutionY;
  const float scale = isWide ? screen.y / ReferenceResolutionY : screen.x / ReferenceResolutionX;
  Gui::SetScale(scale);
  const Gui::Area area(Vec2(0), screen / scale);
  if (Gui::Button("DevUI", {.size = Vec2(50), .invisible = true})) SetVisible(!*visible);
  if (*visible) drawTabs();
}

void SceneTab::OnGUI(int width, int height) {
  const SceneType scene = CustomSceneManager::GetCurrentSceneType();
  if (scene == SceneType::Preload || scene == SceneType::Pellarin)
    return Gui::Label("This tab is only available in level scene or main menu");
  Draw(width, height);
}

void DevUIMono::drawTabs() {
  constexpr int kTop = 50, kAboveGrid = 100, kBelowGrid = 32, kColumns = 4, kScrollSpeed = 10;
  if (tabs.empty()) return Gui::Label("No Tab Added");
  constexpr int kWidth = static_cast<int>(ReferenceResolutionX),
                kHeight = static_cast<int>(ReferenceResolutionY) - kTop;
  const Gui::Area box({0, kTop}, {kWidth, kHeight}, true);
  Gui::Space(kAboveGrid);
  Gui::SelectionGrid(names, currentTabIdx, kColumns);
  Gui::Space(kBelowGrid);
  {
    const Gui::ScrollView view(scroll);
    // With a height of 650 there remain 650 - 100 - 32 = 518 units, of which 129 are the space
    // below, and the page is told 389.
    constexpr int kContent = kHeight - kAboveGrid - kBelowGrid, kBelowContent = kContent / 4;
    tabs[static_cast<std::size_t>(currentTabIdx)]->OnGUI(kWidth, kContent - kBelowContent);
    Gui::Space(kBelowContent);  // so that its end can be scrolled up
  }
  scroll.y -= Gui::DragDelta().y * kScrollSpeed;
}

}  // namespace Game
