/*
 * Holds the quests that are measured by reading the player's data, not by level summaries. Six of
 * them are RisingValueQuests: Start notes the reading at that moment as the initial value, and
 * Value supplies the reading for both the start and later. The avatar and hearts quests have no
 * number to reach, so their Follow watches for one event and sets a flag that stays. As the
 * starting point is kept in the state, Start must run when the quest begins and not again later.
 */
#include "Game-Meta/Collection/CollectionData.h"
#include "Game-Meta/Economy/CurrencyData.h"
#include "Game-Meta/Economy/HeartData.h"
#include "Game-Meta/Quests/QuestCount.h"
#include "Game-Meta/Quests/QuestKind.h"
#include "app/ProfileData.h"

// Quests that follow what the player owns, in every frame.
namespace Game {

// The amount is what has to be gained, not the balance to be reached, which is why the state also
// keeps where the player began.
struct CollectCoinQuestConfig : QuestConfig {
  int targetCoin = 0;

  CollectCoinQuestConfig() : QuestConfig("collect_coin_quest") {}
  static constexpr const char* kColumns[] = {"CoinCount"};
};
VES_FIELDS_FROM(CollectCoinQuestConfig, QuestConfig, targetCoin)

struct CollectCoinQuestState {
  // Target, current and initial value come in this order in all six rising states of this file.
  int targetCoin = 0, currentCoin = 0, initialCoin = 0;
  float displayValue = 0;
};
VES_FIELDS(CollectCoinQuestState, targetCoin, currentCoin, initialCoin, displayValue)

struct CollectCoinQuest : RisingValueQuest<CollectCoinQuestConfig, CollectCoinQuestState> {
  CollectCoinQuestState Start(const CollectCoinQuestConfig& asked) const override {
    // With 500 coins in hand and 100 asked, the state begins with a target of 100, an initial
    // value of 500 and a current value of 0. Starting again later would move the initial value and
    // lose what was gained so far.
    return {.targetCoin = asked.targetCoin, .initialCoin = Value()};
  }
  // Reads the purse itself, while the other rising quests here ask CountFor.
  int Value() const override { return CurrencyData::Get().goldCoin; }
};

struct CollectAppleQuestConfig : QuestConfig {
  int targetApple = 0;

  CollectAppleQuestConfig() : QuestConfig("collect_apple_quest") {}
  static constexpr const char* kColumns[] = {"AppleCount"};
};
VES_FIELDS_FROM(CollectAppleQuestConfig, QuestConfig, targetApple)

struct CollectAppleQuestState {
  // initialApple is a reading of the same counter that Value returns, so the two can be compared
  // directly.
  int targetApple = 0, currentApple = 0, initialApple = 0;
  float displayValue = 0;
};
VES_FIELDS(CollectAppleQuestState, targetApple, currentApple, initialApple, displayValue)

struct CollectAppleQuest : RisingValueQuest<CollectAppleQuestConfig, CollectAppleQuestState> {
  CollectAppleQuestState Start(const CollectAppleQuestConfig& asked) const override {
    return {.targetApple = asked.targetApple, .initialApple = Value()};
  }
  // Start goes through this method too, so a change of source here keeps the first and the later
  // readings alike.
  int Value() const override { return CountFor(QuestCount::Apples); }
};

struct CollectCollectionPieceQuestConfig : QuestConfig {
  int targetPiece = 0;

  CollectCollectionPieceQuestConfig() : QuestConfig("collect_collection_piece_quest") {}
  static constexpr const char* kColumns[] = {"PieceCount"};
};
VES_FIELDS_FROM(CollectCollectionPieceQuestConfig, QuestConfig, targetPiece)

struct CollectCollectionPieceQuestState {
  // Pieces from before the quest are held in initialPiece, apart from the ones the quest asks for.
  int targetPiece = 0, currentPiece = 0, initialPiece = 0;
  float displayValue = 0;
};
VES_FIELDS(CollectCollectionPieceQuestState, targetPiece, currentPiece, initialPiece, displayValue)

struct CollectCollectionPieceQuest
    : RisingValueQuest<CollectCollectionPieceQuestConfig, CollectCollectionPieceQuestState> {
  CollectCollectionPieceQuestState Start(const CollectCollectionPieceQuestConfig& asked) const override {
    return {.targetPiece = asked.targetPiece, .initialPiece = Value()};
  }
  int Value() const override { return CountFor(QuestCount::CollectionPieces); }
  // The only quest in this file that can be impossible: without pieces to collect, its count could
  // not rise.
  bool IsPossible() const override { return CollectionData::HasPieces(); }
};

struct CompleteIslandQuestStepQuestConfig : QuestConfig {
  int targetStep = 0;

