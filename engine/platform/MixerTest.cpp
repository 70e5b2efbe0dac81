/*
 * Plays a generated tone through the mixer and judges the samples that come out, without a device:
 * their length, waves, steepest step and peak. The mixer's voices and limiter outlive a test, so a
 * test that starts voices mixes until they have ended. The last test decodes the game's own sound
 * files.
 */
#include "engine/platform/Mixer.h"

#include <gtest/gtest.h>

using namespace Vesko;

namespace {

// A tenth of a second: 44.1 waves of the tone at 441 Hz, with 100 samples to a wave.
constexpr int kLength = 4410;

std::shared_ptr<const Mixer::Clip> tone(float loudness = 0.5f) {
  Mixer::Clip clip;
  for (int i = 0; i < kLength; ++i)
    clip.samples.push_back(loudness * std::sin(2 * 3.14159265f * 441 * static_cast<float>(i) / Mixer::kRate));
  return std::make_shared<const Mixer::Clip>(std::move(clip));
}

std::vector<float> mix(int count) {
  std::vector<float> samples(static_cast<std::size_t>(count));
  Mixer::Mix(samples);
  return samples;
}

int waves(const std::vector<float>& samples) {
  int count = 0;
  for (std::size_t i = 1; i < samples.size(); ++i) count += samples[i - 1] < 0 && samples[i] >= 0;
  return count;
}

float steepest(const std::vector<float>& samples) {
  float most = 0;
  for (std::size_t i = 1; i < samples.size(); ++i) most = std::max(most, std::abs(samples[i] - samples[i - 1]));
  return most;
}

TEST(Mixer, PitchIsSpeed) {
  for (auto [pitch, length] : {std::pair(1.0f, kLength), {2.0f, kLength / 2}, {0.5f, kLength * 2}}) {
    Mixer::Start(tone(), {.pitch = pitch});
    // Long enough for pitch 0.5, which stretches the tone to twice its length, so no voice is left
    // over for the next round.
    const auto samples = mix(3 * kLength);
    const auto last = std::find_if(samples.rbegin(), samples.rend(), [](float s) { return s != 0; });
    EXPECT_NEAR(samples.rend() - last, length, 2) << pitch;
    EXPECT_NEAR(waves(samples), 43, 1) << pitch;
  }
}

TEST(Mixer, VoicesPauseGoOnLoopAndStopWithoutAClick) {
  const int id = Mixer::Start(tone(), {.loop = true});
  // Two rounds, to take in the seam of the loop: the tone ends a tenth into a wave and jumps back
  // to its start, which is its steepest step. Pausing and stopping may hardly add to that.
  const float natural = steepest(mix(2 * kLength));
  std::vector<float> all;
  const auto next = [&] {
    const auto samples = mix(kLength);
    all.insert(all.end(), samples.begin(), samples.end());
    return samples.back() != 0;
  };
  EXPECT_TRUE(next());
  Mixer::Change(id, {.loop = true, .paused = true});
  EXPECT_FALSE(next());
  Mixer::Change(id, {.loop = true});
  EXPECT_TRUE(next());
  Mixer::Stop(id);
  EXPECT_FALSE(next());
  EXPECT_LT(steepest(all), natural * 1.2f);
}

TEST(Mixer, ManySoundsStayWithinTheDevicesRange) {
  for (int i = 0; i < 10; ++i) Mixer::Start(tone(0.9f), {});
  // At their peaks the ten tones add up to 9, which the limiter must bring down to 1.
  const auto samples = mix(2 * kLength);
  EXPECT_LE(*std::max_element(samples.begin(), samples.end()), 1.0f);
  mix(Mixer::kRate);  // the limiter lets go
}

TEST(Mixer, EverySoundOfTheGameCanBeRead) {
  const auto names = Files::AssetNames("sounds");
  EXPECT_FALSE(names.empty());
  for (const auto& name : names) {
    const auto path = *Files::FindAsset("sounds", name);
    const auto clip = Mixer::ReadClip(path);
    EXPECT_FLOAT_EQ(Mixer::ReadLength(path), static_cast<float>(clip->samples.size()) / static_cast<float>(clip->rate));
    EXPECT_GT(clip->samples.size(), 1000u) << name;
  }
  EXPECT_THROW(Mixer::ReadClip(Files::AssetFolder() / "sounds" / "README.md"), std::runtime_error);
}

}  // namespace
