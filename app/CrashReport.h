#pragma once
#include <string>
#include <string_view>

#include "engine/Math.h"

// What a crash report will tell of the game: who plays, with what progress, and what happened last.
namespace SDK::CrashReportUtils {

void RegisterLog();  // once, before all else: warnings and worse reach the reporter as soon as it is ready
bool IsReporterReady();
void Init();  // once, after the first scene: lines are counted from here

void UpdateCrashReportKeys();  // when the main menu or a level starts

void LevelStarted();
void LevelCompleted();
void LevelFailed();
void PlayOn();
void SnakeMovement(Vesko::Vec2i endPos, Vesko::Vec2i newEndPos);
void MovableBoxMovement(Vesko::Vec2i oldPos, Vesko::Vec2i newPos);
void SnakeEntersHole(Vesko::Vec2i holePos);
void PickerUsed(Vesko::Vec2i pos);
void HammerUsed(Vesko::Vec2i pos);
void FreezeTimeUsed();
void ScissorsUsed(Vesko::Vec2i pos);
void BonusTimeUsed();
void BonusTimeInsteadOfScissorsUsed();
void OnApplicationFocus(bool focus);

void Log(std::string_view text);  // from any thread

std::string PlayerWithoutPurchases();  // the document, for the log: one line

}  // namespace SDK::CrashReportUtils
