/*
 * Reads and writes each go to the connected function if there is one, and otherwise to a string in
 * this program.
 */
#include "platform/text/clipboard.h"

static std::string own;
static Clipboard::Read systemRead = nullptr;
static Clipboard::Write systemWrite = nullptr;

void Clipboard::Connect(Read read, Write write) { systemRead = read, systemWrite = write; }
std::string Clipboard::Get() { return systemRead ? systemRead() : own; }
void Clipboard::Set(const std::string& text) { systemWrite ? systemWrite(text) : void(own = text); }
