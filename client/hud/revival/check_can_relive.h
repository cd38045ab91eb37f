#pragma once

// Asks a defeated player how to go on, if the scene and its event leave a choice.
void CheckCanRelive();
