/*
 * Keeps the durations of up to 100 frames, the oldest leaving first, and turns them into rates
 * only when Sample is called.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <deque>
#include <numeric>
#include <vector>

namespace Game {

struct FPSSample {
  int nFrames = 0, meanFPS = 0, minFPS = 0, maxFPS = 0, medianFPS = 0;
};

// The frame rate of the last frames.
class FPSSampler {
 public:
  void Update(float deltaTime) {
    // Limits the rates to between 1 and 1000, and keeps a duration of 0 from causing a division by
    // zero.
    constexpr float kShortest = 0.001f, kLongest = 1;
    deltaTimes.push_back(std::clamp(deltaTime, kShortest, kLongest));
    if (deltaTimes.size() > kFrames) deltaTimes.pop_front();
  }

  FPSSample Sample() const {
    if (deltaTimes.empty()) return {0, kDefaultFPS, kDefaultFPS, kDefaultFPS, kDefaultFPS};
    std::vector<double> sorted(deltaTimes.begin(), deltaTimes.end());
    std::ranges::sort(sorted);
    const auto rate = [](double seconds) { return static_cast<int>(std::nearbyint(1 / seconds)); };  // halves to even
    const double sum = std::accumulate(sorted.begin(), sorted.end(), 0.0);
    // The longest time gives the lowest rate, hence the back for the minimum and the front for the
    // maximum.
    return {static_cast<int>(sorted.size()), rate(sum / static_cast<double>(sorted.size())), rate(sorted.back()),
            rate(sorted.front()), rate(sorted[sorted.size() / 2])};
  }

 private:
  static constexpr std::size_t kFrames = 100;
  static constexpr int kDefaultFPS = 30;
  std::deque<double> deltaTimes;
};

}  // namespace Game
