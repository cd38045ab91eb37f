#pragma once  // To begin a program that may be started from anywhere: from an icon, without a terminal, by a script

namespace Launch {
// The program goes on when nobody reads what it says any more, or never could. Call it before anything is opened.
void NeedNoReaders();

// From now on the signal comes once the program that has started this one ends. Ends this one at once when the other
// has ended already; for that the starter has to read standard output by a pipe.
void EndWithStarter(int signal);
}  // namespace Launch
