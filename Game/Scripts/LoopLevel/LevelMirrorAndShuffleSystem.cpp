/*
 * Gives a repeated level a new look before its board is built. The player's loop level yields a
 * pass number, which decides on mirroring and seeds the swap of types, so without cheats each try
 * within a pass gets the same result. The injected level is changed in place, so building comes
 * last.
 */
#include "Game/Scripts/LoopLevel/LevelMirrorAndShuffleSystem.h"

#include "Game/Scripts/Level/LevelBuilder.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "core/Draw.h"
#include "devtools/Cheats/LevelStartCheats.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace Game {

SYSTEM_PHASES(LevelMirrorAndShuffleSystem, MirrorLogic)

void LevelMirrorAndShuffleSystem::MirrorLogic() {
  LevelFile& level = *GetInjection<LevelFile>();
  const LevelSample& sample = CustomSceneManager::CurrentLevelSample();
  const LevelStartCheats& cheats = *levelStartCheats;
  const bool mayChange = !sample.HasTutorial();  // a tutorial points at places and names colours
  const int count = static_cast<int>(LevelListSettings::Instance().GetLoopLevels().size());
  const int pass = LoopCycleCount(count, ProgressData::Get().loopLevel);
  if (cheats.forceMirrorLevelX || cheats.forceMirrorLevelY)
    Mirror(level, cheats.forceMirrorLevelX, cheats.forceMirrorLevelY);
  else if (sample.isLoopLevel && mayChange)
    mirrorForPass(level, pass);
  if (mayChange && cheats.forceTypeSwap)
    shuffleTypes(level, static_cast<int>(Time::SinceStart()));
  else if (sample.isLoopLevel && mayChange)
    shuffleTypes(level, pass);
  LevelBuilder(level).Build();
}

int LevelMirrorAndShuffleSystem::LoopCycleCount(int loopLevelCount, int loopLevel) {
  // Rounded down to whole hundreds: 250 levels make a cycle of 200, so loop level 201 is in pass
  // 1. Below 100 the cycle is 1 and each level starts a pass.
  const int cycle = std::max(loopLevelCount / 100 * 100, 1);
  return (loopLevel - 1) / cycle;
}

void LevelMirrorAndShuffleSystem::ChangeForPass(LevelFile& level, int pass) {
  mirrorForPass(level, pass);
  shuffleTypes(level, pass);
}

void LevelMirrorAndShuffleSystem::mirrorForPass(LevelFile& level, int pass) {
  // Pass 0 is even, so the first time through is mirrored already.
  const bool isMirrored = pass % 2 == 0;
  Log::Info("Mirror Scene Xmirror:{0} Ymirror:{0}", isMirrored ? "True" : "False");
  if (isMirrored) Mirror(level, true, true);
}

void LevelMirrorAndShuffleSystem::shuffleTypes(LevelFile& level, int seed) {
  std::vector<TovriType> types;
  for (int i = 0; i < kTovriTypeCount; ++i) types.push_back(static_cast<TovriType>(i));
  std::vector<TovriType> shuffled = types;
  // The shared generator is seeded for this shuffle only and then put back, so other random draws
  // go on as before.
  const RandomState before = std::exchange(SharedRandom().state, RandomGenerator(seed).state);
  VesShuffle(shuffled);
  SharedRandom().state = before;
  std::map<TovriType, TovriType> table;
  // A permutation: two types never become one, though a type may keep its own.
  for (std::size_t i = 0; i < types.size(); ++i) table[types[i]] = shuffled[i];
  Recolour(level, table);
}

}  // namespace Game
