#pragma once  // To count a quest of the elves' festival: CountAtFestival(p, FestivalTask::Prayer)

namespace sandbox {
class Player;

// The kinds of quests in "party_quest_cfg". Kinds without a row there don't count.
enum class FestivalTask { Trial = 1, Prayer, Gossip, Firework, Bounty, Tower, Hero, GreatBeast, OwnBeast, Team };
void CountAtFestival(Player& player, FestivalTask task);

}  // namespace sandbox
