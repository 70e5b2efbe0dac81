/*
 * Lists the store's products as cards and shows how a purchase ends. Update waits for the store,
 * fills the list once and then rereads the unclaimed purchases every frame. A card's button calls
 * buy, whose success adds to UnclaimedIAPList, and the collect button empties it; so buy and
 * Update meet in that list and need not call each other.
 */
#include <algorithm>

#include "Game-Meta/Shop/PurchaseData.h"
#include "app/IAPService.h"
#include "engine/Templates.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widgets.h"
#include "services/Settings.h"

// The scene "store": buys what the store lists, and shows what becomes of it.
namespace Game {

using namespace Vesko;

class StoreDemo : public BehaviourOf<StoreDemo> {
 public:
  Ref<GameObject> productCard;  // a template
  Ref<RectTransform> content;
  Ref<Text> answer, unclaimed;
  Ref<Button> collect;

  void Start() override {
    // The methods below use these references unchecked, so a scene that lacks one must stop here.
    if (!productCard || !content || !answer || !unclaimed || !collect) return SetEnabled(false);  // the log names them
    SDK::IAPService::Instance();                                                                  // opens the store
    collect->clicked.Add([] {
      UnclaimedIAPList::Clear();
      PurchaseData::Save();
    });
  }

  void Update() override {
    const SDK::IAPService& store = *SDK::IAPService::Instance();
    if (!isFilled && store.IsInitialized()) fill();
    const auto waiting = UnclaimedIAPList::GetUnclaimedIAPList();
    unclaimed->text = fmt::format("Paid and not collected: {}", waiting.size());
    collect->interactable = !waiting.empty();
  }

 private:
  void fill() {
    isFilled = true;
    for (const SDK::StoreProduct& product : GlobalSettings<SDK::StoreCatalogue>::Instance().products) {
      GameObject& card = Clone(*productCard, {.parent = &content->transform()});
      card.FindChild("Title")->Get<Text>()->text = product.title;
      card.FindChild("Buy/Label")->Get<Text>()->text =
          SDK::IAPService::Instance()->GetProductPriceWithSymbol(product.id);
      // The handler gets its own copy of the id, since it runs long after the loop variable is
      // gone.
      card.FindChild("Buy")->Get<Button>()->clicked.Add([this, id = product.id] { buy(id); });
    }
  }

  void buy(const std::string& id) {
    // The store may answer after this object is gone. Both callbacks copy tell, and with it a Ref
    // that is tested before use, where a bare pointer would dangle.
    const auto tell = [self = Ref(this)](const char* text) {
      if (self) self->answer->text = text;
    };
    tell("The store is asked");
    SDK::IAPService::Instance()->BuyProduct(
        id, "store_demo",
        [tell](const UnclaimedIAP& bought) {
          // Stands outside the test of self: a paid purchase is kept even when nobody is left to
          // show the answer.
          UnclaimedIAPList::AddUnclaimedIAP(bought);  // a shop would hand out the goods
          tell("Bought");
        },
        [tell] { tell("Not bought"); });
  }

  bool isFilled = false;
};
VES_FIELDS(StoreDemo, productCard, content, answer, unclaimed, collect)
VES_BEHAVIOURS(StoreDemo)

}  // namespace Game
