#pragma once  // To hurt or cure somebody, give experience: Lose, Gain, GainExperience
#include <cstdint>
#include <optional>
#include <string>

namespace sandbox {
class Player;
class Scene;
class SceneObject;

// How strong somebody is, by his properties, and what blows and cures do to his health.

// "Atk", "Def", "MaxHP" or "MaxMP" with all that adds to it
double Total(const SceneObject& who, const std::string& property);
bool IsToBegin(const Scene& here);  // what goes on there: nobody is hurt before
bool CanBeHurt(const SceneObject& who);
float RadiusOf(const SceneObject& who);  // how much room his body takes
double SpeedOf(const SceneObject& who);  // metres a second, on foot or on his mount
// how long his skills take: 1 as their rules say, less with attack speed. Clients play them as fast
double PaceOf(const SceneObject& who);

struct Blow {
  int64_t damage = 0;
  bool isCritical = false, isParried = false, isMissed = false;
};
// With so much of his attack, and more on top.
Blow Measure(SceneObject& from, SceneObject& to, double share, double more = 0);
double MeanBlow(const SceneObject& from, const SceneObject& to, double share = 1, double more = 0);  // without any luck

void Lose(SceneObject& who, int64_t health, SceneObject* by);  // and dies without any
void Gain(SceneObject& who, int64_t health);
Player* WhoseBlow(SceneObject& fallen, SceneObject* by);  // his own, or one of his companions'; none: no player's

// A monster has its level and the strength of its kind, by the tables npc_attack_cfg and npc_powertype_cfg.
void Strengthen(SceneObject& monster);
void StrengthenPlayer(Player& player);  // the same for his profession
bool HasLearnedAll(const Player& player);  // at the highest level: nobody pays for experience any more
// And the levels that come of it. ofBeasts: by beasts, and 0.5 for half as much again, as some get for them
void GainExperience(Player& player, int64_t amount, std::optional<double> ofBeasts = {});

}  // namespace sandbox
