#pragma once

// The first thing on the screen: the opening film, which leads on to the updates and the game.
void OpenStartScene();
