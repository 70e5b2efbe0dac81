#pragma once
#include <string>

namespace Vesko {

std::string StackOfLastException();  // where this thread last threw one, a line for each call

}  // namespace Vesko
