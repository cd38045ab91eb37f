#pragma once  // To know the player's letters, and whether he has read them: Letters; what is done with them: ReadLetter
#include "net/wire/said.h"
#include "records/rows.h"

struct Letters : RecordOf<Letters> {
  int64_t letter = 0;
  std::string sender;
  std::array<int32_t, 3> unused{};
  std::string title, text;
  int32_t taken = 0;  // 1: what came with it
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
  std::optional<int64_t> letter;  // one of them
  COMMAND(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, all, letter);
};
struct ThrowAwayLetters {
  Listed<int64_t> letters;
  COMMAND(CLIENT_CUSTOMMSG_DEL_LETTER, letters);
};
