#pragma once
#include <cstddef>

std::size_t AllocationCount();  // since the start; only benchmarks count them
