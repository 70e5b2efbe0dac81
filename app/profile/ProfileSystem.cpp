/*
 * Runs the player's profile: the buttons that open it, the popup with the player's numbers, and
 * the one for editing the name and face. The views redraw their face from ProfileData in each
 * frame, and code that changes the choice saves at once, so no messages need to pass between them.
 * Edit popups are filled through PreAwake, with a card for each unlocked face; a click on a card
 * changes iconIndex, which the other views follow.
 */
#include "app/profile/ProfileSystem.h"

#include <algorithm>

#include "app/ProgressData.h"
#include "app/constants/AnimC.h"
#include "core/input/FingerInput.h"
#include "engine/Time.h"
#include "services/Settings.h"

namespace Game {

VES_COMPONENTS(ProfileButtonComp, ProfileButtonColliderComp, ProfilePopupComp, EditProfilePopupComp,
               ProfileAvatarCardComp, UserAvatarComp)
SYSTEM_PHASES(ProfileSystem, PreAwake, Awake, Update)

namespace {

constexpr float kTapInches = 0.1f, kRayLength = 1000;
constexpr std::string_view kHiddenWord = "vesko";

bool isAsciiLetterOrDigit(char letter) {
  return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9');
}

bool isHiddenWord(std::string_view text) {
  // Setting the bit 0x20 makes ASCII capitals small: V is 0x56 and becomes 0x76, v. The lengths
  // must match too, so the word inside a longer name doesn't count.
  return std::ranges::equal(text, kHiddenWord, {}, [](char letter) { return letter | 0x20; });
}

void showSelection(const ProfileAvatarCardComp& card, bool isSelected) {
  using namespace AnimC::StateHash;
  card.animator->Play(isSelected ? Base_Layer_ProfileSelected : Base_Layer_ProfileDeselected);
}

}  // namespace

void UserAvatarComp::Bind(UserAvatarComp& face, GameObjectEntity&) {
  face.profileImage->sprite = ProfileAvatar::GetUserAvatar().avatar;
}

void ProfileSystem::PreAwake() {
  C().For([this](EditProfilePopupComp& popup) { setUpEditPopup(popup); });
  C().For([](ProfilePopupComp& popup) {
    popup.beatenChampTimeGo->SetActive(false);
    popup.longestWinStreakGo->SetActive(true);
    // The grid has to be laid out after both switches, as they change which of its entries are
    // shown.
    RebuildLayoutNow(popup.gridLayout->rect());
  });
}

void ProfileSystem::Awake() {
  if (GlobalSettings<ProfileSettings>::Instance().enabled) return;
  Q().Include<ProfileButtonComp>().For([](Entity button) { GetGameObject(button).SetActive(false); });
}

// The order matters: a locked face is given up before anything is drawn, and updateEditPopups can
// mark a new card as clicked, which selectClickedCards then picks up. updatePopups comes last and
// shows a new choice in the same frame, while the button and the edit popup show it in the next.
void ProfileSystem::Update() {
  leaveLockedAvatar();
  updateButtons();
  updateColliders();
  updateEditPopups();
  selectClickedCards();
  updatePopups();
}

void ProfileSystem::setUpEditPopup(EditProfilePopupComp& popup) {
  InputField& field = *popup.usernameInputField;
  field.value = ProfileData::Get().username;
  field.interactable = false;
  field.characterLimit = GlobalSettings<ProfileSettings>::Instance().userNameMaxLength;
  field.changed.Add([&field](const std::string&) {
    // Takes out what is no ASCII letter or digit at each change: "An-na 7" becomes "Anna7".
    std::erase_if(field.value, [](char letter) { return !isAsciiLetterOrDigit(letter); });
  });
  field.ended.Add([&field](const std::string&) {
    std::string& username = ProfileData::Get().username;
    // An empty field doesn't wipe the name; the old one is put back into it.
    if (!field.value.empty()) username = field.value;
    field.value = username;
    ProfileData::Save();
  });

  popup.userIcon->sprite = ProfileAvatar::GetUserAvatar().avatar;
  for (const ProfileAvatarSo* avatar : ProfileAvatar::GetAllUnlockedAvatars()) {
    const Entity card = createCard(popup, *avatar);
    showSelection(card.GetComponent<ProfileAvatarCardComp>(), avatar->id == ProfileAvatar::GetUserAvatar().id);
  }
}

Entity ProfileSystem::createCard(EditProfilePopupComp& popup, const ProfileAvatarSo& avatar) {
  const Entity entity =
      Instantiate(world(), *popup.profileAvatarCardEntityPrefab, {.parent = &popup.cardContainer->transform()});
  auto& card = entity.GetComponent<ProfileAvatarCardComp>();
  card.image->sprite = avatar.avatar;
  card.id = avatar.id;
  card.seasonPassLockGo->SetActive(ProfileAvatar::IsLocked(avatar));
  popup.profileAvatarCardEntities.push_back(entity);
  return entity;
}

// When the season pass is no longer active, its face stays owned but can't be worn. The first
// usable one, in the order of unlocking, takes its place; if there is none, the choice stays and
// the next frame tries again.
void ProfileSystem::leaveLockedAvatar() {
  if (!ProfileAvatar::IsLocked(ProfileAvatar::GetUserAvatar())) return;
  const auto unlocked = ProfileAvatar::GetAllUnlockedAvatars();
  const auto usable = std::ranges::find_if_not(unlocked, [](const auto* one) { return ProfileAvatar::IsLocked(*one); });
  if (usable == unlocked.end()) return;
  ProfileData::Get().iconIndex = (*usable)->id;
  ProfileData::Save();
}

void ProfileSystem::updateButtons() {
  Q().For([this](Entity entity, const ProfileButtonComp& button) {
    button.profileImage->sprite = ProfileAvatar::GetUserAvatar().avatar;
    if (entity.HasComponent<UI::ClickedComp>()) Instantiate(world(), *button.profilePopupPrefab);
  });
}

void ProfileSystem::updateColliders() {
  const Finger finger = FingerInput::Default();
  Q().For([&](ProfileButtonColliderComp& button) {
    if (finger.DownThisFrameNoUI()) {
      button.isDown = true;
      button.clickTimer.Restart();
    }
    button.clickTimer.Update(Time::Delta());
    // A tap is a release before the timer is done, less than 0.1 inch from where the finger came
    // down, so a drag or a long press opens nothing.
    const bool isTap = finger.upThisFrame && button.isDown && !button.clickTimer.Done() &&
                       glm::length(finger.DeltaFromStartInch()) < kTapInches;
    if (!isTap) return;
    button.isDown = false;
    // The collider is tested only now, at the release; the press was noted wherever it fell
    // outside the UI.
    const Ray ray = finger.Ray();
    const int count = Physics::Raycast(ray.origin, ray.direction, kRayLength, hits);
    for (const RayHit& hit : std::span(hits).first(static_cast<std::size_t>(count)))
      if (hit.collider == button.boxCollider.Get()) Instantiate(world(), *button.profilePopupPrefab);
  });
}

void ProfileSystem::updateEditPopups() {
  Q().For([this](EditProfilePopupComp& popup) {
    if (popup.usernameEditButtonMono->clicked) {
      popup.usernameInputField->interactable = true;
      popup.usernameInputField->Activate(true);
    }
    popup.userIcon->sprite = ProfileAvatar::GetUserAvatar().avatar;
    findHiddenAvatar(popup);
  });
}

void ProfileSystem::findHiddenAvatar(EditProfilePopupComp& popup) {
  ProfileData& profile = ProfileData::Get();
  if (profile.veskoFound || !isHiddenWord(popup.usernameInputField->value)) return;
  const ProfileAvatarSo& hidden = ProfileAvatar::GetVeskoAvatar();
  // The flag and the face are stored by one Save, and the flag ends the search in later frames.
  profile.veskoFound = true;
  profile.Unlock(hidden.id);
  ProfileData::Save();
  createCard(popup, hidden).AddComponent(UI::ClickedComp());  // which selects it
}

void ProfileSystem::selectClickedCards() {
  Q().Include<UI::ClickedComp>().For([this](const ProfileAvatarCardComp& clicked) {
    // Read before iconIndex changes, to find the card that must lose its mark.
    const int chosen = ProfileAvatar::GetUserAvatar().id;
    if (clicked.seasonPassLockGo->ActiveSelf() || clicked.id == chosen) return;
    Q().For([&](const ProfileAvatarCardComp& card) {
      if (card.id == chosen) showSelection(card, false);
    });
    showSelection(clicked, true);
    ProfileData::Get().iconIndex = clicked.id;
    ProfileData::Save();
  });
}

void ProfileSystem::updatePopups() {
  const ProfileData& profile = ProfileData::Get();
  Q().For([&](const ProfilePopupComp& popup) {
    popup.userIcon->sprite = ProfileAvatar::GetUserAvatar().avatar;
    popup.usernameText->text = profile.username;
    popup.currentLevelText->text = std::to_string(LastUnlockedLevel());
    popup.firstTryWinsText->text = std::to_string(profile.firstTryWinCount);
    popup.collectedTovriText->text = std::to_string(profile.collectedTovriCount);
    popup.beatenChampTimeText->text = std::to_string(profile.beatenChampTimeCount);
    popup.longestWinStreakText->text = std::to_string(profile.longestWinStreak);
    if (popup.editButtonMono->clicked) Instantiate(world(), *popup.editProfilePopupPrefab);
  });
}

}  // namespace Game
