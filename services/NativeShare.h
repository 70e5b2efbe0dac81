#pragma once
#include <string>
#include <string_view>
#include <vector>

// Gives texts and files to other programs of the player's choice.
namespace Vesko::NativeShare {

enum class FileType { Video, Audio, Image, File, PDF, TEXT };

void Share(const std::vector<std::string>& filePaths, FileType, std::string_view title, std::string_view message);
void Share(std::string_view title, std::string_view message);

}  // namespace Vesko::NativeShare
