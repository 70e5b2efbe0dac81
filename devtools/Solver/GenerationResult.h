#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "devtools/Solver/BoardModel.h"
#include "engine/Files.h"

// What a walk has found, kept as a text to be looked at later.
namespace Game::SolverOptimized {

VES_FIELDS(Vec2, x, y)
VES_FIELDS(Move, snakeIdx, newPos, isHeadMove)
VES_FIELDS(BoardState, lastMove, hash, snakePositions)
VES_FIELDS(SnakeShared, headIdx, tailIdx, length, typeHashIdx, typeGUID)
VES_FIELDS(HoleShared, pos, typeGUID, matchingSnakeIndices)
VES_FIELDS(BoardShared, size, snakes, snakesThatCanEnterHoles, holes)  // its walls follow in the text

struct BoardSateGenerationResult {
  BoardShared shared;
  BoardState startingState;
  std::vector<BoardState> states;
  std::string resultSummary;
};
VES_FIELDS(BoardSateGenerationResult, shared, startingState, states, resultSummary)

std::string WriteResult(const BoardSateGenerationResult&);
// Throws std::runtime_error that says what is wrong with the text.
BoardSateGenerationResult ReadResult(std::string_view text, std::string_view origin);

Vesko::Files::Path LatestResult();  // where the latest walk has left its own

}  // namespace Game::SolverOptimized
