#pragma once
#include "devtools/Solver/BoardModel.h"
#include "engine/GameObject.h"

namespace Game::SolverOptimized {

// Boards side by side, in letters. Its place counts in cells.
class BoardStateListVisualizerMono : public Vesko::BehaviourOf<BoardStateListVisualizerMono> {
 public:
  BoardShared shared;
  std::vector<BoardState> boardStates;

  void OnGui() override;
  static Vesko::GameObject& Show(std::string_view name, const BoardShared&, std::vector<BoardState>,
                                 Vesko::Transform* parent = nullptr);
};
VES_FIELDS(BoardStateListVisualizerMono)

// A walk as a tree: shows its root with the boards that come right after it. How many there are at each depth.
std::vector<int> ShowTree(const BoardShared&, const BoardState& root, const std::vector<const BoardState*>& states);

}  // namespace Game::SolverOptimized
