/*
 * Two pages for purchases and services. The first settles simulated payments by hand and lists
 * purchases not yet claimed. The second shows which services are ready, lets one try out the ads,
 * and gathers a test report from the services' states and the errors in the log. Services are
 * looked up at each draw and may be absent, which counts as not ready.
 */
#include "Game-Meta/Shop/PurchaseData.h"
#include "Game-Meta/Shop/Purchases.h"
#include "app/Ads.h"
#include "app/CrashReport.h"
#include "app/IAPService.h"
#include "app/PellarinIAPService.h"
#include "app/Support.h"
#include "devtools/Log/Logger.h"
#include "devtools/Panel/DevPanel.h"
#include "devtools/Panel/TabText.h"
#include "engine/ImmediateGui.h"
#include "engine/System.h"
#include "services/Analytics.h"
#include "services/RemoteConfig.h"
#include "services/Settings.h"

namespace Game {

namespace {

// The payments on web pages that are still open, and what was paid and not yet claimed.
class IAPTab : public DevUITabBase {
 public:
  void OnGUI(int, int) override {
    Gui::Label("PellarinPayment Simulation Pending IAP");
    for (const auto& payment : SDK::PellarinPaymentSimulation::GetPendingIAPList()) {
      if (!payment.waiting) continue;
      Gui::Label("* ProductId: " + payment.productId);
      const Gui::Row row;
      // Both buttons are called before either result is looked at, so that Fail is drawn even when
      // Success was pressed.
      const bool succeeds = Gui::Button("Success"), fails = Gui::Button("Fail");
      if (!succeeds && !fails) continue;
      // The decision must be made before the service checks its pending purchases, or it would
      // find this one still open.
      SDK::PellarinPaymentSimulation::Decide(payment.transactionId, succeeds);
      if (auto* service = SDK::PellarinIAPService::Instance()) service->CheckPendingIAP();
    }
    Gui::Space(10);
    Gui::Label("Unclaimed Pending IAP");
    for (const UnclaimedIAP& purchase : UnclaimedIAPList::GetUnclaimedIAPList()) {
      Gui::Label("* ProductId: " + purchase.productId);
      Gui::Label("  Source: " + purchase.source);
      Gui::Space(10);
    }
  }
};

std::string result(std::string_view message, bool success) {
  return fmt::format("* <color={}>{}</color>\n", success ? "green" : "red", message);
}

// A service without an instance counts as not ready, so this can be asked at any time.
template <class T>
bool isServiceReady() {
  const T* service = T::Instance();
  return service && service->IsInitialized();
}

// Each entry of that kind, and an empty line.
std::string entriesOf(std::string_view log, std::string_view kind) {
  std::string found;
  bool isInside = false;
  // Adds the empty line only if an entry was being copied, and resets the flag, so that lines of
  // other kinds leave no gaps.
  const auto end = [&] {
    if (std::exchange(isInside, false)) found += '\n';
  };
  while (!log.empty()) {
    const std::string_view line = log.substr(0, log.find('\n'));
    // Skips the line break too. The min is for a last line without one, where there is nothing
    // more to skip.
    log.remove_prefix(std::min(line.size() + 1, log.size()));
    // A line with a bracket at its start begins a new entry, and other lines belong to the one
    // before. For the kind [Error, the lines "[Error] a", "at b" and "[Info] c" give the first two
    // and an empty line.
    if (line.starts_with('[')) end();
    if (line.starts_with(kind)) isInside = true;
    if (isInside) found += result(line, false);
  }
  end();
  return found;
}

class SDKTab : public SceneTab {
 public:
  void Draw(int, int) override {
    // The page stays empty until the services have been set up.
    if (!ServiceProvider::IsInitialized()) return;
    showServices();
    showAds();
    PurchaseData& purchases = PurchaseData::Get();
    if (Gui::Button(fmt::format("AdsRemovedCurrentValue: {0}", YesNo(purchases.adsRemoved)))) {
      purchases.adsRemoved = !purchases.adsRemoved;
      PurchaseData::Save();
    }
    if (Gui::Button("Run Tests")) runTests();
    if (Gui::Button("Copy Support Fields")) System::SetClipboard(supportFields());
    Gui::Label(testResults);
  }

