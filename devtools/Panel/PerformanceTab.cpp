/*
 * Feeds every frame to an FPSSampler and shows its figures when the page is open.
 */
#include "devtools/Panel/DevPanel.h"
#include "devtools/Panel/FPSSampler.h"
#include "engine/ImmediateGui.h"
#include "engine/Time.h"

namespace Game {

namespace {

class PerformanceTab : public DevUITabBase {
 public:
  // Takes the unscaled time, so that a pause or a changed time scale does not distort the rates.
  // Frames count also while another page is shown, so there are figures as soon as this one opens.
  void Update() override { fpsSampler.Update(Time::UnscaledDelta()); }

  void OnGUI(int, int) override {
    const FPSSample sample = fpsSampler.Sample();
    Gui::Label(fmt::format("Sampled Frame Count {0}", sample.nFrames));
    Gui::Label(fmt::format("Mean FPS: {0}", sample.meanFPS));
    Gui::Label(fmt::format("Median FPS: {0}", sample.medianFPS));
    Gui::Label(fmt::format("Max FPS: {0}", sample.maxFPS));
    Gui::Label(fmt::format("Min FPS: {0}", sample.minFPS));
  }

 private:
  FPSSampler fpsSampler;
};

}  // namespace

DEVELOPMENT_TAB(PerformanceTab)

}  // namespace Game
