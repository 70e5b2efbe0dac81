#pragma once
#include "devtools/Panel/DevPanel.h"

namespace Game {

struct TabEntry {
  std::string_view name;
  std::unique_ptr<DevUITabBase> (*make)();
};

// A row for the page that DEVELOPMENT_TAB(Tab) has made known; it needs no header.
#define TAB(name, Tab)                                \
  {name, [] {                                         \
     auto Make##Tab()->std::unique_ptr<DevUITabBase>; \
     return Make##Tab();                              \
   }}

extern const std::vector<TabEntry> kPanelTabs, kCheatTabs;

}  // namespace Game
