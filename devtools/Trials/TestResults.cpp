/*
 * Turns the figures of a won level into a comma-separated row and back, and adds such rows to a
 * table in the persistent folder.
 */
#include "devtools/Trials/TestResults.h"

#include <charconv>
#include <stdexcept>

#include "Game/Scripts/Level/LevelContext.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "devtools/Panel/DevPanel.h"

namespace Game {

std::string VeskoTestData::GetCSV() const {
  return fmt::format("{0},{1},{2},{3:.2f}", levelNo, failCount, restartCount, timeToComplete);
}

VeskoTestData VeskoTestData::FromCSV(std::string_view line) {
  const char *at = line.data(), *const end = at + line.size();
  VeskoTestData data;
  // Reads one number and steps over the comma behind it. The last must reach the end of the line:
  // "7,0,2,31.50" passes, while a fifth field or a trailing space throws.
  const auto read = [&](auto& number, bool isLast) {
    const auto [next, fault] = std::from_chars(at, end, number);
    if (fault != std::errc() || (isLast ? next != end : next == end || *next != ','))
      throw std::runtime_error(fmt::format("'{}' is no row of {}", line, CSVFields));
    at = isLast ? next : next + 1;
  };
  read(data.levelNo, false);
  read(data.failCount, false);
  read(data.restartCount, false);
  read(data.timeToComplete, true);
  return data;
}

Vesko::Files::Path VeskoTestData::Table() {
  return Vesko::Files::PersistentFolder() / "Vesko" / "test_results.csv";
}

void NoteTestResult(Vesko::Ecs::SystemManager& systems) {
  const LevelState& level = *systems.world.GetInjection<LevelState>();
  if (!*DevUIMono::loggedIn || !level.levelStarted) return;  // a cheat may win what nobody has touched
  // The try count includes the first try, so three tries are noted as 2 restarts.
  const VeskoTestData won{CustomSceneManager::CurrentLevelNo(), level.failCounter,
                          ProgressData::Get().lastEnteredLevelTryCount - 1, level.levelTimer.TimePassed()};
  const Vesko::Files::Path table = VeskoTestData::Table();
  // If Read yields nothing, the table begins with the row of field names. The whole text is then
  // written again with the new row at its end.
  std::string text = Vesko::Files::Read(table).value_or(std::string(VeskoTestData::CSVFields) + "\n");
  Vesko::Files::WriteWhole(table, text + won.GetCSV() + "\n");
}

}  // namespace Game
