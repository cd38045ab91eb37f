#pragma once  // To start a program from an icon, a script or without a terminal: Launch

namespace Launch {
// Keeps the program running if its output can't be written. Call it before opening any file.
void NeedNoReaders();

// Sends `signal` to this program when the program that started it ends. Ends at once if that has happened already. To
// detect this, the starter must read standard output through a pipe.
void EndWithStarter(int signal);
}  // namespace Launch
