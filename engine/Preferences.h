#pragma once
#include <string>
#include <string_view>

// Small values that outlive the process. Changes are written in the frame in which they were made.
namespace Vesko::Preferences {

bool Has(std::string_view key);
int GetInt(std::string_view key, int otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = {});
void SetInt(std::string_view key, int value);
void SetText(std::string_view key, std::string_view value);
void Delete(std::string_view key);
void DeleteAll();
bool Flush();  // at once; false when it could not be written, and then it is tried again

void EndFrame();  // begins to write what has changed. Only the frame loop calls this

void Forget();  // reads the file anew at the next use, as a new process would

}  // namespace Vesko::Preferences
