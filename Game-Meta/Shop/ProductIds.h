/*
 * Makes string constants and one array out of a single macro list of names. A name in the list
 * serves both as the C++ identifier and as the text of the product id, so the two cannot drift
 * apart, and a name added to the list also gets into kAll. IsWebStoreProduct looks at the text
 * alone and does not consult the list.
 */
#pragma once
#include <string_view>

#include "engine/Fields.h"

// Everything that is sold for money. The product with "_web" behind its name is the same one in the web store.
namespace Game::ProductIdC {

// clang-format off
#define GAME_PRODUCTS(each) VES_FOR_EACH(each, \
  tovrifen_remove_ads_consumable, tovrifen_remove_ads_bundle_consumable, \
  tovrifen_bundle_1, tovrifen_bundle_2, tovrifen_bundle_3, tovrifen_bundle_4, tovrifen_bundle_5, \
  tovrifen_bundle_1_web, tovrifen_bundle_2_web, tovrifen_bundle_3_web, tovrifen_bundle_4_web, tovrifen_bundle_5_web, \
  tovrifen_coin_pack_1, tovrifen_coin_pack_2, tovrifen_coin_pack_3, \
  tovrifen_coin_pack_4, tovrifen_coin_pack_5, tovrifen_coin_pack_6, \
  tovrifen_coin_pack_1_web, tovrifen_coin_pack_2_web, tovrifen_coin_pack_3_web, \
  tovrifen_coin_pack_4_web, tovrifen_coin_pack_5_web, tovrifen_coin_pack_6_web, \
  tovrifen_fail_offer, tovrifen_fail_offer_web, \
  tovrifen_tovri_pass, tovrifen_tovri_pass_web, tovrifen_tovri_pass_last_chance, \
  tovrifen_granddeal_offer_1, tovrifen_granddeal_offer_2, tovrifen_granddeal_offer_3)

// Stands outside the macro list, so it is put into kAll by hand, as the first element.
inline constexpr std::string_view NONE = "NONE";
// #id turns the name into its own text: tovrifen_bundle_1 becomes a constant that holds
// "tovrifen_bundle_1".
#define GAME_PRODUCT(id) inline constexpr std::string_view id = #id;
GAME_PRODUCTS(GAME_PRODUCT)
#undef GAME_PRODUCT

#define GAME_PRODUCT(id) id,
inline constexpr std::string_view kAll[] = {NONE, GAME_PRODUCTS(GAME_PRODUCT)};
#undef GAME_PRODUCT
#undef GAME_PRODUCTS
// clang-format on

inline bool IsWebStoreProduct(std::string_view id) {
  // Only the ending counts, so an id that is not in the list gets an answer too.
  return id.ends_with("_web");
}

}  // namespace Game::ProductIdC
