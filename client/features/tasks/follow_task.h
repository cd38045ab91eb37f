#pragma once

// Sets the player off for a task: by the link that its tables have for what it is at, or, without one, as the tracker
// does it.
void FollowTask(int task);
