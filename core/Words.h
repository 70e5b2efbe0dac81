#pragma once
#include <string>

namespace Vesko {

std::string WithNumber(std::string text, int number);  // in place of every "{x}"

}  // namespace Vesko
