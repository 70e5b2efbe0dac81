/*
 * Tests the clock of AudioSource by stepping frames of a chosen length, so nothing waits for real
 * time. The fixture builds one object with one source, which the tests set up and drive through
 * its public calls.
 */
#include "engine/Audio.h"

#include <gtest/gtest.h>

#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/Time.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace {

class AudioTest : public testing::Test {
 protected:
  AudioTest() {
    source.clip = "bomb_tick";  // one second
    source.playOnAwake = false;
  }
  ~AudioTest() override { object.Destroy(); }

  void pass(float seconds) {
    Time::ForceNextDelta(seconds);
    FrameLoop::Step();
  }

  // Declared before the source: members are built in this order, and the source is added to it.
  GameObject& object = GameObject::Create("Sound");
  AudioSource& source = object.Add<AudioSource>();
};

TEST_F(AudioTest, KeepsTimeWithoutALoudspeaker) {
  source.Play();
  pass(0.6f);
  EXPECT_TRUE(source.IsPlaying());
  source.Pause();
  pass(5);
  EXPECT_FALSE(source.IsPlaying());
  source.Resume();
  pass(0.3f);
  EXPECT_TRUE(source.IsPlaying());
  // 0.6 + 0.3 + 0.2 is past the one second; the 5 paused seconds didn't count.
  pass(0.2f);
  EXPECT_FALSE(source.IsPlaying());

  source.pitch = 2;
  source.Play();
  // At pitch 2 these are 1.2 seconds of the clip.
  pass(0.6f);
  EXPECT_FALSE(source.IsPlaying());

  source.loop = true;
  source.Play();
  pass(30);
  EXPECT_TRUE(source.IsPlaying());
  source.Stop();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, WhatNeverStartedStaysSilent) {
  source.Resume();
  EXPECT_FALSE(source.IsPlaying());
  source.clip = "no_such_sound";
  LogCapture log;
  source.Play();
  EXPECT_TRUE(log.Has("no_such_sound"));
  EXPECT_FALSE(source.IsPlaying());
}

}  // namespace
