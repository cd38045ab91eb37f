#pragma once

// Where the game begins until there is a login: a village with people on their way, and a panel.
void OpenStartScene();
