/*
 * Holds the data of the profile screens and declares the system that works on it in PreAwake,
 * Awake and Update. The components are mostly references to interface objects. The popups are
 * linked by prefabs: a button or a tapped collider refers to the profile popup, that one to the
 * edit popup, and the edit popup to the avatar card.
 */
#pragma once
#include <array>
#include <vector>

#include "app/profile/ProfileAvatar.h"
#include "core/Timer.h"
#include "core/ui/Buttons.h"
#include "ecs/System.h"
#include "engine/Animator.h"
#include "engine/Physics.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace Game {

using namespace Vesko;

struct ProfileButtonComp {
  Ref<GameObject> profilePopupPrefab;
  Ref<Image> profileImage;
};
VES_FIELDS(ProfileButtonComp, profilePopupPrefab, profileImage)

// Shows the player's own face wherever nothing else of his is shown.
struct UserAvatarComp {
  Ref<Image> profileImage;
  static void Bind(UserAvatarComp&, GameObjectEntity&);
};
VES_FIELDS(UserAvatarComp, profileImage)

// A thing of the scene that opens the profile when it is tapped.
struct ProfileButtonColliderComp {
  Ref<GameObject> profilePopupPrefab;
  Ref<BoxCollider> boxCollider;
  Timer clickTimer;  // a press that outlasts it is no tap
  // State of the running game, so VES_FIELDS leaves it out.
  bool isDown = false;
};
VES_FIELDS(ProfileButtonColliderComp, profilePopupPrefab, boxCollider, clickTimer)

struct ProfilePopupComp {
  Ref<Image> userIcon;
  Ref<Text> usernameText, currentLevelText;
  Ref<UI::ButtonMono> editButtonMono;
  Ref<GameObject> editProfilePopupPrefab;
  Ref<LayoutGroup> gridLayout;
  Ref<Text> firstTryWinsText, collectedTovriText, beatenChampTimeText, longestWinStreakText;
  Ref<GameObject> beatenChampTimeGo, longestWinStreakGo;
};
VES_FIELDS(ProfilePopupComp, userIcon, usernameText, currentLevelText, editButtonMono, editProfilePopupPrefab,
           gridLayout, firstTryWinsText, collectedTovriText, beatenChampTimeText, longestWinStreakText,
           beatenChampTimeGo, longestWinStreakGo)

struct EditProfilePopupComp {
  Ref<InputField> usernameInputField;
  Ref<Image> userIcon;
  Ref<UI::ButtonMono> usernameEditButtonMono;
  Ref<RectTransform> cardContainer;
  Ref<GameObject> profileAvatarCardEntityPrefab;
  // Filled at run time, hence not in VES_FIELDS. The cards of the default avatars come in the
  // order of that list, and unlocking the hidden avatar adds one more.
  std::vector<Entity> profileAvatarCardEntities;
};
VES_FIELDS(EditProfilePopupComp, usernameInputField, userIcon, usernameEditButtonMono, cardContainer,
           profileAvatarCardEntityPrefab)

struct ProfileAvatarCardComp {
  Ref<Image> image;
  Ref<Animator> animator;
  // While this object is active, a click on the card leaves the worn avatar as it is.
  Ref<GameObject> seasonPassLockGo;
  int id = 0;
};
VES_FIELDS(ProfileAvatarCardComp, image, animator, seasonPassLockGo)

// The player's name, face and achievements.
class ProfileSystem : public Ecs::SystemBase {
 public:
  void PreAwake();
  void Awake();
  void Update();

 private:
  void setUpEditPopup(EditProfilePopupComp&);
  Entity createCard(EditProfilePopupComp&, const ProfileAvatarSo&);
  void leaveLockedAvatar();
  void updateButtons();
  void updateColliders();
  void updateEditPopups();
  // Unlocking must stay harmless when repeated: the avatar's id may stand only once among the
  // unlocked ones, and it gets a single card.
  void findHiddenAvatar(EditProfilePopupComp&);
  void selectClickedCards();
  void updatePopups();

  // Room for ten hits, kept as a member so that it is reused without allocating.
  std::array<RayHit, 10> hits;
};

}  // namespace Game
