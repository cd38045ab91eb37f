#pragma once

// When the main player lies dead: asks him how he wants to go on, where his place and his event leave that to him.
void CheckCanRelive();
