#pragma once

// Leads the player to a quest's current step, by the link in its tables. Without a link it does what a tap in the
// tracker does.
void FollowTask(int task);
