// The fewest drags that win a level file: plain boards, all snake kinds and board objects, cell by cell and drag by
// drag.
//   ./solve 041              draws the board too; 041 stands for assets/levels/041.json, or one of assets/boards
//   ./solve assets/levels/*.json
//   ./solve --compare ...    also searches without the shortcut below and compares
// For each file it prints the fewest drags, the parkings among them (drags that bring nobody home), how many orders of
// parkings are shortest, the share of positions from which the level is lost ("~": of a hundred tried), and replays the
// written solution. If a file is wrong it says why, prints a right solution where it has one, and the exit code is 1.
//
// Bringing a snake home costs one drag in any case, so the search counts only the parkings. The shortcut: a snake that
// can go home now and leaves nothing behind goes now, for its going only frees cells.
// Between two drags all is at rest: keys have flown, ribbons are cut, apples are down, healed snakes are well.
// Time is not played: who carries a clock or a bomb must be home after the fewest drags possible, then the rest.
// A few mixes of kinds in one snake are not modelled; the reader refuses them (checkMix). Words.h says what each word
// of a level file means to the search: a new one needs a row there.
#include <filesystem>
#include <fstream>
#include <sstream>

#include "LevelReader.h"
#include "Report.h"

// False when the file is wrong.
static bool solve(const string& path, bool picture, bool compare) {
  std::ifstream in(path);
  if (!in) {
    printf("%s: cannot be read\n", path.c_str());
    return false;
  }
  std::stringstream text;
  text << in.rdbuf();
  const Game::LevelFile file = Game::ParseLevel(text.str(), path);
  const LevelReader reader(file, path);
  const Level& lv = reader.lv;
  const Json written = Json::Parse(text.str(), path, Json::Syntax::Authored);  // the game passes over "drags"
  const Json* drags = written.Find("drags");
  string error, fine = "ok";
  if (picture) draw(file);
  Report r = analyse(lv);
  State begin = lv.start();
  lv.rest(begin);
  if (begin.done)
    error = "somebody goes home before any touch";
  else if (r.drags < 0)
    error = r.exact ? "cannot be won" : "too many positions";
  else if (!drags || drags->AsInt() != r.drags)
    error = "drags is " + std::to_string(r.drags);
  else if ((int)reader.solution.size() != r.drags)
    error = "solution is not a shortest one";
  else
    error = replay(lv, reader.solution, r.race);
  if (compare && error.empty() && lv.hurry < 0) {
    Solver plain(lv);
    plain.reduce = false;
    const int parks = plain.solve();
    if (plain.tooBig)
      fine = "ok, but too big to compare";
    else if (parks != r.parks)
      error = "the shortcut is wrong";
  }
  printf("%s | %s | %dx%d | %zu snakes | %d drags | %d parkings | %d ways | lost %s%.0f%% | %zu positions | %s%s\n",
         path.c_str(), file.name.c_str(), lv.w, lv.h, lv.snakes.size(), r.drags, r.parks, r.orders,
         r.guessed ? "~" : "", r.dead * 100, r.positions, error.empty() ? fine.c_str() : "WRONG: ", error.c_str());
  if (!error.empty() && !r.written.empty()) {
    printf("  \"solution\": [");
    for (size_t k = 0; k < r.written.size(); k++) printf("%s\"%s\"", k ? ", " : "", ::text(lv, r.written[k]).c_str());
    printf("],\n  \"drags\": %d }\n", r.drags);
  }
  return error.empty();
}

int main(int argc, char** argv) {
  vector<string> levels(argv + 1, argv + argc);
  const bool compare = std::erase(levels, "--compare") > 0;
  bool allRight = true;
  for (string& level : levels) {
    if (level.find('.') == string::npos) {
      const string file = "/" + level + ".json";
      level = (std::filesystem::exists("assets/levels" + file) ? "assets/levels" : "assets/boards") + file;
    }
    try {
      allRight &= solve(level, levels.size() == 1, compare);
    } catch (const Vesko::JsonError& error) {
      printf("%s\n", error.what());
      allRight = false;
    }
  }
  return allRight ? 0 : 1;
}
