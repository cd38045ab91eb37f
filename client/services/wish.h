#pragma once  // To go on for the player only while he still means it: Wish

// What the player wants, as he has said it last: by a tap on the ground, on somebody, on a map, a task, a link or
// "Stop", or by the stick. Whoever begins something for him that takes a moment keeps the wish, and asks it before he
// goes on. Nothing else decides whether he has other plans by now.
//
//   const Wish wish = Wish::Begin();
//   co_await Seconds(1);
//   if (wish.StillMeant()) Arrive();
class Wish {
 public:
  Wish() = default;  // nobody's: never meant
  // In the course of a tap it is a new one, the same for all that the tap begins; what begins by itself belongs to what
  // he wants already.
  static Wish Begin();
  static Wish Latest();  // whatever he has tapped on now
  // He has answered a question that his tap had brought: what the answer begins belongs to that tap.
  void GoOn() const;
  static void Change() { ++latest_; }  // he pushes the stick, or has tapped on the world
  bool StillMeant() const { return number_ == latest_; }

 private:
  static inline int latest_ = 0;
  int number_ = -1;
};
