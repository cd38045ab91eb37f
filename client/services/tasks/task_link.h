#pragma once  // To send the player on with a task by the link that its tables have for what it is at: LinkOfTask

int LinkOfTask(int task);  // below 1: there is none