  CompleteIslandQuestStepQuestConfig() : QuestConfig("complete_island_quest_step_quest") {}
  static constexpr const char* kColumns[] = {"StepCount"};
};
VES_FIELDS_FROM(CompleteIslandQuestStepQuestConfig, QuestConfig, targetStep)

struct CompleteIslandQuestStepQuestState {
  // targetStep is a number of further steps. A player at step 7 who is asked for 2 begins with a
  // target of 2 and an initial value of 7.
  int targetStep = 0, currentStep = 0, initialStep = 0;
  float displayValue = 0;
};
VES_FIELDS(CompleteIslandQuestStepQuestState, targetStep, currentStep, initialStep, displayValue)

struct CompleteIslandQuestStepQuest
    : RisingValueQuest<CompleteIslandQuestStepQuestConfig, CompleteIslandQuestStepQuestState> {
  CompleteIslandQuestStepQuestState Start(const CompleteIslandQuestStepQuestConfig& asked) const override {
    return {.targetStep = asked.targetStep, .initialStep = Value()};
  }
  // Must be the same counter for as long as a quest runs, because initialStep was read from it.
  int Value() const override { return CountFor(QuestCount::IslandSteps); }
};

struct WinAncientClimbStageQuestConfig : QuestConfig {
  int targetStage = 0;

  WinAncientClimbStageQuestConfig() : QuestConfig("win_ancient_climb_stage_quest") {}
  static constexpr const char* kColumns[] = {"StageCount"};
};
VES_FIELDS_FROM(WinAncientClimbStageQuestConfig, QuestConfig, targetStage)

struct WinAncientClimbStageQuestState {
  // Stages won before the quest began are in initialStage, and currentStage begins at 0.
  int targetStage = 0, currentStage = 0, initialStage = 0;
  float displayValue = 0;
};
VES_FIELDS(WinAncientClimbStageQuestState, targetStage, currentStage, initialStage, displayValue)

struct WinAncientClimbStageQuest : RisingValueQuest<WinAncientClimbStageQuestConfig, WinAncientClimbStageQuestState> {
  WinAncientClimbStageQuestState Start(const WinAncientClimbStageQuestConfig& asked) const override {
    return {.targetStage = asked.targetStage, .initialStage = Value()};
  }
  // Gives the overall count and not the gain since the start, which takes initialStage to work
  // out.
  int Value() const override { return CountFor(QuestCount::ClimbStages); }
};

struct SeasonPassGiftClaimQuestConfig : QuestConfig {
  int claimGiftCount = 0;

