/*
 * Holds the table of cheat pages, the page that frames them and the input fields they share.
 * CheatTab builds its pages from the rows of the table and hands the drawing to the selected one.
 * Buttons report a press from the same call that draws them, so a page draws and acts in a single
 * pass and keeps its typed text in members between passes.
 */
#include <charconv>

#include "devtools/Cheats/CheatTab.h"
#include "devtools/Panel/TabTable.h"

namespace Game {

// Each row has a line of its own, so that many hands can add theirs.
// clang-format off
const std::vector<TabEntry> kCheatTabs = {
    TAB("General", GeneralCheatTab),
    TAB("Level", LevelCheatTab),
    TAB("Heart", HeartCheatTab),
    TAB("Currency", CurrencyCheatTab),
    TAB("Tools", ToolCheatTab),
    TAB("Booster", BoosterCheatTab),
    TAB("Season Pass", SeasonPassCheatTab),
    TAB("Adventurers Gift", AdventurersGiftCheatTab),
    TAB("Island Quest", WipeOutCheatTab),
    TAB("Ancient Climb", MineDashCheatTab),
    TAB("Quest", QuestCheatTab),
    TAB("MissionExpedition", MissionExpeditionCheatTab),
    TAB("Win Frenzy", WinFrenzyCheatTab),
    TAB("Collection", CollectionCheatTab),
    TAB("Apple Hunt", AppleHuntCheatTab),
    TAB("Profile", ProfileCheatTab),
    TAB("Session Event", SessionEventCheatTab),
    TAB("Grand Deal", GrandDealCheatTab),
    TAB("WelcomeBackGift", WelcomeBackGiftCheatTab),
};
// clang-format on

namespace {

// One loop fills names and pages, so an index means the same row in both, and the selection in the
// grid can be used directly to find the page.
class CheatTab : public SceneTab {
 public:
  CheatTab() {
    for (const TabEntry& entry : kCheatTabs) {
      tabNames.emplace_back(entry.name);
      cheatTabs.push_back(entry.make());
    }
  }

  void Draw(int width, int height) override {
    // Height set aside for the toggle and the grid: of a height of 1000, the page gets 850.
    constexpr int kHeader = 150;
    Gui::Toggle(fmt::format("Background Input Active: {0}", backgroundInputActive ? "True" : "False"),
                backgroundInputActive);
    Gui::SelectionGrid(tabNames, currentTabIdx, 4);
    const Gui::ScrollView view(scrollPos, {0, height - kHeader});
    cheatTabs[static_cast<std::size_t>(currentTabIdx)]->OnGUI(width, height - kHeader);
  }

 private:
  std::vector<std::string> tabNames;
  std::vector<std::unique_ptr<DevUITabBase>> cheatTabs;  // beside their names
  int currentTabIdx = 0;
  bool backgroundInputActive = false;
  Vec2 scrollPos{0};
};

// Accepts only text that is a number from end to end and fits an int. "12" and "-5" pass; "",
// "12a", " 12" and "+12" give nothing, because from_chars skips neither blanks nor a plus sign.
std::optional<int> readNumber(std::string_view text) {
  int number = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
  return fault == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

DEVELOPMENT_TAB(CheatTab)

std::optional<int> ButtonCheatFieldInt(std::string_view name, std::string& textField,
                                       std::initializer_list<int> amounts) {
  std::optional<int> result;
  for (const int amount : amounts)
    if (Gui::Button(fmt::format("{0} {1}", amount, name))) result = amount;
  const Gui::Row row;
  Gui::TextField(textField, 100);
  if (Gui::Button(fmt::format("Custom Amount {}", name))) {
    // Text that is no number yields no amount, and the field is cleared either way.
    result = readNumber(textField);
    textField.clear();
  }
  return result;
}

void CheatNumber(std::string_view label, int& number) {
  Gui::Label(label);
  // The text is made anew from the number on each draw, so a field that was emptied shows 0 the
  // next time.
  std::string text = std::to_string(number);
  if (Gui::TextField(text)) number = readNumber(text).value_or(0);
}

}  // namespace Game
