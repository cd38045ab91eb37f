#pragma once

// The music of a fight, and of one with a great beast. The scene's own comes back when all has been quiet for a while.
class FightMusic {
 public:
  void Update();

 private:
  int Wanted() const;  // a sound; 0: the scene's own
  void Play(int music);
  int playing_ = 0;
  double lastFight_ = -100;
};
