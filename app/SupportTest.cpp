/*
 * Tests key shortening on plain strings, and the rest through local replacements of the publisher,
 * the review and the share sheet, which record what reaches them. Services are loaded before a
 * test goes through MiscService, and Replace comes before the call that is to be recorded. Frames
 * are stepped after a press so that the answers can arrive.
 */
#include "app/Support.h"

#include <gtest/gtest.h>

#include "Game-Meta/Economy/CurrencyData.h"
#include "engine/FrameLoop.h"
#include "engine/GameObject.h"
#include "engine/System.h"
#include "engine/ui/Widgets.h"
#include "services/MiscService.h"
#include "services/NativeShare.h"
#include "services/sdk/Review.h"
#include "services/sdk/ShareSheet.h"
#include "tests/LogCapture.h"

using namespace Vesko;

namespace SDK {
namespace {

TEST(Support, KeysOfAMailAreShort) {
  // "ABC" shows that the first letter keeps its case, and "player_data" that an underscore begins
  // no new word.
  for (const auto& [key, shortKey] : {std::pair{"settingsData", "sd"},
                                      {"newInstall", "ni"},
                                      {"x", "x"},
                                      {"ABC", "Abc"},
                                      {"player_data", "p"},
                                      {"", ""}})
    EXPECT_EQ(Support::GetShortKey(key), shortKey);
  // Here "a-b" stays whole, as a hyphen ends the search for a key, and the value "soundOn" stays
  // because a comma follows it.
  EXPECT_EQ(Support::ShortenJsonKeys(R"({"soundOn" : true, "map":{"a-b":"soundOn", "lastLevel":[1]}, "":"x"})"),
            R"({"so": true, "m":{"a-b":"soundOn", "ll":[1]}, "":"x"})");
  EXPECT_EQ(Support::ShortenJsonKeys("\"open"), "\"open");
}

TEST(Support, TheSupportDeskGetsThePlayersDocument) {
  ServiceProvider::LoadServices();
  Game::CurrencyData::Get().goldCoin = 4711;
  // A cast to a reference throws when another publisher is installed, so the test cannot go on
  // with the wrong one.
  auto& publisher = dynamic_cast<LocalPublisherCore&>(PublisherCore::Instance());
  for (const bool fromHelp : {false, true}) {
    // Emptied in both rounds, so that the second cannot pass on the line left by the first.
    publisher.supportDesk.lines.clear();
    fromHelp ? publisher.ShowHelp() : MiscService::Instance()->ShowPolicy();
    FindObject("Support")->Get<Button>()->clicked();
    for (int i = 0; i < 12; ++i) FrameLoop::Step(0.1f);
    EXPECT_TRUE(publisher.supportDesk.Last().starts_with(R"(tovri_fen_log: {"type":"multiline","value":"{)"));
    EXPECT_TRUE(publisher.supportDesk.Last().find("4711") != std::string::npos);
  }
}

TEST(Support, ARatingIsAskedForInTwoSteps) {
  ServiceProvider::LoadServices();
  LocalReview review;
  Review::Replace(review);
  const auto ask = [&] {
    // A fresh capture for each question: the last line returned belongs to this one.
    LogCapture log;
    MiscService::Instance()->ShowRateUs();
    FrameLoop::Step(0.1f);
    // The button is missing when the request was refused, so it is pressed only if found.
    if (const GameObject* done = FindObject("Done")) done->Get<Button>()->clicked();
    for (int i = 0; i < 12; ++i) FrameLoop::Step(0.1f);
    return log.lines.back();
  };
  EXPECT_EQ(ask(), "[VeskoSDK] Show Review");
  review.launchError = ReviewError::Refused;
  EXPECT_EQ(ask(), "[VeskoSDK] Show Review Error: Refused");
  // launchError is still set from before but plays no part: the flow ends at the request, and the
  // last line is the one logged ahead of it.
  review.requestError = ReviewError::NotAvailable;
  EXPECT_EQ(ask(), "[Android InApp Review] Show");
  EXPECT_EQ(review.calls.Last(), "request");
}

TEST(Support, FilesAreSharedWithTheirType) {
  LocalShareSheet sheet;
  ShareSheet::Replace(sheet);
  // The paths reach the sheet as one text, with a line break between them.
  NativeShare::Share({"/a.pdf", "/b.pdf"}, NativeShare::FileType::PDF, "Papers", "Two of them");
  EXPECT_EQ(sheet.calls.Last(), "application/pdf* 'Papers': Two of them /a.pdf\n/b.pdf");
  NativeShare::Share("Title", "Hello");
  EXPECT_EQ(System::Clipboard(), "Hello");
}

}  // namespace
}  // namespace SDK
