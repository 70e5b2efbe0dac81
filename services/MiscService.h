#pragma once
#include "services/ServiceProvider.h"

namespace Vesko {

class IMiscServiceHandler {
 public:
  virtual ~IMiscServiceHandler() = default;
  virtual void SendSupportEmail() = 0;
  virtual void ShowRateUs() = 0;
  virtual void ShowPolicy() = 0;
};

// What a player may want of the makers: help, a say, and to know what happens with his data.
class MiscService : public Service<MiscService> {
 public:
  void SendSupportEmail() { handler->SendSupportEmail(); }
  void ShowRateUs() { handler->ShowRateUs(); }
  void ShowPolicy() { handler->ShowPolicy(); }

  void Awake() override { handler = GetHandler<IMiscServiceHandler>(); }

 private:
  IMiscServiceHandler* handler = nullptr;
};
VES_FIELDS(MiscService)

}  // namespace Vesko
