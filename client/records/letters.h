#pragma once  // To know a player's letters: Letters
// To read a letter, or take its items: ReadLetter
#include "net/wire/said.h"
#include "records/rows.h"

struct Letters : RecordOf<Letters> {
  int64_t letter = 0;
  std::string sender;
  std::array<int32_t, 3> unused{};
  std::string title, text;
  int32_t taken = 0;  // 1: the player has taken the items
  std::string appendix;
  double date = 0;
  int32_t read = 0;
  RECORD("RecvLetterRec", letter, sender, unused, title, text, taken, appendix, date, read);
};

struct ReadLetter {
  int64_t letter = 0;
  COMMAND(CLIENT_CUSTOMMSG_READ_LETTER, letter);
};
struct TakeLetterThings {
  bool all = false;
  std::optional<int64_t> letter;  // a single letter
  COMMAND(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, all, letter);
};
struct ThrowAwayLetters {
  Listed<int64_t> letters;
  COMMAND(CLIENT_CUSTOMMSG_DEL_LETTER, letters);
};