  SeasonPassGiftClaimQuestConfig() : QuestConfig("season_pass_gift_claim_quest") {}
  static constexpr const char* kColumns[] = {"ClaimGiftCount"};
};
VES_FIELDS_FROM(SeasonPassGiftClaimQuestConfig, QuestConfig, claimGiftCount)

struct SeasonPassGiftClaimQuestState {
  // The target comes from claimGiftCount in the config. The other two are about gifts already
  // claimed, before the quest and since.
  int targetClaimGiftCount = 0, currentClaimedGiftCount = 0, initialClaimedGiftCount = 0;
  float displayValue = 0;
};
VES_FIELDS(SeasonPassGiftClaimQuestState, targetClaimGiftCount, currentClaimedGiftCount, initialClaimedGiftCount,
           displayValue)

struct SeasonPassGiftClaimQuest : RisingValueQuest<SeasonPassGiftClaimQuestConfig, SeasonPassGiftClaimQuestState> {
  SeasonPassGiftClaimQuestState Start(const SeasonPassGiftClaimQuestConfig& asked) const override {
    // Gifts claimed earlier are noted here, so that they can be told from those claimed for the
    // quest.
    return {.targetClaimGiftCount = asked.claimGiftCount, .initialClaimedGiftCount = Value()};
  }
  int Value() const override { return CountFor(QuestCount::SeasonPassGifts); }
};

struct ChangeProfileAvatarConfig : QuestConfig {
  // There is nothing to set up besides the ID, so this config has neither fields nor columns.
  ChangeProfileAvatarConfig() : QuestConfig("change_profile_avatar_quest") {}
};

struct ChangeProfileAvatarQuestState {
  int currentAvatarIndex = 0;  // when the quest began
  // Once set it stays, so going back to the old avatar does not undo the quest.
  bool profileChanged = false;
};
VES_FIELDS(ChangeProfileAvatarQuestState, currentAvatarIndex, profileChanged)

struct ChangeProfileAvatarQuest : QuestKind<ChangeProfileAvatarConfig, ChangeProfileAvatarQuestState> {
  ChangeProfileAvatarQuestState Start(const ChangeProfileAvatarConfig&) const override {
    return {.currentAvatarIndex = ProfileData::Get().iconIndex};
  }
  // Returns true just once, in the call that notices the change. Begun with avatar 3, it returns
  // false while the index is 3, true when it first finds 5, and false from then on, even if 3 is
  // chosen again.
  bool Follow(ChangeProfileAvatarQuestState& state) const override {
    if (state.profileChanged || ProfileData::Get().iconIndex == state.currentAvatarIndex) return false;
    // An assignment, not a comparison: it sets the flag and returns true.
    return state.profileChanged = true;
  }
  bool IsDone(const ChangeProfileAvatarQuestState& state) const override { return state.profileChanged; }
  // Without a count to fill up, the flag is all that IsDone needs. The avatar itself is not
  // touched.
  void Complete(ChangeProfileAvatarQuestState& state) const override { state.profileChanged = true; }
};

struct SpendAlHeartsConfig : QuestConfig {
  SpendAlHeartsConfig() : QuestConfig("spend_all_hearts_quest") {}
};

struct SpendAllHeartsQuestState {
  // Remembers that the hearts were at zero at some time, since they may have been refilled when
  // the quest is looked at.
  bool heartZero = false;
};
VES_FIELDS(SpendAllHeartsQuestState, heartZero)

struct SpendAllHeartsQuest : QuestKind<SpendAlHeartsConfig, SpendAllHeartsQuestState> {
  // Does not look at the hearts: a player who begins with none completes the quest at the first
  // Follow.
  SpendAllHeartsQuestState Start(const SpendAlHeartsConfig&) const override { return {}; }
  bool Follow(SpendAllHeartsQuestState& state) const override {
    // A quest that is already done is left alone, so the change is reported once and a refill has
    // no effect.
    if (state.heartZero || HeartData::Get().currentAmount != 0) return false;
    return state.heartZero = true;
  }
  bool IsDone(const SpendAllHeartsQuestState& state) const override { return state.heartZero; }
  // Marks the quest as done without taking any hearts away.
  void Complete(SpendAllHeartsQuestState& state) const override { state.heartZero = true; }
};

// Both lists name the quests in the same order, config first and kind second. A new quest has to
// be added to each.
VES_KINDS(QuestConfig, CollectCoinQuestConfig, CollectAppleQuestConfig, CollectCollectionPieceQuestConfig,
          CompleteIslandQuestStepQuestConfig, WinAncientClimbStageQuestConfig, SeasonPassGiftClaimQuestConfig,
          ChangeProfileAvatarConfig, SpendAlHeartsConfig)
VES_KINDS(QuestScriptable, CollectCoinQuest, CollectAppleQuest, CollectCollectionPieceQuest,
          CompleteIslandQuestStepQuest, WinAncientClimbStageQuest, SeasonPassGiftClaimQuest, ChangeProfileAvatarQuest,
          SpendAllHeartsQuest)

}  // namespace Game
