#pragma once  // To show words over somebody's head that cover nobody's face or name: UIFollowTarget without words in the sheet, as in NPCTalkPanel.sheet
#include "entity/base/base_entity.h"
#include "ui/widgets/widget_of.h"

// Keeps its node where a node of the world is on the screen. What it lists hides while the entity there is
// hidden or no camera sees it. What is read at its foot gives way to the main screen, and to the plates of who is
// nearer.
// A bubble of speech moves to where it covers nobody's head or name; names that it covers all the same fade.
class UIFollowTarget : public Component {
 public:
  FIELD(Vec2, offsetPosition, 0.0f, 0.0f);  // from there, in canvas units
  FIELD(Vec2, words, 0.0f, 0.0f);  // about as much room as is read there. 0: it never gives way
  Ref<Rect> range;  // the rectangle that it moves in

  void FollowTransform(Ref<Node> target);  // lists what is shown in its node; without a target it expires
  void UnFollowTransform();                // shows what it lists, and forgets it

  // Shows a node in it and lists it, so that it hides with the entity; or hides it and takes it off the list.
  void SetUiFollow(WidgetOf<Node> child, bool add);

  // Where the player's own name belongs, in pixels, also while it gives way to something there.
  static std::optional<Box2> OwnName();

  bool Active() const { return state_ == FollowState::Active; }
  bool Expired() const { return !Active(); }  // also before the first target

 private:
  enum class FollowState { None, Active, Expired };  // Expired: the target is gone
  void OnEnable() override { all_.push_back(this); }
  void OnDisable() override { std::erase(all_, this); }
  void OnLateUpdate() override;
  void EntityVisibleCam();
  bool IsSeen() const;
  void ChildActive(bool show);
  void GiveWay();
  void FindRoom(const Camera& world, const Camera& screen);  // for a bubble
  Box2 Figure(bool isWhole, const Camera& world, const Camera& screen) const;
  bool IsShown() const { return state_ == FollowState::Active && isSeen_ && depth_ > 0; }
  Box2 Words(Vec2 size) const;  // where they are read, in the node's own space
  bool IsSpokenOver() const;    // a bubble of somebody else lies on it
  Box2 Read() const;            // as much as is written there, in its range

  void Measure();
  static void ShareRoom();
  bool GoesBefore(const UIFollowTarget& other) const;
  static inline std::vector<UIFollowTarget*> all_;  // who goes first has his place, others move up or fade

  Ref<Node> target_;
  Ref<BaseEntity> entity_;  // that the target belongs to, if any
  std::vector<Ref<Node>> children_;
  struct Line { Box2 area; Ref<Node> node; };
  std::vector<Line> lines_;              // that are read, the lowest first, from the middle of its foot
  FollowState state_ = FollowState::None;
  Vec2 place_{0}, read_{0};              // where it belongs in its range; the size of what is read
  float depth_ = 0;                      // metres from the camera
  float raised_ = 0, raise_ = 0;         // above its place: now, and soon
  std::optional<Vec2> moved_;            // a bubble, from its place
  Vec2 move_{0};                         // and soon
  Box2 page_;                            // where it is in its range
  bool isSeen_ = false, hasRoom_ = true;
};