 private:
  static void showServices() {
    Gui::Label(fmt::format("AnalyticsService Initialized: {0}", YesNo(isServiceReady<AnalyticsService>())));
    Gui::Label(fmt::format("AdService Initialized: {0}", YesNo(isServiceReady<AdService>())));
    Gui::Label(fmt::format("RemoteConfigService Initialized: {0}", YesNo(isServiceReady<RemoteConfigService>())));
    Gui::Label(fmt::format("IAPService Initialized: {0}", YesNo(isServiceReady<SDK::IAPService>())));
  }

  static void showAds() {
    AdService* ads = AdService::Instance();
    // The rules may be absent or of another type. The cast then gives null and the whole section
    // is left out, the banner buttons included.
    auto* rules = ads ? dynamic_cast<SDK::AdRuleHandler*>(ads->adRuleHandler.Get()) : nullptr;
    if (!rules) return;
    const SDK::AdSettings& settings = GlobalSettings<SDK::AdSettings>::Instance();
    const auto interval = static_cast<float>(settings.interDisplayIntervalInSeconds);
    const auto first = static_cast<float>(settings.firstInterDisplayTimeAfterStartInSeconds);
    Gui::Label(fmt::format("Inter :{:.1f}/{:.1f}", rules->interIntervalTimer, interval));
    Gui::Label(fmt::format("FirstInter :{:.1f}/{:.1f}", rules->firstInterDisplayTimer, first));
    // Sets both timers to their limits, as if the waiting time had passed. The rules are asked
    // only afterwards, so the reasons below already take this into account.
    if (Gui::Button("Force Complete Timers")) {
      rules->interIntervalTimer = interval;
      rules->firstInterDisplayTimer = first;
    }
    const std::string reasons = rules->SkipInterRules();
    Gui::Label(reasons.empty() ? "ShowInter" : "SkipInter - Reason:\n" + reasons);
    Gui::Label(fmt::format("Skip Banner: {0}", YesNo(rules->SkipBanner())));
    Gui::Label(fmt::format("Showing Banner: {0}", YesNo(ads->ShowingBanner())));
    if (Gui::Button("Show Banner")) ads->ShowBanner();
    if (Gui::Button("Hide Banner")) ads->HideBanner();
  }

  // The report is kept in testResults and stays on the page until the next run.
  void runTests() {
    const auto state = [](std::string_view name, bool isReady) {
      return result(fmt::format("{} {}", name, isReady ? "is ready" : "is not ready"), isReady);
    };
    // Read once and searched twice, so the report lists all errors before all exceptions, not in
    // the order in which they happened.
    const std::string log = Logger::ReadFullLog();
    testResults = state("App store", isServiceReady<SDK::IAPService>()) +
                  state("Web store", isServiceReady<SDK::PellarinIAPService>()) +
                  state("Analytics", isServiceReady<AnalyticsService>()) +
                  state("Crash reporter", SDK::CrashReportUtils::IsReporterReady()) +
                  state("Ads", isServiceReady<AdService>()) + "-- Error Logs --\n" + entriesOf(log, "[Error") +
                  entriesOf(log, "[Exception");
  }

  // Has the support code fill in its fields and writes one on each line, so that the copied text
  // shows what a support request would carry.
  static std::string supportFields() {
    SDK::PublisherCore::CustomFields fields;
    SDK::Support::AddCustomField(fields);
    std::string text;
    for (const auto& [name, value] : fields) text += fmt::format("{}: {}\n", name, value.Write());
    return text;
  }

  std::string testResults;
};

}  // namespace

DEVELOPMENT_TAB(IAPTab)
DEVELOPMENT_TAB(SDKTab)

}  // namespace Game
