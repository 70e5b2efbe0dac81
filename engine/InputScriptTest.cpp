/*
 * Tests scripts from the file to the touches that Input reports, and the errors for bad ones. The
 * tests write their text through faultOf, which loads it and returns the error message, or nothing
 * when it loads. They share one file name, so each call replaces the text before it.
 */
#include "engine/InputScript.h"

#include <gtest/gtest.h>

#include <fstream>
#include <stdexcept>

#include "tests/Mutations.h"

using namespace Vesko;

namespace {

const Files::Path path = "touches.txt";

std::string faultOf(const std::string& text) {
  const Files::Path file = Files::PersistentFolder() / path;
  // The temporary stream closes at the end of this statement, so the text is on disk before the
  // script reads it.
  std::ofstream(file, std::ios::binary) << text;
  try {
    InputScript script(file);
    return {};
  } catch (const std::runtime_error& fault) {
    return fault.what();
  }
}

TEST(InputScript, PlaysTouchesInTheirFrames) {
  // Besides checking the text, this call leaves the file that the next line loads.
  ASSERT_EQ(faultOf("# a drag\n2 down 10 20\n\n3 move 30 20 # on\n4 up\n"), "");
  InputScript script(Files::PersistentFolder() / path);
  std::string seen;
  for (int frame = 1; frame <= 5; ++frame) {
    script.Play(frame);
    // Injected touches appear only after BeginFrame, so Play has to come before it.
    Input::BeginFrame();
    for (const Touch& touch : Input::Touches())
      seen += fmt::format("{}: {} at {}; ", frame, static_cast<int>(touch.phase), touch.position.x);
  }
  // Phases are printed as numbers: 0 began, 1 moved, 3 ended. The "up" has no point and keeps x =
  // 30; frames 1 and 5 add nothing.
  EXPECT_EQ(seen, "2: 0 at 10; 3: 1 at 30; 4: 3 at 30; ");
}

TEST(InputScript, AFaultIsNamedWithFileAndLine) {
  for (const auto& [line, fault] :
       std::vector<std::pair<std::string, std::string>>{{"x down 1 1", "'x' is no whole number"},
                                                        {"4 press 1 1", "down, move or up expected"},
                                                        {"4", "down, move or up expected"},
                                                        {"4 down 1", "expected: frame"},
                                                        {"4 move", "expected: frame"},
                                                        {"4 move 1.5 1", "'1.5' is no whole number"},
                                                        {"4 down 1 1", "finger 0 is already down"},
                                                        {"4 up 1 1 7", "finger 7 is not down"},
                                                        {"2 up", "only go up"},
                                                        {"4 up 1 1 0 0", "expected: frame"}}) {
    const std::string found = faultOf("3 down 5 5\n" + line + "\n");
    EXPECT_NE(found.find("touches.txt:2: "), found.npos) << line << " -> " << found;
    EXPECT_NE(found.find(fault), found.npos) << line << " -> " << found;
  }
}

TEST(InputScript, DamagedFilesNeverCrash) {
  for (const std::string& text : Mutations("2 down 10 20\n3 move 30 20 0\n4 up # end\n5 down 1 1 3\n", 400)) {
    const std::string fault = faultOf(text);
    // A damaged text may still load; otherwise the error must name the file. An exception of a
    // type other than std::runtime_error would escape faultOf and fail the test.
    EXPECT_TRUE(fault.empty() || fault.find("touches.txt:") != fault.npos) << text << fault;
  }
}

}  // namespace
