#pragma once
#include <string>
#include <vector>

#include "base/math.h"

// The text files in content/films describe a film, with these commands:
//
//   film 960 540 25                        width, height, pictures a second
//   sound sounds/music_login.ogg           fades away with the last picture
//   picture places/court.png 4  0.6 0.5 1.3  0.4 0.5 1.2
//                                          for 4 seconds; the middle of the view (0 to 1 from the
//                                          lower left corner) and its zoom, at first and at last
//   title films/title.svg 2.5              appears over the last 2.5 seconds
//
// Each picture blends into the next. Lines that begin with "#" are comments.
struct FilmPlan {
  struct View {
    Vec2 middle{0.5f};
    float zoom = 1;
  };
  struct Part {
    std::string file;
    double start = 0, seconds = 0;
    View from, to;
  };
  int width = 0, height = 0, rate = 25;
  std::string sound, title;
  double titleSeconds = 0, length = 0;
  std::vector<Part> parts;

  static FilmPlan Read(const std::string& text);  // an error throws std::runtime_error with the number of its line
};
