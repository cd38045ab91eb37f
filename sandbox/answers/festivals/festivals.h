#pragma once  // To let a task of the elves' festival count: CountAtFestival(p, FestivalTask::Prayer)

namespace sandbox {
class Player;

// The kinds of tasks in "party_quest_cfg". Only those that have a row there count.
enum class FestivalTask { Trial = 1, Prayer, Gossip, Firework, Bounty, Tower, Hero, GreatBeast, OwnBeast, Team };
void CountAtFestival(Player& player, FestivalTask task);

}  // namespace sandbox
