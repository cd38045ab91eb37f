#pragma once

// Whoever is led out of this scene now finds the screens that are open in the next one.
void TakeScreensAlong();
