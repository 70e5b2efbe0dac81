/*
 * Forwards chosen game events to the publisher's analytics under the publisher's own parameter
 * names. SendEvent finds the event's row in kForwarded, collects the parameters listed there
 * through `get` and `convert`, and then makes the one publisher call that the row's Report
 * selects. The table decides both what goes out and what an event must bring: a listed key that is
 * absent throws. Nothing is kept from one event to the next, and in development the parameters are
 * gathered but not sent.
 */
#include <algorithm>

#include "engine/RunMode.h"
#include "services/Analytics.h"
#include "services/sdk/PublisherAnalytics.h"

namespace SDK {

using Vesko::ParameterMap;

namespace {

// Chooses the publisher's method at the end of SendEvent. The three level reports need a
// "unique_level_id" in the event and do not pass on the event's name; Event passes the name and
// the level number, and needs no id. A further value here needs its own branch in SendEvent, or
// its rows would be collected and sent nowhere.
enum class Report { LevelStarted, LevelCompleted, LevelFailed, Event };
using enum Report;

// Only Text overrides the type of a value. Under the other two, convert goes by the type it finds,
// so a bool leaves as 0 or 1 with either.
enum class As { ItIs, Text, Number };
constexpr auto AsText = As::Text, AsNumber = As::Number;

// One entry of a row, outgoing name first: {"time", "time_passed"} reads `time_passed` from the
// event and sends it as `time`. Swapping the two still compiles, as both are text, but the lookup
// would then ask the event for the publisher's name.
struct Parameter {
  // Sent exactly as written, capitals included, as in "Cw_streak". One name may draw on different
  // keys: `type` comes from `offer_type` in "offer_shown", but from `rw_type` in "rw_ad_tapped".
  std::string_view publisherName;
  // The name in the game's event. One key may go out under several names: `gold_coin` keeps its
  // name in "level_started_common" and becomes `coin_amount` in "welcomeback_gift_claimed".
  std::string_view key;
  As conversion = As::ItIs;
};

// Ties one game event to one publisher call. Another event to forward takes a new row and no new
// code, as long as one of the four reports fits; its sender must then supply each listed key and
// the level number.
struct Row {
  // Compared in full and with case, so "Level_started_common" would find nothing. In Event rows
  // this is also the name that the publisher receives.
  std::string_view event;
  Report report;
  // Eight is what the longest row, "battle_pass_golden_ticket_activated", needs: it fills every
  // place, and its loop ends with the array. A ninth entry does not compile until this grows. Rows
  // with {} send only their name and the level.
  Parameter parameters[8] = {};  // up to the first without a name
};

// What the publisher takes, under the names that it knows. Other events are none of its business.
constexpr Row kForwarded[] = {
    {"level_started_common", LevelStarted, {{"gold_coin", "gold_coin"}}},
    {"level_completed_common",
     LevelCompleted,
     {{"heart", "heart"},
      {"time", "time_passed"},
      {"adventurers_gift_step", "adventurers_gift_step"},
      {"Cw_streak", "win_streak_count"}}},
    {"level_failed_common",
     LevelFailed,
     {{"heart", "heart"},
      {"reason", "reason"},
      {"fail_remaining_level_percentage", "fail_remaining_level_percentage"},
      {"island_quest_active", "island_quest_active", AsText},
      {"adventurers_gift_step", "adventurers_gift_step"}}},
    {"heartrefill_clicked", Event, {}},
    {"heartrefill_purchased", Event, {}},
    {"heartrefill_cantafford", Event, {}},
    {"unlimited_heart_begin", Event, {}},
    {"unlimited_heart_end", Event, {}},
    {"has_unclaimed_iap_purchase", Event, {}},
    {"unclaimed_iap_collected", Event, {}},
    {"social_media_reminder_popup_shown", Event, {}},
    {"ancient_climb_win", Event, {}},
    {"champions_timer_win", Event, {}},
    {"champions_timer_lost", Event, {}},
    {"champions_timer_event_completed", Event, {}},
    {"collection_unlocked", Event, {}},
    {"apple_hunt_unlocked", Event, {}},
    {"iap_store_opened", Event, {{"source", "source"}}},
    {"keep_playing_clicked", Event, {{"gold_coin", "gold_coin"}, {"heart", "heart"}, {"fail_count", "fail_count"}}},
    {"keep_playing_cantafford", Event, {{"gold_coin", "gold_coin"}, {"heart", "heart"}, {"fail_count", "fail_count"}}},
    {"keep_playing_purchased",
     Event,
     {{"gold_coin", "gold_coin"},
      {"heart", "heart"},
      {"fail_count", "fail_count"},
      {"adventurers_gift_step", "adventurers_gift_step"},
      {"island_quest_step", "island_quest_step", AsText},
      {"fail_remaining_level_percentage", "fail_remaining_level_percentage"}}},
    {"giveup_clicked", Event, {{"heart", "heart"}}},
    {"unlimited_heart_earned",
     Event,
     {{"unlimited_heart_duration_earned_in_minutes", "unlimited_heart_duration_earned_in_minutes"},
      {"unlimited_heart_duration_already_had_in_minutes", "unlimited_heart_duration_already_had_in_minutes"}}},
    {"booster_used", Event, {{"booster_type", "booster_type"}}},
    {"booster_purchased", Event, {{"booster_type", "booster_type"}}},
    {"booster_cantafford", Event, {{"booster_type", "booster_type"}}},
    {"pre_booster_used", Event, {{"pre_booster_type", "prebooster_type"}, {"source", "source"}}},
    {"pre_booster_purchased", Event, {{"pre_booster_type", "prebooster_type"}}},
    {"pre_booster_cantafford", Event, {{"pre_booster_type", "prebooster_type"}}},
    {"offer_shown", Event, {{"type", "offer_type"}}},
    {"offer_accepted", Event, {{"type", "offer_type"}}},
    {"offer_rejected", Event, {{"type", "offer_type"}}},
    {"iap_item_tapped", Event, {{"item_name", "item_name"}, {"source", "source"}}},
    {"iap_item_purchased", Event, {{"item_name", "item_name"}}},
    {"iap_item_failed", Event, {{"item_name", "item_name"}, {"reason", "reason"}}},
    {"direct_store_toggled", Event, {{"direct_store_toggle", "direct_store_toggle"}}},
    {"rw_ad_tapped", Event, {{"type", "rw_type"}}},
    {"rw_ad_completed", Event, {{"type", "rw_type"}}},
    {"rw_ad_failed", Event, {{"type", "rw_type"}}},
    {"battle_pass_activated",
     Event,
     {{"battle_pass_start_date", "battle_pass_start_date"},
      {"battle_pass_finish_date", "battle_pass_finish_date"},
      {"tier", "tier"},
      {"battle_pass_no", "battle_pass_no"},
      {"total_steps", "total_steps"}}},
    {"battle_pass_tier_unlocked",
     Event,
     {{"tier", "tier"}, {"battle_pass_no", "battle_pass_no"}, {"golden_ticket_activated", "golden_ticket_activated"}}},
    {"battle_pass_bank_completed",
     Event,
     {{"tier", "tier"}, {"battle_pass_no", "battle_pass_no"}, {"golden_ticket_activated", "golden_ticket_activated"}}},
    {"battle_pass_reward_claimed",
     Event,
     {{"reward_type", "reward_type"}, {"tier", "tier"}, {"battle_pass_no", "battle_pass_no"}}},
    {"battle_pass_golden_ticket_activated",
     Event,
     {{"battle_pass_start_date", "battle_pass_start_date"},
      {"battle_pass_finish_date", "battle_pass_finish_date"},
      {"consecutive_purchase", "consecutive_battle_pass_purchase"},
      {"source", "source"},
      {"tier", "tier"},
      {"battle_pass_no", "battle_pass_no"},
      {"total_steps", "total_steps"},
      {"battle_pass_type", "battle_pass_type"}}},
    {"battle_pass_deactivated", Event, {{"tier", "tier"}, {"battle_pass_no", "battle_pass_no"}}},
    {"battle_pass_bank_claimed",
     Event,
     {{"tier", "tier"},
      {"battle_pass_no", "battle_pass_no"},
      {"golden_ticket_activated", "golden_ticket_activated"},
      {"amount", "amount"}}},
    {"adventurers_gift_step_reached", Event, {{"reached_step", "reached_step"}}},
    {"adventurers_gift_streak_lost", Event, {{"lost_step", "adventurers_gift_step"}}},
    {"island_quest_started", Event, {{"island_quest_type", "island_quest_type"}}},
    {"island_quest_completed", Event, {{"island_quest_type", "island_quest_type"}}},
    {"island_quest_failed", Event, {{"island_quest_type", "island_quest_type"}}},
    {"island_quest_step_reached",
     Event,
     {{"reached_step", "reached_step"}, {"adventurers_gift_step", "adventurers_gift_step"}}},
    {"ancient_climb_started", Event, {{"stage", "stage"}}},
    {"ancient_climb_stage_completed", Event, {{"stage", "stage"}}},
    {"ancient_climb_fail", Event, {{"stage", "stage"}}},
    {"ancient_climb_step_reached", Event, {{"reached_step", "reached_step"}, {"stage", "stage"}}},
    {"quest_gift_step_reached",
     Event,
     {{"reached_step", "reached_step"}, {"dayOrWeekIndex", "quest_day_idx"}, {"quest_category", "quest_category"}}},
    {"quest_gift_claimed",
     Event,
     {{"reached_step", "reached_step"},
      {"gift", "quest_gift"},
      {"dayOrWeekIndex", "quest_day_idx"},
      {"quest_category", "quest_category"}}},
    {"quest_completed",
     Event,
     {{"quest_uniq_id", "quest_uniq_id"},
      {"difficulty", "quest_difficulty"},
      {"dayOrWeekIndex", "quest_day_idx"},
      {"quest_category", "quest_category"}}},
    {"quest_failed",
     Event,
     {{"quest_uniq_id", "quest_uniq_id"},
      {"difficulty", "quest_difficulty"},
      {"dayOrWeekIndex", "quest_day_idx"},
      {"quest_category", "quest_category"}}},
    {"hard_quest_unlocked",
     Event,
     {{"quest_uniq_id", "quest_uniq_id"}, {"dayOrWeekIndex", "quest_day_idx"}, {"quest_category", "quest_category"}}},
    {"quest_reroll",
     Event,
     {{"old_quest_uniq_id", "quest_reroll_old_uniq_id"},
      {"new_quest_uniq_id", "quest_reroll_new_uniq_id"},
      {"difficulty", "quest_difficulty"},
      {"dayOrWeekIndex", "quest_day_idx"},
      {"quest_category", "quest_category"}}},
    {"mission_expedition_started",
     Event,
     {{"mission_expedition_period_type", "mission_expedition_period_type"}, {"gold_coin", "gold_coin"}}},
    {"mission_expedition_quest_completed",
     Event,
     {{"mission_expedition_quest_name", "mission_expedition_quest_name"},
      {"mission_expedition_stage_id", "mission_expedition_stage_id"},
      {"mission_expedition_period_type", "mission_expedition_period_type"}}},
    {"mission_expedition_stage_completed",
     Event,
     {{"mission_expedition_stage_id", "mission_expedition_stage_id"},
      {"gold_coin", "gold_coin"},
      {"mission_expedition_period_type", "mission_expedition_period_type"}}},
    {"mission_expedition_completed", Event, {{"gold_coin", "gold_coin"}}},
    {"mission_expedition_ended", Event, {{"mission_expedition_missions_left", "mission_expedition_missions_left"}}},
    {"win_frenzy_activated", Event, {{"type", "win_frenzy_type"}}},
    {"win_frenzy_protected",
     Event,
     {{"type", "win_frenzy_type"},
      {"win_count_after_active", "win_frenzy_win_count_after_active"},
      {"combo_timer_used_count", "combo_timer_used_count"},
      {"purchased_keep_playing_count", "purchased_keep_playing_count"}}},
    {"win_frenzy_lost",
     Event,
     {{"type", "win_frenzy_type"},
      {"win_count_after_active", "win_frenzy_win_count_after_active"},
      {"combo_timer_used_count", "combo_timer_used_count"}}},
    {"combo_timer_used", Event, {{"combo_time_used_count", "combo_timer_used_count"}}},
    {"power_bool_tool_boosted", Event, {{"tool_type", "booster_type"}}},
    {"power_ball_boosted_tool_purchased", Event, {{"tool_type", "booster_type"}}},
    {"time_jar_filled", Event, {{"seconds", "time_jar_filled_seconds"}}},
    {"time_jar_used", Event, {{"seconds", "time_jar_filled_seconds"}}},
    {"fortune_wheel_gift_claimed", Event, {{"gift", "fortune_wheel_gift"}, {"amount", "fortune_wheel_gift_amount"}}},
    {"champions_timer_event_tier_unlocked", Event, {{"event_tier", "champions_timer_event_tier"}}},
    {"champions_timer_event_reward_claimed", Event, {{"event_tier", "champions_timer_event_tier"}}},
    {"champions_timer_event_end", Event, {{"last_unlocked_tier", "champions_timer_event_last_unlocked_tier"}}},
    {"collection_info_opened", Event, {{"type", "type"}}},
    {"collection_piece_pack_opened",
     Event,
     {{"pack_name", "pack_name"}, {"source", "source"}, {"remaining_piece_in_pool", "remaining_piece_in_pool"}}},
    {"collection_piece_claimed", Event, {{"piece_id", "piece_id"}, {"card_id", "card_id"}}},
    {"collection_piece_duplicated",
     Event,
     {{"piece_id", "piece_id"}, {"card_id", "card_id"}, {"golden_piece_amount", "golden_piece_amount"}}},
    {"collection_card_completed", Event, {{"card_id", "card_id"}}},
    {"collection_card_reward_claimed",
     Event,
     {{"card_id", "card_id"}, {"reward_type", "collection_reward_type"}, {"amount", "gift_amount"}}},
    {"collection_album_closed", Event, {{"mascot_level_no", "mascot_level_no"}, {"album_state", "album_state"}}},
    {"collection_album_opened", Event, {{"mascot_level_no", "mascot_level_no"}, {"album_state", "album_state"}}},
    {"collection_completed", Event, {{"mascot_level_no", "mascot_level_no"}}},
    {"collection_reward_claimed",
     Event,
     {{"mascot_level_no", "mascot_level_no"}, {"reward_type", "collection_reward_type"}, {"amount", "gift_amount"}}},
    {"collection_gift_box_purchased", Event, {{"type", "type"}, {"golden_piece_amount", "golden_piece_amount"}}},
    {"collection_rare_pack_in_hard_level", Event, {{"claimed", "rare_pack_in_hard_level_claimed", AsNumber}}},
    {"welcomeback_gift_claimed",
     Event,
     {{"days_inactive", "days_inactive"},
      {"ltv", "ltv"},
      {"tier", "welcome_back_gift_tier"},
      {"coin_amount", "gold_coin"}}},
    {"apple_hunt_started",
     Event,
     {{"local_start_hour", "event_start_time_hour_local"},
      {"bot_difficulty", "bot_difficulty"},
      {"bot_difficulty_streak", "bot_difficulty_streak"}}},
    {"apple_hunt_apple_collected",
     Event,
     {{"collected_apple", "collected_apple_count"},
      {"total_collected_apple", "total_collected_apple_count"},
      {"tier", "tier_apple_hunt"},
      {"order", "order_apple_hunt"}}},
    {"apple_hunt_tier_up",
     Event,
     {{"collected_apple", "collected_apple_count"},
      {"total_collected_apple", "total_collected_apple_count"},
      {"tier", "tier_apple_hunt"},
      {"order", "order_apple_hunt"}}},
    {"apple_hunt_tier_protected",
     Event,
     {{"collected_apple", "collected_apple_count"},
      {"total_collected_apple", "total_collected_apple_count"},
      {"tier", "tier_apple_hunt"},
      {"order", "order_apple_hunt"}}},
    {"apple_hunt_tier_reset",
     Event,
     {{"total_collected_apple", "total_collected_apple_count"}, {"order", "order_apple_hunt"}}},
    {"apple_hunt_personal_reward_claimed",
     Event,
     {{"step", "gift_index_apple_hunt"}, {"reward_type", "type"}, {"amount", "gift_amount"}}},
    {"apple_hunt_rank_reward_claimed",
     Event,
     {{"order", "order_apple_hunt"}, {"reward_type", "type"}, {"amount", "gift_amount"}}},
    {"apple_hunt_finished",
     Event,
     {{"order", "order_apple_hunt"}, {"total_collected_apple", "total_collected_apple_count"}}},
    {"session_event_started", Event, {{"event_name", "session_event_id"}}},
    {"session_event_finished", Event, {{"event_name", "session_event_id"}}},
    {"session_event_missed", Event, {{"miss_count", "session_event_miss_count"}}},
    {"grand_deal_started",
     Event,
     {{"grand_deal_active_product_id", "grand_deal_active_product_id"},
      {"grand_deal_duration_left_in_days", "grand_deal_duration_left_in_days"}}},
    {"grand_deal_offer_activated",
     Event,
     {{"grand_deal_active_product_id", "grand_deal_active_product_id"},
      {"grand_deal_duration_left_in_days", "grand_deal_duration_left_in_days"}}},
    {"grand_deal_offer_purchased", Event, {{"grand_deal_duration_left_in_days", "grand_deal_duration_left_in_days"}}},
    {"grand_deal_step_completed", Event, {{"grand_deal_step_no", "grand_deal_step_no"}}},
    {"grand_deal_step_claimed", Event, {{"grand_deal_step_no", "grand_deal_step_no"}}},
    {"grand_deal_finished",
     Event,
     {{"grand_deal_active_product_id", "grand_deal_active_product_id"},
      {"grand_deal_activated", "grand_deal_activated"}}},
};

// Turns a value of the game's map into one that the publisher's list accepts. A bool becomes an
// int, a float a double, what ReportValue can hold passes unchanged, and the rest goes out as
// text. So true gives 1, 0.5f gives 0.5 and 7 stays 7.
ReportValue convert(const ParameterMap::Value& value, As conversion) {
  // Before the visit, since there the type alone decides: `island_quest_active`, marked AsText,
  // would go out as a number if it held a bool.
  if (conversion == As::Text) return ParameterMap::ToText(value);
  // The lambda is compiled once for each type that the map can hold, and `if constexpr` drops the
  // branches that do not fit, so `return one` need only compile where ReportValue takes that type.
  // The return type is spelled out because std::visit wants the same result type from each
  // instance.
  return std::visit(
      [&](const auto& one) -> ReportValue {
        // decltype(one) is a reference to const, so without decay_t neither comparison would
        // match. bool and float come before the general test, because ReportValue might accept
        // them as they are, and true would then not become 1.
        if constexpr (std::is_same_v<std::decay_t<decltype(one)>, bool>)
          return int(one);
        else if constexpr (std::is_same_v<std::decay_t<decltype(one)>, float>)
          return double(one);
        else if constexpr (std::is_constructible_v<ReportValue, decltype(one)>)
          return one;
        else
          return ParameterMap::ToText(value);
      },
      value);
}

}  // namespace

class PellarinAnalyticsHandler : public Vesko::BehaviourOf<PellarinAnalyticsHandler, Vesko::Handler>,
                                 public Vesko::IAnalyticsHandler {
 public:
  // Reads everything before it sends, so a missing parameter, level number or level id throws with
  // nothing sent. Take "pre_booster_used" at level 12 with `prebooster_type` "hammer" and `source`
  // "map": its row turns them into `pre_booster_type` "hammer" and `source` "map", and Event goes
  // out with the row's name, level 12 and that list.
  void SendEvent(const ParameterMap& event) override {
    // An event without a name gives an empty optional, which equals no row's name, so it ends like
    // an unlisted one.
    const auto name = event.TryGet(Vesko::CommonKeys::EventName);
    // Takes the first match; a second row for the same event would never be reached.
    const auto row =
        std::find_if(std::begin(kForwarded), std::end(kForwarded), [&](const Row& one) { return name == one.event; });
    // Before the first `get`, so that an event which is not forwarded may lack any key, even the
    // level number.
    if (row == std::end(kForwarded)) return;

    ReportParameters parameters;
    for (const Parameter& one : row->parameters) {
      // The places that a row leaves free have empty keys too; going on would look those up in the
      // event and throw.
      if (one.publisherName.empty()) break;
      // `get` throws for an absent key, so a parameter that does not always apply still has to be
      // put into the event by its sender, with some value.
      parameters.emplace_back(one.publisherName, convert(get(event, one.key), one.conversion));
    }
    // Stands after the loop, so a development run still throws for a parameter that a sender
    // forgot, though the level number and id are not read there. The publisher's Instance() is not
    // touched in this mode either.
    if (Vesko::runMode == Vesko::RunMode::Development) return;
    auto& publisher = PublisherAnalytics::Instance();
    // Needed by each forwarded event, also one far from any level, such as "iap_store_opened".
    // std::get converts nothing: a level number stored as text or float throws
    // std::bad_variant_access.
    const int level = std::get<int>(get(event, Vesko::CommonKeys::LevelNo.name));
    // Leaves before the level id is read, which only the level reports have to bring.
    if (row->report == Event) return publisher.Event(row->event, level, parameters);
    // Refers to the text inside `event` without a copy, which is enough, as the event outlives
    // this call. It must have been stored as a std::string.
    const auto& levelId = std::get<std::string>(get(event, "unique_level_id"));
    if (row->report == LevelStarted) publisher.LevelStarted(level, levelId, parameters);
    if (row->report == LevelCompleted) publisher.LevelCompleted(level, levelId, parameters);
    if (row->report == LevelFailed) publisher.LevelFailed(level, levelId, parameters);
  }

 private:
  // Gives the value where it lies in the map, so the reference holds only as long as the event and
  // its entry do. Throws instead of returning a default, so that the publisher gets no invented
  // value.
  static const ParameterMap::Value& get(const ParameterMap& event, std::string_view key) {
    if (const auto* value = event.Find(key)) return *value;
    throw std::logic_error("Key not found: " + std::string(key));
  }
};
VES_FIELDS_FROM(PellarinAnalyticsHandler, Vesko::Handler)
VES_BEHAVIOURS(PellarinAnalyticsHandler)

}  // namespace SDK
